#include "member/checks/shared/Notches.h"
#include "tests/member/design/DesignFixture.h"

namespace {

class Notches : public TQRDesign {
 protected:
  Notches() {
    SetSection(1.5f, 11.25f);
    LoadSimpleBeam(192, 10);
  }
  bool Check(NotchKind face, float depth, float length, bool tapered = false) {
    run_.member.supports[0].notch = {face, depth, length, tapered, false};
    results_ = {};
    results_.bearing.supports.resize(2);
    results_.bearing.supports[0].length = results_.bearing.supports[0].requiredLength = 3;
    return CheckNotchesAndTaperCuts(run_, candidate_, results_);
  }
  // Makes two spans, with a negative moment over the middle support.
  void ContinueOverMiddleSupport() {
    run_.member.spans = {{0, 96}, {96, 96}};
    run_.member.supports.resize(3);
    for (int i = 0; i < 3; ++i) run_.member.supports[i].location = 96.0f * i;
    for (auto& combination : run_.curves)
      combination.spans = {{{{0, 0, 0}, {96, -5000, 0}}, {}, {}}, {{{0, -5000, 0}, {96, 0, 0}}, {}, {}}};
    results_.bearing.supports.resize(3);
  }
};

// Greatest notch at the end of a beam 11.25 in deep: a quarter of the depth in lumber; in glulam a tenth on the
// tension face, 2/5 on the compression face.
TEST_F(Notches, DepthLimitsAtAnEnd) {
  struct Case {
    MaterialType material;
    NotchKind face;
    float depth;
    bool passes;
  };
  for (const Case& c : {
           Case{MaterialType::Sawn, NotchKind::Bottom, 2.8f, true},
           Case{MaterialType::Sawn, NotchKind::Bottom, 2.9f, false},
           Case{MaterialType::Sawn, NotchKind::Top, 2.9f, false},
           Case{MaterialType::Glulam, NotchKind::Bottom, 1.1f, true},
           Case{MaterialType::Glulam, NotchKind::Bottom, 1.2f, false},
           Case{MaterialType::Glulam, NotchKind::Top, 4.4f, true},
           Case{MaterialType::Glulam, NotchKind::Top, 4.6f, false},
           Case{MaterialType::SCL, NotchKind::Bottom, 1.2f, false},
       }) {
    candidate_.material.materialType = c.material;
    EXPECT_EQ(Check(c.face, c.depth, 4), c.passes) << c.depth;
    EXPECT_EQ(results_.notch.depthPassed, c.passes) << c.depth;
    EXPECT_EQ(results_.messages.empty(), c.passes) << c.depth;
  }
}

// The lower face of a member is its narrow one if the member is turned by up to 45 degrees,
// and its wide one if it is turned further.
TEST_F(Notches, InATurnedMemberAreCutFromItsLowerFace) {
  SetSection(3.5f, 11.25f);
  for (const auto& [angle, deepest] : {std::pair{40.0f, 2.81f}, {50.0f, 0.87f}, {90.0f, 0.87f}}) {
    run_.member.service.orientationAngle = angle;
    EXPECT_TRUE(Check(NotchKind::Bottom, deepest, 1)) << angle;
    EXPECT_FALSE(Check(NotchKind::Bottom, deepest + 0.05f, 1)) << angle;
  }
}

// TQR 5.4.5.1: at most 3 in, and at most a tenth of the depth.
TEST_F(Notches, DeepGlulamIsNotchedUpToThreeInches) {
  SetSection(5.125f, 36);
  candidate_.material.materialType = MaterialType::Glulam;
  EXPECT_TRUE(Check(NotchKind::Bottom, 3, 4));
  EXPECT_FALSE(Check(NotchKind::Bottom, 3.1f, 4));
}

TEST_F(Notches, TaperCutsOfGlulamAreLimitedInDepthAndLength) {
  candidate_.material.materialType = MaterialType::Glulam;
  EXPECT_TRUE(Check(NotchKind::Top, 7.4f, 30, true));
  EXPECT_FALSE(Check(NotchKind::Top, 7.6f, 30, true));  // a taper cut may be 2/3 d = 7.5 in deep
  EXPECT_FALSE(Check(NotchKind::Top, 7.4f, 31, true));  // the notch and the bearing together are longer than 3 d
}

TEST_F(Notches, ALongNotchCountsUpToAThirdOfTheSpan) {
  EXPECT_TRUE(Check(NotchKind::Top, 2, 80));
  EXPECT_NEAR(results_.notch.supports[0].length, 64 - 1.5f, 0.01f);
  EXPECT_EQ(run_.member.supports[0].notch.length, 80);
  ASSERT_EQ(results_.messages.size(), 1u);
  run_.searching = true;
  EXPECT_TRUE(Check(NotchKind::Top, 2, 80));
  // A search for a section also warns that only a part of the notch counts, since the
  // warning concerns the section that it finds.
  EXPECT_EQ(results_.messages.size(), 1u);
}

TEST_F(Notches, UpliftPutsATopNotchOnTheTensionFace) {
  run_.member.supports[0].notch = {NotchKind::Top, 2, 4, false, false};
  EXPECT_FALSE(IsNotchOnTensionFace(run_, candidate_, 1, 0, {}));
  analysis_.results[1].supports[0] = {0, -500, {}, 0};
  Prepare();
  EXPECT_TRUE(IsNotchOnTensionFace(run_, candidate_, 1, 0, {}));
  candidate_.weight = 10;  // 960 lb of own weight hold the support down
  EXPECT_FALSE(IsNotchOnTensionFace(run_, candidate_, 1, 0, {}));
}

TEST_F(Notches, InteriorNotchInThickLumber) {
  ContinueOverMiddleSupport();
  run_.member.supports[1].notch = {NotchKind::Top, 1.5f, 1, false, false};
  EXPECT_TRUE(CheckNotchesAndTaperCuts(run_, candidate_, results_));
  SetSection(3.5f, 11.25f);
  EXPECT_FALSE(CheckNotchesAndTaperCuts(run_, candidate_, results_));
  EXPECT_FALSE(results_.notch.interiorPassed);

  SetSection(2 * 1.5f, 11.25f);  // two plies are 3 in thick, which still allows a notch
  candidate_.plies = 2;
  EXPECT_TRUE(CheckNotchesAndTaperCuts(run_, candidate_, results_));
  SetSection(3 * 1.5f, 11.25f);
  candidate_.plies = 3;
  EXPECT_FALSE(CheckNotchesAndTaperCuts(run_, candidate_, results_));
}

// TQR 5.4.5 and 8.4.1
TEST_F(Notches, GlulamAndCompositeLumberAreNotchedOnlyAtTheirEnds) {
  ContinueOverMiddleSupport();
  SetSection(1.75f, 11.25f);
  for (const NotchKind face : {NotchKind::Top, NotchKind::Bottom}) {
    run_.member.supports[1].notch = {face, 1, 1, false, false};
    for (const MaterialType type : {MaterialType::Sawn, MaterialType::Glulam, MaterialType::SCL}) {
      candidate_.material.materialType = type;
      EXPECT_EQ(CheckNotchesAndTaperCuts(run_, candidate_, results_), type == MaterialType::Sawn);
    }
  }
}

}  // namespace
