#include "member/checks/ijoist/PointLoadLimit.h"

#include <algorithm>
#include <map>
#include <numeric>

#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/checks/shared/CrossingWalls.h"

bool CheckLargestPointLoad(const DesignRun& run, const Candidate& candidate, MemberDesignData& results) {
  if (!candidate.IsPinnedTruss() || run.member.service.IsVertical()) return true;
  const float pin = candidate.grade.pinDistance[0];
  const bool heavySeries = pin > 0 && !AreEqual(pin, ToInternalLength(2.5f, Imperial, Scale::Inch));
  MemberDesignData::PointLoad& found = results.pointLoad;
  found.allowed =
      ToInternalForce(heavySeries ? 1400 : 700, Imperial, Scale::Pound) * static_cast<float>(candidate.plies);
  for (int entry = 1; entry < run.analysis->combinationCount; ++entry) {
    for (const PointLoadByType& point : run.Combination(entry).pointLoads) {
      const auto standsOn = [&](const DesignSupport& support) {
        return support.bearing.type != SupportType::Unset && AreEqual(point.x, support.location);
      };
      if (std::ranges::any_of(run.member.supports, standsOn)) continue;
      found.largest = std::max(found.largest, std::accumulate(point.byLoadType.begin(), point.byLoadType.end(), 0.0f));
    }
    // Walls that cross the truss press on its chord like posts. Those above a support are carried by the support.
    std::map<float, float> walls;  // force by start
    for (const CrossingWall& wall : FindCrossingWalls(run, entry, candidate.section.d)) {
      const auto carries = [&](const DesignSupport& support) {
        return support.bearing.type != SupportType::Unset && wall.start <= support.location &&
               support.location <= wall.end;
      };
      if (std::ranges::none_of(run.member.supports, carries)) walls[wall.start] += wall.force;
    }
    for (const auto& [start, force] : walls) found.largest = std::max(found.largest, force);
  }
  found.exceeded = found.largest > found.allowed + DefaultTolerance;
  return !found.exceeded;
}
