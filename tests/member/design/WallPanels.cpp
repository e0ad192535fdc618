// Tests wall panels of cross-laminated timber, and walls of glulam.
#include "tests/member/MadeMaterials.h"
#include "tests/member/design/TestedMember.h"

namespace {

using enum WMemberLoadType;

class WallPanels : public TestedMember {
 protected:
  using TestedMember::TestedMember;

  WColumn PanelWall(PanelOrientation outerLayers) {
    const float depth = IsCanada() ? 175 : 6.89f;
    WColumn wall;
    wall.data.databaseType = DatabaseType::WallSlab;
    wall.SetUsage(Usage::WallPanel);
    wall.data.product.ResetMaterial();
    wall.SetDefaultMaterial(DatabaseType::WallSlab);
    wall.SetDepth(depth, SizeForm::Actual);
    wall.data.depth = {depth, depth};
    wall.data.builtUpFastener = BuiltUpFastener::NoPlies;
    wall.data.outerLayerOrientation = outerLayers;
    Span(wall, {0, IsCanada() ? 3000.0f : 120}, 1);
    Axial(wall, Dead, 8000);
    return wall;
  }
  // Checks that a panel isn't stiffer if the database lacks its modulus across the outer layers. The design could take
  // the missing value for a panel without shear deflection.
  void ExpectOpenModuliToStiffenNoPanel() {
    const bool canada = IsCanada();
    const float depth = canada ? 175 : 6.89f, width = canada ? 1000 : 12;
    std::array<std::array<float, 2>, 2> ratios{};
    for (const int open : {0, 1}) {
      WBeam floor;
      WColumn wall = PanelWall(PanelOrientation::AlongSpan);
      floor.data.databaseType = DatabaseType::Slab;
      floor.SetUsage(Usage::FloorPanel);
      for (WMember* panel : std::initializer_list<WMember*>{&floor, &wall}) {
        const DatabaseType list = panel->data.databaseType;
        AddMadeMaterial("open", list, "CLT", list, [](MaterialDatabase& database) {
          ChangeEveryGrade(database, [](DatabaseGrade& each) { each.records[0].ET = each.records[0].E05 = 0; });
        });
        EXPECT_TRUE(panel->SetMaterial(open ? "open" : "CLT") && panel->SetSpecies(canada ? "S-P-F" : "E. Softwoods") &&
                    panel->SetGrade(canada ? "E1" : "E3"));
        EXPECT_TRUE(panel->SetWidth(width, SizeForm::Actual) && panel->SetDepth(depth, SizeForm::Actual));
        panel->data.width = {width, width};
        panel->data.depth = {depth, depth};
      }
      floor.data.builtUpFastener = BuiltUpFastener::NoPlies;
      floor.data.outerLayerOrientation = PanelOrientation::AlongSpan;
      Span(floor, {0, canada ? 3000.0f : 120}, 1);
      Line(floor, Live, canada ? 5 : 10);
      ratios[open] = {Design(floor).deflection.ratio, Design(wall).axial.ratio};
    }
    for (const int i : {0, 1}) {
      EXPECT_GT(ratios[0][i], 0.001f) << i;
      EXPECT_GE(ratios[1][i], 0.999f * ratios[0][i]) << i;
    }
  }
  // Checks that a fire on either face of a wall gives the same ratio. The load that bends the wall may act towards
  // either face. This is a side load if `pushed`, or else the axial load with its usual eccentricity.
  void ExpectWallToBurnAlikeFromEitherFace() {
    for (const bool pushed : {false, true}) {
      SCOPED_TRACE(pushed);
      std::array<float, 2> ratios{};
      for (const int face : {0, 1}) {
        WColumn wall = PanelWall(PanelOrientation::AlongSpan);
        wall.SetAxialLoadAutoFlags(!pushed, settings_.gravity);
        if (pushed) Line(wall, Live, IsCanada() ? 1 : 10);
        wall.data.fireDesign.exposed = {face == 0, face == 1, false, false};
        const CombinedResults found = Burn(wall, 1, 60).combined;
        ratios[face] = std::max(found.ratio, found.ratioEccentric);
      }
      EXPECT_GT(ratios[0], 0.01f);
      EXPECT_NEAR(ratios[1] / ratios[0], 1, 0.001f);
    }
  }
};

struct WallPanelsInTheUS : WallPanels {
  WallPanelsInTheUS() : WallPanels(REGION::USA) {}
};
struct WallPanelsInCanada : WallPanels {
  WallPanelsInCanada() : WallPanels(REGION::Canada) {}
};

TEST_F(WallPanelsInTheUS, AWallPanelOnItsCrossLayersHasTheirStrength) {
  WColumn along = PanelWall(PanelOrientation::AlongSpan), across = PanelWall(PanelOrientation::AcrossSpan);
  EXPECT_FLOAT_EQ(Design(along).axial.fcStar, 0.9f * 1800);
  EXPECT_FLOAT_EQ(Design(across).axial.fcStar, 0.9f * 650);
}

TEST_F(WallPanelsInTheUS, FireOnAWallPanelAddsToTheEccentricityOfItsLoad) {
  WColumn wall = PanelWall(PanelOrientation::AlongSpan);
  const float centred = Burn(wall, 1, 60).combined.eccentricMoment;
  wall.SetAxialLoadEccentricity(2);
  EXPECT_NEAR(Burn(wall, 1, 60).combined.eccentricMoment - centred, 8000 * 2, 1);
}

// After an hour of fire, three of the five layers of the wall are left. Their
// centroid is 35 mm from the middle of the wall.
TEST_F(WallPanelsInCanada, FireOnAWallPanelMakesACentredLoadEccentric) {
  WColumn wall = PanelWall(PanelOrientation::AlongSpan);
  settings_.analysis.ManualSelfWeight = true;
  const MemberDesignData burnt = Burn(wall, 1, 60);
  EXPECT_NEAR(std::fabs(burnt.combined.moment), 8000 * 35, 100);
  EXPECT_GT(burnt.combined.ratio, burnt.axial.ratio);
}

// Strengths across the grain: a CLT panel has 425 psi. LVL has 750 psi on its edge and 480 psi on its face.
TEST_F(WallPanelsInTheUS, WallPanelsAndPlatesBearOnTheirWeakerSide) {
  const struct {
    SupportType type;
    const char *material, *species, *grade;
    float stress;
  } cases[] = {{SupportType::WallPanel, "CLT", "S-P-F", "E1", 425},
               {SupportType::Beam, "LVL generic", "LVL", "1.9E generic", 750},
               {SupportType::Wall, "LVL generic", "LVL", "1.9E generic", 480}};
  for (const auto& each : cases) {
    WBeam girder = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-V4", 6.75f, 12), 120);
    Line(girder, Live, 20);
    StandOn(*girder.GetSupportAt(0), each.type, each.material, each.species, each.grade);
    EXPECT_NEAR(Design(girder).bearing.supports[0].supportCapacity / (6.75f * 3.5f), each.stress, 0.5f);
  }
}

// Checks 1 ft of a wall that is 5.125 in thick. Compression: fc = 325 psi, FcE = 0.822 x 845 600 /
// 23.41² = 1268 psi, Fc' = 1950 x 0.576 psi. Bending: 18 000 lb-in against M' = 1800 x 1.099 x 52.53
// lb-in. The ratio is 0.290² + 0.173 / (1 - 0.256).
TEST_F(WallPanelsInTheUS, AGlulamWallBendsAcrossItsThickness) {
  WColumn wall = Make<WColumn>("Glulam axial", "Western Species", "2 DF", 5.125f, 15);
  wall.data.usage = Usage::WallPanel;
  Span(wall, {0, 120}, 1);
  wall.column->widthLateralSupport = LateralSupport::Continuous;
  settings_.analysis.ManualSelfWeight = true;
  Axial(wall, Live, 20000);
  Line(wall, Live, 10);
  const MemberDesignData found = Design(wall);
  EXPECT_NEAR(found.combined.ratio, 0.317f, 0.002f);
  EXPECT_FLOAT_EQ(found.bearing.supports[0].area, 5.125f * 12);
}

TEST_F(WallPanelsInTheUS, FireOnEitherFaceOfAWallPanelHasTheSameRatio) {
  ExpectWallToBurnAlikeFromEitherFace();
}

TEST_F(WallPanelsInCanada, FireOnEitherFaceOfAWallPanelHasTheSameRatio) {
  for (const int edition : {2014, 2019}) {
    SCOPED_TRACE(edition);
    settings_.gravity.O86Version = edition;
    ExpectWallToBurnAlikeFromEitherFace();
  }
}

// The bearing strength is 9.4 MPa for LVL on its edge, and 6 MPa on its face.
TEST_F(WallPanelsInCanada, WallPlatesBearOnTheirWeakerSide) {
  const auto stress = [&](SupportType type, const char* material, const char* species, const char* grade) {
    WBeam girder = BracedBeam(Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 175, 304), 3000);
    Line(girder, Dead, 5);
    StandOn(*girder.GetSupportAt(0), type, material, species, grade);
    const BearingResults::Support found = Design(girder).bearing.supports[0];
    return found.supportCapacity / (found.area * 0.8f * 0.65f * found.wood->sizeFactor * found.supportAreaFactor);
  };
  EXPECT_NEAR(stress(SupportType::Beam, "LVL generic", "LVL", "1.9E generic"), 9.4f, 0.01f);
  EXPECT_NEAR(stress(SupportType::Wall, "LVL generic", "LVL", "1.9E generic"), 6, 0.01f);
}

