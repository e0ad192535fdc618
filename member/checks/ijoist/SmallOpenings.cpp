// Holes that are too small to matter.
#include <algorithm>
#include <cmath>

#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/checks/ijoist/WebHoles.h"
#include "member/model/wmember/WMember.h"
#include "platform/core/Text.h"

namespace {

constexpr float SizesToNext = 8, SizesToEdge = 4;  // clear distances, in sizes of the hole

float Inches(float value) {
  return ToInternalLength(value, Imperial, Scale::Inch);
}

bool StandsAlone(const JoistWeb& web, const DesignedHole& hole, const std::vector<DesignedHole>& others) {
  const float clear = SizesToNext * hole.Longest();
  if (hole.Start() < web.start + clear || hole.End() > web.end - clear) return false;
  return std::ranges::none_of(others, [&](const DesignedHole& other) {
    const float gap = std::fabs(other.x - hole.x) - (other.length + hole.length) / 2;
    return &other != &hole && gap < std::max(clear, SizesToNext * other.Longest());
  });
}

bool IsNearEnds(const DesignedHole& hole, float from, float to, float distance) {
  return hole.Start() < from + distance || hole.End() > to - distance;
}

// Up to 1 in, by the span that it is in.
bool IsTinyInItsZone(const JoistWeb& web, const DesignedHole& hole, bool nearTop, bool nearBottom) {
  size_t span = 0;
  while (span + 2 < web.supports.size() && hole.x > web.supports[span + 1].location) ++span;
  const JoistWeb::Support &left = web.supports[span], &right = web.supports[span + 1];
  const float length = right.location - left.location;
  if (nearTop) return IsNearEnds(hole, left.location, right.location, length / 8);
  const float clearance = length < 10 * web.depth ? length / 6 : Inches(6);
  return !nearBottom && !IsNearEnds(hole, left.end, right.start, clearance);
}

}  // namespace

bool HasOnlyUniformLoads(const WMember& member) {
  return std::ranges::all_of(member.data.loads, [](const WLoad* load) {
    const WLoadShape shape = load->GetShapeCode();
    return shape == WLoadShape::FullLine || shape == WLoadShape::FullArea || IsWebHole(*load);
  });
}

bool IsSmallHole(const DesignedHole& hole) {
  return hole.Longest() <= Inches(hole.IsRound() ? 1.5f : 1.125f) + 0.1f;
}

int CountLargeWebHoles(const WMember& member) {
  return static_cast<int>(std::ranges::count_if(DescribeWebHoles(member), std::not_fn(IsSmallHole)));
}

bool IsSmallOpening(const JoistWeb& web, const DesignedHole& hole, const std::vector<DesignedHole>& others) {
  const float d = web.depth, size = hole.Longest();
  if (!(d > 0) || web.supports.size() < 2) return false;
  const bool tiny = size <= Inches(1) + DefaultTolerance;
  const bool fits = tiny ? d >= Inches(7.25f) - DefaultTolerance
                         : size <= std::min(Inches(1.5f), d / 10) + DefaultTolerance && web.supports.size() == 2;
  const float centre = hole.centreHeight > 0 ? hole.centreHeight : d / 2;
  const float above = d - centre - size / 2, below = centre - size / 2;
  if (!fits || std::min(above, below) < SizesToEdge * size || !StandsAlone(web, hole, others)) return false;

  const bool nearTop = above < d / 4, nearBottom = below < d / 4;
  if (tiny) return IsTinyInItsZone(web, hole, nearTop, nearBottom);
  const float length = web.end - web.start;
  if (nearTop) return IsNearEnds(hole, web.start, web.end, length / 8);
  return !nearBottom && !IsNearEnds(hole, web.start, web.end, length / 4);
}

bool AreOpeningsSmall(const WMember& member) {
  if (!EqualNoCase(member.data.product.GetSpeciesName(), "industrial") || member.GetSpanCount() < 1) return false;
  const JoistWeb web = DescribeWeb(member);
  const std::vector<DesignedHole> holes = DescribeWebHoles(member);
  const float most = std::floor((web.end - web.start) / Inches(60));
  return web.uniformLoads && static_cast<float>(holes.size()) <= most &&
         std::ranges::all_of(holes, [&](const DesignedHole& hole) { return IsSmallOpening(web, hole, holes); });
}
