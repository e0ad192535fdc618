// The framing of a house, from the mouse to the report, in the program that frames buildings.
#include <gtest/gtest.h>

#include <numbers>
#include <set>

#include "building/blocks/BlockEdits.h"
#include "building/design/DesignBuilding.h"
#include "building/structure/FramingEdits.h"
#include "building/structure/LevelSetup.h"
#include "building/structure/NewWalls.h"
#include "building/structure/RoofFraming.h"
#include "building/structure/StoreyEdits.h"
#include "building/structure/UpdateShearLines.h"
#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/materials/WLMaterialData.h"
#include "common/units/AreaLoads.h"
#include "common/units/Numerics.h"
#include "common/units/QuantityText.h"
#include "common/units/RegionScope.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/framing/FramingInput.h"
#include "layoutapp/choices/framing/MemberVertices.h"
#include "layoutapp/choices/loads/MemberLoads.h"
#include "layoutapp/choices/roofs/RoofInput.h"
#include "layoutapp/drawing/ElevationDrawing.h"
#include "layoutapp/drawing/PlanDrawing.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/editor/PlanTools.h"
#include "layoutapp/editor/WallTool.h"
#include "layoutapp/files/LayoutArchive.h"
#include "layoutapp/run/FramingDesign.h"
#include "memberapp/choices/InputControls.h"
#include "memberapp/choices/loads/LoadControls.h"
#include "platform/core/AskUser.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "tests/Folders.h"
#include "tests/building/House.h"
#include "tests/building/SmallBuilding.h"
#include "tests/building/forces/Loads.h"

namespace {

class Framing : public testing::TestWithParam<REGION> {
 protected:
  // One storey, 40 x 24 ft.
  void SetUp() override {
    SetProgramStrings("tolvane", "membrix");
    ASSERT_TRUE(GetMaterialData().LoadInstalled());
    editor_.onNotice = [this](const std::string& text) { notices_.push_back(text); };
    const StoreyDefaults storeys = GetStoreyDefaults(content_.settings.buildingDefaults, content_.settings.holddowns);
    ResetStoreys(content_.structure, storeys);
    editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      content.structure.blocks.AddNewBlock(At(0, 0), At(40, 24), content.structure.storeys, 1,
                                           GetRoofDefaults(content.settings.buildingDefaults));
      return {};
    });
    editor_.SetAction(LayoutAction::Walls);
  }
  void TearDown() override {
    SetProgramStrings("membrix");
    GetMaterialData().Clear();
  }

  // Those of the first area, notched at the bottom.
  FramingDesign DesignNotchedJoists(float depth, float length) {
    editor_.Select({.joistAreas = {0}});
    LayoutSettings settings;
    const LayoutInput input{editor_, settings, GetLayoutFeatures()};
    FramingChoices choices;
    const QuantityField size{.kind = Quantity::ShortLength};
    for (const FieldEntry& entry :
         {FieldEntry{.control = NotchForm::Kind, .index = static_cast<int>(NotchKind::Bottom)},
          {.control = NotchForm::Length, .text = size.Write(length)},
          {.control = NotchForm::Depth, .text = size.Write(depth)}})
      EXPECT_FALSE(ApplyToMembers(input, FramingKind::JoistArea, choices, entry)) << entry.control;
    return DesignFraming(content_, LayoutSettings(), {{FramingKind::JoistArea, 0}});
  }

  // As wide and as deep as this, in inches.
  static void Build(WMember& member, float wide, float deep) {
    const float b = ToInternalLength(wide, Imperial, Scale::Inch), d = ToInternalLength(deep, Imperial, Scale::Inch);
    member.SetWidth(b, SizeForm::Actual);
    member.SetDepth(d, SizeForm::Actual);
    member.data.width = {b, b};
    member.data.depth = {d, d};
  }

  float Foot() const { return IsMetric() ? 300 : 12; }
  WPoint At(float x, float y) const { return {x * Foot(), y * Foot()}; }

  void Drag(const WPoint& from, const WPoint& to, bool shift = false) {
    tools_.Press({.position = from, .tolerance = Foot() / 4, .shift = shift});
    tools_.Move({.position = to, .tolerance = Foot() / 4, .shift = shift});
    tools_.Release({.position = to, .tolerance = Foot() / 4, .shift = shift});
  }
  void Click(const WPoint& at) { Drag(at, at); }

  // A girder along the middle on three columns, and joists on both sides of it.
  void DrawFloor() {
    editor_.SetAction(LayoutAction::Beams);
    Drag(At(0, 12), At(20, 12));
    Drag(At(20, 12), At(40, 12));
    editor_.SetAction(LayoutAction::Columns);
    for (const float x : {0.0f, 20.0f, 40.0f}) {
      Click(At(x, 12));
      editor_.Select({});
    }
    editor_.SetAction(LayoutAction::JoistAreas);
    Drag(At(0, 0), At(40, 12));
    Click(At(20, 6));  // selects the area: nothing new
    editor_.Select({});
    for (const WPoint& corner : {At(0, 12), At(40, 12), At(40, 24), At(0, 24)}) Click(corner);
  }

  const RegionScope region_{GetParam()};
  const SetRevert<ProgramId> program_{RunningProgram, ProgramId::ShearWalls};
  LayoutContent content_;
  LayoutEditor editor_{content_};
  PlanTools tools_{editor_};
  std::vector<std::string> notices_;
};
INSTANTIATE_TEST_SUITE_P(InBothCountries, Framing, testing::Values(REGION::USA, REGION::Canada));

}  // namespace

TEST_P(Framing, IsDrawnSupportedLoadedDesignedAndReported) {
  DrawFloor();
  const WStructure& structure = editor_.GetStructure();
  ASSERT_EQ(structure.beams.GetSize(), 2);
  ASSERT_EQ(structure.columns.GetSize(), 3);
  ASSERT_EQ(structure.joistAreas.GetSize(), 2);
  for (const UnsupportedPart& part : FindUnsupportedParts(structure))
    ADD_FAILURE() << DescribePart(structure, part.part) << ": " << GetErrorPattern(GetSupportErrorCode(part.state));

  constexpr float dead = 10, live = 20;  // psf
  editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    for (int area : {0, 1})
      for (const auto& [type, pressure] : {std::pair(WMemberLoadType::Dead, dead), {WMemberLoadType::Live, live}}) {
        AddUsualLoad(content.structure, {FramingKind::JoistArea, area}, type);
        WLoadArray& loads = content.structure.joistAreas[area]->loads;
        loads[loads.GetSize() - 1]->SetMagnitudes(Psf(pressure));
      }
    return {};
  });
  const std::vector<FramingPart> parts{{FramingKind::Beam, 0},
                                       {FramingKind::Column, 1},
                                       {FramingKind::JoistArea, 0},
                                       {FramingKind::JoistArea, 1},  // one of its joists starts where both beams meet
                                       {FramingKind::Wall, 0}};
  const FramingDesign design = DesignFraming(content_, LayoutSettings(), parts);
  EXPECT_TRUE(design.Passed()) << design.Describe();
  std::set<FramingKind> designed;
  for (const FramingMemberDesign& one : design.members) {
    designed.insert(one.part.kind);
    EXPECT_FALSE(one.results.GetText(one.results.GetMainReport()).empty()) << one.name << one.notices;
  }
  EXPECT_EQ(designed.size(), 4u);  // the northern wall carries the joists of the second floor

  // The girder takes half of both floors, each 12 ft wide.
  const WMember& girder = *design.members[0].results.member;
  const WAnalysis& analysis = *girder.GetCurrentAnalysis();
  const float expected = ToInternalForce(live * 12 * 20 / 2, Imperial, Scale::Pound);
  const float scale = IsMetric() ? 0.3f * 0.3f / 0.3048f / 0.3048f : 1;  // its feet are 300 mm long
  EXPECT_NEAR(analysis.supports[0].byLoadType[1].maximum, expected * scale, 0.02f * expected);
  const std::string report = WriteFramingReport(design);
  EXPECT_NE(report.find("From UD1"), std::string::npos);
  EXPECT_NE(report.find("column c2"), std::string::npos);
  EXPECT_NE(report.find("the concentrated live load, which may stand anywhere, is not among"), std::string::npos);
}

// On columns of 4 x 6 in: over the middle one both beams end.
TEST_P(Framing, BeamsBearOnNoMoreThanTheirColumns) {
  DrawFloor();
  const auto inches = [](float size) { return ToInternalLength(size, Imperial, Scale::Inch); };
  editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    for (WMember* column : content.structure.columns) Build(*column, 4, 6);
    for (WMember* beam : content.structure.beams) Build(*beam, 5.5f, 11.5f);
    AddUsualLoad(content.structure, {FramingKind::Beam, 0}, WMemberLoadType::Dead);
    return {};
  });
  const FramingDesign design = DesignFraming(content_, LayoutSettings(), {{FramingKind::Beam, 0}});
  ASSERT_EQ(design.members.size(), 1u);
  ASSERT_TRUE(design.members[0].results.member) << design.Describe();
  const BearingResults& bearing =
      design.members[0].results.member->GetDesignResults(WDesignResults::Governing)->bearing;
  ASSERT_EQ(bearing.supports.size(), 2u);
  EXPECT_NEAR(bearing.supports[0].length, inches(6), inches(0.01f));
  EXPECT_NEAR(bearing.supports[1].length, inches(3), inches(0.01f));
  for (const BearingResults::Support& support : bearing.supports) EXPECT_NEAR(support.width, inches(4), inches(0.01f));
}

