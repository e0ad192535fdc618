// Checks the loads that framed members carry, and their bearings.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <set>

#include "building/design/DesignBuilding.h"
#include "building/structure/FramingEdits.h"
#include "building/structure/NewWalls.h"
#include "building/structure/StoreyEdits.h"
#include "building/structure/UpdateShearLines.h"
#include "common/units/AreaLoads.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/choices/blocks/BlockInput.h"
#include "layoutapp/choices/framing/FramingInput.h"
#include "layoutapp/choices/loads/MemberLoads.h"
#include "layoutapp/run/FramingDesign.h"
#include "member/results/WDesign.h"
#include "memberapp/choices/InputControls.h"
#include "memberapp/choices/loads/LoadControls.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "tests/Folders.h"
#include "tests/building/SmallBuilding.h"
#include "tests/building/forces/Loads.h"
#include "tests/layoutapp/run/FramedHouse.h"

TEST_P(FramedHouse, IsDrawnSupportedLoadedDesignedAndReported) {
  DrawFloor();
  const WStructure& structure = editor_.GetStructure();
  ASSERT_EQ(structure.beams.GetSize(), 2);
  ASSERT_EQ(structure.columns.GetSize(), 3);
  ASSERT_EQ(structure.joistAreas.GetSize(), 2);
  for (const UnsupportedPart& part : FindUnsupportedParts(structure))
    ADD_FAILURE() << DescribePart(structure, part.part) << ": " << GetErrorPattern(GetSupportErrorCode(part.state));

  constexpr float dead = 10, live = 20;  // loads on the floor in psf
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
                                       {FramingKind::JoistArea, 1},  // one joist starts where the two beams meet
                                       {FramingKind::Wall, 0}};
  const FramingDesign design = DesignFraming(content_, LayoutSettings(), parts);
  EXPECT_TRUE(design.Passed()) << design.Describe();
  std::set<FramingKind> designed;
  for (const FramingMemberDesign& one : design.members) {
    designed.insert(one.part.kind);
    EXPECT_FALSE(one.results.GetText(one.results.GetMainReport()).empty()) << one.name << one.notices;
  }
  EXPECT_EQ(designed.size(), 4u);  // the north wall is designed too: it carries the joists of the second area

  // The girder carries half of both areas, which are 12 ft wide each.
  const WMember& girder = *design.members[0].results.member;
  const WAnalysis& analysis = *girder.GetCurrentAnalysis();
  const float expected = ToInternalForce(live * 12 * 20 / 2, Imperial, Scale::Pound);
  // In metric units, a foot of this house is 300 mm long, so its floor areas are smaller.
  const float scale = IsMetric() ? 0.3f * 0.3f / 0.3048f / 0.3048f : 1;
  EXPECT_NEAR(analysis.supports[0].byLoadType[1].maximum, expected * scale, 0.02f * expected);
  const std::string report = WriteFramingReport(design);
  EXPECT_NE(report.find("From UD1"), std::string::npos);
  EXPECT_NE(report.find("column c2"), std::string::npos);
  EXPECT_NE(report.find("the concentrated live load is not included in"), std::string::npos);
}

