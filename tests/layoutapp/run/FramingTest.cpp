// Tests the framing of a house in the program that frames buildings: drawing, edits, forms, files and pictures.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <set>

#include "building/blocks/BlockEdits.h"
#include "building/structure/FramingEdits.h"
#include "building/structure/LevelSetup.h"
#include "building/structure/NewWalls.h"
#include "building/structure/StoreyEdits.h"
#include "building/structure/UpdateShearLines.h"
#include "common/units/AreaLoads.h"
#include "common/units/QuantityText.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/framing/FramingInput.h"
#include "layoutapp/choices/framing/MemberVertices.h"
#include "layoutapp/choices/loads/MemberLoads.h"
#include "layoutapp/drawing/ElevationDrawing.h"
#include "layoutapp/drawing/PlanDrawing.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/editor/WallTool.h"
#include "layoutapp/files/LayoutArchive.h"
#include "layoutapp/run/FramingDesign.h"
#include "memberapp/choices/InputControls.h"
#include "memberapp/choices/loads/LoadControls.h"
#include "platform/core/AskUser.h"
#include "platform/core/Text.h"
#include "tests/building/House.h"
#include "tests/building/SmallBuilding.h"
#include "tests/layoutapp/run/FramedHouse.h"

INSTANTIATE_TEST_SUITE_P(InBothCountries, FramedHouse, testing::Values(REGION::USA, REGION::Canada));

TEST_P(FramedHouse, ShowsBeforehandWhereNoJoistAreaCanBe) {
  editor_.SetAction(LayoutAction::JoistAreas);
  Drag(At(0, 0), At(20, 12));
  ASSERT_EQ(editor_.GetStructure().joistAreas.GetSize(), 1);
  for (const float from : {10.0f, 20.0f}) {
    tools_.Press({.position = At(from, 12), .tolerance = Foot() / 4});
    tools_.Move({.position = At(30, 0), .tolerance = Foot() / 4});
    EXPECT_EQ(tools_.GetPreview().allowed, from == 20) << from;
    tools_.Abort();
  }
}

// The user types two corners of a wall, which moves it into line with the next wall. The short wall between them is
// removed, so walls get new positions in the list. The second corner must still change the same wall.
TEST_P(FramedHouse, TypedCornersOfAWallCanRemoveTheWallNextToIt) {
  using namespace VerticesForm;
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    WStructure& structure = content.structure;
    while (!structure.walls.IsEmpty()) structure.RemoveWall(0);
    structure.blocks.AddNewBlock(At(40, 4), At(56, 12), structure.storeys, 1,
                                 GetRoofDefaults(content.settings.buildingDefaults));
    SetUpLevel(structure, 1, WallModels());
    return {};
  });
  const WWallArray& walls = editor_.GetStructure().walls;
  const auto isSouthOfWing = [&](const WShearWall& wall) {
    return wall.GetAlongAxis() == 0 && std::fabs(wall.GetPlaneCoordinate() - 4 * Foot()) < 1;
  };
  const int south = walls.MatchIndices(isSouthOfWing).at(0), count = walls.GetSize();
  const WShearWall* wall = walls[south];
  const LayoutSettings settings;
  const LayoutInput input{editor_, settings, GetLayoutFeatures()};
  MemberVertices vertices(input, {FramingKind::Wall, south});
  const QuantityField place{.kind = Quantity::Length};
  const int high = wall->GetVertex(2).x > wall->GetVertex(3).x ? 2 : 3;
  EXPECT_FALSE(vertices.Apply({.control = Points[0][1], .text = place.Write(0)}));
  EXPECT_FALSE(vertices.Apply({.control = Points[high][0], .text = place.Write(54 * Foot())}));
  EXPECT_FALSE(vertices.PutInto(editor_));
  ASSERT_LT(walls.GetSize(), count);
  EXPECT_NEAR(wall->GetPlaneCoordinate(), 0, 1);
  EXPECT_NEAR(wall->GetEnd(), 54 * Foot(), 1);
}

