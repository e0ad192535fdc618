#pragma once
#include "building/framing/SharedFrame.h"
#include "building/walls/WShearWall.h"

// Several walls edited together. A value is empty where they differ.
struct SharedWall : SharedFrame {
  explicit SharedWall(const WShearWall& first);
  void Keep(const WShearWall& other);
  // `frameOnly`: sheathing, studs and what a whole shear line shares. `sameMaterials`: the setting.
  void ApplyTo(WShearWall& wall, bool sameMaterials, bool frameOnly = false) const;

  Shared<WallType> type;
  Shared<HolddownArrangement> holddownArrangement;
  Shared<float> rigidityFactor, lineLoad;
  Shared<int> standardWall, lineLoadSwitch;
  Shared<std::string> standardWallName;
  Shared<bool> openingsFollowHolddowns, notDesigned;
  std::array<Shared<float>, 2> capacity, deflection;  // of proprietary walls, by WForceGroup
  struct End {
    Shared<int> endStuds, holddown, attachmentCode, tiedownComponents;
    Shared<EndRestraint> restraint;
  };
  std::array<End, 2> ends;

  template <class Self, class Wall, class Visit>
  static void Pairs(Self& shared, Wall& wall, Visit&& visit) {
    visit(shared.type, wall.type);
    visit(shared.holddownArrangement, wall.holddownArrangement);
    visit(shared.rigidityFactor, wall.rigidityFactor);
    visit(shared.lineLoad, wall.lineLoad);
    visit(shared.lineLoadSwitch, wall.lineLoadSwitch);
    visit(shared.standardWall, wall.standardWall);
    visit(shared.standardWallName, wall.standardWallName);
    visit(shared.openingsFollowHolddowns, wall.openingsFollowHolddowns);
    visit(shared.notDesigned, wall.proprietary.notDesigned);
    for (int i : {0, 1}) {
      visit(shared.capacity[i], wall.proprietary.capacity[i]);
      visit(shared.deflection[i], wall.proprietary.deflection[i]);
      visit(shared.ends[i].endStuds, wall.ends[i].endStuds);
      visit(shared.ends[i].holddown, wall.ends[i].holddown);
      visit(shared.ends[i].attachmentCode, wall.ends[i].attachmentCode);
      visit(shared.ends[i].restraint, wall.ends[i].restraint);
      visit(shared.ends[i].tiedownComponents, wall.ends[i].tiedownComponents);
    }
  }
};

// What several walls are, in one word.
enum class WallTypes : int {
  NoWalls = -2,
  NoShearWalls = 0,
  Segmented = 1,
  Perforated = 2,
  ForceTransfer = 3,
  WithOthers = 4,  // shear walls and others
  Proprietary = 5,
  Several = 6,  // kinds of shear walls
};
WallTypes SummariseTypes(const std::vector<const WShearWall*>& walls);

// Whether a wall can become a standard wall; `isNamed` knows the hold-down products.
bool IsDefinitionComplete(const WShearWall& wall, const std::function<bool(int holddown)>& isNamed);
