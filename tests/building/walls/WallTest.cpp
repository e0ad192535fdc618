#include "building/walls/WPier.h"
#include "building/walls/WShearWall.h"
#include "building/walls/WallMarks.h"
#include "building/walls/WallPieces.h"
#include "building/walls/WallQueries.h"
#include "platform/core/Archive.h"
#include "tests/common/geometry/Places.h"

namespace {

const auto noProducts = [](int) { return false; };

// A wall along x or y that is 6000 mm long and 2400 mm high.
class Wall {
 public:
  Wall(const WPoint& origin, bool alongY) : origin_(origin), alongY_(alongY) {
    wall.SetFromCorners(At(0, 0), At(6000, 2400));
  }
  WPoint At(float along, float height) const {
    return origin_ + (alongY_ ? WPoint(0, along, height) : WPoint(along, 0, height));
  }
  std::optional<int> AddOpening(float start, float end, float bottom, float top) {
    return wall.AddOpening(At(start, top), At(end, bottom), wall.GetNewOpeningSides(noProducts));
  }
  WShearWall wall;

 private:
  WPoint origin_;
  bool alongY_;
};

const AspectFactor noReduction = [](float, float, int) { return 1.0f; };

// A wall of 6000 x 2400 mm resists a shear of 12000 N, so 2 N/mm. Unit shears around its openings, calculated by hand:
// above the door 2 x 2400 / 300 = 16 N/mm; above and below the window 2 x 2400 / (300 + 900) = 4 N/mm; in the segment
// between them 2 x (1500 + 1000 x 1500/2500 + 1500 x 1500/2500) / 1500 = 4 N/mm.
TEST_P(Anywhere, ForceTransferForcesAroundADoorAndAWindow) {
  for (bool alongY : {false, true}) {
    Wall made(GetParam().origin, alongY);
    ASSERT_EQ(made.AddOpening(3500, 5000, 900, 2100), 0);
    ASSERT_EQ(made.AddOpening(1000, 2000, 0, 2100), 0);  // becomes the first opening
    WWallPiers piers(made.wall, made.wall.openings, false, noReduction);
    piers.DistributeForces(12000, 1, 2);
    const auto force = [&](int pier) { return piers.GetPiers().at(pier).force[1][2]; };

    const auto& [door, window] = std::tie(piers.GetOpenings()[0], piers.GetOpenings()[1]);
    EXPECT_EQ(door.below, NoPier);
    EXPECT_NEAR(force(door.above), 16, 0.01);
    EXPECT_NEAR(force(window.above), 4, 0.01);
    EXPECT_NEAR(force(window.below), 4, 0.01);

    struct Segment {
      float width, height, shear, strap;
    };
    const Segment expected[] = {{1000, 2100, 2.8f, -3.6f}, {1500, 2100, 4, -4.8f}, {1000, 1200, 3.2f, 0.8f}};
    ASSERT_EQ(piers.GetSegments().size(), 3u);
    for (int i = 0; i < 3; ++i) {
      const auto& segment = piers.GetSegments()[i];
      const WPier& pier = piers.GetPiers().at(segment.fullHeight);
      EXPECT_NEAR(pier.GetWidth(), expected[i].width, 0.05) << i;
      EXPECT_NEAR(pier.GetPierHeight(), expected[i].height, 0.05) << i;
      EXPECT_NEAR(piers.GetSegmentShear(i, 1, 2), expected[i].shear, 0.001) << i;
      EXPECT_NEAR(force(segment.above), expected[i].strap, 0.01) << i;
      EXPECT_EQ(segment.below == NoPier, i < 2) << i;
    }
    EXPECT_EQ(piers.FindGoverningPier(1, 2), door.above);

    WWallPiers uniform(made.wall, made.wall.openings, true, noReduction);  // as if the window reached the floor
    uniform.DistributeForces(12000, 0, 0);
    EXPECT_EQ(uniform.GetOpenings()[1].below, NoPier);
    EXPECT_NEAR(uniform.GetPiers()[uniform.GetOpenings()[1].above].force[0][0], 16, 0.01);
  }
}

TEST(Piers, TheGoverningPierHasTheLargestForceForItsFactor) {
  Wall made({}, false);
  made.AddOpening(1000, 2000, 0, 2100);
  WWallPiers piers(made.wall, made.wall.openings, false,
                   [](float width, float, int side) { return width < 1500 ? 0.1f + 0.1f * side : 1; });
  piers.DistributeForces(12000, 0, 0);
  // The segment next to the door has a unit shear of 2 x (1000 + 200) / 1000 = 2.4 N/mm, and its resistance is reduced
  // by a factor of 0.1. So it counts as 2.4 / 0.1 = 24 N/mm, which is more than the 16 N/mm above the door.
  EXPECT_EQ(piers.FindGoverningPier(0, 0), piers.GetSegments()[0].fullHeight);

  Wall closed({}, false);
  WWallPiers none(closed.wall, closed.wall.openings, false, noReduction);
  none.DistributeForces(12000, 0, 0);
  EXPECT_EQ(none.FindGoverningPier(0, 0), NoPier);
}

TEST_P(Anywhere, OpeningsCannotOverlap) {
  for (bool alongY : {false, true}) {
    Wall made(GetParam().origin, alongY);
    ASSERT_EQ(made.AddOpening(1000, 2000, 0, 2100), 0);
    EXPECT_FALSE(made.AddOpening(500, 2500, 0, 2100)) << alongY;
    ASSERT_EQ(made.AddOpening(3000, 4000, 0, 2100), 1);
    EXPECT_FALSE(made.wall.CanChangeOpening(0, WOpeningDimension::Width, 4000)) << alongY;
  }
}

TEST_P(Anywhere, OverlappingOpeningsLeaveNoSegmentBetweenThem) {
  Wall made(GetParam().origin, true), other(GetParam().origin, true);
  ASSERT_EQ(made.AddOpening(1000, 4000, 0, 2100), 0);
  ASSERT_EQ(other.AddOpening(2000, 3000, 0, 2100), 0);
  made.wall.openings.push_back(other.wall.openings[0]);
  const std::vector<WallPiece> pieces = GetPieces(made.wall);
  ASSERT_EQ(pieces.size(), 3u);
  EXPECT_NEAR(pieces[0].length, 1000, 0.05);
  EXPECT_EQ(pieces[1].length, 0);
  EXPECT_NEAR(pieces[2].length, 2000, 0.05);
  EXPECT_EQ(pieces[2].openingBefore, 0);
}

TEST_P(Anywhere, OpeningsMustFitIntoTheirWall) {
  Wall made(GetParam().origin, true);
  WShearWall& wall = made.wall;
  ASSERT_EQ(made.AddOpening(1000, 2000, 0, 2100), 0);
  EXPECT_FALSE(made.AddOpening(1500, 2500, 900, 2100));  // overlaps the door
  EXPECT_FALSE(made.AddOpening(5500, 6500, 900, 2100));  // ends beyond the wall
  EXPECT_FALSE(made.AddOpening(3000, 4000, 900, 2500));  // higher than the wall
  EXPECT_FALSE(made.AddOpening(0, 6000, 900, 2100));     // leaves no wall
  EXPECT_FALSE(made.AddOpening(3000, 3000, 900, 2100));
  ASSERT_EQ(made.AddOpening(3000, 4000, 900, 2100), 1);

  EXPECT_TRUE(wall.CanChangeOpening(1, WOpeningDimension::Width, 2500));
  EXPECT_FALSE(wall.CanChangeOpening(1, WOpeningDimension::Width, 3500));
  EXPECT_FALSE(wall.ChangeOpening(1, WOpeningDimension::StartOffset, 1500));
  EXPECT_TRUE(wall.ChangeOpening(1, WOpeningDimension::Height, 1400));
  EXPECT_TRUE(wall.ChangeOpening(1, WOpeningDimension::StartOffset, 100 + 2000));
  const WOpening& window = wall.openings[1];
  EXPECT_NEAR(window.GetStartOffset(wall), 2100, 0.05);
  EXPECT_NEAR(window.GetEndOffset(wall), 3100, 0.05);
  EXPECT_NEAR(window.GetBottomOffset(wall), 900, 0.05);
  EXPECT_NEAR(window.GetHeight(WHeightOf::Mean), 1400, 0.05);
  EXPECT_NEAR(wall.openings.GetOpeningArea(), 1000 * 2100 + 1000 * 1400, 500);

  const float start = wall.GetStart();
  EXPECT_EQ(wall.openings.FindOpeningAt(1, start + 2010, 20), 0);
  EXPECT_EQ(wall.openings.FindOpeningAt(0, start + 2090, 20), 1);
  EXPECT_EQ(wall.openings.FindOpeningAt(0, start + 2200, 20), -1);

  // If the wall is cut in two, each part keeps its openings.
  WShearWall rest = wall;
  rest.SetFromCorners(made.At(2050, 0), made.At(6000, 2400));
  rest.openings.clear();
  rest.TakeOpeningsFrom(wall);
  EXPECT_EQ(rest.openings.size(), 1u);
  EXPECT_EQ(wall.openings.size(), 1u);
  wall.SetFromCorners(made.At(0, 0), made.At(1500, 2400));
  wall.RemoveOpeningsOutside();
  EXPECT_TRUE(wall.openings.empty());
}

// The heights next to the door and the window add up to the height of the wall,
// 2400 mm: 2100 + 300 and 1200 + 900 + 300.
TEST(WallMarks, DimensionsNextToAnOpeningExtendOverTheWallsHeight) {
  const RegionScope canada(REGION::Canada);
  for (const bool alongY : {false, true}) {
    Wall made({}, alongY);
    ASSERT_EQ(made.AddOpening(1000, 2000, 0, 2100), 0);
    ASSERT_EQ(made.AddOpening(3500, 5000, 900, 2100), 1);
    std::vector<float> heights;
    for (const WallDimension& each : GetElevationDimensions(made.wall, {false, false, true}, 60))
      if (each.to.z > each.from.z + 1) heights.push_back(std::round(each.to.z - each.from.z));
    EXPECT_EQ(heights, (std::vector<float>{2100, 300, 1200, 900, 300}));
  }
}

// Tests where the label of each side is drawn. Side 1 is the inner side: in an exterior wall it faces the building, and
// in an interior wall it faces higher coordinates. GetLabelOffset returns the upper left corner of the label.
TEST(WallMarks, LabelsAreOnTheSideThatTheyName) {
  using enum WFaceIndex;
  for (const auto& [face, alongY, towardsHigh] :
       {std::tuple(South, false, true), std::tuple(North, false, false), std::tuple(None, false, true),
        std::tuple(West, true, true), std::tuple(East, true, false), std::tuple(None, true, true)}) {
    WShearWall wall = Wall({}, alongY).wall;
    wall.interior = face == None ? WFrameInterior::Interior : WFrameInterior::Exterior;
    wall.faceIndex = face;
    for (const int side : {0, 1}) {
      const WPoint label = GetLabelOffset(wall, {300, 100}, side);
      const bool isHigh = alongY ? label.x == 0 : label.y == 100;
      EXPECT_EQ(isHigh, (side == 1) == towardsHigh) << static_cast<int>(face) << alongY << side;
    }
  }
}

TEST(Openings, ChangeWithTheHeightOfTheStorey) {
  RegionScope us(REGION::USA);
  WShearWall wall;
  wall.SetFromCorners({0, 0, 0}, {200, 0, 120});
  const auto sides = wall.GetNewOpeningSides(noProducts);
  ASSERT_TRUE(wall.AddOpening({20, 0, 86}, {50, 0, 0}, sides));
  ASSERT_TRUE(wall.AddOpening({70, 0, 84}, {100, 0, 0}, sides));
  wall.RemoveOpeningsAbove(96, false);
  EXPECT_EQ(wall.openings.size(), 2u);
  wall.RemoveOpeningsAbove(96, true);
  ASSERT_EQ(wall.openings.size(), 1u);
  EXPECT_EQ(wall.openings[0].GetStart(), 70);
  wall.RemoveOpeningsAbove(95.9999f, true);  // a rounding error of the height removes no opening
  EXPECT_EQ(wall.openings.size(), 1u);
  ASSERT_TRUE(wall.AddOpening({120, 0, 30}, {130, 0, 10}, sides));
  // An opening that is only 20 high counts as a third of the height of the wall, 40.
  EXPECT_EQ(wall.GetPerforationOpeningArea(0, 200), 30 * 84 + 10 * 40);
  EXPECT_EQ(wall.GetPerforationOpeningArea(0, 120), 30 * 84);
}

TEST(Openings, InAWallWithTiedownRodsGetTiedownRods) {
  WShearWall wall;
  wall.SetFromCorners({0, 0, 0}, {200, 0, 120});
  for (WOpeningSide& end : wall.ends)
    end.restraint = EndRestraint::Tiedown, end.tiedownComponents = 5, end.tiedown.bayWidth = 9, end.tiedown.system = 2;
  ASSERT_TRUE(wall.AddOpening({20, 0, 86}, {50, 0, 0}, wall.GetNewOpeningSides(noProducts)));
  for (const WOpeningSide& side : wall.openings[0].sides) {
    EXPECT_EQ(side.restraint, EndRestraint::Tiedown);
    EXPECT_EQ(side.tiedownComponents, 5);
    EXPECT_EQ(side.tiedown.bayWidth, 9);
    EXPECT_EQ(side.tiedown.system, -1);  // no rod runs there yet
  }
}

TEST(Openings, GetTheHolddownsOfTheWall) {
  WShearWall wall;
  wall.ends[0].holddown = 4, wall.ends[0].endStuds = 3;
  wall.ends[1].holddown = 7;
  const auto hasAnchorBolt = [](int holddown) { return holddown == 7; };
  EXPECT_EQ(wall.GetNewOpeningSides(hasAnchorBolt)[0].attachmentCode, 1);
  wall.level = 2;
  const auto sides = wall.GetNewOpeningSides(hasAnchorBolt);
  EXPECT_EQ(sides[0].endStuds, 3);
  EXPECT_EQ(sides[0].holddown, 7);
  EXPECT_EQ(sides[0].attachmentCode, 2);
  EXPECT_EQ(sides[1].holddown, 4);
  EXPECT_EQ(sides[1].attachmentCode, 1);
}

TEST(Openings, AreReadAsTheyWereStored) {
  WOpening opening(1);
  opening.SetFromCorners({0, 0, 0}, {10, 0, 20});
  opening.excluded = true;
  opening.sides[0].holddown = 12;
  opening.sides[1].endStuds = 4;
  opening.sides[1].tiedown.offset = 2.5f;
  std::vector<uint8_t> bytes;
  CArchive out(bytes);
  opening.Serialize(out);
  // For each schema: the number of bytes, and the studs and hold-downs that are read from them.
  const size_t outline = 4 + 2 + 4 * 12;
  struct Case {
    int schema, program;
    size_t length;
    bool excluded;
    int studs, holddown;
  };
  for (const Case& c : {Case{0, -1, outline, false, 2, NoRestraint},
                        {0, 3, outline + 4, true, 2, NoRestraint},
                        {1, -1, outline + 4, true, 2, NoRestraint},
                        {3, -1, outline + 4 + 24, true, 4, 12},
                        {4, -1, bytes.size(), true, 4, 12}}) {
    CArchive in({bytes.data(), c.length});
    in.context.schemas["WOpening"] = c.schema;
    in.context.program = c.program;
    WOpening read;
    read.Serialize(in);
    EXPECT_EQ(in.GetRemaining(), 0u);
    EXPECT_EQ(read.excluded, c.excluded) << c.schema;
    EXPECT_EQ(read.sides[1].endStuds, c.studs) << c.schema;
    EXPECT_EQ(read.sides[0].holddown, c.holddown) << c.schema;
    EXPECT_EQ(read.sides[1].holddown, NoRestraint) << c.schema;
    EXPECT_EQ(read.sides[1].tiedown.offset, c.schema == 4 ? 2.5f : 0) << c.schema;
    CArchive cut({bytes.data(), c.length - 1});
    cut.context = in.context;
    EXPECT_THROW(read.Serialize(cut), ArchiveError) << c.schema;
  }
}

// The wall reaches from 0 to 6000 along x or y. A wall that continues it doesn't
// overlap, but a wall across its end does.
TEST_P(Anywhere, WallsOverlapAlongOneAnother) {
  struct Other {
    const char* what;
    float x, y, toX, toY;
    bool overlaps;
  };
  const Other others[] = {{"meets its end", 6000, 0, 9000, 0, false},
                          {"reaches over its end", 5900, 0, 9000, 0, true},
                          {"runs beside it", 1000, 4000, 2000, 4000, true},
                          {"lies beyond it", 6500, 0, 9000, 0, false},
                          {"stands across its end", 6000, 0, 6000, 3000, true},
                          {"stands across its start", 0, 0, 0, 3000, true},
                          {"stands across beyond it", 6100, 0, 6100, 3000, false},
                          {"skew", 7000, 0, 9000, 3000, true}};
  for (const bool alongY : {false, true}) {
    const Wall wall(GetParam().origin, alongY);
    const auto at = [&](float along, float across, float height) {
      return GetParam().origin + (alongY ? WPoint(across, along, height) : WPoint(along, across, height));
    };
    for (const Other& each : others) {
      WShearWall other;
      const bool skew = each.x != each.toX && each.y != each.toY;
      other.SetFromCorners(at(each.x, each.y, 0), at(each.toX, each.toY, 2400), skew);
      EXPECT_EQ(WallWhere::OverlapsAlong(wall.wall)(other), each.overlaps) << each.what << alongY;
    }
  }
}

}  // namespace