TEST_P(FramedHouse, CornersAreTypedTogether) {
  using namespace VerticesForm;
  DrawFloor();
  const LayoutSettings settings;
  const LayoutInput input{editor_, settings, GetLayoutFeatures()};
  const QuantityField place{.kind = Quantity::Length};
  struct Entry {
    int corner, axis;
    float feet;
  };
  const auto type = [&](const FramingPart& part, const std::vector<Entry>& entries) {
    MemberVertices vertices(input, part);
    for (const Entry& entry : entries) {
      const int control = Points[entry.corner][entry.axis];
      EXPECT_TRUE(FindField(vertices.Describe(), control)->enabled) << entry.corner << " " << entry.axis;
      EXPECT_FALSE(vertices.Apply({.control = control, .text = place.Write(entry.feet * Foot())}));
    }
    return vertices.PutInto(editor_);
  };
  const WStructure& structure = editor_.GetStructure();
  const FramingPart beam{FramingKind::Beam, 0}, column{FramingKind::Column, 0}, area{FramingKind::JoistArea, 0};
  const WPoint from = structure.beams[0]->GetPoint1();
  EXPECT_FALSE(type(beam, {{0, 1, 10}, {1, 1, 10}}));
  EXPECT_NEAR(structure.beams[0]->GetPoint1().y, 10 * Foot(), 1);
  EXPECT_NEAR(structure.beams[0]->GetPoint2().y, 10 * Foot(), 1);
  editor_.Undo();  // takes back both corners at once
  EXPECT_EQ(structure.beams[0]->GetPoint1(), from);

  EXPECT_FALSE(type(column, {{0, 1, 10}}));
  EXPECT_NEAR(structure.columns[0]->GetPoint2().y, 10 * Foot(), 1) << "it stays plumb";
  editor_.Undo();
  const WPoint corner = structure.joistAreas[0]->GetVertex(2);
  EXPECT_TRUE(type(area, {{0, 1, 20}, {1, 1, 20}, {2, 1, 20}, {3, 1, 20}}));  // refused: no area has these corners
  EXPECT_EQ(structure.joistAreas[0]->GetVertex(2), corner);

  // Exterior walls move together with the walls that they meet.
  for (int wall = 0; wall < structure.walls.GetSize(); ++wall) {
    const int along = structure.walls[wall]->GetAlongAxis();
    const FieldStates fields = MemberVertices(input, {FramingKind::Wall, wall}).Describe();
    EXPECT_FALSE(FindField(fields, Points[0][2])->enabled);
    const int high = structure.walls[wall]->GetVertex(2)[along] > structure.walls[wall]->GetVertex(3)[along] ? 2 : 3;
    EXPECT_FALSE(type({FramingKind::Wall, wall}, {{0, 1 - along, 2}, {high, along, 22}}));
    EXPECT_NEAR(structure.walls[wall]->GetPlaneCoordinate(), 2 * Foot(), 1);
    EXPECT_NEAR(structure.walls[wall]->GetEnd(), 22 * Foot(), 1);
    EXPECT_EQ(structure.walls.GetSize(), 4);
    editor_.Undo();
  }
}

// The plan shows the loads that beams and walls carry from above. The girder spans from wall to wall, without a column.
TEST_P(FramedHouse, ThePlanShowsTheLoadsOnBeamsAndWalls) {
  editor_.SetAction(LayoutAction::Beams);
  Drag(At(0, 12), At(40, 12));
  editor_.SetAction(LayoutAction::JoistAreas);
  Drag(At(0, 0), At(40, 12));
  editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    AddUsualLoad(content.structure, {FramingKind::JoistArea, 0}, WMemberLoadType::Live);
    return {};
  });
  const FramingDesign design = TakeFramingLoadsDown(content_, LayoutSettings());
  ASSERT_EQ(design.refusal, "");
  EXPECT_TRUE(design.members.empty());
  const LayoutView view;
  const LayoutOptions options;
  const ShownPicture picture = DescribePlan({.content = content_,
                                             .selection = editor_.GetSelection(),
                                             .options = options,
                                             .view = view,
                                             .framingLoads = &design.loads})
                                   .picture;
  const auto find = [&](ShownItem item, const std::string& part) {
    return std::ranges::any_of(picture.texts, [&](const ShownText& text) {
      return text.item == item && text.text.find(part) != std::string::npos;
    });
  };
  const float half = Psf(100) * 6 * Foot();
  EXPECT_TRUE(find(ShownItem::Beam, "Live " + FormatForcePerLength(half, {.label = true})));
  EXPECT_TRUE(find(ShownItem::Beam, "From above"));
  EXPECT_TRUE(find(ShownItem::Wall, "From above")) << "the southern one carries the joists";
  EXPECT_TRUE(std::ranges::any_of(picture.markers, [](const ShownMarker& at) { return at.item == ShownItem::Wall; }))
      << "the ends of the girder";
}

// The floor is a strip narrower than the joist spacing. It has one joist along each long
// side, and both joists span from wall to wall.
TEST_P(FramedHouse, ThePlanShowsTheDirectionOfJoistsInANarrowStrip) {
  editor_.SetAction(LayoutAction::JoistAreas);
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) {
    return AddJoistArea(content.structure, 1, {At(0, 0), At(1, 0), At(1, 24), At(0, 24)}, WDiaphragm(FloorArea));
  });
  const LayoutView view;
  const LayoutOptions options;
  const ShownPicture picture =
      DescribePlan({.content = content_, .selection = editor_.GetSelection(), .options = options, .view = view})
          .picture;
  const auto arrow = std::ranges::find(picture.arrows, ShownItem::JoistArea, &ShownArrow::item);
  ASSERT_NE(arrow, picture.arrows.end());
  EXPECT_NEAR(arrow->from.x, arrow->to.x, 0.01f * Foot());
}

// The house is 40 x 30 ft, with a wing of 20 x 20 ft.
TEST_P(FramedHouse, AFloorMadeFromWallsCoversAWingToo) {
  WStructure house = MakeHouse();
  house.joistAreas.RemoveAll();
  house.beams.RemoveAll();
  house.columns.RemoveAll();
  UpdateShearLines(house, {});
  const Refusal refusal = AddJoistAreasFromWalls(house, 1, WDiaphragm(FloorArea));
  ASSERT_FALSE(refusal) << *refusal;
  UpdateShearLines(house, {});
  const float foot = ToInternalLength(1, Imperial, Scale::Foot);
  EXPECT_NEAR(house.joistAreas.GetTotalArea() / foot / foot, 40 * 30 + 20 * 20, 1);
  for (const UnsupportedPart& part : FindUnsupportedParts(house))
    EXPECT_NE(part.part.kind, FramingKind::JoistArea) << DescribePart(house, part.part);
}

