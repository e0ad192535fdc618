#include "layoutapp/choices/settings/LayoutSettingsDraft.h"

#include <cmath>

#include "building/structure/LineMaterials.h"
#include "building/walls/WallQueries.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/document/SettingsParts.h"

bool LayoutSettingsDraft::HasProprietaryWalls() const {
  return structure && !structure->walls.MatchIndices(WallWhere::OfType(WallType::Proprietary)).empty();
}

bool LayoutSettingsDraft::HasMixedLines() const {
  return structure && ::HasMixedLines(*structure);
}

bool LayoutSettingsDraft::FitsGrid(float spacing) const {
  const float step = IsMetric() ? ToInternalLength(1, Metric, 1) : ToInternalLength(0.01f, Imperial, 1);
  if (gridOfBuilding <= 0) return true;
  const float steps = std::max(std::round(gridOfBuilding / spacing), 1.f);
  return std::abs(gridOfBuilding - steps * spacing) <= step;
}

void LayoutSettingsDraft::Reset(unsigned part) {
  const AppliedSettings units(settings);
  const float former = settings.plan.gridSpacing;
  CopyParts(part, LayoutSettings(), settings);
  if (FitsGrid(settings.plan.gridSpacing)) return;
  for (LayoutViewSettings* view : {&settings.plan, &settings.elevation}) SetGridSpacing(*view, former);
}

bool LayoutSettingsDraft::MayHavePartialLoads() const {
  return !structure || !structure->loads.FindByCaseSlot(WLateralCase::Partial).IsEmpty();
}
