// Decides which holes are too small to matter.
#include <algorithm>
#include <cmath>

#include "common/units/Tolerances.h"
#include "member/checks/openings/HoleMeasures.h"
#include "member/checks/openings/WebHoles.h"
#include "member/model/wmember/WMember.h"

namespace {

constexpr float SizesToNext = 8, SizesToEdge = 4;  // clear distances, as multiples of the hole's size

bool StandsAlone(const HoleSite& site, const DesignedHole& hole, const std::vector<DesignedHole>& others) {
  const float clear = SizesToNext * hole.Longest();
  if (hole.Start() < site.start + clear || hole.End() > site.end - clear) return false;
  return std::ranges::none_of(others, [&](const DesignedHole& other) {
    return hole.GapTo(other) < std::max(clear, SizesToNext * other.Longest());
  });
}

bool IsNearEnds(const DesignedHole& hole, float from, float to, float distance) {
  return hole.Start() < from + distance || hole.End() > to - distance;
}

// True if a hole of up to 1 in lies in a zone of low stress. The zones depend on the length of the span.
bool IsTinyInItsZone(const HoleSite& site, const DesignedHole& hole, bool nearTop, bool nearBottom) {
  const size_t span = site.SpanOf(hole.x);
  const HoleSite::Support &left = site.supports[span], &right = site.supports[span + 1];
  const float length = right.location - left.location;
  if (nearTop) return IsNearEnds(hole, left.location, right.location, length / 8);
  const float clearance = length < 10 * site.depth ? length / 6 : Inches(6);
  return !nearBottom && !IsNearEnds(hole, left.end, right.start, clearance);
}

}  // namespace

bool IsSmallHole(HoleRuleSet rules, const DesignedHole& hole) {
  switch (rules) {
    case HoleRuleSet::Standard:
    case HoleRuleSet::Pemrose:
    case HoleRuleSet::GlulamJoist:
    case HoleRuleSet::IndustrialGlulam: return hole.Longest() <= Inches(hole.IsRound() ? 1.5f : 1.125f) + HoleSlack();
    case HoleRuleSet::GlulamBeam: return hole.Longest() <= Millimetres(SmallBeamHole) + DefaultTolerance;
    case HoleRuleSet::Ostrevin:
      return (hole.IsRound() || hole.IsSquare()) && hole.length <= Inches(2) + DefaultTolerance;
    default: return false;
  }
}

int CountLargeWebHoles(const WMember& member) {
  const auto isLarge = [&](const DesignedHole& hole) { return !IsSmallHole(GetHoleRuleSet(member), hole); };
  return static_cast<int>(std::ranges::count_if(DescribeWebHoles(member), isLarge));
}

bool IsSmallOpening(const HoleSite& site, const DesignedHole& hole, const std::vector<DesignedHole>& others) {
  const float d = site.depth, size = hole.Longest();
  if (!(d > 0) || site.supports.size() < 2) return false;
  const bool tiny = size <= Inches(1) + DefaultTolerance;
  const bool fits = tiny ? d >= Inches(7.25f) - DefaultTolerance
                         : size <= std::min(Inches(1.5f), d / 10) + DefaultTolerance && site.supports.size() == 2;
  // In glulam joists, the clear height above and below a hole is the depth of the joist less half the size of the
  // hole: this is how their maker measures it.
  const bool wholeDepth = site.IsGlulam() && !site.isBeam;
  const float above = wholeDepth ? d - size / 2 : site.Above(hole) - (size - hole.height) / 2;
  const float below = wholeDepth ? above : d - size - above;
  if (!fits || std::min(above, below) < SizesToEdge * size || !StandsAlone(site, hole, others)) return false;

  const bool nearTop = above < d / 4, nearBottom = below < d / 4;
  if (tiny) return IsTinyInItsZone(site, hole, nearTop, nearBottom);
  const float length = site.end - site.start;
  if (nearTop) return IsNearEnds(hole, site.start, site.end, length / 8);
  return !nearBottom && !IsNearEnds(hole, site.start, site.end, length / 4);
}

bool AreOpeningsSmall(const HoleSite& site, const std::vector<DesignedHole>& holes) {
  const float most = std::floor((site.end - site.start) / Inches(60));
  return site.rules == HoleRuleSet::IndustrialGlulam && site.uniformLoads && static_cast<float>(holes.size()) <= most &&
         std::ranges::all_of(
             holes, [&](const DesignedHole& hole) { return IsSmallOpening(site, hole, HolesBeside(holes, hole)); });
}

bool AreOpeningsSmall(const WMember& member) {
  return member.GetSpanCount() > 0 && AreOpeningsSmall(DescribeHoleSite(member), DescribeWebHoles(member));
}