// The column above stands on a beam that is half as wide.
TEST_P(Framing, ColumnsBearOnNoMoreThanTheirBeam) {
  std::vector<float> ratios;
  for (const float width : {8.0f, 4.0f}) {
    content_ = LayoutContent();
    SetUp();
    editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      WStructure& house = content.structure;
      SetLevelCount(house, 0, 2, GetStoreyDefaults(content.settings.buildingDefaults, content.settings.holddowns));
      for (const int level : {1, 2}) {
        AddBeam(house, level, At(level == 1 ? 0 : 6, 12), At(20, 12), FramingModels().beam, 0);
        for (const float x : {level == 1 ? 0.0f : 6.0f, 20.0f})
          AddColumn(house, level, At(x, 12), FramingModels().column);
      }
      Build(*house.beams[0], width, 16);
      Build(*house.columns[2], 8, 8);
      AddUsualLoad(house, {FramingKind::Beam, 1}, WMemberLoadType::Dead);
      return {};
    });
    const FramingDesign design = DesignFraming(content_, LayoutSettings(), {{FramingKind::Column, 2}});
    ASSERT_EQ(design.members.size(), 1u) << design.refusal;
    ratios.push_back(design.members[0]
                         .results.member->GetDesignResults(WDesignResults::Governing)
                         ->bearing.supports[0]
                         .supportRatio);
  }
  EXPECT_GT(ratios[0], 0);
  EXPECT_NEAR(ratios[1], 2 * ratios[0], 0.01f * ratios[0]);
}

// Over the middle column of 6 x 6 in one beam goes on and another ends.
TEST_P(Framing, BeamsShareTheirColumnWithOneThatGoesOn) {
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    const FramingModels models;
    AddBeam(content.structure, 1, At(0, 12), At(40, 12), models.beam, 0);
    AddBeam(content.structure, 1, At(20, 0), At(20, 12), models.beam, 0);
    AddColumn(content.structure, 1, At(20, 12), models.column);
    Build(*content.structure.columns[0], 6, 6);
    for (const int beam : {0, 1}) {
      Build(*content.structure.beams[beam], 5.5f, 11.5f);
      AddUsualLoad(content.structure, {FramingKind::Beam, beam}, WMemberLoadType::Dead);
    }
    return {};
  });
  content_.structure.beams[0]->data.description = "B1.2";
  content_.structure.beams[1]->data.description = "b1-2";
  const FramingDesign design =
      DesignFraming(content_, LayoutSettings(), {{FramingKind::Beam, 0}, {FramingKind::Beam, 1}},
                    {.baseName = BuildPath("Job 24.1")});
  ASSERT_EQ(design.members.size(), 2u) << design.refusal;
  std::set<std::string> files;
  for (const FramingMemberDesign& one : design.members)
    for (const std::string& path : one.results.paths)
      if (!path.empty()) {
        EXPECT_TRUE(GetFileName(path).starts_with("Job 24-1-")) << path;
        EXPECT_TRUE(files.insert(ToLower(path)).second) << path << " was that of another member";
      }
  EXPECT_GE(files.size(), 4u);
  for (const FramingMemberDesign& one : design.members)
    EXPECT_NEAR(one.results.member->GetDesignResults(WDesignResults::Governing)->bearing.supports[1].length,
                ToInternalLength(3, Imperial, Scale::Inch), 0.1f);
}

// Columns of 4 x 4 in on the middle and on the end of a beam, and where another beam ends at it.
TEST_P(Framing, WoodBesideABearingHelpsOnlyWhereTheBeamGoesOn) {
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    WStructure& house = content.structure;
    SetLevelCount(house, 0, 2, GetStoreyDefaults(content.settings.buildingDefaults, content.settings.holddowns));
    const FramingModels models;
    AddBeam(house, 1, At(0, 12), At(20, 12), models.beam, 0);
    for (const auto& [level, x] : {std::pair(1, 0.0f), {1, 20.0f}, {2, 10.0f}, {2, 20.0f}, {2, 5.0f}})
      AddColumn(house, level, At(x, 12), models.column);
    AddBeam(house, 1, At(5, 0), At(5, 12), models.beam, 0);
    for (const float y : {0.0f, 12.0f}) AddColumn(house, 1, At(5, y), models.column);
    for (const int beam : {0, 1}) Build(*house.beams[beam], 5.5f, 11.5f);
    for (const int column : {2, 3, 4}) {
      Build(*house.columns[column], 4, 4);
      AddUsualLoad(house, {FramingKind::Column, column}, WMemberLoadType::Dead);
    }
    return {};
  });
  std::vector<float> factors;
  const std::vector<FramingPart> parts{{FramingKind::Column, 2}, {FramingKind::Column, 3}, {FramingKind::Column, 4}};
  const FramingDesign design = DesignFraming(content_, LayoutSettings(), parts);
  for (const FramingMemberDesign& one : design.members)
    factors.push_back(
        one.results.member->GetDesignResults(WDesignResults::Governing)->bearing.supports[0].supportAreaFactor);
  ASSERT_EQ(factors.size(), 3u) << design.refusal;
  EXPECT_NEAR(factors[0], 4.375f / 4, 0.005f);
  EXPECT_EQ(factors[1], 1);
  EXPECT_EQ(factors[2], 1);
}

// 8 x 8 in on a column of 4 x 4 in: a quarter bears.
TEST_P(Framing, ColumnsBearOnNoMoreThanTheColumnBelow) {
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    WStructure& house = content.structure;
    SetLevelCount(house, 0, 2, GetStoreyDefaults(content.settings.buildingDefaults, content.settings.holddowns));
    for (const int level : {1, 2}) AddColumn(house, level, At(20, 12), FramingModels().column);
    Build(*house.columns[1], 8, 8);
    AddUsualLoad(house, {FramingKind::Column, 1}, WMemberLoadType::Dead);
    return {};
  });
  const auto findTooSmall = [&](float size, float load) {
    editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      Build(*content.structure.columns[0], size, size);
      content.structure.columns[1]->data.loads[0]->SetMagnitudes(ToInternalForce(load, Imperial, Scale::Pound));
      return {};
    });
    const FramingDesign design = DesignFraming(content_, LayoutSettings(), {{FramingKind::Column, 1}});
    return design.members.empty() ? design.refusal : design.members[0].tooSmallBelow;
  };
  EXPECT_EQ(findTooSmall(8, 20000), "");
  EXPECT_EQ(findTooSmall(4, 20000), "c1");
  EXPECT_EQ(findTooSmall(4, 4000), "");
}

TEST_P(Framing, ShowsBeforehandWhereNoJoistAreaCanBe) {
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

// Its new place closes the jog beside it: the piece of wall there goes, and the others have other positions then.
TEST_P(Framing, CornersOfAWallAreTypedWhereAnotherOneGoes) {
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

TEST_P(Framing, CornersAreTypedTogether) {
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
  editor_.Undo();  // one gesture
  EXPECT_EQ(structure.beams[0]->GetPoint1(), from);

  EXPECT_FALSE(type(column, {{0, 1, 10}}));
  EXPECT_NEAR(structure.columns[0]->GetPoint2().y, 10 * Foot(), 1) << "it stays plumb";
  editor_.Undo();
  const WPoint corner = structure.joistAreas[0]->GetVertex(2);
  EXPECT_TRUE(type(area, {{0, 1, 20}, {1, 1, 20}, {2, 1, 20}, {3, 1, 20}}));  // no outline
  EXPECT_EQ(structure.joistAreas[0]->GetVertex(2), corner);

  // Outer walls, with those that meet them.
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

// Joists with the same spans and loads, but one of their beams is a single plank.
TEST_P(Framing, JoistsOnANarrowerBeamAreDesignedToo) {
  DrawFloor();
  const auto inches = [](float size) { return ToInternalLength(size, Imperial, Scale::Inch); };
  for (const int narrow : {0, 1}) {
    editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
      for (const int beam : {0, 1}) {
        WMember& built = *content.structure.beams.GetAt(beam);
        Build(built, beam == narrow ? 1.5f : 5.5f, 11.25f);
      }
      AddUsualLoad(content.structure, {FramingKind::JoistArea, 0}, WMemberLoadType::Live);
      return {};
    });
    float shortest = 100;
    for (const FramingMemberDesign& one :
         DesignFraming(content_, LayoutSettings(), {{FramingKind::JoistArea, 0}}).members)
      for (const BearingResults::Support& support :
           one.results.member->GetDesignResults(WDesignResults::Governing)->bearing.supports)
        shortest = std::min(shortest, support.length / inches(1));
    EXPECT_NEAR(shortest, 1.5f, 0.1f);
  }
}

// A slender column bears what crushes the beam on it.
TEST_P(Framing, TellsWhichColumnIsTooSmallForItsBeam) {
  editor_.SetAction(LayoutAction::Beams);
  Drag(At(0, 12), At(30, 12));
  editor_.SetAction(LayoutAction::Columns);
  for (const float x : {0.0f, 15.0f, 30.0f}) {
    Click(At(x, 12));
    editor_.Select({});
  }
  std::vector<std::string> verdicts;
  for (const float load : {200.0f, IsUSA() ? 700.0f : 1800.0f}) {  // lb/ft
    editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
      WMember& beam = *content.structure.beams.GetAt(0);
      beam.SetMaterial("LVL generic");
      beam.SetSpecies(beam.GetMaterial()->GetSpeciesNames().front());
      beam.SetGrade(beam.GetSpecies()->GetGradeNames().front());
      beam.data.loads.RemoveAll();
      AddUsualLoad(content.structure, {FramingKind::Beam, 0}, WMemberLoadType::Dead);
      beam.data.loads[0]->SetMagnitudes(ToInternalForcePerLength(load, Imperial, Scale::Pound, Scale::Foot));
      return {};
    });
    const FramingDesign design = DesignFraming(content_, LayoutSettings(), {{FramingKind::Beam, 0}});
    ASSERT_TRUE(design.members.at(0).results.Passed()) << design.Describe();
    EXPECT_EQ(design.Passed(), design.members[0].tooSmallBelow.empty());
    verdicts.push_back(design.members[0].tooSmallBelow);
  }
  EXPECT_EQ(verdicts, (std::vector<std::string>{"", "c2"}));
}