// Only five of the nine layers of the wall panel are vertical. They have a bearing resistance of 0.8 x 19.3 MPa.
TEST_F(WallPanelsInCanada, OnlyTheVerticalLayersOfAWallPanelResistBearing) {
  WBeam girder = BracedBeam(Make<WBeam>("Glulam", "D.Fir-L", "20f-EX", 175, 380), 3000);
  Line(girder, Live, 10);
  StandOn(*girder.GetSupportAt(0), SupportType::WallPanel, "CLT", "S-P-F", "E1");
  const BearingResults::Support on = Design(girder).bearing.supports[0];
  EXPECT_NEAR(on.supportCapacity / on.area, 0.8f * 19.3f * 5 / 9, 0.01f);
}

// A strip of a wall panel that is 1 m long presses on the sill with the thickness of the panel.
TEST_F(WallPanelsInCanada, AWallPanelBearsOnItsThickness) {
  WColumn wall = PanelWall(PanelOrientation::AlongSpan);
  wall.GetSupportAt(0)->SetSupportType(SupportType::SillPlate);
  const BearingResults::Support on = Design(wall).bearing.supports[0];
  EXPECT_FLOAT_EQ(on.length, 175);
  EXPECT_FLOAT_EQ(on.width, 1000);
}

TEST_F(WallPanelsInCanada, FixedBasesAndBracesGiveNoAdvantageToWallPanels) {
  WColumn wall = PanelWall(PanelOrientation::AlongSpan);
  Axial(wall, Dead, 300000);
  Line(wall, Dead, 1);
  const MemberDesignData pinned = Design(wall);
  wall.column->depthLateralSupport = 1000;
  EXPECT_FLOAT_EQ(Design(wall).combined.amplification, pinned.combined.amplification);
  wall.column->depthLateralSupport = LateralSupport::AtSupports;
  wall.column->depthLengthFactor = 0.65f;
  EXPECT_FLOAT_EQ(Design(wall).axial.resistance, pinned.axial.resistance);
}

TEST_F(WallPanelsInTheUS, PanelsWithoutCrossModuliAreNoStiffer) {
  ExpectOpenModuliToStiffenNoPanel();
}

TEST_F(WallPanelsInCanada, PanelsWithoutCrossModuliAreNoStiffer) {
  ExpectOpenModuliToStiffenNoPanel();
}

TEST_F(WallPanelsInCanada, LayersThatDoNotAddUpToThePanelAreReported) {
  AddMadeMaterial("own", DatabaseType::WallSlab, "CLT", DatabaseType::WallSlab, [](MaterialDatabase& database) {
    ChangeEveryGrade(database, [](DatabaseGrade& grade) {
      for (DBSection& section : grade.sections) section.cltTransverseT = 20;
    });
  });
  for (const char* material : {"CLT", "own"}) {
    WColumn wall = PanelWall(PanelOrientation::AlongSpan);
    EXPECT_TRUE(wall.SetMaterial(material) && wall.SetSpecies("S-P-F") && wall.SetGrade("E1"));
    wall.SetDepth(175, SizeForm::Actual);
    Design(wall);
    EXPECT_EQ(Logged("a total thickness of 145 mm, but its section has 175 mm"), std::string_view(material) == "own");
  }
}

}  // namespace
