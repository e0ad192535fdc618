#include "member/checks/ijoist/Flange.h"

#include <algorithm>

#include "common/units/UnitConversion.h"
#include "member/checks/shared/Notches.h"
#include "member/checks/shared/SpanGeometry.h"

namespace {

constexpr float UsualThickness = 1.5f;  // of a flange in inches, for sections without a listed flange thickness

bool PressesOnSupport(const DesignRun& run, const Candidate& candidate, int entry, const Interval& reach) {
  constexpr float rounding = 0.001f;
  for (int i = 0; i < std::ssize(run.member.supports); ++i) {
    const float at = run.member.supports[i].location;
    const bool free = (i == 0 && run.member.spans.front().freeStart) ||
                      (i == std::ssize(run.member.spans) && run.member.spans.back().freeEnd);
    if (!free && at > reach.from + rounding && at < reach.to - rounding && !IsLifted(run, candidate, entry, i))
      return true;
  }
  return false;
}

}  // namespace

CompressedFlange FindCompressedFlange(const DesignRun& run, const Candidate& candidate, int entry, int span, float x,
                                      bool positive) {
  const DBSection& section = candidate.section;
  float length = GetUnbracedLength(run, candidate, entry, span, x, positive);
  if (length <= 0 || !(section.b > 0)) return {};
  if (!positive) {
    const Interval reach = BetweenZeroMoments(run, candidate, entry, span, x);
    if (PressesOnSupport(run, candidate, entry, reach)) return {};
    length = std::min(length, reach.Length());
  }
  const float plies = static_cast<float>(candidate.plies);
  const float thickness =
      section.flangeThickness > 0 ? section.flangeThickness : ToInternalLength(UsualThickness, Imperial, Scale::Inch);
  const float apart = section.d - thickness, area = section.b * thickness;
  if (!(apart > 0)) return {};
  return {length / (section.b / plies), section.EI / (area * apart * apart / 2), 1 / (area * apart)};
}