// The joists in its tip lie on wood all along.
TEST_P(Framing, ATriangularFloorPassesWithItsTip) {
  editor_.SetAction(LayoutAction::Beams);
  Drag(At(0, 0), At(10, 12));
  editor_.SetAction(LayoutAction::Columns);
  for (const WPoint& end : {At(0, 0), At(10, 12)}) {
    Click(end);
    editor_.Select({});
  }
  editor_.SetAction(LayoutAction::JoistAreas);
  for (const WPoint& corner : {At(0, 12), At(0, 0), At(10, 12), At(0, 12)}) Click(corner);
  ASSERT_EQ(editor_.GetStructure().joistAreas.GetSize(), 1);
  editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    AddUsualLoad(content.structure, {FramingKind::JoistArea, 0}, WMemberLoadType::Live);
    return {};
  });
  const FramingDesign design = DesignFraming(content_, LayoutSettings(), {{FramingKind::JoistArea, 0}});
  EXPECT_TRUE(design.Passed()) << design.Describe();
  EXPECT_GT(design.members.size(), 2u);
}

// A short beam begins on a joist and ends between two. The plan shows one joist at each end.
TEST_P(Framing, NamesTheJoistsThatLieSideBySide) {
  DrawFloor();
  const auto describe = [&] {
    return DesignFraming(content_, LayoutSettings(), {{FramingKind::JoistArea, 0}}).Describe();
  };
  EXPECT_EQ(describe().find("side by side"), std::string::npos);
  editor_.SetAction(LayoutAction::Beams);
  Drag(At(8, 6), At(15, 6));
  editor_.SetAction(LayoutAction::Columns);
  for (const WPoint& end : {At(8, 6), At(15, 6)}) {
    Click(end);
    editor_.Select({});
  }
  const std::string text = describe(), area = editor_.GetStructure().joistAreas[0]->label;
  for (const char* names : {"%s-j24, %s-t1", "%s-t2, %s-t3"})
    EXPECT_NE(text.find(Format(names, area, area) + ": place 2 joists side by side"), std::string::npos) << text;
}

// In the US by ASCE 7-16, as its walls: the snow of later editions would count 0.7 times.
TEST_P(Framing, IsDesignedByTheCodesOfTheBuilding) {
  DrawFloor();
  if (IsCanada()) content_.settings.design.o86Edition = 2009, content_.settings.design.nbcEdition = 2010;
  const FramingDesign design = DesignFraming(content_, LayoutSettings(), {{FramingKind::Beam, 0}});
  const WGravityDesignSettings& used = design.members.at(0).results.settings.gravity;
  EXPECT_EQ(used.O86Version, IsCanada() ? 2009 : -1);
  EXPECT_EQ(used.NBCversion, IsCanada() ? 2010 : -1);
  EXPECT_EQ(used.ASCEEdition, IsCanada() ? -1 : 2016);
}

// NBC 4.1.6.2: 1.25 times the snow on a post-disaster building. In the US it is in the snow that is entered.
TEST_P(Framing, SnowIsHeavierOnImportantBuildings) {
  DrawFloor();
  const auto reactionFor = [&](Importance importance) {
    editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
      content.structure.site.general.importance = importance;
      WLoadArray& loads = content.structure.joistAreas[0]->loads;
      loads.RemoveAll();
      AddUsualLoad(content.structure, {FramingKind::JoistArea, 0}, WMemberLoadType::Snow);
      loads[0]->SetMagnitudes(Psf(40));
      return {};
    });
    LayoutSettings settings;
    settings.analysis.ManualSelfWeight = true;
    const FramingDesign design = DesignFraming(content_, settings, {{FramingKind::Beam, 0}});
    const WMember* girder = design.members.at(0).results.member.get();
    return girder->GetCurrentAnalysis()->supports[0].maximum;
  };
  const float normal = reactionFor(Importance::Normal);
  EXPECT_GT(normal, 0);
  EXPECT_NEAR(reactionFor(Importance::PostDisaster) / normal, IsCanada() ? 1.25f : 1.0f, 0.001f);
  EXPECT_NEAR(reactionFor(Importance::High) / normal, IsCanada() ? 1.15f : 1.0f, 0.001f);
  EXPECT_NEAR(reactionFor(Importance::Low) / normal, 1, 0.001f);
}

// Not only the studs: what stands above an opening too. Planks are added where one is too weak, and told is how many
// studs their ends have to bear on.
TEST_P(Framing, AWallIsDesignedWithTheLintelsOfItsOpenings) {
  const struct {
    float width;  // as part of the wall's 40 ft
    int loads, planks, studsBelow;
  } cases[] = {{0.1f, 1, 1, 1}, {0.3f, 1, 3, 1}, {0.1f, 10, 2, 2}};
  for (const auto& each : cases) {
    editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      WShearWall& wall = *content.structure.walls[0];
      const auto at = [&](float share, float height) {
        WPoint place = wall.GetBaseLine().GetPointAtShare(share);
        place.z += height * Foot();
        return place;
      };
      EXPECT_TRUE(wall.AddOpening(at(0.2f, 6.5f), at(0.2f + each.width, 0),
                                  wall.GetNewOpeningSides([](int) { return false; })));
      for (int i = 0; i < each.loads; ++i)
        AddUsualLoad(content.structure, {FramingKind::Wall, 0}, WMemberLoadType::Live);
      return {};
    });
    const FramingDesign design = DesignFraming(content_, LayoutSettings(), {{FramingKind::Wall, 0}});
    const auto lintel = std::ranges::find_if(
        design.members, [](const FramingMemberDesign& one) { return one.name.find("-l0") != std::string::npos; });
    ASSERT_NE(lintel, design.members.end()) << design.Describe();
    ASSERT_TRUE(lintel->results.Passed()) << design.Describe();
    const WMember& beam = *lintel->results.member;
    EXPECT_EQ(beam.data.usage, Usage::Beam);
    EXPECT_EQ(beam.results.candidates.at(0).plies, each.planks);
    EXPECT_FLOAT_EQ(beam.GetDesignResults(WDesignResults::Governing)->bending.systemFactor,
                    GetParam() == REGION::Canada && each.planks > 1 ? 1.1f : 1);
    EXPECT_EQ(lintel->studsBelow, each.studsBelow);
    EXPECT_EQ(design.Describe().find("place 2 studs below") != std::string::npos, each.studsBelow == 2);
    EXPECT_TRUE(std::ranges::any_of(design.members, [](const FramingMemberDesign& one) {
      return one.name.find("-cr") != std::string::npos;
    })) << design.Describe();
    editor_.Undo();
  }
}

