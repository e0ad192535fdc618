#include "building/lateral/SplitOverSupports.h"

#include <algorithm>

#include "common/loads/WLoad.h"

namespace {
// Returns the share of a force at `x` that support k takes: 1 at the support, falling to 0 at its neighbours. Of
// several supports at one place the first one takes everything.
double GetShare(const std::vector<float>& positions, size_t k, double x) {
  const double own = positions[k];
  if (k > 0 && positions[k - 1] == positions[k]) return 0;
  if (x <= own) {
    if (k == 0) return 1;
    const double before = positions[k - 1];
    return x <= before ? 0 : (x - before) / (own - before);
  }
  const auto next = std::upper_bound(positions.begin(), positions.end(), positions[k]);
  if (next == positions.end()) return 1;
  return x >= *next ? 0 : (*next - x) / (*next - own);
}
}  // namespace

std::vector<double> SplitOverSupports(const WLoad& load, const std::vector<float>& positions) {
  std::vector<double> reactions(positions.size());
  const double start = load.GetStart(), end = load.GetEnd();
  const double width = load.GetDistribution() == WDistribution::Area ? load.GetTributaryWidth() : 1;
  const double atStart = load.GetMagnitude(WLoadEnd::Start) * width, atEnd = load.GetMagnitude(WLoadEnd::End) * width;
  if (load.GetDistribution() == WDistribution::Point) {
    for (size_t k = 0; k < positions.size(); ++k) reactions[k] = atStart * GetShare(positions, k, start);
    return reactions;
  }
  if (end <= start) return reactions;
  std::vector<double> breaks{start, end};
  for (float position : positions)
    if (position > start && position < end) breaks.push_back(position);
  std::sort(breaks.begin(), breaks.end());
  const auto intensity = [&](double x) { return atStart + (atEnd - atStart) * (x - start) / (end - start); };
  for (size_t k = 0; k < positions.size(); ++k) {
    for (size_t i = 1; i < breaks.size(); ++i) {
      const double from = breaks[i - 1], to = breaks[i], middle = (from + to) / 2;
      const auto value = [&](double x) { return intensity(x) * GetShare(positions, k, x); };
      // Simpson's rule is exact for the product of two linear functions, and the shares are linear between two breaks.
      reactions[k] += (to - from) / 6 * (value(from) + 4 * value(middle) + value(to));
    }
  }
  return reactions;
}
