#include "building/walls/SharedWall.h"

#include "common/edition/Program.h"
#include "common/units/Tolerances.h"

SharedWall::SharedWall(const WShearWall& first) : SharedFrame(first) {
  TakeShared(*this, first);
}

void SharedWall::Keep(const WShearWall& other) {
  SharedFrame::Keep(other);
  KeepShared(*this, other);
}

void SharedWall::ApplyTo(WShearWall& wall, bool sameMaterials, bool frameOnly) const {
  SharedFrame::ApplyTo(wall);
  if (frameOnly) {
    if (sameMaterials && type && wall.type != WallType::NotShearWall) wall.type = *type;
    if (standardWall) wall.standardWall = *standardWall;
    return;
  }
  ApplyShared(*this, wall);
  wall.SetOpeningsFollowHolddowns(wall.openingsFollowHolddowns);
}

WallTypes SummariseTypes(const std::vector<const WShearWall*>& walls) {
  const auto has = [&](WallType type) {
    return std::any_of(walls.begin(), walls.end(), [&](const WShearWall* wall) { return wall->type == type; });
  };
  const bool others = has(WallType::NotShearWall);
  const bool shearWalls =
      std::any_of(walls.begin(), walls.end(), [](const WShearWall* wall) { return wall->IsShearWall(); });
  if (!shearWalls) return others ? WallTypes::NoShearWalls : WallTypes::NoWalls;
  if (others) return WallTypes::WithOthers;
  const bool segmented = has(WallType::Segmented), perforated = has(WallType::Perforated);
  if (segmented + perforated + has(WallType::ForceTransfer) > 1) return WallTypes::Several;
  if (segmented) return WallTypes::Segmented;
  if (perforated) return WallTypes::Perforated;
  return has(WallType::Proprietary) ? WallTypes::Proprietary : WallTypes::ForceTransfer;
}

bool IsDefinitionComplete(const WShearWall& wall, const std::function<bool(int holddown)>& isNamed) {
  if (wall.type == WallType::Unset) return false;
  if (wall.IsProprietary()) {
    const auto isSet = [](float value) { return !IsUnset(value); };
    return !wall.name.empty() && std::ranges::all_of(wall.proprietary.capacity, isSet) &&
           std::ranges::all_of(wall.proprietary.deflection, isSet);
  }
  const auto isHeld = [&](const WOpeningSide& end) { return end.endStuds >= 1 && isNamed(end.holddown); };
  if (GetProgramId() != ProgramId::Strutwell && !std::ranges::all_of(wall.ends, isHeld)) return false;
  return wall.holddownArrangement != HolddownArrangement::Unset && wall.IsComplete();
}