// A girder from wall to wall, without any column.
TEST_P(Framing, ShowsInThePlanWhatStandsOnBeamsAndWalls) {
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

// Narrower than the joists stand apart: one on each side, between two walls.
TEST_P(Framing, ThePlanTellsWhichWayTheJoistsOfAStripRun) {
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

// A shear wall of 16 ft stands on a girder of 20 ft. Under V the wall's ends press and pull with a moment of V h, which
// the girder's supports balance with V h / 20 ft.
TEST_P(Framing, BeamsBearWhatWindAndEarthquakesDoAtTheEndsOfShearWalls) {
  DrawFloor();
  const float force = ToInternalForce(1000, Imperial, Scale::Pound);
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    content.settings.holddowns.addJoistDepth = false;
    content.structure.site.seismic.acceleration = {0.85f, 0.75f, 0.42f, 0.25f, 0.08f};
    SetLevelCount(content.structure, 0, 2,
                  GetStoreyDefaults(content.settings.buildingDefaults, content.settings.holddowns));
    const int wall = AddWall(content.structure, At(2, 12), At(18, 12), 2);
    content.structure.walls[wall]->type = WallType::Segmented;
    return {};
  });
  const std::vector<FramingPart> girder{{FramingKind::Beam, 0}, {FramingKind::Column, 0}};
  const FramingDesign unknown = DesignFraming(content_, LayoutSettings(), girder);
  EXPECT_FALSE(unknown.Passed());
  EXPECT_NE(unknown.Describe(true).find("stands on beam b1"), std::string::npos) << unknown.Describe();

  for (const WLoadType type : {WLoadType::WindShear, WLoadType::Seismic}) {
    const bool wind = type == WLoadType::WindShear;
    editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
      content.structure.loads.RemoveAll();
      AddLineForce(content.structure, type, WLineOrientation::ConstantY, 12 * Foot(), force, 2);
      return {};
    });
    WProgress nobodyWatches;
    const auto walls = std::make_shared<const BuildingDesignResults>(
        DesignBuilding(content_.structure, {.settings = content_.settings}, nobodyWatches));
    const FramingDesign design = DesignFraming(content_, LayoutSettings(), girder, {.walls = walls});
    ASSERT_EQ(design.members.size(), 2u);
    const float height = content_.structure.walls[content_.structure.walls.GetSize() - 1]->GetHeight(WHeightOf::Lower);
    const LayoutDesignSettings& factors = content_.settings.design;  // with which forces on lines are entered
    const float reaction = force * height / (20 * Foot()) / (wind ? factors.windLoadFactor : factors.seismicLoadFactor);
    const auto& found = design.members[0].results.member->GetCurrentAnalysis()->supports[0].byLoadType.at(
        static_cast<size_t>(wind ? WMemberLoadType::Wind : WMemberLoadType::Seismic));
    if (wind) {
      EXPECT_NEAR(found.maximum, reaction, 0.01f * reaction);
      EXPECT_NEAR(found.second, -reaction, 0.01f * reaction);
    } else {  // US: Omega0 of 3, less with a flexible diaphragm; Canada: by the wall's strength
      EXPECT_GT(found.maximum, 1.5f * reaction);
      double strongest = 0;
      for (const WallEndForces& ends : FindWallEndForces(*walls, factors)) {
        double moment = 0;
        for (const CarriedLoad& end : ends.strong.at(content_.structure.walls.GetSize() - 1))
          moment += end.first * end.start;
        strongest = std::max(strongest, std::abs(moment) / (20 * Foot()));
      }
      EXPECT_NEAR(found.maximum, strongest, 0.01 * strongest);
      EXPECT_NEAR(found.second, -strongest, 0.01 * strongest);
    }
    EXPECT_NE(design.Describe().find("Fasten it there"), std::string::npos) << design.Describe();
    EXPECT_FALSE(design.Passed()) << "nothing is known that would hold the girder down";
    const std::string report = WriteFramingReport(design);
    EXPECT_NE(report.find(wind ? "wind W->E" : "earthquake W->E"), std::string::npos) << report;

    // The two studs at an end bear together: as a stud that stands alone, twice.
    const int wall = content_.structure.walls.GetSize() - 1;
    const FramingDesign studs =
        DesignFraming(content_, LayoutSettings(), {{FramingKind::Wall, wall}}, {.walls = walls});
    ASSERT_FALSE(studs.members.empty());
    const auto resistanceOf = [](const RunResults& results) {
      return results.member->GetDesignResults(WDesignResults::Governing)->axial.resistance;
    };
    MemberContent alone = MakeMemberContent(
        *content_.structure.walls[wall]->members.FindMatch([](const WMember& one) { return one.IsWallStud(); }),
        {CarriedLoad::Force("F", wind ? WMemberLoadType::Wind : WMemberLoadType::Seismic, 0, force)}, LayoutSettings());
    MErrorArray ignored;
    EXPECT_NEAR(resistanceOf(studs.members[0].results) / resistanceOf(RunMember(alone, LayoutSettings(), {}, ignored)),
                2, 0.001);
  }
}

TEST_P(Framing, NoMemberPassesThatItsLoadsLiftOff) {
  DrawFloor();
  editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    WLoad& suction = AddUsualLoad(content.structure, {FramingKind::Beam, 0}, WMemberLoadType::Wind);
    suction.SetMagnitudes(-suction.GetMagnitude(WLoadEnd::Start));
    return {};
  });
  const FramingDesign design = DesignFraming(content_, LayoutSettings(), {{FramingKind::Beam, 0}});
  ASSERT_EQ(design.members.size(), 1u);
  EXPECT_TRUE(design.members[0].results.Passed()) << design.Describe();
  EXPECT_FALSE(design.Passed());
  EXPECT_NE(design.Describe(true).find("b1: passes only where it is fastened"), std::string::npos) << design.Describe();
}

// They are entered once for an area, which has no supports of its own.
TEST_P(Framing, JoistsAreNotchedAtAllTheirSupports) {
  editor_.SetAction(LayoutAction::Beams);
  Drag(At(0, 12), At(40, 12));
  EXPECT_FALSE(
      AddJoistArea(content_.structure, 1, {At(0, 0), At(40, 0), At(40, 24), At(0, 24)}, WDiaphragm(FloorArea)));
  AddUsualLoad(content_.structure, {FramingKind::JoistArea, 0}, WMemberLoadType::Live);
  UpdateShearLines(content_.structure, content_.settings.design);
  const float depth = ToInternalLength(1, Imperial, Scale::Inch);
  const FramingDesign design = DesignNotchedJoists(depth, 2 * depth);
  ASSERT_TRUE(!design.members.empty() && design.members.front().results.member) << design.Describe();
  const WMember& joist = *design.members.front().results.member;
  ASSERT_EQ(joist.GetSpanCount(), 2);
  for (const int support : {0, 1, 2}) {
    ASSERT_TRUE(joist.HasNotchAt(support)) << support;
    EXPECT_NEAR(joist.GetNotchAt(support)->depth, depth, 0.02f * depth);
  }
}

TEST_P(Framing, AFloorComesFromTheWallsAndAPickedJoistIsDesignedFirst) {
  editor_.SetAction(LayoutAction::JoistAreas);
  EXPECT_FALSE(editor_.Change(LayoutHint::ModelChanged, [](LayoutContent& content) {
    return AddJoistAreasFromWalls(content.structure, 1, WDiaphragm(FloorArea));
  }));
  const WStructure& structure = editor_.GetStructure();
  ASSERT_EQ(structure.joistAreas.GetSize(), 1);
  EXPECT_NEAR(structure.joistAreas[0]->members[0]->GetLength(), 24 * Foot(), 1) << "the shorter way";
  EXPECT_TRUE(FindUnsupportedParts(structure).empty());

  for (int click = 0; click < 2; ++click) Click(At(20, 10));
  const WMember* picked = structure.joistAreas[0]->members[editor_.GetSelection().framed];
  ASSERT_TRUE(picked);
  EXPECT_NEAR(picked->GetMidPoint().x, 20 * Foot(), Foot());
  const FramingDesign design = DesignFraming(content_, LayoutSettings(), {{FramingKind::JoistArea, 0}},
                                             {.framed = editor_.GetSelection().framed});
  ASSERT_FALSE(design.members.empty());
  EXPECT_EQ(design.members.front().name, picked->data.description);
}

