#include "member/checks/ijoist/PointLoadLimit.h"

#include <algorithm>
#include <numeric>

#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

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
  }
  found.exceeded = found.largest > found.allowed + DefaultTolerance;
  return !found.exceeded;
}
