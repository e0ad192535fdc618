#include "common/geometry/WPolygon.h"

#include <algorithm>

#include "common/geometry/Segments.h"
#include "common/units/Tolerances.h"
#include "platform/core/Archive.h"

const CRuntimeClass& WPolygon::PolygonClass() {
  static const CRuntimeClass& known = RegisterClass({"WPolygon", 1, &CObject::Class(), nullptr});
  return known;
}

WPolygon::~WPolygon() = default;
WPolygon::WPolygon(const WPolygon&) = default;
WPolygon& WPolygon::operator=(const WPolygon&) = default;

WPolygon::WPolygon(const WPointArray& points) : points_(points) {}

WPolygon::WPolygon(const WPointArray& points, WPointArray& shared) {
  SetPoints(points, shared);
}

const WPoint& WPolygon::GetVertex(int index) const {
  return IsShared() ? shared_->at(indices_.at(index)) : points_.at(index);
}

const WPoint* WPolygon::GetPoint(int index) const {
  return index >= 0 && index < GetVertexCount() ? &GetVertex(index) : nullptr;
}

WPoint* WPolygon::GetPoint(int index) {
  return const_cast<WPoint*>(std::as_const(*this).GetPoint(index));
}

WPointArray WPolygon::GetPoints() const {
  if (!IsShared()) return points_;
  WPointArray points;
  for (int index : indices_) points.push_back(shared_->at(index));
  return points;
}

void WPolygon::SetPoints(const WPointArray& points) {
  points_ = points;
  indices_.clear();
  shared_ = nullptr;
}

void WPolygon::SetPoints(const WPointArray& points, WPointArray& shared) {
  std::vector<int> indices;
  for (const WPoint& point : points) indices.push_back(shared.FindOrAdd(point));
  SetIndices(std::move(indices), shared);
}

void WPolygon::SetIndices(std::vector<int> indices, WPointArray& shared) {
  indices_ = std::move(indices);
  shared_ = indices_.empty() ? nullptr : &shared;
  points_.clear();
}

std::vector<WLine> WPolygon::GetEdges() const {
  std::vector<WLine> edges;
  const int count = GetVertexCount();
  for (int i = 0; i < count; ++i) edges.emplace_back(GetVertex(i), GetVertex((i + 1) % count));
  return edges;
}

bool WPolygon::operator==(const WPolygon& other) const {
  if (IsShared() && shared_ == other.shared_) return indices_ == other.indices_;
  return GetPoints().IsEqual(other.GetPoints());
}

WLineOrientation WPolygon::GetOrientation() const {
  const WPoint *first = GetPoint(0), *second = GetPoint(1);
  return first && second ? first->GetOrientation(*second) : WLineOrientation::None;
}

float WPolygon::GetTriangleArea(int a, int b, int c) const {
  return (GetVertex(b) - GetVertex(a)).Cross(GetVertex(c) - GetVertex(a)).GetLength() / 2;
}

float WPolygon::GetArea() const {
  float area = 0;
  for (int i = 2; i < GetVertexCount(); ++i) area += GetTriangleArea(0, i - 1, i);
  return area;
}

std::optional<WPoint> WPolygon::GetCentroid() const {
  const int count = GetVertexCount();
  if (count < 3) return std::nullopt;
  const WPoint& base = GetVertex(0);
  WPoint sum;  // sum of the vertices, relative to the first one
  if (count <= 4) {
    for (int i = 1; i < count; ++i) sum += GetVertex(i) - base;
    return base + sum / static_cast<float>(count);
  }
  for (int i = 2; i < count; ++i) {
    sum += (GetVertex(i - 1) - base + GetVertex(i) - base) * (GetTriangleArea(0, i - 1, i) / 3);
  }
  const float area = GetArea();
  if (IsNearZero(area)) return std::nullopt;
  return base + sum / area;
}

WPoint WPolygon::GetNormal(bool upwards) const {
  WPoint normal;
  for (int i = 2; i < GetVertexCount() && normal.GetLength() == 0; ++i) {  // if corners coincide, later ones are tried
    normal = (GetVertex(i - 1) - GetVertex(0)).Cross(GetVertex(i) - GetVertex(0));
  }
  normal.Normalize();
  if (upwards) {
    const float deciding = !IsNearZero(normal.z) ? normal.z : !IsNearZero(normal.x) ? normal.x : normal.y;
    if (deciding < 0) normal = -normal;
  }
  return normal;
}

bool WPolygon::IsPlanar() const {
  const WPoint normal = GetNormal(false);
  for (int i = 1; i < GetVertexCount(); ++i) {
    const WPoint away = GetVertex(i) - GetVertex(0);
    const float tolerance = GetVertex(i).GetResolution() + DefaultTolerance * away.GetLength();
    if (std::abs(normal.Dot(away)) > tolerance) return false;
  }
  return true;
}

void WPolygon::Serialize(CArchive& archive) {
  bool shared = IsShared();
  if (archive.context.libraryForm || (archive.IsLoading() && archive.GetSchema(PolygonClass()) == 0)) {
    shared = true;
  } else {
    archive& shared;
  }
  if (archive.IsLoading()) SetPoints({});
  if (shared)
    SerializeSharedIndices(archive, indices_, shared_);
  else
    points_.Serialize(archive);
}