// Members without support are not designed, and members that lose their support are named.
TEST_P(FramedHouse, NamesMembersWithoutSupport) {
  DrawFloor();
  editor_.SetAction(LayoutAction::Columns);
  Click(At(20, 12));
  ASSERT_EQ(editor_.GetSelection().columns.size(), 1u);
  tools_.Delete();
  ASSERT_EQ(notices_.size(), 1u);
  EXPECT_EQ(notices_[0], "Deletion of column c2 leaves without sufficient support: beam b1 and beam b2.");
  const FramingDesign design = DesignFraming(content_, LayoutSettings(), {{FramingKind::Beam, 0}});
  EXPECT_TRUE(design.members.empty());
  EXPECT_NE(design.refusal.find("beam b2"), std::string::npos) << design.refusal;
  editor_.Undo();
  EXPECT_TRUE(FindUnsupportedParts(editor_.GetStructure()).empty());
}

// A column stands on a beam, which then moves away, so the column extends to the foundation. Beams are numbered by
// their places, so the moved beam gets another number.
TEST_P(FramedHouse, NamesColumnsThatNowExtendToTheFoundation) {
  const WStructure& structure = editor_.GetStructure();
  const auto change = [&](const LayoutEditor::Edit& edit) { editor_.Change(LayoutHint::ModelChanged, edit); };
  change([&](LayoutContent& content) -> Refusal {
    SetLevelCount(content.structure, 0, 2, GetStoreyDefaults(content.settings.buildingDefaults, {}));
    for (const float y : {20.0f, 12.0f}) AddBeam(content.structure, 1, At(0, y), At(40, y), FramingModels().beam, 0);
    AddColumn(content.structure, 2, At(20, 12), FramingModels().column);
    return {};
  });
  const WMember& column = *structure.columns[0];
  ASSERT_FALSE(column.carryingMembers.empty());
  EXPECT_EQ(structure.beams[1]->data.description, "b2");
  notices_.clear();
  change([&](LayoutContent& content) -> Refusal {
    MoveBeamAcross(*content.structure.beams[1], At(0, 22));
    return {};
  });
  EXPECT_FLOAT_EQ(column.GetPoint1().z, GetFoundationElevation(structure));
  ASSERT_EQ(notices_.size(), 1u);
  EXPECT_EQ(notices_[0], "These columns no longer have a support, so they now extend to the foundation: c1.");
  EXPECT_EQ(structure.beams[1]->data.description, "b1");
}

TEST_P(FramedHouse, IsKeptInFiles) {
  DrawFloor();
  editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    AddUsualLoad(content.structure, {FramingKind::Beam, 1}, WMemberLoadType::Live);
    AddUsualLoad(content.structure, {FramingKind::JoistArea, 0}, WMemberLoadType::Snow);
    return {};
  });
  const auto weigh = [](const WMember&, const CarriedLoads&) { return 0.0f; };
  const auto takeDown = [&](const LayoutContent& content) {
    return TakeLoadsDown(std::make_shared<const WStructure>(content.structure), weigh).onFoundation;
  };
  std::vector<uint8_t> file;
  StructureArchiving writing, reading;
  CArchive writer(file);
  LayoutArchive().Serialize(writer, content_, writing);
  LayoutContent read;
  CArchive reader(std::span<const uint8_t>{file});
  LayoutArchive().Serialize(reader, read, reading);
  UpdateShearLines(read.structure, read.settings.design);
  EXPECT_EQ(takeDown(read), takeDown(content_));
}

// The first force is 4 ft from the end of a beam of 20 ft, and there is one every 3 ft: 6 forces. The user can
// choose whether the beam's own weight acts too.
TEST_P(FramedHouse, RepeatsForcesAlongABeamAndLeavesOutItsOwnWeight) {
  DrawFloor();
  editor_.SetAction(LayoutAction::Loads);
  LayoutSettings settings;
  LayoutInput input{editor_, settings, GetLayoutFeatures()};
  LoadListView view{.onMembers = true};
  const auto enter = [&](const FieldEntry& entry) { return ApplyLoadList(input, view, entry); };
  const QuantityField length{.kind = Quantity::Length};
  editor_.Select({.beams = {0}});
  EXPECT_FALSE(AddMemberLoad(input));
  EXPECT_FALSE(enter({.control = MemberLoadForm::Distribution, .index = 0}));
  EXPECT_FALSE(enter({.control = LoadForm::Start, .text = length.Write(4 * Foot())}));
  const auto design = [&] {
    return DesignFraming(content_, SettingsFor(settings, content_.settings), {{FramingKind::Beam, 0}});
  };
  const auto getReactions = [](const FramingDesign& found) {
    double sum = 0;
    for (const auto& [part, forces] : found.loads.onFoundation)
      sum += forces[static_cast<size_t>(WMemberLoadType::Dead)];
    return sum;
  };
  EXPECT_FALSE(enter({.control = MemberLoadForm::OwnWeightEntered, .checked = true}));
  const float force = editor_.GetStructure().beams[0]->data.loads[0]->GetMagnitude(WLoadEnd::Start);
  EXPECT_NEAR(getReactions(design()), force, 1e-3 * force);
  EXPECT_FALSE(enter({.control = LoadForm::TributaryWidth, .text = length.Write(3 * Foot())}));
  const FramingDesign repeated = design();
  EXPECT_NEAR(getReactions(repeated), 6 * force, 6e-3 * force);
  ASSERT_FALSE(repeated.members.empty());
  const WMember& beam = *repeated.members[0].results.member;
  EXPECT_EQ(beam.data.loads.GetSize(), 6);
  EXPECT_EQ(beam.results.analysisSelfWeight, 0);
  EXPECT_FALSE(enter({.control = MemberLoadForm::OwnWeightCounts, .checked = true}));
  EXPECT_GT(getReactions(design()), 6.01 * force);
  EXPECT_FALSE(enter({.control = MemberLoadForm::Distribution, .index = 1}));  // spreads all forces over the beam
  EXPECT_NEAR(editor_.GetStructure().beams[0]->data.loads[0]->GetTotal(), 6 * force, 6e-3 * force);
  editor_.Undo();
  EXPECT_FALSE(enter({.control = LoadForm::TributaryWidth, .text = ""}));
  EXPECT_EQ(design().members.at(0).results.member->data.loads.GetSize(), 1);
}

