#pragma once
// Takes what wind and earthquakes do at the ends of shear walls down through the framing that these stand on.
#include "building/loadpath/LoadsDown.h"
#include "building/overturning/WallEndForces.h"

// One wind or earthquake. Reports name it by its number, and loads of several numbers never act at once.
struct LateralLoads {
  int number = 0;
  WallEndForces ends;  // `vertical`: with its sign
  std::shared_ptr<const FramingLoads> ordinary, strong;

  std::string Describe() const;  // "#3 earthquake W->E, rigid diaphragm"
};
std::vector<LateralLoads> TakeWallForcesDown(const std::shared_ptr<const WStructure>& structure,
                                             const BuildingDesignResults& results,
                                             const LayoutDesignSettings& settings);

// What of it reaches one member.
struct MemberLateral {
  int number = 0;
  float vertical = 0;  // the part of the dead load that comes with it
  CarriedLoads loads;

  bool operator==(const MemberLateral& other) const;  // but for rounding
};
// Without those that another one makes worse.
std::vector<MemberLateral> FindMemberLateral(const std::vector<LateralLoads>& lateral, const WMember& member);
std::vector<MemberLateral> FindStudLateral(const std::vector<LateralLoads>& lateral, int wall, const WMember& stud);

// The studs together at the end of a shear wall's piece, if this is one of them: else nothing.
std::optional<int> CountStudsOfEnd(const std::vector<LateralLoads>& lateral, int wall, const WMember& stud);

// By place the greatest forces down and up, on beams, columns and walls.
std::map<FramingPart, CarriedLoads> FindGreatest(const WStructure& structure, const std::vector<LateralLoads>& lateral);
// Likewise at the feet of columns, without overstrength. Walls have their hold-downs.
std::map<FramingPart, std::array<ForcesByType, 2>> FindGreatestBelowColumns(const std::vector<LateralLoads>& lateral);