WPlaceInPolygon WPoint::LocateInPolygon(const WPolygon& polygon, WLine* edge) const {
  WPointArray corners;  // without repeated corners
  for (const WPoint& point : polygon.GetPoints()) {
    if (corners.empty() || !point.IsEqualInPlan(corners.back())) corners.push_back(point);
  }
  while (corners.size() > 1 && corners.front().IsEqualInPlan(corners.back())) corners.pop_back();
  if (corners.size() < 3) return WPlaceInPolygon::Outside;
  WTurn inside = WTurn::InLine;
  for (size_t i = 0; i < corners.size(); ++i) {
    const WLine side(corners[i], corners[(i + 1) % corners.size()]);
    const WTurn turn = GetTurn(*this, side.GetPoint1(), side.GetPoint2());
    if (turn == WTurn::InLine) {
      const WPlaceOnLine place = LocateOnLine(side);
      if (place == WPlaceOnLine::Off || place == WPlaceOnLine::Before || place == WPlaceOnLine::Beyond) {
        return WPlaceInPolygon::Outside;
      }
      const bool between = place == WPlaceOnLine::Between;
      if (edge) *edge = between ? side : WLine(*this, *this);
      return between ? WPlaceInPolygon::OnEdge : WPlaceInPolygon::AtVertex;
    }
    if (i == 0) inside = turn;
    if (turn != inside) return WPlaceInPolygon::Outside;
  }
  return WPlaceInPolygon::Inside;
}

namespace {

// The part of a segment that lies within a convex outline in plan, as ratios of the segment's length.
struct Stretch {
  double from = 0, to = 1;
  bool IsEmpty() const { return from > to; }
};

Stretch ClipToPolygon(const WLine& segment, const WPolygon& polygon, double tolerance) {
  const WPointArray corners = polygon.GetPoints();
  double area = 0;  // twice the area; positive if the outline is counter-clockwise
  for (size_t i = 2; i < corners.size(); ++i) {
    area += (corners[i - 1] - corners[0]).InPlan().Cross((corners[i] - corners[0]).InPlan()).z;
  }
  Stretch inside;
  for (size_t i = 0; i < corners.size(); ++i) {
    const WPoint &from = corners[i], &to = corners[(i + 1) % corners.size()];
    const double dx = double(to.x) - from.x, dy = double(to.y) - from.y, length = std::hypot(dx, dy);
    if (length == 0) continue;
    const auto depth = [&](const WPoint& point) {  // distance of the point from this edge, positive inwards
      const double left = (dx * (double(point.y) - from.y) - dy * (double(point.x) - from.x)) / length;
      return std::abs(left) <= tolerance ? 0 : area < 0 ? -left : left;
    };
    const double start = depth(segment.GetPoint1()), end = depth(segment.GetPoint2());
    if (start < 0 && end < 0) return {1, 0};
    if (start < 0) inside.from = std::max(inside.from, start / (start - end));
    if (end < 0) inside.to = std::min(inside.to, start / (start - end));
  }
  return inside;
}

}  // namespace

WPolygonCrossing WLine::LocateInPolygon(const WPolygon& polygon, std::array<WPoint, 2>* crossings) const {
  using enum WPolygonCrossing;
  const WPoint ends[] = {GetPoint1(), GetPoint2()};
  const WPlaceInPolygon places[] = {ends[0].LocateInPolygon(polygon), ends[1].LocateInPolygon(polygon)};
  const auto count = [&](WPlaceInPolygon place) { return std::count(std::begin(places), std::end(places), place); };
  const auto inside = count(WPlaceInPolygon::Inside), outside = count(WPlaceInPolygon::Outside);
  if (inside == 2) return Inside;

  const double tolerance = std::max(ends[0].GetResolution(), ends[1].GetResolution());
  const Stretch stretch = ClipToPolygon(*this, polygon, tolerance);
  if (polygon.GetVertexCount() < 3 || stretch.IsEmpty()) return Apart;
  const WPoint from = GetPointAtShare(static_cast<float>(stretch.from));
  const WPoint to = GetPointAtShare(static_cast<float>(stretch.to));
  if (crossings) *crossings = {places[0] == WPlaceInPolygon::Inside ? to : from, to};
  if (outside == 0 && inside == 1) return InsideToBoundary;
  if (inside == 1) return Leaves;

  const bool touches = (stretch.to - stretch.from) * GetDirection().GetPlanLength() <= 4 * tolerance;
  const std::vector<WLine> edges = polygon.GetEdges();
  const auto edge = std::find_if(edges.begin(), edges.end(), [&](const WLine& candidate) {
    return from.IsOnLine(candidate) && to.IsOnLine(candidate);
  });
  const bool wholeEdge = edge != edges.end() && from.IsAtLineEnd(*edge) && to.IsAtLineEnd(*edge);
  if (outside == 0) {
    if (touches) return TouchesVertex;
    return edge == edges.end() ? Chord : wholeEdge ? OnEdgeFromVertex : OnEdge;
  }
  if (touches) return outside == 2 ? TouchesVertex : TouchesWithEnd;
  if (edge != edges.end()) return wholeEdge ? ContainsEdge : AlongEdgeFromEnd;
  return outside == 2 ? Through : ThroughFromBoundary;
}

bool WLine::CrossesPolygon(const WPolygon& polygon) const {
  return LocateInPolygon(polygon) >= WPolygonCrossing::AlongEdgeFromEnd;
}