// Forces begin 4 ft from the end of a beam of 20 ft, and there is one every 3 ft. If the first 5 ft of the beam are
// removed, it still carries 5 of the 6 forces.
TEST_P(FramedHouse, AShortenedBeamKeepsTheForcesThatStillActOnIt) {
  DrawFloor();
  editor_.SetAction(LayoutAction::Columns);
  Click(At(5, 12));
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    RemoveParts(content.structure, {{FramingKind::JoistArea, 0}, {FramingKind::JoistArea, 1}});
    WLoad& load = AddUsualLoad(content.structure, {FramingKind::Beam, 0}, WMemberLoadType::Live);
    load.SetDistribution(WDistribution::Point);
    load.SetMagnitudes(1000);
    load.SetTributaryWidth(3 * Foot());
    PlaceAlong(load, 20 * Foot(), 4 * Foot(), 4 * Foot());
    return {};
  });
  editor_.SetAction(LayoutAction::Beams);
  Drag(At(0, 12), At(5, 12), true);
  const FramingDesign design = DesignFraming(content_, LayoutSettings(), {{FramingKind::Beam, 0}});
  double sum = 0;
  for (const auto& [part, forces] : design.loads.onFoundation)
    sum += forces[static_cast<size_t>(WMemberLoadType::Live)];
  EXPECT_NEAR(sum, 5000, 1);
  EXPECT_NE(WriteFramingReport(design).find("A part of the load b1"), std::string::npos) << "the one beside it";
}

// Each type of load on a wall has to reach the foundation. If the wall became longer after the load was
// entered, the load acts on the new length.
TEST_P(FramedHouse, EachLoadOnAWallReachesTheFoundation) {
  const auto weigh = [](const WMember&, const CarriedLoads&) { return 0.0f; };
  const auto sum = [&] {
    double force = 0;
    for (const auto& [part, forces] :
         TakeLoadsDown(std::make_shared<const WStructure>(content_.structure), weigh).onFoundation)
      ForEachType(forces, [&](WMemberLoadType, double one) { force += one; });
    return force;
  };
  for (int type = 0; type <= static_cast<int>(WMemberLoadType::Impact); ++type) {
    if (type == static_cast<int>(WMemberLoadType::Hydrostatic)) continue;
    const double before = sum();
    WLoad& load = AddUsualLoad(content_.structure, {FramingKind::Wall, 0}, static_cast<WMemberLoadType>(type));
    load.SetEnd(load.GetEnd() / 2);  // as it was when the wall was shorter
    EXPECT_NEAR(sum() - before, load.GetMagnitude(WLoadEnd::Start) * content_.structure.walls[0]->GetLength(), 1)
        << type;
  }
}

TEST_P(FramedHouse, FloorsFollowTheWallsThatCarryThem) {
  DrawFloor();
  const auto area = [&](int index) {
    return editor_.GetStructure().joistAreas[index]->GetPlanArea() / Foot() / Foot();
  };
  editor_.SetAction(LayoutAction::Walls);
  Click(At(5, 0));
  ASSERT_EQ(editor_.GetSelection().walls.size(), 1u);
  Drag(At(5, 0), At(5, -4), true);
  EXPECT_NEAR(area(0), 40 * 16, 2);
  EXPECT_NEAR(area(1), 40 * 12, 2);
  EXPECT_TRUE(FindUnsupportedParts(editor_.GetStructure()).empty());
  // The east wall moves with its corner, and the girder moves with the column in that wall.
  for (const float x : {44.0f, 38.0f, 40.0f}) {
    const float from = editor_.GetStructure().beams[1]->GetPoint2().x / Foot();
    Drag(At(from, -4), At(x, -4), true);
    EXPECT_NEAR(area(0), x * 16, 2);
    EXPECT_NEAR(area(1), x * 12, 2);
    EXPECT_NEAR(editor_.GetStructure().beams[1]->GetPoint2().x, x * Foot(), 0.01f * Foot());
    EXPECT_NEAR(editor_.GetStructure().columns[2]->GetPoint2().x, x * Foot(), 0.01f * Foot());
    EXPECT_TRUE(FindUnsupportedParts(editor_.GetStructure()).empty()) << x;
  }
  // Moves the whole building with its framing.
  tools_.SelectAll();
  Drag(At(5, 5), At(25, 35), true);
  EXPECT_NEAR(editor_.GetStructure().beams[0]->GetPoint1().x, 20 * Foot(), Foot() / 10);
  EXPECT_NEAR(area(0), 40 * 16, 2);
  EXPECT_TRUE(FindUnsupportedParts(editor_.GetStructure()).empty());
}

