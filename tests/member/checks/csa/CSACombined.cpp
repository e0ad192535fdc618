#include "member/checks/csa/Combined.h"
#include "member/checks/csa/Compression.h"
#include "member/checks/csa/MaterialFactors.h"
#include "tests/member/design/CanadianDesign.h"

namespace {

class CSACombined : public CanadianDesign {
 protected:
  // An 89 x 89 post, 3 m high, carries 4 kN of dead load and 8 kN of live load on its top, or 17 kN factored.
  CSACombined() {
    run_.member.service.usage = Usage::Column;
    SetSection(89, 89);
    Load({Axial(4000), Axial(8000, LoadCode::Live)});
  }
  static LOAD Axial(float force, int type = LoadCode::Dead) {
    LOAD load = Point(force, 0, type);
    load.distribution = LoadCode::Axial;
    return load;
  }
  void Load(std::initializer_list<LOAD> loads) { Analyse({3000}, loads); }
  bool Check(int entry = WithLive) {
    candidate_.factors = ComputeCSAFactors(run_.member.service, candidate_);
    results_ = {};
    return CSACheckCombined(run_, candidate_, entry, 0, results_);
  }
};

// Compressive resistance with slenderness ratio Cc 33.71, size factor KZc 1.241 and slenderness factor KC 0.2939: Pr =
// 0.8 x 11.5 x 7921 x 1.241 x 0.2939 = 26.58 kN.
TEST_F(CSACombined, PostInCompression) {
  EXPECT_TRUE(Check());
  EXPECT_NEAR(results_.axial.resistance, 26580, 20);
  EXPECT_NEAR(results_.axial.ratio, 17 / 26.58f, 0.001f);
  EXPECT_EQ(results_.Critical(results_.axial.entry).axial, results_.axial.ratio);  // the fire check uses this ratio
  EXPECT_EQ(results_.axial.durationFactor, 1);
  EXPECT_EQ(results_.combined.ratio, 0);
  // With dead load alone (1.4 D) the load duration factor KD is 0.65, and the slenderness
  // factor KC is 1 / (1 + 0.65 x 2.402) = 0.3904.
  Check(DeadAlone);
  EXPECT_NEAR(results_.axial.ratio, 5600 / (0.65f * 0.8f * 11.5f * 7921 * 1.241f * 0.3904f), 0.001f);
}

// O86 8.4.5: the slenderness ratio Cc of a panel is its length / (sqrt(12) r), with the radius of gyration r of the
// layers along the member. Here three of five layers of 35 mm stand upright. They have an area of 105 000 mm² and a
// moment of inertia of 1000 (175³ - 105³ + 35³) / 12 = 353.7e6 mm⁴ per metre, so that r is 58.04 mm.
TEST_F(CSACombined, PanelsBuckleByTheirRadiusOfGyration) {
  run_.member.service.usage = Usage::WallPanel;
  candidate_.material.materialType = MaterialType::CLT;
  candidate_.section.cltEffectiveArea = 105000;
  candidate_.section.I = 353.72e6f;
  EXPECT_NEAR(CSAResistCompression(CSACase(run_, candidate_, WithLive), 0, 1).directions[0].slenderness,
              3000 / (3.4641f * 58.04f), 0.01f);
}

TEST_F(CSACombined, TooSlenderFails) {
  run_.member.lateral.widthLengthFactor = 1.5f;  // slenderness ratio Cc 50.6
  EXPECT_FALSE(Check());
  EXPECT_NEAR(results_.axial.ratio, 10.05f, 0.001f);
  ASSERT_EQ(results_.messages.size(), 1u);
  EXPECT_EQ(results_.messages[0].code, 41);
}

// Three nailed plies of 38 x 140 may buckle across the plies. They resist 0.6 times as much as one piece 114 mm wide,
// or as much as three separate pieces if that is more.
TEST_F(CSACombined, BuiltUpColumn) {
  SetSection(38, 140, 3);
  run_.member.service.fastener = BuiltUpFastener::Nailed;
  Check();
  // Axial resistance of the full width: 0.6 x 0.8 x 11.5 x 15 960 x 1.2017 x 0.4746 = 50.24 kN. The slenderness ratio
  // Cc is 26.32, the size factor KZc = 6.3 (114 x 3000)^-0.13 = 1.2017, and the slenderness factor KC is 0.4746.
  EXPECT_EQ(results_.axial.governing, AxialMode::FullWidth);
  EXPECT_NEAR(results_.axial.resistance, 50240, 50);
  run_.member.lateral.width = 600;  // one ply has a slenderness ratio Cc of 15.8: separate plies resist more
  Check();
  EXPECT_EQ(results_.axial.governing, AxialMode::Depth);
  run_.member.service.fastener = BuiltUpFastener::NotConnected;
  run_.member.lateral.width = LateralSupport::AtSupports;  // one ply has a slenderness ratio Cc of 79
  EXPECT_FALSE(Check());
  run_.member.service.fastener = BuiltUpFastener::Nailed;
  EXPECT_TRUE(Check());
  SetSection(36, 140, 3);  // fasteners join only plies that are at least 38 mm thick
  EXPECT_FALSE(Check());
}

// A wind load of 0.4 kN/m causes a moment Mf = 1.4 x 0.4 x 9 / 8 = 0.63 kNm. It acts together with 1.25 D. The
// duration factor KD is 1.15 for both loads.
TEST_F(CSACombined, AxialForceEnlargesTheMoment) {
  Load({Axial(4000), Uniform(0.4f, LoadCode::Wind)});
  EXPECT_TRUE(Check());
  // Buckling load PE = 9.8696 x 6500 x 5 228 520 / 3000^2 = 37.27 kN. Factor on the moment: 1 / (1 - 5 / 37.27) = 1.155
  EXPECT_NEAR(results_.combined.amplification, 1.155f, 0.001f);
  // Bending resistance Mr = 0.9 x 11.8 x 1.15 x 1.7 x 117 495 = 2.439 kNm; axial
  // resistance Pr = 27.65 kN, with KC 0.2658
  EXPECT_NEAR(results_.combined.ratio, 0.0327f + 0.63f * 1.155f / 2.439f, 0.002f);
  EXPECT_EQ(results_.Critical(WithLive).axial, results_.combined.ratio);  // the fire check uses this ratio
  run_.gravity.OmitSecondaryMoment = true;
  Check();
  EXPECT_NEAR(results_.combined.ratio, 0.0327f + 0.63f / 2.439f, 0.002f);
}

// Tensile resistance of an 89 x 89 post: 0.9 x 5.5 x 1.5 x 7921 = 58.8 kN. The
// net uplift is 1.4 x 20 - 0.9 x 4 = 24.4 kN.
TEST_F(CSACombined, Tension) {
  Load({Axial(-20000, LoadCode::Wind), Axial(4000)});
  int entry = WithLive;
  while (run_.Combination(entry).factors[0] > 1) ++entry;  // finds the combination with 0.9 D
  Check(entry);
  EXPECT_NEAR(results_.axial.force, 24400, 5);
  EXPECT_NEAR(results_.axial.resistance, 58813 * 1.15f, 50);
  EXPECT_EQ(results_.axial.governing, AxialMode::Tension);
}

}  // namespace