// 40 x 30 ft with a wing of 20 x 20 ft beside it.
TEST_P(Framing, AFloorFromWallsCoversAWingToo) {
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

// What is drawn without anything below it is not designed, and what loses its supports is named.
TEST_P(Framing, TellsWhatIsNotSupported) {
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

// A post on a beam of the level below. The beams have their names by where they lie, also after that.
TEST_P(Framing, TellsWhichColumnsReachToTheFoundation) {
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
  EXPECT_EQ(notices_[0], "Nothing carries these columns any more, so they reach to the foundation: c1.");
  EXPECT_EQ(structure.beams[1]->data.description, "b1");
}

TEST_P(Framing, IsKeptInFiles) {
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

// In the list of loads those on single members are entered, placed by a drag, changed and taken back.
TEST_P(Framing, CarriesLoadsThatWereEnteredOnOneMember) {
  DrawFloor();
  editor_.SetAction(LayoutAction::Loads);
  LayoutSettings settings;
  LayoutInput input{editor_, settings, GetLayoutFeatures()};
  LoadListView view{.onMembers = true};
  const auto enter = [&](const FieldEntry& entry) { return ApplyLoadList(input, view, entry); };
  editor_.Select({});
  EXPECT_TRUE(AddMemberLoad(input)) << "nothing is selected";

  Drag(At(4, 12), At(12, 12));  // along the first beam
  const auto loads = [&]() -> const WLoadArray& { return editor_.GetStructure().beams[0]->data.loads; };
  ASSERT_EQ(loads().GetSize(), 1);
  EXPECT_NEAR(loads()[0]->GetStart(), 4 * Foot(), Foot() / 10);
  EXPECT_NEAR(loads()[0]->GetEnd(), 12 * Foot(), Foot() / 10);
  ASSERT_EQ(GetShownMemberLoads(input, view).size(), 1u);
  Drag(At(14, 12), At(10, 12));  // the picked one moves
  ASSERT_EQ(loads().GetSize(), 1);
  EXPECT_NEAR(loads()[0]->GetStart(), 10 * Foot(), Foot() / 10);

  // Its force in all stays when it becomes a point load, and acts where that of the triangle does.
  EXPECT_FALSE(enter({.control = LoadForm::EndMagnitude, .text = "0"}));
  const double whole = loads()[0]->GetTotal(), centre = loads()[0]->GetStart() + loads()[0]->GetLength() / 3;
  EXPECT_FALSE(enter({.control = MemberLoadForm::Distribution, .index = 0}));
  EXPECT_NEAR(loads()[0]->GetMagnitude(WLoadEnd::Start), whole, 1e-3 * whole);
  EXPECT_NEAR(loads()[0]->GetStart(), centre, 1e-3 * centre);
  EXPECT_FALSE(enter({.control = MemberLoadForm::Kind, .index = 2}));
  EXPECT_EQ(loads()[0]->GetMemberLoadType(), WMemberLoadType::Snow);
  EXPECT_TRUE(enter({.control = LoadForm::Start, .text = "1000"})) << "beyond the beam";
  EXPECT_FALSE(enter({.control = LoadListForm::Copy}));
  EXPECT_EQ(loads().GetSize(), 2);
  EXPECT_FALSE(enter({.control = LoadListForm::DeleteAll}));
  EXPECT_EQ(loads().GetSize(), 0);
  editor_.Undo();
  EXPECT_EQ(loads().GetSize(), 2);
}

// 4 ft from the end of a beam of 20 ft and every 3 ft from there on: 6 forces. Its own weight is one of its loads, or
// not.
TEST_P(Framing, RepeatsForcesAlongABeamAndLeavesOutItsOwnWeight) {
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
  EXPECT_FALSE(enter({.control = MemberLoadForm::Distribution, .index = 1}));  // spread over the beam, all of them
  EXPECT_NEAR(editor_.GetStructure().beams[0]->data.loads[0]->GetTotal(), 6 * force, 6e-3 * force);
  editor_.Undo();
  EXPECT_FALSE(enter({.control = LoadForm::TributaryWidth, .text = ""}));
  EXPECT_EQ(design().members.at(0).results.member->data.loads.GetSize(), 1);
}

// Forces 4 ft from the end of a beam of 20 ft and every 3 ft from there on: without its first 5 ft it bears 5 of the 6.
TEST_P(Framing, ABeamThatIsCutShortKeepsTheForcesThatStandOnIt) {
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
  EXPECT_NE(WriteFramingReport(design).find("Nothing carries a part of b1"), std::string::npos) << "the one beside it";
}

// Every kind of load on a wall reaches the foundation, over the whole of a wall that has grown.
TEST_P(Framing, LosesNoLoadOnAWall) {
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

TEST_P(Framing, FloorsFollowTheWallsThatCarryThem) {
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
  // The east wall goes with its corner, and the girder with the column in that wall.
  for (const float x : {44.0f, 38.0f, 40.0f}) {
    const float from = editor_.GetStructure().beams[1]->GetPoint2().x / Foot();
    Drag(At(from, -4), At(x, -4), true);
    EXPECT_NEAR(area(0), x * 16, 2);
    EXPECT_NEAR(area(1), x * 12, 2);
    EXPECT_NEAR(editor_.GetStructure().beams[1]->GetPoint2().x, x * Foot(), 0.01f * Foot());
    EXPECT_NEAR(editor_.GetStructure().columns[2]->GetPoint2().x, x * Foot(), 0.01f * Foot());
    EXPECT_TRUE(FindUnsupportedParts(editor_.GetStructure()).empty()) << x;
  }
  // The whole building, with what frames it.
  tools_.SelectAll();
  Drag(At(5, 5), At(25, 35), true);
  EXPECT_NEAR(editor_.GetStructure().beams[0]->GetPoint1().x, 20 * Foot(), Foot() / 10);
  EXPECT_NEAR(area(0), 40 * 16, 2);
  EXPECT_TRUE(FindUnsupportedParts(editor_.GetStructure()).empty());
}

// Half of the north wall moves out. The floor between the walls reaches the whole of them also where these were cut.
TEST_P(Framing, TellsWhereAFloorNoLongerCoversItsLevel) {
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
  ASSERT_EQ(notices_.size(), 2u);  // nor do all joists reach a wall
  EXPECT_TRUE(notices_[1].starts_with("The floor over level 1 ")) << notices_[1];
}

TEST_P(Framing, NewPartsLieAtTheAngleOfTheForm) {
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
  // 10 cos 30 + 12 sin 30 and 12 cos 30 - 10 sin 30 ft.
  std::set<int> sides;
  for (size_t i = 0; i < 4; ++i)
    sides.insert(static_cast<int>(std::lround(PlanDistance(corners[i], corners[(i + 1) % 4]) / Foot() * 100)));
  EXPECT_EQ(sides, (std::set<int>{1466, 539}));
  EXPECT_NEAR(PlanDistance(corners[0], corners[2]), PlanDistance(corners[1], corners[3]), 0.01f * Foot());
}

TEST_P(Framing, ATypedSubfloorIsThatOfTheNextThinnerPanel) {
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
  EXPECT_NEAR(WSSheathing::Thicknesses.at(find()), 15.7, 0.3);  // 15.5 mm, 5/8 in
  EXPECT_EQ(type(IsMetric() ? "5" : "0.2"), "Thickness entered is less than minimum required for selected material.");
}

// Joists whose upper edge nothing holds between their supports give way sideways.
TEST_P(Framing, JoistsAreHeldSidewaysAsTheFormSays) {
  DrawFloor();
  editor_.Select({.joistAreas = {0}});
  editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
    AddUsualLoad(content.structure, {FramingKind::JoistArea, 0}, WMemberLoadType::Live);
    return {};
  });
  FramingChoices choices;
  LayoutSettings settings;
  settings.gravity.CalculateKL = true;
  const LayoutInput input{editor_, settings, GetLayoutFeatures()};
  const auto getStability = [&] {
    const FramingDesign design = DesignFraming(content_, settings, {{FramingKind::JoistArea, 0}});
    return design.members.at(0)
        .results.member->GetDesignResults(WDesignResults::Governing)
        ->bending.sign[0]
        .stabilityFactor;
  };
  EXPECT_FLOAT_EQ(getStability(), 1);
  EXPECT_EQ(ApplyToMembers(input, FramingKind::JoistArea, choices,
                           {.control = CriteriaForm::TopBracing, .text = IsMetric() ? "3500" : "140"}),
            std::nullopt);
  EXPECT_LT(getStability(), 0.98f);
}

// About its lower end, and never by more than a right angle.
TEST_P(Framing, ABeamTurnsToTheTypedAngle) {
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

// As when it is dragged.
TEST_P(Framing, LoadsStayWhereTheyStandWhenTheEndOfTheirBeamIsTyped) {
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

  // To another place, one end after the other.
  enter(FramingForm::Start[0], 35);
  load = enter(FramingForm::End[0], 55);
  EXPECT_NEAR(load->GetStart(), 7 * Foot(), 1);
  EXPECT_NEAR(load->GetEnd(), 20 * Foot(), 1);
}

// A beam of 20 ft that is made shorter and as long as before: its loads come back to their places, not to its end.
TEST_P(Framing, LoadsComeBackWithTheirBeam) {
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

// Whatever carries it where it lies.
TEST_P(Framing, ABeamWithACantileverIsBuiltAsItsStandard) {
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
  Drag(At(0, 12), At(20, 12));  // from the wall on over the column
  const WMember& beam = *editor_.GetStructure().beams[0];
  EXPECT_EQ(beam.beam->cantilevers, Cantilevers::Last);
  editor_.Select({.beams = {0}});
  int current = 0;
  const FramingChoices choices{.library = &library, .current = &current};
  const LayoutSettings settings;
  const FieldStates fields = DescribeStandards({editor_, settings, GetLayoutFeatures()}, FramingKind::Beam, choices);
  EXPECT_EQ(FindField(fields, StandardForm::List)->GetText(), GetStandardName(library, FramingKind::Beam, 0));
}

// The library begins with models of its members, and with each of them a building can be designed.
TEST_P(Framing, StandsOnColumnsOfEachModel) {
  StandardWalls library = StandardWalls::MakeBuiltIn(2019);
  EXPECT_EQ(GetStandardName(library, FramingKind::Beam, 1), "Roof Beam - Beam Model");
  const char* materials[] = {"Built-up", "Lumber-soft", "Timber-soft"};
  ASSERT_EQ(library.columns.GetSize(), 3);
  int model = 0;
  editor_.getFramingModels = [&] {
    FramingModels models;
    models.beam.CopyFrom(*library.beams[0]);
    models.column.CopyFrom(*library.columns[model]);
    return models;
  };
  editor_.SetAction(LayoutAction::Beams);
  Drag(At(0, 12), At(40, 12));
  editor_.SetAction(LayoutAction::Columns);
  for (; model < 3; ++model) {
    SCOPED_TRACE(materials[model]);
    Click(At(20, 12));
    editor_.Change(LayoutHint::LoadsChanged, [&](LayoutContent& content) -> Refusal {
      AddUsualLoad(content.structure, {FramingKind::Beam, 0}, WMemberLoadType::Live);
      WLoadArray& loads = content.structure.beams[0]->data.loads;
      loads[loads.GetSize() - 1]->SetMagnitudes(ToInternalForcePerLength(400, Imperial, Scale::Pound, Scale::Foot));
      return {};
    });
    const FramingDesign design = DesignFraming(content_, LayoutSettings(), {{FramingKind::Column, 0}});
    ASSERT_EQ(design.members.size(), 1u);
    EXPECT_TRUE(design.Passed()) << design.Describe();
    const WMember& column = *design.members[0].results.member;
    EXPECT_EQ(column.data.product.GetMaterialName(), materials[model]);
    ASSERT_FALSE(column.results.candidates.empty());
    editor_.Undo();
    editor_.Undo();
    ASSERT_EQ(editor_.GetStructure().columns.GetSize(), 0);
    editor_.Select({});
  }
}

TEST_P(Framing, IsBuiltAsTheStandardsOfTheLibrary) {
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

  // A change in a group goes to all of it, and to its standard.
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

// Where loads are shown as text: a list for each place, by type, with ~ between unlike ends.
TEST_P(Framing, LoadsCanBeListedAsText) {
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

// Two walls in line, the second one from 20 ft on, and one across them.
TEST_P(Framing, ALoadIsDraggedOverWallsInLine) {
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

TEST_P(Framing, TheElevationShowsColumnsOnEachLevelThatTheyPass) {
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
    EXPECT_EQ(closed, level < 3 ? (std::vector{false, true}) : std::vector<bool>()) << level;  // axis and outline
    EXPECT_EQ(std::ranges::count(picture.shapes, ShapeFill::Solid, &ShownShape::fill), 0);     // no shear is asked for
  }
}

// A sloped girder that goes on from a wall, with a load over the whole of it and a force at a quarter of its length.
TEST_P(Framing, TheElevationShowsTheLoadsOnBeams) {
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

// A gable roof over 40 x 24 ft: rafters from the eaves, 1 ft beyond the walls, to a ridge beam that the user draws.
TEST_P(Framing, RaftersComeFromTheRoofAndStandOnWallsAndRidge) {
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    WBlock& block = *content.structure.blocks[0];
    for (WRoofPanel& panel : block.panels) panel.overhang = Foot();
    block.BuildRoofPanels();
    return AddJoistAreasFromRoofs(content.structure, WDiaphragm(RoofArea));
  });
  const WStructure& structure = editor_.GetStructure();
  const WBlock& block = *structure.blocks[0];
  ASSERT_EQ(structure.joistAreas.GetSize(), 2);
  EXPECT_FALSE(HasRoofToFrame(structure));
  EXPECT_EQ(FindUnsupportedParts(structure).size(), 2u) << "nothing is below the ridge";

  const bool alongX = block.ridge == WRidge::AlongX;
  const WPoint from = alongX ? At(0, 12) : At(20, 0), to = alongX ? At(40, 12) : At(20, 24);
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    AddBeam(content.structure, 1, from, to, FramingModels().beam, 0);
    WMember& ridge = *content.structure.beams[0];
    const float elevation = GetCeilingElevation(content.structure, 1) + block.rise;
    ridge.SetPoint1({from.x, from.y, elevation});
    ridge.SetPoint2({to.x, to.y, elevation});
    return {};
  });
  for (const UnsupportedPart& part : FindUnsupportedParts(structure))
    EXPECT_EQ(part.part.kind, FramingKind::Beam) << DescribePart(structure, part.part);
  const float run = (alongX ? 12 : 20) * Foot(), slope = std::hypot(run, block.rise) / run;
  const WMember& rafter = *structure.joistAreas[0]->members[3];
  EXPECT_NEAR(rafter.GetLength(), (run + Foot()) * slope, 0.01f * run);

  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    for (const WPoint& end : {from, to}) {
      WMember& post = *content.structure.columns[AddColumn(content.structure, 1, end, FramingModels().column)];
      post.SetPoint2({end.x, end.y, GetCeilingElevation(content.structure, 1) + block.rise});
    }
    AddUsualLoad(content.structure, {FramingKind::JoistArea, 0}, WMemberLoadType::Snow);
    return {};
  });
  const float inch = ToInternalLength(1, Imperial, Scale::Inch);
  const FramingDesign design = DesignNotchedJoists(inch / 4, 6 * inch);
  ASSERT_TRUE(!design.members.empty() && design.members.front().results.member) << design.Describe();
  const std::vector<WNotch>& notches = design.members.front().results.member->beam->notches;
  ASSERT_FALSE(notches.empty());
  for (const WNotch& notch : notches)
    EXPECT_GE(notch.depth, 0.99f * notch.length * block.rise / run) << "the seat of a rafter is level";
  EXPECT_EQ(design.members.front().results.member->data.usage, Usage::RoofJoist) << "it has no subfloor";
}

// The girder stays on its columns whatever room the joists above it get, also below a roof.
TEST_P(Framing, AFloorWithoutDepthGetsOne) {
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

// Else they would go on standing on the walls of the lower storey, and those of the new one would carry no roof.
TEST_P(Framing, RaftersRiseWithTheirRoof) {
  const auto setLevels = [&](int count) {
    editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      SetLevelCount(content.structure, 0, count,
                    GetStoreyDefaults(content.settings.buildingDefaults, content.settings.holddowns));
      return {};
    });
  };
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) {
    return AddJoistAreasFromRoofs(content.structure, WDiaphragm(RoofArea));
  });
  const WStructure& structure = editor_.GetStructure();
  ASSERT_EQ(structure.joistAreas.GetSize(), 2);
  const auto getRidge = [&](int area) {
    const WPointArray corners = structure.joistAreas[area]->GetCorners();
    return std::ranges::max(corners, {}, &WPoint::z).z;
  };
  for (const int levels : {1, 2, 3, 1}) {
    setLevels(levels);
    ASSERT_EQ(structure.joistAreas.GetSize(), 2) << levels;
    for (const int area : {0, 1}) {
      EXPECT_EQ(structure.joistAreas[area]->level, levels + 1);
      EXPECT_NEAR(getRidge(area), GetCeilingElevation(structure, levels) + structure.blocks[0]->rise, 0.001f * Foot());
    }
  }
  // As a whole, though the eaves hang below the top of the walls.
  const WPoint slope = structure.joistAreas[0]->GetNormal(true);
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    SetWallHeight(content.structure, 1, 9.5f * Foot());
    SetFloorDepth(content.structure, 2, Foot());
    return {};
  });
  EXPECT_NEAR(getRidge(0), GetCeilingElevation(structure, 1) + structure.blocks[0]->rise, 0.001f * Foot());
  EXPECT_NEAR(structure.joistAreas[0]->GetNormal(true).z, slope.z, 1e-4f);
}