// A floor that was made from the walls covers the whole house, even if a wall was split in two. If one half of this
// wall then moves out, the program says that the floor no longer covers the level.
TEST_P(FramedHouse, SaysWhereAFloorNoLongerCoversItsLevel) {
  const WStructure& structure = editor_.GetStructure();
  const std::vector<int> north = structure.walls.MatchIndices(
      [](const WShearWall& wall) { return wall.GetStoreyWallIndex() == WFaceIndex::North; });
  ASSERT_EQ(north.size(), 1u);
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    SplitWall(content.structure, north[0], 20 * Foot());
    return AddJoistAreasFromWalls(content.structure, 1, WDiaphragm(FloorArea));
  });
  ASSERT_EQ(structure.joistAreas.GetSize(), 1);
  EXPECT_NEAR(structure.joistAreas[0]->GetPlanArea(), 40 * 24 * Foot() * Foot(), Foot());
  notices_.clear();
  editor_.Change(LayoutHint::ModelChanged,
                 [&](LayoutContent& content) { return MoveWallAcross(editor_, content, north[0], 28 * Foot()); });
  ASSERT_EQ(notices_.size(), 2u);  // the first notice says that not all joists reach a wall
  EXPECT_TRUE(notices_[1].starts_with("The floor above level 1 ")) << notices_[1];
}

TEST_P(FramedHouse, NewMembersAreDrawnAtTheAngleOfTheForm) {
  DrawnAngle angle;
  FramingChoices choices{.drawnAngle = &angle};
  LayoutSettings settings;
  const LayoutInput input{editor_, settings, GetLayoutFeatures()};
  editor_.getFramingModels = [&] {
    FramingModels models;
    models.beamAngle = models.areaAngle = angle;
    return models;
  };
  EXPECT_FALSE(ApplyPlace(input, FramingKind::Beam, choices, {.control = FramingForm::Angle, .text = "30"}));
  EXPECT_FALSE(ApplyPlace(input, FramingKind::Beam, choices, {.control = FramingForm::KeepAngle, .checked = true}));
  editor_.SetAction(LayoutAction::Beams);
  for (const WPoint& to : {At(20, 11), At(8, 16)}) {
    Drag(At(10, 4), to);
    editor_.Select({});
  }
  ASSERT_EQ(editor_.GetStructure().beams.GetSize(), 2);
  EXPECT_NEAR(RadiansToDegrees(editor_.GetStructure().beams[0]->GetPlanAngle()), 30, 0.01);
  EXPECT_NEAR(RadiansToDegrees(editor_.GetStructure().beams[1]->GetPlanAngle()), 120, 0.01);
  editor_.SetAction(LayoutAction::JoistAreas);
  Drag(At(10, 4), At(20, 16));
  ASSERT_EQ(editor_.GetStructure().joistAreas.GetSize(), 1);
  const std::vector<WPoint> corners = editor_.GetStructure().joistAreas[0]->GetCorners();
  ASSERT_EQ(corners.size(), 4u);
  // The user drags over 10 x 12 ft while the form has an angle of 30 degrees. So the sides of the area are 10 cos 30 +
  // 12 sin 30 and 12 cos 30 - 10 sin 30 ft long.
  std::set<int> sides;
  for (size_t i = 0; i < 4; ++i)
    sides.insert(static_cast<int>(std::lround(PlanDistance(corners[i], corners[(i + 1) % 4]) / Foot() * 100)));
  EXPECT_EQ(sides, (std::set<int>{1466, 539}));
  EXPECT_NEAR(PlanDistance(corners[0], corners[2]), PlanDistance(corners[1], corners[3]), 0.01f * Foot());
}

TEST_P(FramedHouse, ATypedSubfloorThicknessIsRoundedDownToAPanel) {
  DrawFloor();
  editor_.Select({.joistAreas = {0}});
  FramingChoices choices;
  LayoutSettings settings;
  const LayoutInput input{editor_, settings, GetLayoutFeatures()};
  const auto type = [&](const char* text) {
    return ApplyToMembers(input, FramingKind::JoistArea, choices, {.control = DetailsForm::Thickness, .text = text});
  };
  const auto find = [&] {
    return editor_.GetStructure().joistAreas[0]->GetJoistModel().joist->sheathing.thicknessIndex;
  };
  EXPECT_EQ(type(IsMetric() ? "19" : "3/4"), std::nullopt);
  const int thicker = find();
  notices_.clear();
  EXPECT_EQ(type(IsMetric() ? "16.2" : "0.64"), std::nullopt);
  EXPECT_EQ(notices_.size(), 1u) << "told";
  EXPECT_LT(find(), thicker);
  EXPECT_NEAR(WSSheathing::Thicknesses.at(find()), 15.7, 0.3);  // thickness of the subfloor: 15.5 mm, or 5/8 in
  EXPECT_EQ(type(IsMetric() ? "5" : "0.2"), "Thickness entered is less than minimum required for selected material.");
}

// The beam turns about its southern end, and never by more than a right angle: from 150 degrees to 0, it turns by 30.
TEST_P(FramedHouse, ABeamTurnsToTheTypedAngle) {
  editor_.SetAction(LayoutAction::Beams);
  Drag(At(10, 12), At(20, 12));
  editor_.Select({.beams = {0}});
  LayoutSettings settings;
  const LayoutInput input{editor_, settings, GetLayoutFeatures()};
  FramingChoices choices;
  const struct {
    const char* typed;
    float x, y;
  } rows[] = {{"30", 18.66f, 17}, {"90", 10, 22}, {"150", 1.34f, 17}, {"0", 0, 12}};
  for (const auto& row : rows) {
    SCOPED_TRACE(row.typed);
    EXPECT_FALSE(ApplyPlace(input, FramingKind::Beam, choices, {.control = FramingForm::Angle, .text = row.typed}));
    const WMember& beam = *editor_.GetStructure().beams[0];
    const bool startStays = PlanDistance(beam.GetPoint1(), At(10, 12)) < 0.1f * Foot();
    const WPoint moved = startStays ? beam.GetPoint2() : beam.GetPoint1();
    EXPECT_LT(PlanDistance(moved, At(row.x, row.y)), 0.1f * Foot()) << moved.x / Foot() << ' ' << moved.y / Foot();
  }
}

