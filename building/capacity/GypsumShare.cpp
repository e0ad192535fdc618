// Canada: computes what percentage of a storey's seismic force its gypsum board resists, and how much O86 11.8.8
// permits.
#include "building/capacity/GypsumShare.h"

#include <cmath>

#include "building/capacity/CapacitySteps.h"
#include "building/lateral/FindingCode.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/BuildingQueries.h"
#include "common/units/Tolerances.h"

float GetGypsumShareLimit(int level, int levels) {
  constexpr std::array<float, 6> manyStoreys{25, 25, 40, 40, 60, 60};
  if (levels > 4) return manyStoreys[static_cast<size_t>(std::clamp(level, 1, 6) - 1)];
  return std::max(80.0f - 20 * static_cast<float>(levels - level), 40.0f);
}

namespace {
GypsumShare::Applicability FindState(const LateralRun& run, int level, WForceGroup group, int direction) {
  using enum GypsumShare::Applicability;
  switch (GetWallLimitCase(run.structure, level, group, run.Settings())) {
    case WallLimit::ManyLevels: return ManyStoreys;
    case WallLimit::HighLevel: return HighStorey;
    case WallLimit::WindSetting: return IgnoredWind;
    case WallLimit::SeismicSetting: return IgnoredSeismic;
    case WallLimit::WetGypsum: return Damp;
    case WallLimit::None: break;
  }
  const WSeismicSite site(run.structure.site, run.Settings(), run.input.seismicRun);
  constexpr float unit = 1.001f;
  const bool withoutLimit = site.GetRd(direction) <= unit && site.GetRo(direction) <= unit;
  return run.Settings().IsO86AtLeast(2014) && withoutLimit ? UnitFactors : Applies;
}

// Adds a wall's strengths, and the force that its gypsum board resists. The two sides of a segment share its
// force in proportion to their resistances. So if the panels on one side buckle and resist less, gypsum board
// on the other side gets more of the force.
void AddWall(GypsumShare& share, const WallResults& wall, DesignRow row, WDiaphragmMode diaphragm) {
  const WallDesign& design = wall.designs(row, diaphragm);
  if (design.construction.type == WallType::Proprietary) return;
  for (const SegmentResults& segment : wall.segments) {
    const SegmentCase& own = segment.cases(row, diaphragm);
    if (!own.counts) continue;
    float gypsum = 0, others = 0;
    for (size_t side : {0u, 1u}) {
      const bool isGypsum = design.construction.sides[side].sheathing.GetDesignClass() == SheathingClass::Gypsum;
      (isGypsum ? gypsum : others) += own.sideResistance[side];
    }
    share.gypsumResistance += gypsum * own.length;
    share.otherResistance += others * own.length;
    // Uplift may leave a segment without any strength. Then its force is shared between gypsum board and the other
    // sheathing by the strengths that they have without uplift.
    if (IsNearZero(gypsum + others)) gypsum = design.gypsumSum, others = design.woodSum;
    if (!IsNearZero(gypsum + others)) share.gypsumForce += gypsum / (gypsum + others) * own.force;
  }
}

GypsumShare FindShare(const LateralRun& run, int level, int direction, DesignRow row, WDiaphragmMode diaphragm) {
  GypsumShare share;
  share.state = FindState(run, level, GetGroup(row), direction);
  const bool applies = share.state == GypsumShare::Applicability::Applies;
  if (applies || share.state == GypsumShare::Applicability::UnitFactors)
    share.limit = GetGypsumShareLimit(level, run.GetLevelCount());
  for (int line : run.GetLines(direction)) {
    share.force += std::abs(run.results.At(line, level).force(row, diaphragm));
    for (int wall : run.GetShearWalls(line, level)) AddWall(share, run.results.walls[wall], row, diaphragm);
  }
  if (!IsSeismic(row)) return share;  // the limit for gypsum board holds for earthquakes only
  if (share.force < DefaultTolerance || !(applies || share.state == GypsumShare::Applicability::HighStorey))
    return share;
  share.share = 100 * share.gypsumForce / share.force;
  share.exceeded = share.share > share.limit + 0.001f;
  share.othersLack = share.exceeded && 100 - share.limit > 100 * share.otherResistance / share.force;
  share.allLack = share.force > (share.gypsumResistance + share.otherResistance) * (1 + DefaultTolerance);
  return share;
}
}  // namespace

void CheckGypsumShare(LateralRun& run, int level) {
  StoreyResults& storey = run.results.storeys[level - 1];
  const GypsumShare* worst = nullptr;
  FindingCases exceeded;
  for (DesignRow row : DesignRows) {
    for (WDiaphragmMode diaphragm : Diaphragms) {
      for (int direction : {0, 1}) {
        GypsumShare& share = storey.gypsum(row, diaphragm)[direction];
        share = FindShare(run, level, direction, row, diaphragm);
        if (!share.exceeded) continue;
        exceeded.Add({row, diaphragm});
        if (!worst || share.share > worst->share) worst = &share;
      }
    }
  }
  if (run.now.lastCycle && worst)
    run.Fail({.code = FindingCode::GypsumShareExceeded,
              .level = level,
              .values = {worst->share, worst->limit},
              .cases = exceeded});
}
