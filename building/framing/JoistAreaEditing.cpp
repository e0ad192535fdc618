// Draws, drags and reshapes joist areas in plan.
#include <algorithm>
#include <cmath>

#include "building/framing/WDiaphragm.h"
#include "common/geometry/Segments.h"
#include "common/units/Tolerances.h"

namespace {

bool AreInLine(const WPoint& a, const WPoint& b, const WPoint& c) {
  return AreEqual((b.x - a.x) * (c.y - b.y), (b.y - a.y) * (c.x - b.x));
}

bool SegmentsMeet(const WPoint& from1, const WPoint& to1, const WPoint& from2, const WPoint& to2) {
  return IntersectSegmentsInPlan(from1, to1, from2, to2).meet;
}

// True if the segments cross between their ends, like edges of a bow tie. Edges of a valid shape meet only at corners.
bool SegmentsCross(const WPoint& from1, const WPoint& to1, const WPoint& from2, const WPoint& to2) {
  const auto apart = [](WTurn a, WTurn b) { return a != b && a != WTurn::InLine && b != WTurn::InLine; };
  return apart(GetTurn(from1, to1, from2), GetTurn(from1, to1, to2)) &&
         apart(GetTurn(from2, to2, from1), GetTurn(from2, to2, to1));
}

// Gives the area points of its own: walls and other areas that stand on the same points stay when this area changes.
void OwnPoints(WPolygon& area) {
  if (area.IsShared()) area.SetPoints(area.GetPoints());
}

}  // namespace

bool WDiaphragm::ValidateDrawnShape(bool fixCrossing) {
  const int count = static_cast<int>(GetCorners().size());
  if (count < 3) return false;
  if (fixCrossing && count == 4) {
    OwnPoints(*this);
    WPoint *p0 = GetPoint(0), *p1 = GetPoint(1), *p2 = GetPoint(2), *p3 = GetPoint(3);
    if (SegmentsCross(*p0, *p1, *p2, *p3))
      std::swap(*p1, *p2);
    else if (SegmentsCross(*p1, *p2, *p3, *p0))
      std::swap(*p0, *p1);
  }
  const WPointArray corners = GetCorners();
  for (int i = 0; i < count; ++i) {
    if (AreInLine(corners[i], corners[(i + 1) % count], corners[(i + 2) % count])) return false;
  }
  if (count == 3) return true;
  return SegmentsMeet(corners[0], corners[2], corners[1], corners[3]) ||
         SegmentsMeet(corners[0], corners[3], corners[1], corners[2]) ||
         SegmentsMeet(corners[0], corners[1], corners[2], corners[3]);
}

void WDiaphragm::MoveCorners(const WPoint& offset) {
  OwnPoints(*this);
  for (int i = 0; i < GetVertexCount(); ++i) *GetPoint(i) += offset;
}

void WDiaphragm::MoveCorner(const WPoint& dragPoint, const WPoint& displacement) {
  WPointArray others = GetCorners();
  if (others.size() < 3) return;
  const auto distance = [&](const WPoint& corner) { return (corner - dragPoint).GetPlanLength(); };
  const auto nearest = std::min_element(others.begin(), others.end(),
                                        [&](const WPoint& a, const WPoint& b) { return distance(a) < distance(b); });
  const int index = static_cast<int>(nearest - others.begin());
  WPoint moved = *nearest + displacement;
  if (others.size() == 4) others.erase(nearest);
  // The moved corner stays in the plane of the three others.
  const WPoint normal = (others[1] - others[0]).Cross(others[2] - others[0]);
  if (normal.z != 0) moved.z += normal.Dot(others[0] - moved) / normal.z;
  OwnPoints(*this);
  *GetPoint(index) = moved;
}

int WDiaphragm::FindNearestEdge(const WPoint& point) const {
  const std::vector<WLine> edges = GetEdges();
  const auto distance = [&](const WLine& edge) {
    return point.InPlan().GetDistanceToLine(WLine(edge.GetPoint1().InPlan(), edge.GetPoint2().InPlan()));
  };
  const auto nearest = std::min_element(edges.begin(), edges.end(),
                                        [&](const WLine& a, const WLine& b) { return distance(a) < distance(b); });
  return static_cast<int>(nearest - edges.begin());
}