// If the user types the place of one end of a beam, the loads keep their places in
// the building, as if that end were dragged.
TEST_P(FramedHouse, LoadsKeepTheirPlacesIfTheEndOfABeamIsTyped) {
  editor_.SetAction(LayoutAction::Beams);
  Drag(At(0, 12), At(20, 12));
  editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    WLoad& load = AddUsualLoad(content.structure, {FramingKind::Beam, 0}, WMemberLoadType::Live);
    PlaceAlong(load, 20 * Foot(), 12 * Foot(), 20 * Foot());
    return {};
  });
  editor_.Select({.beams = {0}});
  LayoutSettings settings;
  const LayoutInput input{editor_, settings, GetLayoutFeatures()};
  FramingChoices choices;
  const QuantityField place{.kind = Quantity::Length};
  const auto enter = [&](int control, float feet) {
    EXPECT_FALSE(
        ApplyPlace(input, FramingKind::Beam, choices, {.control = control, .text = place.Write(feet * Foot())}));
    return editor_.GetStructure().beams[0]->data.loads[0];
  };
  const WLoad* load = enter(FramingForm::Start[0], 5);
  EXPECT_NEAR(load->GetStart(), 7 * Foot(), 1);
  EXPECT_NEAR(load->GetEnd(), 15 * Foot(), 1);
  load = enter(FramingForm::End[0], 25);
  EXPECT_NEAR(load->GetStart(), 7 * Foot(), 1);
  EXPECT_NEAR(load->GetEnd(), 20 * Foot(), 1);

  // Moves the beam to another place, one end after the other.
  enter(FramingForm::Start[0], 35);
  load = enter(FramingForm::End[0], 55);
  EXPECT_NEAR(load->GetStart(), 7 * Foot(), 1);
  EXPECT_NEAR(load->GetEnd(), 20 * Foot(), 1);
}

// A beam of 20 ft is made shorter, and then as long as before. Its loads return to their places, not to its end.
TEST_P(FramedHouse, LoadsReturnIfABeamIsShortenedAndLengthened) {
  editor_.SetAction(LayoutAction::Beams);
  Drag(At(0, 12), At(20, 12));
  for (const auto& [start, end] : {std::pair(13, 13), {12, 20}, {5, 13}, {0, 20}, {0, 0}, {20, 20}})
    for (const auto& [from, to] :
         {std::pair(At(20, 12), At(10, 12)), {At(20, 12), At(12, 12)}, {At(0, 12), At(14, 12)}}) {
      SCOPED_TRACE(Format("%d to %d, %g", start, end, to.x / Foot()));
      editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
        content.structure.beams[0]->data.loads.RemoveAll();
        WLoad& load = AddUsualLoad(content.structure, {FramingKind::Beam, 0}, WMemberLoadType::Live);
        if (start == end) load.SetDistribution(WDistribution::Point);
        PlaceAlong(load, 20 * Foot(), start * Foot(), end * Foot());
        return {};
      });
      Drag(from, to, true);
      ASSERT_LT(editor_.GetStructure().beams[0]->GetPlanLength(), 15 * Foot());
      Drag(to, from, true);
      ASSERT_NEAR(editor_.GetStructure().beams[0]->GetPlanLength(), 20 * Foot(), 1);
      const WLoad& load = *editor_.GetStructure().beams[0]->data.loads[0];
      EXPECT_NEAR(load.GetStart(), start * Foot(), 1);
      EXPECT_NEAR(load.GetEnd(), end * Foot(), 1);
    }
}

// A beam counts as built like its standard beam in the library even if its supports are at other places.
TEST_P(FramedHouse, ABeamWithACantileverStillMatchesItsModelInTheLibrary) {
  StandardWalls library = StandardWalls::MakeBuiltIn(2019);
  editor_.getFramingModels = [&] {
    FramingModels models;
    models.beam.CopyFrom(*library.beams[0]);
    return models;
  };
  editor_.SetAction(LayoutAction::Columns);
  Click(At(10, 12));
  editor_.Select({});
  editor_.SetAction(LayoutAction::Beams);
  Drag(At(0, 12), At(20, 12));  // draws a beam from the wall to beyond the column
  const WMember& beam = *editor_.GetStructure().beams[0];
  EXPECT_EQ(beam.beam->cantilevers, Cantilevers::Last);
  editor_.Select({.beams = {0}});
  int current = 0;
  const FramingChoices choices{.library = &library, .current = &current};
  const LayoutSettings settings;
  const FieldStates fields = DescribeStandards({editor_, settings, GetLayoutFeatures()}, FramingKind::Beam, choices);
  EXPECT_EQ(FindField(fields, StandardForm::List)->GetText(), GetStandardName(library, FramingKind::Beam, 0));
}

