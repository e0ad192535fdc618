#include "building/framing/JoistLayout.h"

#include <algorithm>
#include <cmath>

#include "common/units/Tolerances.h"

namespace {

// Measures positions in plan along the joists of an area, and perpendicular to them.
class JoistAxes {
 public:
  JoistAxes(const WPoint& from, const WPoint& to, WJoistLayout layout) : origin_(from) {
    const double dx = double(to.x) - from.x, dy = double(to.y) - from.y, length = std::hypot(dx, dy);
    alongX_ = dx / length, alongY_ = dy / length;
    if (layout == WJoistLayout::Perpendicular) alongX_ = std::exchange(alongY_, alongX_) * -1;
  }
  double GetAlong(const WPoint& point) const { return Dot(point, alongX_, alongY_); }
  double GetAcross(const WPoint& point) const { return Dot(point, -alongY_, alongX_); }

 private:
  double Dot(const WPoint& point, double x, double y) const {
    return (double(point.x) - origin_.x) * x + (double(point.y) - origin_.y) * y;
  }
  WPoint origin_;
  double alongX_ = 1, alongY_ = 0;
};

class Layout {
 public:
  Layout(const WPointArray& corners, int edge, WJoistLayout layout, float shortest)
      : corners_(corners), axes_(corners[edge], corners[(edge + 1) % corners.size()], layout), shortest_(shortest) {
    for (const WPoint& corner : corners) {
      low_ = std::min(low_, axes_.GetAcross(corner));
      high_ = std::max(high_, axes_.GetAcross(corner));
    }
    startsHigh_ = high_ < -low_;  // the first joist is at the end nearer to the start of the reference edge
  }
  double GetDepth() const { return high_ - low_; }

  // Returns the joist at this distance from the first one, cut to the area; nothing in a tip that is
  // too narrow for a joist with two supports.
  std::optional<WLine> GetJoistAt(double distance) const {
    const double across = startsHigh_ ? high_ - distance : low_ + distance;
    std::vector<std::pair<double, WPoint>> ends;
    for (size_t i = 0; i < corners_.size(); ++i) AddCrossing(i, across, ends);
    if (ends.size() < 2) return std::nullopt;
    const auto [first, last] =
        std::minmax_element(ends.begin(), ends.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
    if (last->first - first->first <= std::max(tolerance_, shortest_)) return std::nullopt;
    return Order(WLine(first->second, last->second));
  }

  bool IsParallel(size_t edge) const {
    return std::abs(axes_.GetAcross(corners_[edge]) - axes_.GetAcross(Next(edge))) <= tolerance_;
  }
  std::vector<WLine> GetHeaders() const {
    std::vector<WLine> headers;
    for (size_t i = 0; i < corners_.size(); ++i) {
      if (!IsParallel(i)) headers.push_back(Order(WLine(corners_[i], Next(i))));
    }
    return headers;
  }

 private:
  const WPoint& Next(size_t edge) const { return corners_[(edge + 1) % corners_.size()]; }
  static WLine Order(WLine line) {
    if (line.GetPoint2() < line.GetPoint1()) line.Reverse();
    return line;
  }

  void AddCrossing(size_t edge, double across, std::vector<std::pair<double, WPoint>>& ends) const {
    const WPoint &from = corners_[edge], &to = Next(edge);
    const double start = axes_.GetAcross(from), end = axes_.GetAcross(to);
    if (across < std::min(start, end) - tolerance_ || across > std::max(start, end) + tolerance_) return;
    if (std::abs(end - start) <= tolerance_) {
      for (const WPoint& corner : {from, to}) ends.emplace_back(axes_.GetAlong(corner), corner);
      return;
    }
    const double share = std::clamp((across - start) / (end - start), 0.0, 1.0);
    const WPoint at = from + (to - from) * static_cast<float>(share);
    ends.emplace_back(axes_.GetAlong(at), at);
  }

  const WPointArray& corners_;
  JoistAxes axes_;
  double low_ = 0, high_ = 0;
  bool startsHigh_ = false;
  double shortest_ = 0;
  double tolerance_ = 2 * corners_[0].GetResolution();
};

}  // namespace

JoistFraming LayOutJoists(const WPointArray& given, int edge, WJoistLayout layout, float spacing, float shortest) {
  JoistFraming framing;
  const int count = static_cast<int>(given.size());
  if (count < 3 || edge < 0 || edge >= count || given[edge].IsEqualInPlan(given[(edge + 1) % count])) return framing;

  const Layout area(given, edge, layout, shortest);
  framing.headers = area.GetHeaders();
  const double depth = area.GetDepth();
  if (depth > 1e6 * std::max(spacing, shortest)) return framing;  // no real floor: the file is damaged
  const double allowance = 2 * given[0].GetResolution();  // a last spacing that is short by only this counts as whole
  const int spaces = spacing <= shortest || spacing <= 0 ? 0 : static_cast<int>((depth + allowance) / spacing);
  double remainder = std::max(0.0, depth - double(spaces) * spacing);
  const auto add = [&](double distance, double width) {
    if (const auto line = area.GetJoistAt(distance)) framing.joists.push_back({*line, static_cast<float>(width)});
  };

  if (layout == WJoistLayout::Perpendicular) {
    remainder /= 2;
    if (remainder <= shortest) remainder = 0;
    add(0, spacing);
    if (remainder > 0) add(remainder, remainder);
    for (int i = 1; i <= spaces; ++i) add(remainder + double(i) * spacing, spacing);
    if (remainder > 0) add(depth, remainder);
  } else {
    for (int i = 0; i <= spaces; ++i) add(double(i) * spacing, spacing);
    const auto last = remainder > shortest ? area.GetJoistAt(depth) : std::nullopt;
    if (last) framing.closing = JoistPlace{*last, static_cast<float>(remainder)};
  }
  return framing;
}
