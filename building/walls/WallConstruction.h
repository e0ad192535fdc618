#pragma once
// What a wall is built of. As entered, values that the design may choose are 0 or
// unset. As designed, all values are given.
#include "building/walls/WShearWall.h"

struct WallConstruction {
  WallType type = WallType::Unset;
  HolddownArrangement holddownArrangement = HolddownArrangement::AllSegments;
  std::array<SheathingSide, 2> sides;
  float studSpacing = 0;
  IProduct stud;  // material, species, grade and size
  std::array<int, 2> endStuds{2, 2};
  ProprietaryWall proprietary;
};

WallConstruction GetConstruction(const WShearWall& wall);
void SetConstruction(WShearWall& wall, const WallConstruction& construction);

enum class IgnoreInDesign { Nothing, EndStuds, ProprietaryValues };
bool IsSameDesign(const WallConstruction& a, const WallConstruction& b,
                  IgnoreInDesign ignore = IgnoreInDesign::Nothing);