TEST_P(FramedHouse, MembersFollowTheStandardsOfTheLibrary) {
  DrawFloor();
  StandardWalls library = StandardWalls::MakeBuiltIn(2019);
  int current = 0, saved = 0;
  FramingChoices choices{.library = &library, .current = &current, .saveLibrary = [&] { ++saved; }};
  LayoutSettings settings;
  LayoutInput input{editor_, settings, GetLayoutFeatures()};
  const FramingKind beam = FramingKind::Beam;
  const auto enter = [&](const FieldEntry& entry) { return ApplyStandards(input, beam, choices, entry); };

  enter({.control = StandardForm::EditLibrary});
  ASSERT_TRUE(choices.draft);
  EXPECT_FALSE(enter({.control = StandardForm::New}));
  EXPECT_TRUE(enter({.control = StandardForm::Name, .text = GetStandardName(library, beam, 0)})) << "taken";
  EXPECT_FALSE(enter({.control = StandardForm::Name, .text = "Girder"}));
  EXPECT_FALSE(ApplyToMembers(input, beam, choices, {.control = CriteriaForm::LiveLimit, .text = "480"}));
  EXPECT_EQ(CountStandards(library, beam), 2) << "a draft until it is saved";
  EXPECT_FALSE(enter({.control = StandardForm::Save}));
  EXPECT_EQ(saved, 1);
  ASSERT_EQ(CountStandards(library, beam), 3);
  EXPECT_EQ(current, 2);

  const WStructure& structure = editor_.GetStructure();
  const WLine place = *structure.beams[0];
  const std::string name = structure.beams[0]->data.description;
  editor_.Select({.beams = {0}});
  EXPECT_FALSE(ApplyToMembers(input, beam, choices, {.control = CriteriaForm::LiveLimit, .text = "444"}));
  EXPECT_TRUE(enter({.control = StandardForm::InGroup, .checked = true})) << "built as no standard";
  ScriptedUser givesUpEntries{Answer::Yes, Answer::Yes};
  EXPECT_FALSE(enter({.control = StandardForm::List, .index = 2}));
  EXPECT_EQ(structure.beams[0]->data.liveDeflectionLimit, 480);
  EXPECT_NE(structure.beams[1]->data.liveDeflectionLimit, 480);

  // A change of one member changes its whole group, and the standard member in the library.
  editor_.Select({.beams = {1}});
  EXPECT_FALSE(enter({.control = StandardForm::List, .index = 2}));
  std::vector<std::string> told;
  choices.tellGroup = [&](const std::string& text) { told.push_back(text); };
  EXPECT_FALSE(enter({.control = StandardForm::InGroup, .checked = true}));
  EXPECT_FALSE(ApplyToMembers(input, beam, choices, {.control = CriteriaForm::LiveLimit, .text = "500"}));
  EXPECT_EQ(told, std::vector<std::string>{"All beams of the Girder group will also have the selected change."});
  for (const WMember* built : structure.beams) EXPECT_EQ(built->data.liveDeflectionLimit, 500);
  EXPECT_EQ(library.beams[2]->data.liveDeflectionLimit, 500);
  EXPECT_EQ(static_cast<const WLine&>(*structure.beams[0]), place);
  EXPECT_EQ(structure.beams[0]->data.description, name);
  const FieldStates fields = DescribeStandards(input, beam, choices);
  EXPECT_EQ(FindField(fields, StandardForm::List)->GetText(), "Girder");
  editor_.Undo();
  EXPECT_EQ(structure.beams[0]->data.liveDeflectionLimit, 480);
}

// If the plan shows loads as text, those at one place are sorted by type. A tilde separates
// different values at the two ends of a load.
TEST_P(FramedHouse, LoadsCanBeListedAsText) {
  DrawFloor();
  editor_.SetAction(LayoutAction::Loads);
  const FramingPart beam{FramingKind::Beam, 0}, column{FramingKind::Column, 1};
  editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    for (const WMemberLoadType type : {WMemberLoadType::Snow, WMemberLoadType::SoilDead, WMemberLoadType::Dead})
      AddUsualLoad(content.structure, beam, type);
    WLoadArray& loads = GetLoadsOn(content.structure, beam);
    loads[0]->SetMagnitude(WLoadEnd::End, 2 * loads[0]->GetMagnitude(WLoadEnd::End));
    AddUsualLoad(content.structure, column, WMemberLoadType::Live);
    return {};
  });
  LayoutFeatures features = GetLayoutFeatures();
  const auto read = [&](ShownItem item) {
    std::string lists;
    const LayoutOptions options;
    const LayoutSelection selection;
    const LayoutView view;
    for (const ShownText& text :
         DescribePlan({content_, selection, options, view, nullptr, nullptr, features}).picture.texts)
      if (text.item == item && text.text.find_first_of("0123456789") != std::string::npos &&
          text.text.find(' ') != std::string::npos)
        lists += text.text + "|";
    return lists;
  };
  EXPECT_EQ(read(ShownItem::Beam), IsUSA() ? "Snow 200 ~ 400 plf\nLive storage 200 plf\nDead 200 plf|"
                                           : "Snow 2.92 ~ 5.84 kN/m\nDead (soil) 2.92 kN/m\nDead 2.92 kN/m|");
  features.loadsAsText = true;
  EXPECT_EQ(read(ShownItem::Beam),
            IsUSA() ? "D 200 plf|S 200~400 plf|SL 200 plf|" : "D 2.92 kN/m|S 2.92~5.84 kN/m|DS 2.92 kN/m|");
  EXPECT_TRUE(read(ShownItem::Column).starts_with("L "));
}