// The columns are 4 x 6 in. Two beams meet over the middle column, so each of them bears on only 3 in of it.
TEST_P(FramedHouse, BeamsBearOnlyOnTheWidthOfTheirColumns) {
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

// If the beam is only half as wide as the upper column, half of the column bears on it, and the bearing ratio doubles.
TEST_P(FramedHouse, ColumnsBearOnlyOnTheWidthOfTheirBeam) {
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

// A continuous beam and the end of another beam share a column of 6 x 6 in: each has a bearing length of 3 in.
TEST_P(FramedHouse, ABeamThatEndsSharesTheColumnWithAContinuousOne) {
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

// Wood next to a bearing increases its resistance only if the beam continues on both sides. Three columns of 4 x 4 in
// stand on a beam: one within it, one on its end, and one where another beam ends at it.
TEST_P(FramedHouse, WoodNextToABearingHelpsOnlyWithinTheBeam) {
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

// A column of 8 x 8 in stands on one of 4 x 4 in, so only a quarter of it bears.
TEST_P(FramedHouse, ColumnsBearOnlyOnTheSizeOfTheColumnBelow) {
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

// All joists have the same spans and loads, but one of the beams below them is a single plank, so the joists
// have a bearing length of only 1.5 in there.
TEST_P(FramedHouse, JoistsOnANarrowerBeamAreDesignedToo) {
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

// A slender column can carry a load that crushes the beam on it.
TEST_P(FramedHouse, TellsWhichColumnIsTooSmallForItsBeam) {
  editor_.SetAction(LayoutAction::Beams);
  Drag(At(0, 12), At(30, 12));
  editor_.SetAction(LayoutAction::Columns);
  for (const float x : {0.0f, 15.0f, 30.0f}) {
    Click(At(x, 12));
    editor_.Select({});
  }
  std::vector<std::string> verdicts;
  // The dead load on the beam in lb/ft.
  for (const float load : {200.0f, IsUSA() ? 700.0f : 1800.0f}) {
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

// The joists in the tip of the triangle lie on wood over their whole length.
TEST_P(FramedHouse, ATriangularFloorPassesWithItsTip) {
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

// A short beam begins on a joist and ends between two joists. At each end, two joists have to lie
// side by side where the plan shows only one.
TEST_P(FramedHouse, SaysWhereJoistsMustLieSideBySide) {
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

// In the US, members are designed by ASCE 7-16 like the walls. By later editions, snow would count 0.7 times.
TEST_P(FramedHouse, IsDesignedByTheCodesOfTheBuilding) {
  DrawFloor();
  if (IsCanada()) content_.settings.design.o86Edition = 2009, content_.settings.design.nbcEdition = 2010;
  const FramingDesign design = DesignFraming(content_, LayoutSettings(), {{FramingKind::Beam, 0}});
  const WGravityDesignSettings& used = design.members.at(0).results.settings.gravity;
  EXPECT_EQ(used.O86Version, IsCanada() ? 2009 : -1);
  EXPECT_EQ(used.NBCversion, IsCanada() ? 2010 : -1);
  EXPECT_EQ(used.ASCEEdition, IsCanada() ? -1 : 2016);
}

// NBC 4.1.6.2: snow on a post-disaster building counts 1.25 times. In the US, the entered
// snow load already includes the importance.
TEST_P(FramedHouse, SnowIsHeavierOnImportantBuildings) {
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

// Besides the studs, the lintels above openings are designed. A lintel that is too weak gets more planks, and the
// design says how many studs its ends need.
TEST_P(FramedHouse, AWallIsDesignedWithTheLintelsOfItsOpenings) {
  const struct {
    float width;  // width of the opening, divided by the wall's length of 40 ft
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

// A shear wall of 16 ft stands on a girder of 20 ft. The shear force V at the top of the wall, at the height h, causes
// a moment of V h, so the ends of the wall compress and lift the girder. The reactions of the girder are V h / 20 ft.
TEST_P(FramedHouse, BeamsCarryTheEndForcesOfShearWalls) {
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
    // The design settings contain the load factors for wind and earthquakes. Forces that are entered on
    // shear lines already include these factors.
    const LayoutDesignSettings& factors = content_.settings.design;
    const float reaction = force * height / (20 * Foot()) / (wind ? factors.windLoadFactor : factors.seismicLoadFactor);
    const auto& found = design.members[0].results.member->GetCurrentAnalysis()->supports[0].byLoadType.at(
        static_cast<size_t>(wind ? WMemberLoadType::Wind : WMemberLoadType::Seismic));
    if (wind) {
      EXPECT_NEAR(found.maximum, reaction, 0.01f * reaction);
      EXPECT_NEAR(found.second, -reaction, 0.01f * reaction);
    } else {  // with overstrength. US: Omega0 is 3 or less. Canada: from the strength of the wall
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
    EXPECT_NE(design.Describe().find("Fasten the member to this support"), std::string::npos) << design.Describe();
    EXPECT_FALSE(design.Passed()) << "nothing is known that would hold the girder down";
    const std::string report = WriteFramingReport(design);
    EXPECT_NE(report.find(wind ? "wind W->E" : "earthquake W->E"), std::string::npos) << report;

    // The two studs at an end resist together twice as much as a single stud.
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

TEST_P(FramedHouse, AMemberPassesOnlyIfItIsFastenedAgainstUplift) {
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
  EXPECT_NE(design.Describe(true).find("b1: passes only if it is fastened"), std::string::npos) << design.Describe();
}

// The user enters notches once for a joist area. Each joist then has them at all its supports.
TEST_P(FramedHouse, JoistsAreNotchedAtAllTheirSupports) {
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

TEST_P(FramedHouse, AFloorComesFromTheWallsAndAPickedJoistIsDesignedFirst) {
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

// In the load list, loads on single members are entered, placed by dragging, changed and undone.
TEST_P(FramedHouse, LoadsCanBeEnteredOnSingleMembers) {
  DrawFloor();
  editor_.SetAction(LayoutAction::Loads);
  LayoutSettings settings;
  LayoutInput input{editor_, settings, GetLayoutFeatures()};
  LoadListView view{.onMembers = true};
  const auto enter = [&](const FieldEntry& entry) { return ApplyLoadList(input, view, entry); };
  editor_.Select({});
  EXPECT_TRUE(AddMemberLoad(input)) << "nothing is selected";

  Drag(At(4, 12), At(12, 12));  // draws a load along the first beam
  const auto loads = [&]() -> const WLoadArray& { return editor_.GetStructure().beams[0]->data.loads; };
  ASSERT_EQ(loads().GetSize(), 1);
  EXPECT_NEAR(loads()[0]->GetStart(), 4 * Foot(), Foot() / 10);
  EXPECT_NEAR(loads()[0]->GetEnd(), 12 * Foot(), Foot() / 10);
  ASSERT_EQ(GetShownMemberLoads(input, view).size(), 1u);
  Drag(At(14, 12), At(10, 12));  // the selected load moves
  ASSERT_EQ(loads().GetSize(), 1);
  EXPECT_NEAR(loads()[0]->GetStart(), 10 * Foot(), Foot() / 10);

  // When the load becomes a point load, its total force stays the same. It acts at the centroid of the triangular load.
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

// Joists without lateral support of their upper edge between the supports buckle sideways.
TEST_P(FramedHouse, LateralSupportOfJoistsFollowsTheForm) {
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

// The library begins with standard columns of three materials. Each of them can be designed in a building.
TEST_P(FramedHouse, CanBeDesignedWithEachModelOfTheLibrary) {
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
