#include "building/blocks/FaceOutline.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "common/units/UnitConversion.h"

namespace {
float GetLeastLength() {
  return ToInternalLength(1, Metric, Scale::Millimetre);
}

struct Edge {
  FacePoint from, to;
  bool Reaches(float along) const {
    return from.along != to.along && along >= std::min(from.along, to.along) && along <= std::max(from.along, to.along);
  }
  float GetElevation(float along) const {
    return from.elevation + (to.elevation - from.elevation) * (along - from.along) / (to.along - from.along);
  }
};

std::vector<Edge> GetEdges(const FaceOutline& outline) {
  std::vector<Edge> edges;
  for (size_t i = 0; i < outline.size(); ++i) edges.push_back({outline[i], outline[(i + 1) % outline.size()]});
  return edges;
}

// The lower and the upper edge of an outline between two adjacent cuts, where both edges are straight.
struct Span {
  std::array<float, 2> low{}, high{};
  static float GetMiddle(const std::array<float, 2>& edge) { return (edge[0] + edge[1]) / 2; }
  float GetHeight() const { return GetMiddle(high) - GetMiddle(low); }
};

std::optional<Span> GetSpan(const FaceOutline& outline, float start, float end) {
  // The height of an outline may jump at `start` and `end`. So it is measured at a
  // distance from both, a quarter of the length.
  const float quarter = (end - start) / 4;
  Span span;
  for (size_t i : {0, 1}) {
    const float along = i == 0 ? start + quarter : end - quarter;
    std::vector<float> elevations;
    for (const Edge& edge : GetEdges(outline))
      if (edge.Reaches(along)) elevations.push_back(edge.GetElevation(along));
    if (elevations.size() < 2) return {};
    const auto [low, high] = std::ranges::minmax(elevations);
    span.low[i] = low;
    span.high[i] = high;
  }
  for (auto* edge : {&span.low, &span.high}) {
    const auto [first, second] = *edge;
    *edge = {1.5f * first - 0.5f * second, 1.5f * second - 0.5f * first};
  }
  return span;
}

// Returns the coordinates at which an outline has a corner or crosses another outline.
std::vector<float> FindCuts(const std::vector<const FaceOutline*>& outlines) {
  std::vector<float> cuts;
  std::vector<Edge> edges;
  for (const FaceOutline* outline : outlines) {
    for (const FacePoint& point : *outline) cuts.push_back(point.along);
    for (const Edge& edge : GetEdges(*outline)) {
      for (const Edge& other : edges) {
        const float from =
            std::max(std::min(edge.from.along, edge.to.along), std::min(other.from.along, other.to.along));
        const float to = std::min(std::max(edge.from.along, edge.to.along), std::max(other.from.along, other.to.along));
        if (to - from <= GetLeastLength()) continue;
        const float before = edge.GetElevation(from) - other.GetElevation(from);
        const float after = edge.GetElevation(to) - other.GetElevation(to);
        if ((before < 0) != (after < 0)) cuts.push_back(from + (to - from) * before / (before - after));
      }
    }
    for (const Edge& edge : GetEdges(*outline))
      if (edge.from.along != edge.to.along) edges.push_back(edge);
  }
  std::ranges::sort(cuts);
  return cuts;
}

bool Continues(const FaceSlice& slice, const FaceSlice& next) {
  const float least = GetLeastLength();
  if (std::abs(next.start - slice.end) > least) return false;
  const auto isStraight = [&](const std::array<float, 2>& first, const std::array<float, 2>& second) {
    const float ahead = first[1] + (first[1] - first[0]) * (next.end - next.start) / (slice.end - slice.start);
    return std::abs(first[1] - second[0]) <= least && std::abs(ahead - second[1]) <= least;
  };
  return isStraight(slice.low, next.low) && isStraight(slice.high, next.high);
}

void Add(std::vector<FaceSlice>& slices, const FaceSlice& next) {
  const auto before = std::ranges::find_if(slices, [&](const FaceSlice& slice) { return Continues(slice, next); });
  if (before == slices.end()) return slices.push_back(next);
  before->end = next.end;
  before->low[1] = next.low[1];
  before->high[1] = next.high[1];
}
}  // namespace

std::vector<FaceSlice> CutAway(const FaceOutline& outline, const std::vector<FaceOutline>& covers) {
  const float least = GetLeastLength();
  std::vector<const FaceOutline*> outlines{&outline};
  for (const FaceOutline& cover : covers) outlines.push_back(&cover);
  const std::vector<float> cuts = FindCuts(outlines);
  std::vector<FaceSlice> slices;
  float start = cuts.empty() ? 0 : cuts.front();
  for (const float end : cuts) {
    if (end - start <= least) continue;
    const std::optional<Span> whole = GetSpan(outline, start, end);
    std::vector<Span> hidden;
    for (const FaceOutline& cover : covers)
      if (const auto span = GetSpan(cover, start, end)) hidden.push_back(*span);
    std::ranges::sort(hidden, {}, [](const Span& span) { return Span::GetMiddle(span.low); });
    if (whole) {
      Span left = *whole;
      const auto take = [&](const std::array<float, 2>& upTo) {
        Span part{left.low, upTo};
        if (Span::GetMiddle(upTo) > Span::GetMiddle(whole->high)) part.high = whole->high;
        if (part.GetHeight() > least) Add(slices, {start, end, part.low, part.high});
      };
      for (const Span& cover : hidden) {
        if (Span::GetMiddle(cover.low) > Span::GetMiddle(left.low)) take(cover.low);
        if (Span::GetMiddle(cover.high) > Span::GetMiddle(left.low)) left.low = cover.high;
      }
      take(whole->high);
    }
    start = end;
  }
  return slices;
}
