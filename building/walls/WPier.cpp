#include "building/walls/WPier.h"

#include <algorithm>
#include <cmath>

namespace {

struct Heights {
  float top = 0, bottom = 0;
};

Heights GetHeights(const WOpening& opening) {
  return {opening.GetVertex(1).z, opening.GetVertex(3).z};
}

Heights Join(Heights a, Heights b) {
  return {std::max(a.top, b.top), std::min(a.bottom, b.bottom)};
}

WPoint At(const WPoint& place, float elevation) {
  return {place.x, place.y, elevation};
}

}  // namespace

int WWallPiers::Add(const WPoint& corner, const WPoint& opposite, WPierKind kind) {
  const WPier pier(corner, opposite, skew_, kind);
  if (pier.GetVertexCount() == 0) return NoPier;
  piers_.push_back(pier);
  return static_cast<int>(piers_.size()) - 1;
}

WWallPiers::WWallPiers(const WQuadrilateral& wall, const WOpeningArray& given, bool uniformHeights,
                       const AspectFactor& factor)
    : skew_(wall.GetOrientation() == WLineOrientation::Skew),
      length_(wall.GetBaseLine().GetPlanLength()),
      height_(wall.GetHeight(WHeightOf::Lower)) {
  if (given.empty() || !wall.GetPoint(3)) return;
  WOpeningArray sorted = given;
  sorted.SortByStart();
  std::vector<Heights> heights;
  for (const WOpening& opening : sorted) heights.push_back(GetHeights(opening));
  if (uniformHeights) {
    Heights all = heights[0];
    for (const Heights& own : heights) all = Join(all, own);
    std::fill(heights.begin(), heights.end(), all);
  }

  const int count = static_cast<int>(sorted.size());
  const float wallBottom = wall.GetVertex(3).z, wallTop = wall.GetVertex(1).z;
  for (int i = 0; i < count; ++i) {
    const WPoint start = sorted[i].GetLowEnd(), end = sorted[i].GetHighEnd();
    openingWidths_.push_back(sorted[i].GetBaseLine().GetPlanLength());
    AtOpening at;
    at.above = Add(At(start, heights[i].top), At(end, wallTop), WPierKind::AboveBelowOpening);
    at.below = Add(At(start, wallBottom), At(end, heights[i].bottom), WPierKind::AboveBelowOpening);
    openings_.push_back(at);
  }
  for (int j = 0; j <= count; ++j) {
    const WPoint start = j == 0 ? wall.GetLowEnd() : sorted[j - 1].GetHighEnd();
    const WPoint end = j == count ? wall.GetHighEnd() : sorted[j].GetLowEnd();
    const Heights reach = Join(heights[std::max(j - 1, 0)], heights[std::min(j, count - 1)]);
    AtSegment at;
    at.fullHeight = Add(At(start, reach.top), At(end, reach.bottom), WPierKind::FullHeight);
    at.above = Add(At(start, reach.top), At(end, wallTop), WPierKind::AboveBelowPier);
    at.below = Add(At(start, wallBottom), At(end, reach.bottom), WPierKind::AboveBelowPier);
    segments_.push_back(at);
    if (j < count) openings_[j].before = at.fullHeight;
    if (j > 0) openings_[j - 1].after = at.fullHeight;
    if (at.fullHeight == NoPier) continue;
    WPier& pier = piers_[at.fullHeight];
    for (int side : {0, 1}) pier.aspectFactors[side] = factor(pier.GetWidth(), pier.GetPierHeight(), side);
  }
}

// Returns the part of an opening's width whose shear the pier next to it resists. Both piers share it by their widths.
float WWallPiers::GetWidthShare(int opening, bool after) const {
  const AtOpening& at = openings_[opening];
  const float both = GetWidth(at.before) + GetWidth(at.after);
  return both == 0 ? 0 : GetWidth(after ? at.after : at.before) * openingWidths_[opening] / both;
}

float WWallPiers::GetStrapForce(int opening, bool after, int direction, int forceCase) const {
  const AtOpening& at = openings_[opening];
  const int strap = at.above != NoPier ? at.above : at.below;
  return strap == NoPier ? 0 : piers_[strap].force[direction][forceCase] * GetWidthShare(opening, after);
}

void WWallPiers::DistributeForces(float shear, int direction, int forceCase, const std::vector<float>& across) {
  Spread(shear, direction, forceCase, {});
  if (std::ranges::all_of(across, [](float each) { return each == 0; })) return;
  std::vector<float> alone;
  for (const WPier& pier : piers_) alone.push_back(pier.force[direction][forceCase]);
  Spread(shear, direction, forceCase, across);
  for (size_t i = 0; i < piers_.size(); ++i) {
    float& force = piers_[i].force[direction][forceCase];
    if (std::abs(alone[i]) > std::abs(force)) force = alone[i];
  }
}

void WWallPiers::Spread(float shear, int direction, int forceCase, const std::vector<float>& across) {
  const auto set = [&](int pier, float force) {
    if (pier != NoPier) piers_[pier].force[direction][forceCase] = force;
  };
  // The strap force at an opening is the overturning couple there, divided by the heights of the wall above and below.
  for (size_t i = 0; i < openings_.size(); ++i) {
    const AtOpening& at = openings_[i];
    const float heights = GetHeight(at.above) + GetHeight(at.below);
    const float couple = shear * (height_ + (i < rises_.size() ? rises_[i] : 0)) / length_ +
                         (i < across.size() ? std::copysign(1.0f, shear) * across[i] : 0);
    const float strap = heights == 0 ? 0 : couple / heights;
    set(at.above, strap);
    set(at.below, strap);
  }
  const int count = static_cast<int>(openings_.size());
  for (int j = 0; j < static_cast<int>(segments_.size()); ++j) {
    const AtSegment& at = segments_[j];
    const float width = GetWidth(at.fullHeight);
    if (width == 0) continue;
    const float shares = (j > 0 ? GetWidthShare(j - 1, true) : 0) + (j < count ? GetWidthShare(j, false) : 0);
    const float unitShear = shear / length_ * (width + shares) / width;
    set(at.fullHeight, unitShear);
    const float straps = (j > 0 ? GetStrapForce(j - 1, true, direction, forceCase) : 0) +
                         (j < count ? GetStrapForce(j, false, direction, forceCase) : 0);
    const float rest = (unitShear * width - straps) / width;
    set(at.above, rest);
    set(at.below, rest);
  }
}

float WWallPiers::GetSegmentShear(int segment, int direction, int forceCase) const {
  const int pier = segments_.at(segment).fullHeight;
  return pier == NoPier ? 0 : piers_[pier].force[direction][forceCase];
}

int WWallPiers::FindGoverningPier(int direction, int forceCase) const {
  std::vector<int> candidates;
  for (const AtSegment& at : segments_) candidates.insert(candidates.end(), {at.above, at.below, at.fullHeight});
  for (const AtOpening& at : openings_) candidates.insert(candidates.end(), {at.below, at.above});
  int governing = NoPier;
  float largest = -1;
  for (int pier : candidates) {
    if (pier == NoPier) continue;
    const float ratio = std::abs(piers_[pier].force[direction][forceCase] / piers_[pier].GetMinAspectFactor());
    // Without force, a pier with an aspect factor of 0 gives the ratio 0 / 0, which
    // isn't a number. Such a pier is skipped too.
    if (!(ratio > largest)) continue;
    largest = ratio;
    governing = pier;
  }
  return governing;
}