// With the beam below the ridge and its posts: after each edit all lies as if it were drawn anew.
TEST_P(Framing, RoofFramingFollowsItsRoof) {
  const WStructure& structure = editor_.GetStructure();
  const auto change = [&](const LayoutEditor::Edit& edit) { return editor_.Change(LayoutHint::ModelChanged, edit); };
  const auto getRidge = [&] {
    const WBlock& block = *structure.blocks[0];
    const float elevation = GetCeilingElevation(structure, block.GetTopStoreyIndex()) + block.rise,
                place = block.GetRidgeCoordinate();
    const WPoint low = block.GetVertex(3), high = block.GetVertex(1);
    return block.ridge == WRidge::AlongX ? std::pair(WPoint(low.x, place, elevation), WPoint(high.x, place, elevation))
                                         : std::pair(WPoint(place, low.y, elevation), WPoint(place, high.y, elevation));
  };
  change([&](LayoutContent& content) -> Refusal {
    const auto [from, to] = getRidge();
    WMember& ridge = *content.structure.beams[AddBeam(content.structure, 1, from, to, FramingModels().beam, 0)];
    ridge.SetPoint1(from), ridge.SetPoint2(to);
    for (const WPoint& end : {from, to})
      content.structure.columns[AddColumn(content.structure, 1, end, FramingModels().column)]->SetPoint2(end);
    return AddJoistAreasFromRoofs(content.structure, WDiaphragm(RoofArea));
  });
  LayoutSettings settings;
  LayoutInput input{editor_, settings, GetLayoutFeatures()};
  const auto setRoof = [&](const FieldEntry& entry) {
    editor_.Select({.block = 0});
    return RoofInput.apply(input, entry);
  };
  const std::pair<const char*, std::function<Refusal()>> edits[] = {
      {"two storeys more",
       [&] {
         return change([&](LayoutContent& content) -> Refusal {
           SetLevelCount(content.structure, 0, 3, GetStoreyDefaults(content.settings.buildingDefaults, {}));
           CopyLevelUp(content.structure, 1, 3, WallModels());
           return {};
         });
       }},
      {"higher walls",
       [&] {
         return change([&](LayoutContent& content) -> Refusal {
           SetWallHeight(content.structure, 3, 11 * Foot());
           return {};
         });
       }},
      {"the north walls move out",
       [&] {
         return change([&](LayoutContent& content) -> Refusal {
           for (const int wall : structure.walls.MatchIndices(
                    [](const WShearWall& each) { return each.GetStoreyWallIndex() == WFaceIndex::North; }))
             if (Refusal refusal = MoveWallAcross(editor_, content, wall, 30 * Foot())) return refusal;
           return {};
         });
       }},
      {"steeper", [&] { return setRoof({.control = RoofForm::Slope[0], .text = "40"}); }},
      {"a hip", [&] { return setRoof({.control = RoofForm::FirstEndType[1], .checked = true}); }},
      {"a gable again", [&] { return setRoof({.control = RoofForm::FirstEndType[0], .checked = true}); }},
      {"turned", [&] { return setRoof({.control = RoofForm::AlongY, .checked = true}); }},
      {"one storey",
       [&] {
         return change([&](LayoutContent& content) -> Refusal {
           SetLevelCount(content.structure, 0, 1, {});
           return {};
         });
       }},
  };
  const auto listCorners = [](const WStructure& of) {
    std::vector<std::array<long, 3>> corners;
    for (const WDiaphragm* area : of.joistAreas)
      for (const WPoint& at : area->GetCorners())
        corners.push_back({std::lround(at.x), std::lround(at.y), std::lround(at.z)});
    std::ranges::sort(corners);
    return corners;
  };
  for (const auto& [name, edit] : edits) {
    ASSERT_FALSE(edit()) << name;
    WStructure fresh = structure;
    fresh.joistAreas.RemoveAll();
    ASSERT_FALSE(AddJoistAreasFromRoofs(fresh, WDiaphragm(RoofArea)));
    EXPECT_EQ(listCorners(structure), listCorners(fresh)) << name;
    if (structure.blocks[0]->HasHip()) continue;  // nothing bears its hips
    const auto [from, to] = getRidge();
    const WMember& ridge = *structure.beams[structure.beams.GetSize() - 1];
    EXPECT_LT(Distance(ridge.GetPoint1(), from) + Distance(ridge.GetPoint2(), to), 0.01f * Foot()) << name;
    EXPECT_EQ(ridge.data.level, structure.GetLevelCount()) << name;
    const auto lost = FindUnsupportedParts(structure);
    EXPECT_TRUE(lost.empty()) << name << ": " << DescribePart(structure, lost.front().part);
  }
}

