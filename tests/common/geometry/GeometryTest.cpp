#include <gtest/gtest.h>

#include <numbers>

#include "common/geometry/Segments.h"
#include "common/geometry/WLine.h"
#include "common/geometry/WQuadrilateral.h"
#include "common/units/RegionScope.h"
#include "platform/core/Archive.h"
#include "tests/common/geometry/Places.h"

INSTANTIATE_TEST_SUITE_P(Places, Anywhere, AllPlaces());

namespace {

TEST(RoundToIncrement, UsesThePlanGridByDefault) {
  const RegionScope us(REGION::USA);
  EXPECT_EQ(RoundToIncrement(-7.3f, 0.5f), -7.5f);
  EXPECT_EQ(RoundToIncrement(7.3f, 0), 7);
  const RegionScope canada(REGION::Canada);
  EXPECT_EQ(RoundToIncrement(1013, 0), 1025);
}

TEST_P(Anywhere, PointsAreOnOrOffASegment) {
  const WLine straight(At(0, 0), At(100, 0)), skew(At(0, 0), At(300, 400));
  struct Case {
    const WLine& line;
    WPoint point;
    WPlaceOnLine expected;
  };
  for (const Case& c :
       {Case{straight, At(0, 0), WPlaceOnLine::AtStart}, Case{straight, At(100, 0), WPlaceOnLine::AtEnd},
        Case{straight, At(50, 0), WPlaceOnLine::Between}, Case{straight, At(-10, 0), WPlaceOnLine::Before},
        Case{straight, At(110, 0), WPlaceOnLine::Beyond}, Case{straight, At(50, 10), WPlaceOnLine::Off},
        Case{skew, At(99, 132), WPlaceOnLine::Between}, Case{skew, At(330, 440), WPlaceOnLine::Beyond},
        Case{skew, At(99, 140), WPlaceOnLine::Off}}) {
    EXPECT_EQ(c.point.LocateOnLine(c.line), c.expected) << c.point.x << ", " << c.point.y;
  }
  // Floats can't represent a third of the length exactly, but the point counts as on the line.
  EXPECT_EQ(skew.GetPointAtShare(1 / 3.0f).LocateOnLine(skew), WPlaceOnLine::Between);
  const WLine point(At(5, 5), At(5, 5));
  EXPECT_EQ(At(5, 5).LocateOnLine(point), WPlaceOnLine::AtStart);
  EXPECT_EQ(At(50, 5).LocateOnLine(point), WPlaceOnLine::Off);
}

TEST_P(Anywhere, SegmentsCrossTouchOrMiss) {
  using enum WCrossing;
  struct Case {
    WPoint from1, to1, from2, to2;
    WCrossing expected;
  };
  const Case cases[] = {
      {At(0, 0), At(100, 0), At(50, -50), At(50, 50), Crossing},
      {At(0, 0), At(100, 0), At(50, 0.5f), At(50, 50), Crossing},  // a gap of 0.5 counts as meeting
      {At(0, 0), At(100, 0), At(50, 40), At(50, 90), None},
      {At(0, 0), At(100, 0), At(100, 0), At(200, 0), TouchingEnds},
      {At(0, 0), At(100, 0), At(200, 0), At(300, 0), Disjoint},
      {At(0, 0), At(100, 0), At(0, 30), At(100, 30), Parallel},
      {At(20, 0), At(80, 0), At(0, 0), At(100, 0), Within},
      {At(0, 0), At(100, 0), At(20, 0), At(80, 0), Containing},
      {At(0, 0), At(100, 0), At(50, 0), At(150, 0), Overlapping},
      {At(0, 0), At(100, 0), At(100, 0), At(0, 0), SameEnds},
  };
  for (const Case& c : cases) {
    EXPECT_EQ(WLine(c.from1, c.to1).Intersect(WLine(c.from2, c.to2)), c.expected) << &c - cases;
  }
  WPoint at;
  WLine(At(0, 0, 0), At(100, 100, 50)).Intersect(WLine(At(0, 100), At(100, 0)), &at);
  ExpectNear(at, At(50, 50, 25));
}

TEST_P(Anywhere, PointsAreInsideOrOutsideAnOutline) {
  const WPolygon square({At(0, 0), At(1000, 0), At(1000, 1000), At(0, 1000)});
  const WPolygon triangle({At(0, 0), At(1000, 0), At(1000, 0), At(0, 1000)});  // one corner occurs twice
  struct Case {
    const WPolygon& polygon;
    WPoint point;
    WPlaceInPolygon expected;
  };
  for (const Case& c :
       {Case{square, At(500, 500), WPlaceInPolygon::Inside}, Case{square, At(500, 0), WPlaceInPolygon::OnEdge},
        Case{square, At(1000, 1000), WPlaceInPolygon::AtVertex}, Case{square, At(1500, 500), WPlaceInPolygon::Outside},
        Case{square, At(1500, 0), WPlaceInPolygon::Outside}, Case{triangle, At(200, 200), WPlaceInPolygon::Inside},
        Case{triangle, At(500, 500), WPlaceInPolygon::OnEdge}, Case{triangle, At(0, 500), WPlaceInPolygon::OnEdge},
        Case{triangle, At(700, 700), WPlaceInPolygon::Outside}}) {
    EXPECT_EQ(c.point.LocateInPolygon(c.polygon), c.expected) << c.point.x << ", " << c.point.y;
  }
  EXPECT_EQ(At(0, 0).LocateInPolygon(WPolygon()), WPlaceInPolygon::Outside);
  const WPolygon flat({At(0, 0), At(100, 0), At(200, 0)});
  EXPECT_EQ(At(50, 0).LocateInPolygon(flat), WPlaceInPolygon::OnEdge);
  EXPECT_EQ(At(50, 10).LocateInPolygon(flat), WPlaceInPolygon::Outside);

  EXPECT_NEAR(square.GetArea(), 1e6, 50);
  EXPECT_NEAR(triangle.GetArea(), 5e5, 50);
  ExpectNear(*square.GetCentroid(), At(500, 500));
  EXPECT_FALSE(WPolygon({At(0, 0), At(10, 0)}).GetCentroid());
  ExpectNear(WPolygon({At(0, 0), At(0, 100), At(100, 100)}).GetNormal(true), Z_AXIS, 0);
  EXPECT_EQ(WPolygon({At(0, 0), At(10, 0), At(20, 0)}).GetNormal(true), ORIGIN);
}

TEST_P(Anywhere, SegmentsCrossAnOutlineOrNot) {
  using enum WPolygonCrossing;
  const WPolygon square({At(0, 0), At(1000, 0), At(1000, 1000), At(0, 1000)});
  struct Case {
    WPoint from, to;
    WPolygonCrossing expected;
  };
  const Case cases[] = {
      {At(-500, 500), At(1500, 500), Through},
      {At(500, 500), At(1500, 500), Leaves},
      {At(200, 0), At(800, 0), OnEdge},
      {At(200, 200), At(800, 300), Inside},
      {At(500, 0), At(500, 1000), Chord},
      {At(500, 500), At(500, 0), InsideToBoundary},
      {At(0, 0), At(1000, 0), OnEdgeFromVertex},
      {At(1000, 0), At(1000, 1000), OnEdgeFromVertex},
      {At(-500, -500), At(1500, -500), Apart},
      {At(500, 0), At(500, -500), TouchesWithEnd},
      {At(500, 0), At(500, 1500), ThroughFromBoundary},
  };
  for (const Case& c : cases) EXPECT_EQ(WLine(c.from, c.to).LocateInPolygon(square), c.expected) << &c - cases;
  std::array<WPoint, 2> at;
  WLine(At(-500, 500), At(1500, 500)).LocateInPolygon(square, &at);
  ExpectNear(at[0], At(0, 500));
  ExpectNear(at[1], At(1000, 500));
}

TEST_P(Anywhere, QuadrilateralsAreMadeFromTwoCorners) {
  struct Case {
    WPoint p, q;
    bool skew;
    std::vector<WPoint> corners;  // the expected corners; empty if `p` and `q` span no plane
  };
  const Case cases[] = {
      {At(0, 5, 0), At(10, 5, 3), false, {At(0, 5, 3), At(10, 5, 3), At(10, 5, 0), At(0, 5, 0)}},
      {At(10, 5, 0), At(0, 5, 3), false, {At(0, 5, 3), At(10, 5, 3), At(10, 5, 0), At(0, 5, 0)}},
      {At(3, 0, 0), At(3, 8, 2.5f), false, {At(3, 0, 2.5f), At(3, 8, 2.5f), At(3, 8, 0), At(3, 0, 0)}},
      {At(6, 0, 4), At(0, 9, 4), false, {At(0, 9, 4), At(6, 9, 4), At(6, 0, 4), At(0, 0, 4)}},
      {At(0, 0, 0), At(4, 3, 2.5f), true, {At(0, 0, 2.5f), At(4, 3, 2.5f), At(4, 3, 0), At(0, 0, 0)}},
      {At(0, 0, 0), At(4, 3, 2.5f), false, {}},
      {At(0, 0, 0), At(4, 3, 0), true, {}},
      {At(0, 0, 0), At(0, 0, 3), false, {}},
      {At(1, 2, 3), At(1, 2, 3), false, {}},
  };
  for (const Case& c : cases) {
    WQuadrilateral quadrilateral;
    EXPECT_EQ(quadrilateral.SetFromCorners(c.p, c.q, c.skew), !c.corners.empty()) << &c - cases;
    ASSERT_EQ(quadrilateral.GetVertexCount(), int(c.corners.size())) << &c - cases;
    for (size_t i = 0; i < c.corners.size(); ++i) ExpectNear(quadrilateral.GetVertex(i), c.corners[i], 0);
  }
  EXPECT_EQ(WQuadrilateral().GetHeight(WHeightOf::Lower), WQuadrilateral::Missing);
  EXPECT_EQ(WQuadrilateral().GetStart(), WQuadrilateral::Missing);
}

TEST_P(Anywhere, SegmentsTouchAWallOrNot) {
  using enum WWallContact;
  const WQuadrilateral wall(At(0, 0, 0), At(1000, 0, 300));
  struct Case {
    WPoint from, to;
    WWallContact expected;
  };
  const Case cases[] = {
      {At(1000, 0), At(1000, 500), CornerJoint}, {At(500, 0), At(500, 500), Tee},
      {At(500, -500), At(500, 500), Crossing},   {At(1000, 0), At(1500, 0), BeyondHighEnd},
      {At(0, 0), At(-500, 0), BeyondLowEnd},     {At(200, 0), At(800, 0), OnWall},
      {At(0, 0), At(1000, 0), SameEnds},         {At(-100, 0), At(1100, 0), Overlapping},
      {At(800, 0), At(1500, 0), LeavingAlong},   {At(0, 500), At(1000, 500), None},
      {At(300, 0), At(300, 0), PointOnWall},     {At(500, 0), At(900, 500), Tee},
      {At(300, -200), At(700, 200), Crossing},   {At(1000, 0), At(1400, 300), CornerJoint},
  };
  for (const Case& c : cases) EXPECT_EQ(wall.LocateSegment(c.from, c.to, 10), c.expected) << &c - cases;
  EXPECT_EQ(WQuadrilateral().LocateSegment(At(0, 0), At(1, 1)), None);
}

TEST(Geometry, AnglesAndRotations) {
  EXPECT_EQ(X_AXIS.GetAngle(WPoint(5, 0)), 0);
  EXPECT_FLOAT_EQ(X_AXIS.GetAngle(WPoint(-5, 0)), std::numbers::pi_v<float>);
  EXPECT_FALSE(std::isnan(WPoint(0.1f, 0.2f, 0.3f).GetAngle(WPoint(1.1f, 2.2f, 3.3f))));
  WPoint turned = X_AXIS;
  turned.Rotate(std::numbers::pi / 2);
  ExpectNear(turned, Y_AXIS, 0);
  // After a quarter turn, a vector has the same length, and is perpendicular to its former direction.
  for (const WPoint& vector : {WPoint(3, 0, 0), WPoint(0, 0, 2), WPoint(2, 1, 2)}) {
    WPoint tilted = vector;
    tilted.Tilt(-std::numbers::pi / 2);
    EXPECT_NEAR(tilted.Dot(vector), 0, 1e-5);
    EXPECT_NEAR(tilted.GetLength(), vector.GetLength(), 1e-5);
  }
  EXPECT_EQ(GetTurn({0, 0}, {10, 0}, {5, 5}), WTurn::Left);
  EXPECT_EQ(GetTurn({0, 0}, {10, 0}, {5, -5}), WTurn::Right);
  EXPECT_EQ(GetTurn({0, 0}, {10, 0}, {5, 0.9f}), WTurn::InLine);
  EXPECT_EQ(GetTurn({0, 0}, {90000, 10}, {90000, 90000}), WTurn::Left);  // products of these coordinates exceed 32 bits
}

TEST(Geometry, ElevationsAlongASlope) {
  const WPoint a(0, 0, 0), b(10, 0, 5);
  for (auto [x, expected] : {std::pair{4.0f, 2.0f}, {-4, -2}, {14, 7}, {0, 0}, {10, 5}}) {
    EXPECT_FLOAT_EQ(GetElevationOnSegment(a, b, WPoint(x, 0)), expected) << x;
  }
  // A segment that runs almost along y: the elevation has to follow from y, since x hardly changes.
  EXPECT_FLOAT_EQ(GetElevationOnSegment(WPoint(0, 0, 0), WPoint(0.01f, 5000, 100), WPoint(-0.01f, 2500)), 50);

  WLine line(WPoint(0, 0, -1), WPoint(6, 0, 5));
  EXPECT_TRUE(line.TrimToElevations(0, 3));
  ExpectNear(line.GetPoint1(), {1, 0, 0}, 1e-6f);
  ExpectNear(line.GetPoint2(), {4, 0, 3}, 1e-6f);
  EXPECT_FALSE(line.TrimToElevations(7, 9));
}

TEST(Geometry, LinesThroughPointsAndAlongAnAxis) {
  const WLine vertical(WPoint(2, 3, 0), WPoint(2, 3, 10)), skew(WPoint(0, 0), WPoint(3, 4));
  EXPECT_EQ(vertical.GetOrientation(), WLineOrientation::Vertical);
  EXPECT_EQ(vertical.GetEnd(), 10);
  EXPECT_EQ(skew.GetOrientation(), WLineOrientation::Skew);
  EXPECT_FLOAT_EQ(skew.GetEnd(), 5);
  // A rounding error near zero doesn't make a line skew.
  const WPoint origin(0, 1000), beside(1e-5f, 5000), turned(1000, 0), opposite(5000, 1e-5f);
  EXPECT_EQ(origin.GetOrientation(beside), WLineOrientation::ConstantX);
  EXPECT_EQ(WLine(origin, beside).GetOrientation(), WLineOrientation::ConstantX);
  EXPECT_EQ(turned.GetOrientation(opposite), WLineOrientation::ConstantY);
  EXPECT_EQ(WLine(turned, opposite).GetOrientation(), WLineOrientation::ConstantY);

  WLine axis(WLineOrientation::ConstantX, 7);
  axis.SetStart(2);
  axis.SetEnd(12);
  ExpectNear(axis.GetEndPoint(), {7, 12, 0}, 0);
  EXPECT_EQ(axis.GetLength(), 10);
  auto contains = [&](float start, float end) {
    WLine other(WLineOrientation::ConstantX);
    other.Set(WLineOrientation::ConstantX, 7, start, end);
    return std::pair(axis.ContainsStartOf(other), axis.ContainsEndOf(other));
  };
  EXPECT_EQ(contains(12, 20), std::pair(false, false));
  EXPECT_EQ(contains(2, 12), std::pair(true, true));
  EXPECT_EQ(contains(0, 2), std::pair(false, false));
}

template <class T>
std::vector<uint8_t> Store(T& object) {
  std::vector<uint8_t> bytes;
  CArchive archive(bytes);
  object.Serialize(archive);
  return bytes;
}

TEST(Geometry, SharedPointsMoveForAllTheirObjects) {
  WPointArray points;
  WQuadrilateral wall, neighbour;
  wall.SetFromCorners({0, 0, 0}, {10, 0, 3}, points);
  neighbour.SetFromCorners({10, 0, 0}, {20, 0, 3}, points);
  EXPECT_EQ(points.size(), 6u);
  WLine top(wall.GetVertex(0), wall.GetVertex(1), points);
  wall.SetTopElevation(4);
  EXPECT_EQ(neighbour.GetHeight(WHeightOf::LowEnd), 4);
  EXPECT_EQ(neighbour.GetHeight(WHeightOf::HighEnd), 3);
  EXPECT_EQ(top.GetPoint1().z, 4);

  // The copied wall gets its own copy of the points, so the original wall doesn't move with it.
  WPointArray copiedPoints = points;
  WQuadrilateral copy = wall;
  copy.FollowPoints(copiedPoints);
  copy.SetTopElevation(9);
  EXPECT_EQ(wall.GetHeight(WHeightOf::Lower), 4);

  const std::vector<uint8_t> bytes = Store(wall);
  CArchive archive(bytes);
  archive.context.Lend(points);
  WPolygon read;
  read.Serialize(archive);
  EXPECT_EQ(read, wall);

  WPointArray fewer(points.begin(), points.begin() + 2);
  CArchive broken(bytes);
  broken.context.Lend(fewer);
  EXPECT_THROW(read.Serialize(broken), ArchiveError);
  CArchive without(bytes);
  EXPECT_THROW(read.Serialize(without), ArchiveError);
}

TEST(Geometry, ObjectsAreReadAsStored) {
  WLine points(WPoint(1, 2, 3), WPoint(4, 5, 6)), axis(WLineOrientation::ConstantY, 2);
  EXPECT_EQ(Store(points).size(), 32u);
  EXPECT_EQ(Store(axis).size(), 20u);
  WQuadrilateral wall({0, 0, 0}, {10, 0, 3});
  const auto bytes = Store(wall);
  EXPECT_EQ(bytes.size(), 4 + 2 + 4 * 12u);
  for (size_t length = 0; length < bytes.size(); ++length) {
    CArchive archive({bytes.data(), length});
    WPolygon read;
    EXPECT_THROW(read.Serialize(archive), ArchiveError) << length;
  }
}

}  // namespace
