#include "member/checks/tqr/Shear.h"
#include "tests/member/design/DesignFixture.h"

namespace {

class TQRShear : public TQRDesign {
 protected:
  // A 2 x 12 with Fv 180 psi spans 16 ft under 10 lb/in. The shear at the support is 960 lb, and the
  // resistance V'r = 2/3 x 180 x 16.875 = 2025 lb.
  TQRShear() {
    candidate_.grade.Fv = 180;
    SetSection(1.5f, 11.25f);
    LoadSimpleBeam(192, 10);
  }
  bool Check() { return TQRCheckShear(run_, candidate_, 1, 0, results_); }
  void Notch(NotchKind face, float depth, float length) {
    run_.member.supports[0].notch = {face, depth, length, false, false};
  }
};

TEST_F(TQRShear, UniformLoadWithinTheDepthIsLeftOut) {
  EXPECT_TRUE(Check());
  EXPECT_NEAR(results_.shear.force, 960 - 112.5f, 1);
  EXPECT_NEAR(results_.shear.supportForce, 960, 1);
  EXPECT_NEAR(results_.shear.ratio, 847.5f / 2025, 0.001f);
  EXPECT_NEAR(results_.shear.stress / results_.shear.allowableStress, results_.shear.ratio, 0.001f);
  // The report mentions loads near supports only if there are point loads.
  EXPECT_FALSE(results_.shear.nearSupportLoads);

  run_.member.supports[0].isConnection = run_.member.supports[1].isConnection = true;
  results_ = {};
  Check();
  EXPECT_NEAR(results_.shear.force, 960, 1);
}

// A load of 1000 lb acts 10 in from the support of a span of 100 in. Shear is checked 20 in from
// the support, so half of the load counts.
TEST_F(TQRShear, PointLoadsNearTheSupportCountInPart) {
  const std::vector<WeightedPoint> shears = {{0, 900, 0}, {10, 900, 0}, {10, -100, 0}, {100, -100, 0}};
  const TQREndShears ends = TQRShearNearSupports(shears, 0, 20, 20, 0, 0, {0, 100});
  EXPECT_NEAR(ends.left, 450, 0.1f);
  EXPECT_NEAR(ends.right, 50, 0.1f);
  EXPECT_TRUE(ends.leftReduced);
  EXPECT_NEAR(TQRShearNearSupports(shears, 0, 0, 20, 0, 0, {0, 100}).left, 900, 0.1f);
  // A load over the bearing does not count at all. A load at the place of the check counts whole.
  EXPECT_NEAR(TQRShearNearSupports(shears, 0, 20, 20, 10, 0, {0, 100}).left, 0, 0.1f);
  EXPECT_NEAR(TQRShearNearSupports(shears, 0, 10, 20, 0, 0, {0, 100}).left, 900, 0.1f);

  // The load of a beam that hangs on the side of this one counts whole, except over the bearing.
  const std::array hanging = {10.0f};
  EXPECT_NEAR(TQRShearNearSupports(shears, 0, 20, 20, 0, 0, {0, 100}, hanging).left, 900, 0.1f);
  EXPECT_NEAR(TQRShearNearSupports(shears, 0, 20, 20, 9.9f, 0, {0, 100}, hanging).left, 900, 0.1f);
  EXPECT_NEAR(TQRShearNearSupports(shears, 0, 20, 20, 10, 0, {0, 100}, hanging).left, 0, 0.1f);
}

// A load of 1000 lb acts exactly 11.25 in from a support, at the section where shear is checked, or in the middle of a
// span so short that this section lies there. The reaction of the nearer support is the shear.
TEST_F(TQRShear, APointLoadAtTheCheckedSectionCountsOnce) {
  for (const float length : {192.0f, 100.1f, 61.3f, 20.0f})
    for (const bool atRight : {false, true}) {
      LoadSimpleBeam(length, 0);
      const float near = std::min(11.25f, length / 2), place = atRight ? length - near : near;
      const float left = 1000 * (length - place) / length;
      run_.curves[1].spans[0].shears = {
          {0, left, 0}, {place, left, 0}, {place, left - 1000, 0}, {length, left - 1000, 0}};
      results_ = {};
      Check();
      EXPECT_NEAR(results_.shear.force, 1000 * (length - near) / length, 0.5f) << length << atRight;
    }
}

// A wall of 4 in with 1000 lb counts like the point load above: half of it causes 450 lb. The uniform load of 10 lb/in
// doesn't count within 20 in from the supports, not even below the wall. The rest of it causes 300 lb.
TEST_F(TQRShear, OnlyTheLoadOfAWallCountsNearTheSupport) {
  const std::vector<WeightedPoint> shears = {{0, 1400, 0}, {8, 1320, 0}, {12, 280, 0}, {100, -600, 0}};
  const std::array walls = {CrossingWall{WMemberLoadType::Live, 8, 12, 1000}};
  const TQREndShears ends = TQRShearNearSupports(shears, 0, 20, 20, 0, 0, {0, 100}, {}, walls);
  EXPECT_NEAR(ends.left, 750, 0.1f);
  EXPECT_NEAR(ends.right, 350, 0.1f);
  EXPECT_TRUE(ends.leftReduced);
}

// An 8 x 12 on its side is 8 in deep. Its shear is checked 10 in from the middle of a bearing of 4 in.
TEST_F(TQRShear, PointLoadsNearTheSupportOfAMemberOnItsSide) {
  SetSection(8, 12);
  run_.member.service.orientationAngle = 90;
  for (DesignSupport& support : run_.member.supports) support.bearingLength = 4;
  run_.curves[1].spans[0].shears = {{0, 950, 0}, {6, 950, 0}, {6, -50, 0}, {192, -50, 0}};
  EXPECT_NEAR(TQRDesignShears({run_, candidate_, 1}, 0, results_).left, 950 - 1000 * 0.5f * (1 - 6 / 192.0f), 0.1f);
}

TEST_F(TQRShear, NotchFactors) {
  EXPECT_NEAR(TQRNotchFactor(10, 8, 4, true), 0.512f, 0.0001f);
  EXPECT_NEAR(TQRNotchFactor(10, 8, 4, false), 0.9f, 0.0001f);  // notch factor (10 - 2/8 x 4) / 10
  EXPECT_NEAR(TQRNotchFactor(10, 8, 9, false), 0.8f, 0.0001f);
  EXPECT_EQ(TQRNotchFactor(10, -1, 9, true), 0);
}

TEST_F(TQRShear, NotchAtTheBottomIsOnTheTensionFace) {
  Notch(NotchKind::Bottom, 2.25f, 4);
  Check();
  EXPECT_EQ(results_.shear.notchKind, NotchedFace::Tension);
  EXPECT_NEAR(results_.shear.ratio, 960 / (2025 * 0.512f), 0.002f);
  results_ = {};
  Notch(NotchKind::Top, 2.25f, 4);
  Check();
  EXPECT_EQ(results_.shear.notchKind, NotchedFace::Compression);
  EXPECT_NEAR(results_.shear.notchFactor, (11.25f - 2.25f / 9 * 4) / 11.25f, 0.001f);
}

TEST_F(TQRShear, RefusedNotchFails) {
  Notch(NotchKind::Bottom, 2.25f, 4);
  results_.notch.accepted = false;
  EXPECT_FALSE(Check());
  EXPECT_NEAR(results_.shear.ratio, 10.05f, 0.01f);
}

TEST_F(TQRShear, GlulamUnderImpact) {
  candidate_.material.materialType = MaterialType::Glulam;
  Check();
  const float ratio = results_.shear.ratio;
  results_ = {};
  analysis_.results[1].hasImpact = true;
  Check();
  EXPECT_NEAR(results_.shear.ratio, ratio / 0.72f, 0.001f);
}

// The notch at the left end leaves 0.977 of the resistance. With the factor 0.72 of notched glulam this end
// governs, although the right end has more shear.
TEST_F(TQRShear, TheNotchedEndOfGlulamGovernsDespiteLessShear) {
  candidate_.material.materialType = MaterialType::Glulam;
  Notch(NotchKind::Top, 1, 2.5f);
  run_.member.isLoadedAtSide = true;  // loads near the supports count, too
  for (auto& point : analysis_.results[1].spans[0].shear) point.value -= 60;
  Prepare();
  Check();
  EXPECT_EQ(results_.shear.notchKind, NotchedFace::Compression);
}

TEST_F(TQRShear, TurnedMemberAddsBothAxes) {
  run_.member.service.orientationAngle = 30;
  Check();
  EXPECT_NEAR(results_.shear.ratioWeak / results_.shear.ratio, 0.5774f, 0.001f);
  EXPECT_NEAR(results_.shear.ratioCombined, results_.shear.ratio + results_.shear.ratioWeak, 0.001f);
}

TEST_F(TQRShear, MissingStrengthNeverPasses) {
  candidate_.grade.Fv = 0;
  EXPECT_FALSE(Check());
  EXPECT_EQ(results_.shear.ratio, NoResistance);
}

TEST_F(TQRShear, LaminatedWoodOnItsSideFailsWithoutAStrengthForThis) {
  candidate_.material.materialType = MaterialType::SCL;
  run_.member.service.orientationAngle = 90;
  EXPECT_FALSE(Check());
  EXPECT_EQ(results_.shear.ratioWeak, NoResistance);
}

}  // namespace