// Two gables over 20 x 24 ft each, whose ridges meet above the wall between them, on one post.
TEST_P(Framing, RoofFramingGoesWithItsRoof) {
  const WStructure& structure = editor_.GetStructure();
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    WStructure& house = content.structure;
    const WRoofDefaults gable{.style = WRoofStyle::Gable, .slope = 30, .overhang = 0};
    house.blocks.RemoveAll();
    for (const float x : {0.0f, 20.0f}) {
      WBlock* block = house.blocks.AddNewBlock(At(x, 0), At(x + 20, 24), house.storeys, 1, gable);
      block->SetRidge(WRidge::AlongX);
      block->PlaceRidgeBySlopes(0);
      block->BuildRoofPanels();
    }
    const WPoint up(0, 0, GetCeilingElevation(house, 1) + house.blocks[0]->rise);
    for (const float x : {0.0f, 20.0f}) {
      AddBeam(house, 1, At(x, 12), At(x + 20, 12), FramingModels().beam, 0);
      WMember& ridge = *house.beams[house.beams.GetSize() - 1];
      ridge.SetPoint1(At(x, 12) + up), ridge.SetPoint2(At(x + 20, 12) + up);
    }
    for (const float x : {0.0f, 20.0f, 40.0f})
      house.columns[AddColumn(house, 1, At(x, 12), FramingModels().column)]->SetPoint2(At(x, 12) + up);
    return AddJoistAreasFromRoofs(house, WDiaphragm(RoofArea));
  });
  ASSERT_EQ(structure.joistAreas.GetSize(), 4);
  const auto listLost = [&] {
    std::string lost;
    for (const UnsupportedPart& part : FindUnsupportedParts(structure))
      lost += DescribePart(structure, part.part) + " ";
    return lost;
  };
  ASSERT_EQ(listLost(), "");
  LayoutSettings settings;
  LayoutInput input{editor_, settings, GetLayoutFeatures()};
  ASSERT_FALSE(editor_.SetAction(LayoutAction::Roofs));
  for (const bool flat : {true, false}) {
    for (const int block : {0, 1}) {
      SCOPED_TRACE(Format("%s %d", flat ? "flat" : "deleted", block));
      notices_.clear();
      editor_.Select({.block = block});
      if (flat)
        ASSERT_FALSE(RoofInput.apply(input, {.control = RoofForm::Flat, .checked = true}));
      else
        tools_.Delete();
      EXPECT_EQ(structure.joistAreas.GetSize(), 2);
      ASSERT_EQ(structure.beams.GetSize(), 1);
      EXPECT_FLOAT_EQ(structure.beams[0]->GetMidPoint().x, (block == 0 ? 30 : 10) * Foot());
      EXPECT_EQ(structure.columns.GetSize(), 2);
      EXPECT_EQ(listLost(), "");
      ASSERT_EQ(notices_.size(), 1u);
      EXPECT_TRUE(notices_[0].ends_with(block == 0 ? "beam b1, column c1." : "beam b2, column c3.")) << notices_[0];
      editor_.Undo();
      EXPECT_EQ(structure.beams.GetSize(), 2);
    }
  }
  // Each has a post of its own there: that of the steeper roof gets longer.
  for (const int block : {0, 1}) {
    SCOPED_TRACE(block);
    editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
      const WMember post = *content.structure.columns[1];
      content.structure.columns.AddCopy(post);
      return {};
    });
    editor_.Select({.block = block});
    ASSERT_FALSE(RoofInput.apply(input, {.control = RoofForm::Slope[0], .text = "40"}));
    EXPECT_EQ(listLost(), "");
    editor_.Undo();
    editor_.Undo();
  }
}

// What an edit brings without support is named as what loses it; what the user draws is not, while he goes on.
TEST_P(Framing, TellsWhatComesWithoutSupport) {
  const WStructure& structure = editor_.GetStructure();
  const auto change = [&](const LayoutEditor::Edit& edit) { editor_.Change(LayoutHint::ModelChanged, edit); };
  LayoutSettings settings;
  LayoutInput input{editor_, settings, GetLayoutFeatures()};
  change([&](LayoutContent& content) -> Refusal {
    WStructure& house = content.structure;
    house.optionA = 0;
    SetLevelCount(house, 0, 2, GetStoreyDefaults(content.settings.buildingDefaults, {}));
    WBlock& block = *house.blocks[0];
    block.ApplyDefaultRoof({.style = WRoofStyle::Gable, .slope = 30, .overhang = 0});
    block.SetRidge(WRidge::AlongX);
    block.PlaceRidgeBySlopes(0);
    block.BuildRoofPanels();
    return {};
  });
  editor_.SetAction(LayoutAction::Beams);
  Drag(At(4, 8), At(36, 8));  // on columns that follow
  EXPECT_TRUE(notices_.empty());
  editor_.SetAction(LayoutAction::Columns);
  for (const float x : {4.0f, 36.0f}) {
    Click(At(x, 8));
    editor_.Select({});
  }
  ASSERT_TRUE(FindUnsupportedParts(structure).empty());
  EXPECT_TRUE(notices_.empty());

  editor_.SetAction(LayoutAction::Walls);
  editor_.CopyLevelUp();  // the beam, not its columns
  ASSERT_EQ(notices_.size(), 1u);
  EXPECT_EQ(notices_[0], "This change leaves without sufficient support: beam b2.");
  change([&](LayoutContent& content) -> Refusal {
    RemoveParts(content.structure, {{FramingKind::Beam, 1}});
    const WPoint top(0, 0, GetCeilingElevation(content.structure, 2) + structure.blocks[0]->rise);
    AddBeam(content.structure, 2, At(0, 12), At(40, 12), FramingModels().beam, 0);
    WMember& ridge = *content.structure.beams[1];
    ridge.SetPoint1(At(0, 12) + top), ridge.SetPoint2(At(40, 12) + top);
    for (const float x : {0.0f, 40.0f})
      content.structure.columns[AddColumn(content.structure, 2, At(x, 12), FramingModels().column)]->SetPoint2(
          At(x, 12) + top);
    return AddJoistAreasFromRoofs(content.structure, WDiaphragm(RoofArea));
  });
  ASSERT_TRUE(FindUnsupportedParts(structure).empty());

  editor_.SetAction(LayoutAction::Roofs);
  const auto setRoof = [&](const FieldEntry& entry) {
    notices_.clear();
    editor_.Select({.block = 0});
    EXPECT_FALSE(RoofInput.apply(input, entry));
  };
  setRoof({.control = RoofForm::FirstEndType[1], .checked = true});  // a hip, whose rafters need beams below its edges
  ASSERT_EQ(notices_.size(), 2u);
  EXPECT_TRUE(notices_[0].ends_with("joist area UD1, joist area UD2 and joist area UD3.")) << notices_[0];
  EXPECT_TRUE(notices_[1].starts_with("Nothing carries")) << notices_[1];  // a post of the ridge, off its wall now
  editor_.Undo();

  // The roof that was flat for a while is framed as before, on demand.
  const auto isOffered = [&] { return FindField(RoofInput.describe(input), RoofForm::ToJoistAreas)->IsOffered(); };
  EXPECT_FALSE(isOffered());
  setRoof({.control = RoofForm::Flat, .checked = true});
  EXPECT_EQ(structure.joistAreas.GetSize(), 0);
  change([&](LayoutContent& content) { return AddJoistAreasFromWalls(content.structure, 1, WDiaphragm(FloorArea)); });
  setRoof({.control = RoofForm::Flat, .checked = false});
  ASSERT_EQ(notices_.size(), 1u);
  EXPECT_NE(notices_[0].find("has no rafters yet"), std::string::npos) << notices_[0];
  EXPECT_TRUE(isOffered());
  ScriptedUser user{Answer::Yes};
  setRoof({.control = RoofForm::ToJoistAreas});
  EXPECT_EQ(structure.joistAreas.GetSize(), 3);
  EXPECT_FALSE(isOffered());
}

// A low block with eaves on all sides beside one of two storeys, whose floor lies where they would reach.
TEST_P(Framing, RaftersEndAtAHigherBlock) {
  const WStructure& structure = editor_.GetStructure();
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    WStructure& house = content.structure;
    const WRoofDefaults gable{.style = WRoofStyle::Gable, .slope = 30, .overhang = Foot()};
    WBlock* low = house.blocks.AddNewBlock(At(40, 0), At(60, 24), house.storeys, 1, gable);
    low->SetRidge(WRidge::AlongY);
    low->PlaceRidgeBySlopes(1);
    low->BuildRoofPanels();
    house.walls.RemoveAll();
    SetLevelCount(house, 0, 2, GetStoreyDefaults(content.settings.buildingDefaults, {}));
    SetUpLevel(house, 1, WallModels());
    CopyLevelUp(house, 1, 2, WallModels());
    return {};
  });
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    AddJoistArea(content.structure, 2, {At(0, 0), At(40, 0), At(40, 24), At(0, 24)}, WDiaphragm(FloorArea));
    const Refusal refusal = AddJoistAreasFromRoofs(content.structure, WDiaphragm(RoofArea));
    EXPECT_FALSE(refusal) << *refusal;
    return refusal;
  });
  const auto listCorners = [&] {
    std::multiset<long> places;
    for (const WDiaphragm* area : structure.joistAreas)
      if (area->IsSloped() && area->level == 2)
        for (const WPoint& corner : area->GetCorners()) places.insert(std::lround(corner.x / Foot()));
    return places;
  };
  const std::multiset<long> expected{40, 40, 50, 50, 50, 50, 61, 61};
  EXPECT_EQ(listCorners(), expected);

  // The wall above the lower roof moves without its rafters.
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    const std::vector<int> walls = structure.walls.MatchIndices([&](const WShearWall& wall) {
      return wall.level == 2 && wall.GetOrientation() == WLineOrientation::ConstantX &&
             AreEqual(wall.GetPlaneCoordinate(), 40 * Foot());
    });
    EXPECT_EQ(walls.size(), 1u);
    return MoveWallAcross(editor_, content, walls.at(0), 38 * Foot());
  });
  EXPECT_EQ(listCorners(), expected);
}