// Two walls stand in line, the second one from 20 ft on, and a third wall is perpendicular to them.
TEST_P(FramedHouse, ALoadCanBeDraggedOverSeveralWallsInLine) {
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    for (const auto& [from, to] : {std::pair(At(0, 12), At(20, 12)), {At(20, 12), At(40, 12)}, {At(20, 0), At(20, 12)}})
      AddWall(content.structure, from, to, 1);
    return {};
  });
  editor_.SetAction(LayoutAction::Loads);
  editor_.Select({});
  Drag(At(15, 12), At(30, 12));
  std::vector<float> lengths;
  for (const WShearWall* wall : editor_.GetStructure().walls)
    for (const WLoad* load : wall->loads) lengths.push_back((load->GetEnd() - load->GetStart()) / Foot());
  std::ranges::sort(lengths);
  ASSERT_EQ(lengths.size(), 2u);
  EXPECT_NEAR(lengths[0], 5, 0.01);
  EXPECT_NEAR(lengths[1], 10, 0.01);
}

TEST_P(FramedHouse, TheElevationShowsColumnsOnEachLevelThatTheyPass) {
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    WStructure& structure = content.structure;
    SetLevelCount(structure, 0, 3, GetStoreyDefaults(content.settings.buildingDefaults, content.settings.holddowns));
    for (const int level : {1, 2, 3}) AddWall(structure, At(0, 12), At(20, 12), level);
    WMember& column = *structure.columns[AddColumn(structure, 1, At(30, 12), FramingModels().column)];
    column.SetPoint2(column.GetPoint1() + WPoint(0, 0, structure.GetStorey(3).elevation - column.GetPoint1().z));
    return {};
  });
  for (const int level : {1, 2, 3}) {
    const LayoutSelection selection{.walls = editor_.GetStructure().walls.MatchIndices([&](const WShearWall& wall) {
      return wall.level == level && AreEqual(wall.GetPlaneCoordinate(), At(0, 12).y);
    })};
    const LayoutView view{.elevationLevels = {level, level}};
    const LayoutOptions options;
    const ShownPicture picture = DescribeElevation({content_, selection, options, view}).picture;
    std::vector<bool> closed;
    for (const ShownShape& shape : picture.shapes)
      if (shape.item == ShownItem::Column) closed.push_back(shape.closed);
    // Each level that the column passes shows two shapes of it: its axis and its outline.
    EXPECT_EQ(closed, level < 3 ? (std::vector{false, true}) : std::vector<bool>()) << level;
    EXPECT_EQ(std::ranges::count(picture.shapes, ShapeFill::Solid, &ShownShape::fill), 0);  // no shear-force arrows
  }
}

// A sloped girder continues the line of a wall. It has a load over its whole length, and a force at a quarter of it.
TEST_P(FramedHouse, TheElevationShowsTheLoadsOnBeams) {
  const FramingPart beam{FramingKind::Beam, 0};
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    AddWall(content.structure, At(0, 12), At(20, 12), 1);
    AddBeam(content.structure, 1, At(20, 12), At(40, 12), FramingModels().beam, 0);
    WMember& girder = *content.structure.beams[0];
    girder.SetPoint2(girder.GetPoint2() + WPoint(0, 0, 4 * Foot()));
    AddUsualLoad(content.structure, beam, WMemberLoadType::Snow);
    WLoad& force = AddUsualLoad(content.structure, beam, WMemberLoadType::Live);
    force.SetDistribution(WDistribution::Point);
    PlaceAlong(force, 20 * Foot(), 5 * Foot(), 5 * Foot());
    return {};
  });
  const WStructure& structure = editor_.GetStructure();
  const int wall = structure.walls.GetSize() - 1;
  const LayoutSelection selection{.walls = {wall}};
  const LayoutOptions options;
  const LayoutView view;
  const ShownPicture picture = DescribeElevation({content_, selection, options, view}).picture;
  EXPECT_TRUE(std::ranges::any_of(picture.texts, [](const ShownText& text) {
    return text.item == ShownItem::Beam &&
           text.text.starts_with(IsUSA() ? "Snow 200 plf\nLive " : "Snow 2.92 kN/m\nLive ");
  }));
  const auto force = std::ranges::find(picture.markers, ShownItem::Beam, &ShownMarker::item);
  ASSERT_NE(force, picture.markers.end());
  EXPECT_FLOAT_EQ(force->at.x, 25 * Foot());
  EXPECT_FLOAT_EQ(force->at.z, structure.beams[0]->GetPoint1().z + Foot());
}

// The girder stays on its columns whatever depth the floor above it gets, also below a roof.
TEST_P(FramedHouse, AFloorWithoutDepthGetsOne) {
  DrawFloor();
  const WStructure& structure = editor_.GetStructure();
  for (const int levels : {1, 2}) {
    editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      SetLevelCount(content.structure, 0, levels,
                    GetStoreyDefaults(content.settings.buildingDefaults, content.settings.holddowns));
      return {};
    });
    for (const float depth : {1.0f, 0.0f, 0.5f}) {
      editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
        SetFloorDepth(content.structure, 2, depth * Foot());
        return {};
      });
      EXPECT_TRUE(FindUnsupportedParts(structure).empty()) << levels << " " << depth;
      EXPECT_NEAR(structure.beams[0]->GetPoint1().z, GetCeilingElevation(structure, 1), 0.001f * Foot());
    }
  }
  EXPECT_NEAR(structure.joistAreas[0]->GetVertex(0).z, structure.storeys[1].elevation, 0.001f * Foot());
}
