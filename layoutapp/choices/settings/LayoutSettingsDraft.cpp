#include "layoutapp/choices/settings/LayoutSettingsDraft.h"

#include "building/structure/LineMaterials.h"
#include "building/walls/WallQueries.h"

bool LayoutSettingsDraft::HasProprietaryWalls() const {
  return structure && !structure->walls.MatchIndices(WallWhere::OfType(WallType::Proprietary)).empty();
}

bool LayoutSettingsDraft::HasMixedLines() const {
  return structure && ::HasMixedLines(*structure);
}

bool LayoutSettingsDraft::MayHavePartialLoads() const {
  return !structure || !structure->loads.FindByCaseSlot(WLateralCase::Partial).IsEmpty();
}