// Over a square all hips meet: one post is left there, and nothing for the beam to carry. Each end of a ridge keeps its
// post, however the ridge is turned.
TEST_P(Framing, RidgeBeamsGoWithTheirRidge) {
  const WStructure& structure = editor_.GetStructure();
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    WStructure& house = content.structure;
    WBlock& block = *house.blocks[0];
    block.ApplyDefaultRoof({.style = WRoofStyle::Hip, .slope = 30, .overhang = 0});
    block.SetRidge(WRidge::AlongX);
    block.PlaceRidgeBySlopes(0);
    block.BuildRoofPanels();
    for (const RafterField& field : FindRafterFields(house)) {
      if (field.corners.size() != 4 || house.columns.GetSize() == 2) continue;
      const WPoint from = field.corners[1] - WPoint(0, 0, field.depth),
                   to = field.corners[2] - WPoint(0, 0, field.depth);
      WMember& ridge = *house.beams[AddBeam(house, 1, from, to, FramingModels().beam, 0)];
      ridge.SetPoint1(from), ridge.SetPoint2(to);
      for (const WPoint& end : {from, to})
        house.columns[AddColumn(house, 1, end, FramingModels().column)]->SetPoint2(end);
    }
    return AddJoistAreasFromRoofs(house, WDiaphragm(RoofArea));
  });
  ASSERT_EQ(structure.columns.GetSize(), 2);
  LayoutSettings settings;
  LayoutInput input{editor_, settings, GetLayoutFeatures()};
  editor_.SetAction(LayoutAction::Roofs);
  editor_.Select({.block = 0});
  notices_.clear();
  const QuantityField length{.kind = Quantity::Length};
  ASSERT_FALSE(RoofInput.apply(input, {.control = BlockForm::WidthX, .text = length.Write(24 * Foot())}));
  EXPECT_EQ(structure.beams.GetSize(), 0);
  ASSERT_EQ(structure.columns.GetSize(), 1);
  EXPECT_LT(PlanDistance(structure.columns[0]->GetPoint2(), At(12, 12)), 0.01f * Foot());
  ASSERT_FALSE(notices_.empty());
  EXPECT_TRUE(notices_[0].ends_with("beam b1, column c2.")) << notices_[0];
  editor_.Undo();
  for (const int control : {RoofForm::AlongY, RoofForm::AlongX}) {
    editor_.Select({.block = 0});
    ASSERT_FALSE(RoofInput.apply(input, {.control = control, .checked = true}));
    const WMember& ridge = *structure.beams[0];
    ASSERT_EQ(structure.columns.GetSize(), 2);
    for (const WMember* post : structure.columns)
      EXPECT_LT(
          std::min(Distance(post->GetPoint2(), ridge.GetPoint1()), Distance(post->GetPoint2(), ridge.GetPoint2())),
          0.01f * Foot());
    EXPECT_GT(PlanDistance(structure.columns[0]->GetPoint2(), structure.columns[1]->GetPoint2()), Foot());
  }
}

// Purlins between rafters every 10 ft. Wind bends them square to the roof, what lies on them bends them both ways; it
// holds them down only by its part square to the roof where the wind lifts.
TEST_P(Framing, PurlinsAreDesignedLeaningAndLifted) {
  editor_.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    WStructure& structure = content.structure;
    WBlock& block = *structure.blocks[0];
    block.ApplyDefaultRoof({.style = WRoofStyle::Gable, .slope = 30, .overhang = 0});
    block.BuildRoofPanels();
    EXPECT_FALSE(AddJoistAreasFromRoofs(structure, WDiaphragm(RoofArea)));
    for (WDiaphragm* area : structure.joistAreas) area->layout = WJoistLayout::Parallel;
    const float low = GetCeilingElevation(structure, 1), top = low + block.rise;
    for (float x = 0; x <= 40; x += 10) {
      const WPoint ridge = At(x, 12) + WPoint(0, 0, top);
      for (const float y : {0.0f, 24.0f}) {
        AddBeam(structure, 1, At(x, y), At(x, 12), FramingModels().beam, 0);
        WMember& rafter = *structure.beams[structure.beams.GetSize() - 1];
        rafter.SetPoint1(At(x, y) + WPoint(0, 0, low));
        rafter.SetPoint2(ridge);
      }
      structure.columns[AddColumn(structure, 1, At(x, 12), FramingModels().column)]->SetPoint2(ridge);
    }
    AddUsualLoad(structure, {FramingKind::JoistArea, 0}, WMemberLoadType::Dead);
    WLoad& suction = AddUsualLoad(structure, {FramingKind::JoistArea, 0}, WMemberLoadType::Wind);
    suction.SetMagnitudes(-2 * suction.GetMagnitude(WLoadEnd::Start));
    return {};
  });
  const WBlock& block = *content_.structure.blocks[0];
  const double angle = std::atan(block.rise / (12 * Foot()));
  const FramingDesign design = DesignFraming(content_, LayoutSettings(), {{FramingKind::JoistArea, 0}});
  ASSERT_FALSE(design.members.empty()) << design.Describe();
  const auto getLoad = [&](const char* state, WMemberLoadType type) {
    const auto found =
        std::ranges::find_if(design.members, [&](const FramingMemberDesign& one) { return one.name.ends_with(state); });
    EXPECT_TRUE(found != design.members.end() && found->results.member) << state << design.Describe();
    double sum = 0;
    if (found != design.members.end() && found->results.member) {
      const bool leans = std::string(state).find("leaning") != std::string::npos;
      EXPECT_NEAR(found->results.member->data.orientationAngle, leans ? angle * 180 / std::numbers::pi : 0, 0.01);
      for (const WLoad* load : found->results.member->data.loads)
        if (load->GetMemberLoadType() == type) sum += load->GetMagnitude(WLoadEnd::Start);
    }
    return sum;
  };
  const std::string plain = design.members.at(0).name;
  const double dead = getLoad(plain.c_str(), WMemberLoadType::Dead);
  EXPECT_GT(dead, 0);
  EXPECT_NEAR(getLoad(", lifted by wind", WMemberLoadType::Dead), dead * std::cos(angle), 0.001 * dead);
  EXPECT_NEAR(getLoad(", leaning without wind", WMemberLoadType::Dead), dead, 0.001 * dead);
  EXPECT_LT(getLoad(", lifted by wind", WMemberLoadType::Wind), 0);
  EXPECT_EQ(getLoad(", leaning without wind", WMemberLoadType::Wind), 0);
  for (const FramingMemberDesign& one : design.members) {
    const WMember& purlin = *one.results.member;
    const bool lifted = one.name.ends_with(", lifted by wind");
    const double own = purlin.results.analysisSelfWeight * (lifted ? std::cos(angle) : 1);
    double entered = 0;
    for (const WLoad* load : purlin.data.loads)
      if (load->GetMemberLoadType() == WMemberLoadType::Dead) entered += load->GetMagnitude(WLoadEnd::Start);
    const double reaction = (entered + own) * purlin.GetLength() / 2;
    EXPECT_GT(own, 0);
    if (purlin.GetSpanCount() == 1) {
      EXPECT_NEAR(purlin.GetCurrentAnalysis()->supports[0].byLoadType[0].maximum, reaction, 0.001 * reaction)
          << one.name;
    }
  }
}

// A hip has a point at the ridge. With its corners the eaves stay out: nothing would bear the rafters there.
TEST_P(Framing, RaftersCoverAHippedRoof) {
  WStructure house = MakeHouse();
  house.joistAreas.RemoveAll();
  const WRoofDefaults hip{.style = WRoofStyle::Hip, .slope = 30, .overhang = Foot()};
  float area = 0;
  for (WBlock* block : house.blocks) {
    block->ApplyDefaultRoof(hip);
    block->BuildRoofPanels();
    area += block->GetPlanArea();
  }
  const Refusal refusal = AddJoistAreasFromRoofs(house, WDiaphragm(RoofArea));
  ASSERT_FALSE(refusal) << *refusal;
  EXPECT_EQ(house.joistAreas.GetSize(), 4 * house.blocks.GetSize());
  double covered = 0;
  for (const WDiaphragm* each : house.joistAreas) {
    const WPointArray corners = each->GetCorners();
    WPoint sum;
    for (size_t i = 2; i < corners.size(); ++i)
      sum += (corners[i - 1] - corners[0]).InPlan().Cross((corners[i] - corners[0]).InPlan());
    covered += std::abs(sum.z) / 2;
  }
  EXPECT_NEAR(covered / area, 1, 0.001);
}
