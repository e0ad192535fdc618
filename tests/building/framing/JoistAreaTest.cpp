#include "building/framing/WDiaphragm.h"
#include "building/structure/JoistAreaGeneration.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "platform/core/Archive.h"
#include "tests/common/geometry/Places.h"

INSTANTIATE_TEST_SUITE_P(Places, Anywhere, AllPlaces());

namespace {

WDiaphragm MakeArea(const WPointArray& corners, int edge, WJoistLayout layout, float spacing) {
  WDiaphragm area(FloorArea);
  area.SetPoints(corners);
  area.cornerCount = static_cast<int>(corners.size());
  area.label = "F1";
  area.referenceEdge = edge;
  area.layout = layout;
  area.spacing = spacing;
  return area;
}

struct Joist {
  WPoint from, to;
  float width;
};

void ExpectFraming(const WDiaphragm& area, const std::vector<Joist>& joists, int headers) {
  std::vector<const WMember*> found;
  int foundHeaders = 0;
  for (const WMember* member : area.members) {
    EXPECT_EQ(member->results.frame, &area);
    if (member->data.specialKind == SpecialKind::JoistHeader)
      ++foundHeaders;
    else
      found.push_back(member);
  }
  EXPECT_EQ(foundHeaders, headers);
  ASSERT_EQ(found.size(), joists.size());
  for (size_t i = 0; i < joists.size(); ++i) {
    ExpectNear(found[i]->GetPoint1(), joists[i].from);
    ExpectNear(found[i]->GetPoint2(), joists[i].to);
    EXPECT_NEAR(found[i]->GetSpacing(), joists[i].width, 0.05);
  }
}

TEST_P(Anywhere, JoistsParallelToAnEdge) {
  WDiaphragm area = MakeArea({At(0, 1000), At(3000, 1000), At(3000, 0), At(0, 0)}, 0, WJoistLayout::Parallel, 300);
  area.RebuildFraming();
  ExpectFraming(area,
                {{At(0, 1000), At(3000, 1000), 300},
                 {At(0, 700), At(3000, 700), 300},
                 {At(0, 400), At(3000, 400), 300},
                 {At(0, 100), At(3000, 100), 300},
                 {At(0, 0), At(3000, 0), 100}},
                2);
  EXPECT_EQ(area.members[0]->data.description, "F1-j0");
  EXPECT_EQ(area.members[5]->data.description, "F1-h2");
  EXPECT_EQ(area.members[6]->data.description, "F1-jLast");

  area.spacing = 250;  // the joists fit without a remainder
  area.RebuildFraming();
  EXPECT_EQ(area.members.GetSize(), 5 + 2);
}

TEST_P(Anywhere, JoistsLeaveHalfOfTheRemainderAtEachEnd) {
  WDiaphragm area = MakeArea({At(0, 1000), At(3000, 1000), At(3000, 0), At(0, 0)}, 0, WJoistLayout::Perpendicular, 700);
  area.RebuildFraming();
  std::vector<Joist> expected;
  for (auto [x, width] :
       {std::pair{0, 700}, {100, 100}, {800, 700}, {1500, 700}, {2200, 700}, {2900, 700}, {3000, 100}})
    expected.push_back({At(x, 0), At(x, 1000), static_cast<float>(width)});
  ExpectFraming(area, expected, 2);
}

TEST_P(Anywhere, JoistsOfASlopedTriangle) {
  // The area rises by 600 from the first edge to the apex.
  WDiaphragm area = MakeArea({At(0, 0, 0), At(3000, 0, 0), At(0, 2000, 600)}, 0, WJoistLayout::Unset, 500);
  area.RebuildFraming();
  ExpectFraming(area,
                {{At(0, 0), At(3000, 0), 500},
                 {At(0, 500, 150), At(2250, 500, 150), 500},
                 {At(0, 1000, 300), At(1500, 1000, 300), 500},
                 {At(0, 1500, 450), At(750, 1500, 450), 500}},
                2);
  EXPECT_TRUE(area.IsSloped());
  EXPECT_EQ(area.GetEdges().size(), 3u);
}

TEST(JoistArea, IsFramedAutomaticallyInOneProgramOnly) {
  WDiaphragm area = MakeArea({{0, 1000}, {3000, 1000}, {3000, 0}, {0, 0}}, 0, WJoistLayout::Parallel, 200);
  area.UpdateFramingMembers();
  EXPECT_TRUE(area.members.IsEmpty());
  SetRevert program(RunningProgram, ProgramId::ShearWalls);
  area.UpdateFramingMembers();
  EXPECT_EQ(area.members.GetSize(), 6 + 2);
}

TEST(JoistArea, CopiesOwnTheirParts) {
  WDiaphragmArray areas;
  WDiaphragm& area =
      *areas.AddCopy(MakeArea({{0, 1000}, {3000, 1000}, {3000, 0}, {0, 0}}, 0, WJoistLayout::Parallel, 200));
  area.RebuildFraming();
  area.loads.AddNew();
  const WDiaphragmArray copies = areas;
  areas.RemoveAll();
  WDiaphragm& copy = *copies[0];
  EXPECT_EQ(copy.members.GetSize(), 8);
  EXPECT_EQ(copy.members[0]->results.frame, &copy);
  EXPECT_EQ(copy.GetJoistModel().results.frame, &copy);
  EXPECT_EQ(copy.loads.GetSize(), 1);

  WDiaphragm like;
  like.CopyFrom(copy);  // another area with the same construction
  EXPECT_TRUE(like.members.IsEmpty());
  EXPECT_TRUE(like.loads.IsEmpty());
  EXPECT_TRUE(like.IsEqual(copy));
}

TEST(JoistArea, RectanglesMayNotOverlap) {
  WDiaphragmArray areas;
  WDiaphragm model;
  EXPECT_FALSE(areas.AddRectangularArea({5, 0}, {5, 100}, model));  // the area would have no width
  WDiaphragm* first = areas.AddRectangularArea({0, 0, 7}, {300, 100, 9}, model);
  ASSERT_TRUE(first);
  EXPECT_EQ(first->label, "F1");
  EXPECT_EQ(first->GetSpan(), 300);  // joists span along x
  EXPECT_EQ(first->GetWidth(), 100);
  EXPECT_FALSE(areas.AddRectangularArea({200, 50}, {400, 200}, model));
  EXPECT_TRUE(areas.AddRectangularArea({300, 0}, {400, 100}, model));  // next to the first area
  EXPECT_EQ(areas[1]->label, "F2");
  EXPECT_EQ(areas.GetTotalArea(), 40000);
  model.level = 2;
  EXPECT_TRUE(areas.AddRectangularArea({200, 50}, {400, 200}, model));
}

TEST_P(Anywhere, MovingAnEdgeMovesTheAdjacentJoistArea) {
  WDiaphragmArray areas;
  WDiaphragm* left = areas.AddRectangularArea(At(0, 0), At(3000, 2000), WDiaphragm());
  WDiaphragm* right = areas.AddRectangularArea(At(3000, 0), At(5000, 2000), WDiaphragm());
  // This third area touches the edge between `left` and `right` only at the end of the edge.
  WDiaphragm* apart = areas.AddRectangularArea(At(3000, 2000), At(5000, 4000), WDiaphragm());
  const auto neighbours = areas.FindSharingEdge(left->GetEdges()[1], 1);
  EXPECT_EQ(neighbours, (std::vector<WDiaphragm*>{left, right}));
  const float x = GetParam().origin.x, grid = 1;

  left->MoveEdge(At(3000, 900), {500, 70, 0}, grid, neighbours);
  EXPECT_NEAR(left->GetSpanHigh(), x + 3500, 0.5);
  EXPECT_NEAR(right->GetSpanLow(), x + 3500, 0.5);
  EXPECT_NEAR(apart->GetSpanLow(), x + 3000, 0.5);
  left->MoveEdge(At(3500, 900), {-500, 0, 0}, grid, neighbours);  // opens a gap between the areas
  EXPECT_NEAR(left->GetSpanHigh(), x + 3000, 0.5);
  EXPECT_NEAR(right->GetSpanLow(), x + 3500, 0.5);

  EXPECT_TRUE(left->WouldCrossOppositeEdge(At(3000, 900), {-3001, 0, 0}));
  EXPECT_FALSE(left->WouldCrossOppositeEdge(At(3000, 900), {-2999, 0, 0}));
  EXPECT_TRUE(left->WouldCrossOppositeEdge(At(10, 900), {3100, 0, 0}));
}

TEST_P(Anywhere, JoistAreasOfImpossibleShapeAreRefused) {
  struct Case {
    WPointArray corners;
    bool valid, validWhenFixed;
  };
  const Case cases[] = {
      {{At(0, 0), At(0, 1000), At(1500, 1000), At(1500, 0)}, true, true},
      {{At(0, 0), At(1500, 1000), At(1500, 0), At(0, 1000)}, true, true},  // a bow tie
      {{At(0, 0), At(700, 0), At(1500, 0), At(0, 1000)}, false, false},    // three corners in line
      {{At(0, 0), At(700, 0), At(1500, 900)}, true, true},
      {{At(0, 0), At(700, 0)}, false, false},
  };
  for (const Case& c : cases) {
    WDiaphragm area = MakeArea(c.corners, 0, WJoistLayout::Unset, 400);
    EXPECT_EQ(area.ValidateDrawnShape(false), c.valid) << &c - cases;
    EXPECT_EQ(area.ValidateDrawnShape(true), c.validWhenFixed) << &c - cases;
    if (c.validWhenFixed && c.corners.size() == 4) {
      EXPECT_TRUE(area.IsValidShape()) << &c - cases;
      EXPECT_NEAR(area.GetArea(), 1.5e6, 100) << &c - cases;
    }
  }
}

TEST_P(Anywhere, AMovedCornerOfAJoistAreaStaysInItsPlane) {
  WDiaphragm area =
      MakeArea({At(0, 0, 0), At(0, 1000, 500), At(2000, 1000, 500), At(2000, 0, 0)}, 0, WJoistLayout::Unset, 400);
  area.MoveCorner(At(1900, 1100), {100, 200, 0});
  ExpectNear(area.GetVertex(2), At(2100, 1200, 600), 0.1f);
}

// The house surrounds a courtyard that is open to the north. So the joist areas
// cover 12000 x 8000 less 4000 x 5000 mm2.
TEST_P(Anywhere, JoistAreasCoverTheHouse) {
  WWallArray walls;
  const auto add = [&](float x1, float y1, float x2, float y2, WFaceIndex face) {
    WShearWall* wall = walls.AddNew();
    wall->SetFromCorners(At(x1, y1), At(x2, y2, 2500));
    wall->faceIndex = face;
    return wall;
  };
  using enum WFaceIndex;
  add(0, 0, 0, 8000, West), add(4000, 3000, 4000, 8000, East);
  add(8000, 3000, 8000, 8000, West), add(12000, 0, 12000, 8000, East);
  add(0, 0, 5000, 0, South), add(5000, 0, 12000, 0, South);  // two walls in line
  add(4000, 3000, 8000, 3000, North);
  add(0, 8000, 4000, 8000, North), add(8000, 8000, 12000, 8000, North);
  add(2000, 0, 2000, 8000, None)->interior = WFrameInterior::Interior;
  add(6000, 0, 6000, 8000, East)->level = 2;

  WDiaphragmArray areas;
  GenerateJoistAreas(walls, 1, WLineOrientation::ConstantX, 2500, WDiaphragm(FloorArea), areas);
  ASSERT_EQ(areas.GetSize(), 3);
  EXPECT_NEAR(areas.GetTotalArea(), 76e6, 5000);
  EXPECT_NEAR(areas[1]->GetSpan(), 12000, 0.05);
  EXPECT_NEAR(areas[1]->GetWidth(), 3000, 0.05);
  EXPECT_EQ(areas[1]->GetVertex(2).z, 2500);

  WDiaphragmArray across;
  GenerateJoistAreas(walls, 1, WLineOrientation::ConstantY, 2500, WDiaphragm(FloorArea), across);
  EXPECT_EQ(across.GetSize(), 3);
  EXPECT_NEAR(across.GetTotalArea(), 76e6, 5000);

  walls.DeleteAt(0);  // now joists have no wall in the west to rest on
  WDiaphragmArray rest;
  GenerateJoistAreas(walls, 1, WLineOrientation::ConstantX, 2500, WDiaphragm(FloorArea), rest);
  EXPECT_EQ(rest.GetSize(), 1);
}

TEST(JoistArea, SupportErrorsNameTheArea) {
  MErrorArray errors;
  {
    const WDiaphragm area = MakeArea({{0, 1000}, {3000, 1000}, {3000, 0}, {0, 0}}, 0, WJoistLayout::Parallel, 400);
    EXPECT_FALSE(MakeSupportError(area, SupportState::Supported));
    errors.AddErrorOnce(MakeSupportError(area, SupportState::OtherPlane));
  }
  ASSERT_EQ(errors.GetSize(), 1);
  EXPECT_EQ(errors[0]->category, ErrorCategory::SupportSearch);
  EXPECT_EQ(errors[0]->GetErrorText(), "The supporting member(s) does not lie along the same plane as the joist area.");
  EXPECT_EQ(dynamic_cast<const WDiaphragmSupportError&>(*errors[0]).area.label, "F1");
}

std::vector<uint8_t> Store(WFrame& frame, bool libraryForm) {
  std::vector<uint8_t> bytes;
  CArchive archive(bytes);
  archive.context.libraryForm = libraryForm;
  frame.Serialize(archive);
  return bytes;
}

WDiaphragm Read(std::span<const uint8_t> bytes, bool libraryForm) {
  CArchive archive(bytes);
  archive.context.libraryForm = libraryForm;
  archive.context.libraryVersion = 1011;
  WDiaphragm area;
  area.Serialize(archive);
  EXPECT_EQ(archive.GetRemaining(), 0u);
  return area;
}

TEST(JoistAreaArchive, KeepsWhatWasEntered) {
  WDiaphragm area = MakeArea({{0, 0}, {3000, 0}, {0, 1000}}, 1, WJoistLayout::Perpendicular, 410);
  area.name = "Kitchen";
  area.level = 3;
  area.interior = WFrameInterior::Interior;
  area.GetJoistModel().data.usage = Usage::FloorJoist;
  area.loads.AddNew()->SetOrigin(WLoadOrigin::Entered);
  area.loads.AddNew()->SetOrigin(WLoadOrigin::Generated);
  area.RebuildFraming();

  for (bool libraryForm : {false, true}) {
    const std::vector<uint8_t> bytes = Store(area, libraryForm);
    WDiaphragm read = Read(bytes, libraryForm);
    EXPECT_TRUE(read.IsEqual(Read(Store(read, libraryForm), libraryForm)));
    EXPECT_EQ(read.name, "Kitchen");
    EXPECT_EQ(read.label, "F1");
    EXPECT_EQ(read.level, 3);
    EXPECT_EQ(read.cornerCount, 3);
    EXPECT_EQ(read.referenceEdge, 1);
    EXPECT_EQ(read.layout, WJoistLayout::Perpendicular);
    EXPECT_EQ(read.loads.GetSize(), 1);
    EXPECT_TRUE(read.members.IsEmpty());  // members aren't stored, but created from the other values
    for (size_t length = 0; length < bytes.size(); length += 3) {
      CArchive cut({bytes.data(), length});
      cut.context.libraryForm = libraryForm;
      cut.context.libraryVersion = 1011;
      EXPECT_THROW(WDiaphragm().Serialize(cut), ArchiveError) << length;
    }
  }
}

TEST(JoistAreaArchive, ReadsATriangleThatRepeatsItsFirstCorner) {
  const SetRevert program(RunningProgram, ProgramId::ShearWalls);
  WDiaphragm area = MakeArea({{0, 0}, {3000, 0}, {0, 1000}}, 3, WJoistLayout::Parallel, 400);
  const WDiaphragm read = Read(Store(area, false), false);
  EXPECT_EQ(read.referenceEdge, 0);
  EXPECT_FALSE(read.members.IsEmpty());
}

// Stores an area as older programs did. The oldest files contain a member model in the frame, later ones the members
// of the frame, and the latest ones neither.
std::vector<uint8_t> StoreOld(WDiaphragm& area, int frameSchema, int areaSchema) {
  std::vector<uint8_t> bytes;
  CArchive archive(bytes);
  area.WQuadrilateral::Serialize(archive);
  if (frameSchema < 3) {
    WMember model;
    model.data.usage = Usage::FloorJoist;
    model.Serialize(archive);
  }
  for (SheathingSide& side : area.sides) {
    side.fastening.Serialize(archive);
    side.sheathing.Serialize(archive);
  }
  int one = 1;
  area.openings.Serialize(archive);
  archive& area.interior& area.spacing& area.name;
  if (frameSchema > 1) archive& one;
  WMemberArray members;
  members.AddNew();
  if (frameSchema == 3) members.Serialize(archive);
  if (areaSchema > 0) area.GetJoistModel().Serialize(archive);
  archive& area.label& area.level;
  if (areaSchema > 1) archive& area.cornerCount& area.referenceEdge& area.layout;
  area.loads.Serialize(archive);
  return bytes;
}

TEST(JoistAreaArchive, ReadsOlderFiles) {
  WDiaphragm area = MakeArea({{0, 1000}, {3000, 1000}, {3000, 0}, {0, 0}}, 2, WJoistLayout::Perpendicular, 410);
  area.GetJoistModel().data.usage = Usage::RoofJoist;
  struct Case {
    int frame, area;
  };
  for (const Case& c : {Case{0, 0}, {1, 1}, {2, 2}, {3, 2}, {4, 2}}) {
    const std::vector<uint8_t> bytes = StoreOld(area, c.frame, c.area);
    CArchive archive{std::span<const uint8_t>(bytes)};
    archive.context.schemas = {{"WFrame", c.frame}, {"WDiaphragm", c.area}};
    WDiaphragm read;
    read.Serialize(archive);
    EXPECT_EQ(archive.GetRemaining(), 0u) << c.frame;
    EXPECT_EQ(read.spacing, 410) << c.frame;
    EXPECT_EQ(read.referenceEdge, c.area > 1 ? 2 : -1) << c.frame;
    EXPECT_EQ(read.GetJoistModel().data.usage, c.area == 0 ? Usage::FloorJoist : Usage::RoofJoist) << c.frame;
    EXPECT_EQ(read.members.GetSize(), c.frame == 3 ? 1 : 0) << c.frame;
    for (const WMember* member : read.members) EXPECT_EQ(member->results.frame, &read);
  }
}

}  // namespace