bool WDiaphragm::WouldCrossOppositeEdge(const WPoint& dragPoint, const WPoint& displacement) const {
  const std::vector<WLine> edges = GetEdges();
  if (edges.size() != 4 || displacement.GetLength() == 0) return false;
  const int nearest = FindNearestEdge(dragPoint);
  const WLine &edge = edges[nearest], &opposite = edges[(nearest + 2) % 4];
  const WLineOrientation orientation = edge.GetOrientation();
  const bool straight = orientation == WLineOrientation::ConstantX || orientation == WLineOrientation::ConstantY;
  if (!straight || opposite.GetOrientation() != orientation) return false;
  const int axis = orientation == WLineOrientation::ConstantX ? 0 : 1;
  const float before = edge.GetConstant(), after = before + displacement[axis], limit = opposite.GetConstant();
  return limit > before ? after > limit : after < limit;
}

// Plans the move of an edge: its ends slide along the two adjacent edges, whose directions stay the same.
void WDiaphragm::PlanEdgeMove(int edge, const WPoint& move, float increment, CornerMoves& moves) {
  OwnPoints(*this);
  const int count = static_cast<int>(GetCorners().size());
  const auto slide = [&](int corner, int along) {
    const WPoint from = GetVertex(corner), direction = (from - GetVertex(along)).InPlan();
    const float progress = direction.Dot(move);  // 0: the adjacent edge is perpendicular to the move
    const float length = move.GetPlanLength() * move.GetPlanLength();
    WPoint moved = from + (IsNearZero(progress) ? move : direction * (length / progress));
    moved.x = RoundToIncrement(moved.x, increment);
    moved.y = RoundToIncrement(moved.y, increment);
    moved.z = from.z;
    moves.emplace_back(GetPoint(corner), moved);
  };
  const int next = (edge + 1) % count;
  slide(edge, (edge + count - 1) % count);
  slide(next, (next + 1) % count);
}

void WDiaphragm::MoveEdge(const WPoint& dragPoint, const WPoint& displacement, float increment,
                          const std::vector<WDiaphragm*>& neighbours) {
  const auto centroid = WPolygon(GetCorners()).GetCentroid();
  if (!centroid) return;
  const int nearest = FindNearestEdge(dragPoint);
  const WLine edge = GetEdges()[nearest];
  const WLine inPlan(edge.GetPoint1().InPlan(), edge.GetPoint2().InPlan());
  const WPoint target = (dragPoint + displacement).InPlan();
  const WPoint move = target - target.GetFootOnLine(inPlan);
  if (move.GetLength() == 0) return;

  CornerMoves moves;
  const bool grows = move.Dot(centroid->InPlan() - inPlan.GetMidPoint()) < 0;
  for (WDiaphragm* neighbour : neighbours) {
    if (neighbour == this || !grows) continue;
    const std::vector<WLine> edges = neighbour->GetEdges();
    const auto shared =
        std::find_if(edges.begin(), edges.end(), [&](const WLine& other) { return other.IsCollinear(edge); });
    if (shared == edges.end()) continue;
    neighbour->PlanEdgeMove(static_cast<int>(shared - edges.begin()), move, increment, moves);
  }
  PlanEdgeMove(nearest, move, increment, moves);
  for (const auto& [corner, place] : moves) *corner = place;
}

bool WDiaphragm::FindSupportedLayout(const std::function<bool(WDiaphragm&)>& isSupported) {
  const auto tryLayout = [&](int edge, WJoistLayout newLayout) {
    referenceEdge = edge;
    layout = newLayout;
    UpdateFramingMembers();
    return isSupported(*this);
  };
  for (int edge = 0; edge < static_cast<int>(GetCorners().size()); ++edge) {
    if (tryLayout(edge, WJoistLayout::Parallel) || tryLayout(edge, WJoistLayout::Perpendicular)) return true;
  }
  tryLayout(0, WJoistLayout::Parallel);
  return false;
}
