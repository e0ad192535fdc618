#include <gtest/gtest.h>

#include "common/materials/WLMaterialData.h"
#include "common/units/RegionScope.h"
#include "member/checks/tqr/AdjustmentFactors.h"

namespace {

Candidate Lumber(float nominalB, float nominalD, int plies = 1) {
  Candidate candidate;
  candidate.plies = plies;
  candidate.material.materialType = MaterialType::Sawn;
  candidate.species.name = "Douglas Fir-Larch";
  candidate.grade.name = "No.2";
  candidate.grade.Fb = 900;
  candidate.grade.Fc = 1350;
  candidate.section.nominalB = nominalB;
  candidate.section.nominalD = nominalD;
  return candidate;
}

class TQRAdjustmentFactors : public testing::Test {
 protected:
  RegionScope usa_{REGION::USA};
  DesignRun run_;
  ServiceConditions service_;
};

TEST_F(TQRAdjustmentFactors, CustomJoistInWetService) {
  service_.usage = Usage::FloorJoist;
  service_.dryService = false;
  service_.temperature = ServiceTemperature::UpTo150F;
  Candidate joist = Lumber(2, 10);
  joist.section.custom = true;
  const ModificationFactors factors = ComputeTQRAdjustmentFactors(service_, joist, run_);
  EXPECT_EQ(factors.SizeFactorFb, 1.1f);
  EXPECT_EQ(factors.WetServiceFb, 1);  // wet service doesn't reduce Fb if Fb x CF, here 990 psi, is at most 1150 psi
  EXPECT_EQ(factors.WetServiceFc, 0.8f);
  EXPECT_EQ(factors.TemperatureFactor, 0.5f);
  EXPECT_EQ(factors.TemperatureFactorE, 0.9f);
}

// Table 4A gives 0.9 as the size factor of Fb, Ft and Fc. A user's list of joists has only the factor
// of Fb, and this may have been left at 1.
TEST_F(TQRAdjustmentFactors, DeepLumberOfAUserGetsThePublishedSizeFactor) {
  Candidate joist = Lumber(2, 14);
  for (const float listed : {0.9f, 1.0f})
    for (const bool own : {false, true}) {
      joist.section.CFb = listed;
      joist.material.custom = own;
      const ModificationFactors factors = ComputeTQRAdjustmentFactors(service_, joist, run_);
      EXPECT_EQ(factors.SizeFactorFb, own ? 0.9f : listed);
      EXPECT_EQ(factors.SizeFactorFt, own ? 0.9f : 1);
      EXPECT_EQ(factors.SizeFactorFc, own ? 0.9f : 1);
    }
  joist.section.CFt = 0.8f;  // the list has a factor of its own for tension
  EXPECT_EQ(ComputeTQRAdjustmentFactors(service_, joist, run_).SizeFactorFt, 0.8f);
}

TEST_F(TQRAdjustmentFactors, RepetitiveMembers) {
  struct Case {
    Usage usage;
    int plies;
    BuiltUpFastener fastener;
    float spacing, factor;
  };
  service_.loadSharing = LoadSharing::Case2;
  for (const Case& c : {
           Case{Usage::FloorJoist, 1, BuiltUpFastener::NoPlies, 24.05f, 1.15f},
           Case{Usage::FloorJoist, 1, BuiltUpFastener::NoPlies, 24.06f, 1},
           Case{Usage::Beam, 2, BuiltUpFastener::Nailed, 0, 1},
           Case{Usage::Beam, 3, BuiltUpFastener::Nailed, 0, 1.15f},
       }) {
    service_.usage = c.usage;
    service_.fastener = c.fastener;
    service_.spacing = c.spacing;
    EXPECT_EQ(ComputeTQRAdjustmentFactors(service_, Lumber(2, 10, c.plies), run_).RepetitiveMemberFactor, c.factor)
        << c.plies << " plies at " << c.spacing;
  }
  // By 4.3.9, only dimension lumber has the factor. It is 2 to 4 in thick.
  service_.usage = Usage::FloorJoist;
  service_.spacing = 24;
  for (const float thickness : {4.0f, 5.0f, 6.0f})
    EXPECT_EQ(ComputeTQRAdjustmentFactors(service_, Lumber(thickness, 8), run_).RepetitiveMemberFactor,
              thickness > 4 ? 1 : 1.15f)
        << thickness;
}

// Tests the repetitive member factor of composite lumber, TQR 8.3.7.
TEST_F(TQRAdjustmentFactors, RepetitiveCompositeLumber) {
  service_.loadSharing = LoadSharing::Case2;
  service_.usage = Usage::FloorJoist;
  Candidate joist = Lumber(2, 10);
  joist.material.materialType = MaterialType::SCL;
  const auto getFactor = [&] { return ComputeTQRAdjustmentFactors(service_, joist, run_).RepetitiveMemberFactor; };
  service_.spacing = 24;
  EXPECT_EQ(getFactor(), 1.04f);
  service_.spacing = 32;
  EXPECT_EQ(getFactor(), 1);
  service_.spacing = 16;
  run_.gravity.CaliforniaDsaCheck = true;
  EXPECT_EQ(getFactor(), 1);
}

TEST_F(TQRAdjustmentFactors, SheathedWallStud) {
  service_.usage = Usage::WallStud;
  service_.loadSharing = LoadSharing::Case2;
  service_.sheathedBothSides = true;
  service_.spacing = 16;
  const ModificationFactors factors = ComputeTQRAdjustmentFactors(service_, Lumber(2, 6), run_);
  EXPECT_TRUE(factors.UsesStudRepetitiveFactor);
  EXPECT_EQ(factors.StudRepetitiveFactor, 1.35f);
  EXPECT_EQ(factors.RepetitiveMemberFactor, 1.15f);
  run_.gravity.CaliforniaDsaCheck = true;
  EXPECT_EQ(ComputeTQRAdjustmentFactors(service_, Lumber(2, 6), run_).StudRepetitiveFactor, 1);
}

TEST_F(TQRAdjustmentFactors, TimberLoadedOnItsWideFace) {
  service_.orientationAngle = 90;
  Candidate timber = Lumber(6, 14);
  timber.section = SectionEntry::Custom(5.5f, 13.5f, false);
  timber.grade.name = "No.1";
  const ModificationFactors factors = ComputeTQRAdjustmentFactors(service_, timber, run_);
  EXPECT_EQ(factors.FlatUseFactor, 0.74f);
  EXPECT_EQ(factors.WideFaceFactorE, 0.9f);
  EXPECT_NEAR(factors.SizeFactorFb, 0.9830f, 0.0001f);
  EXPECT_EQ(factors.SizeFactorFbWeak, 1);
  // This size is no beam or stringer: it is less than 2 in deeper than wide.
  timber.section = SectionEntry::Custom(5.6f, 7.5f, false);
  EXPECT_EQ(ComputeTQRAdjustmentFactors(service_, timber, run_).FlatUseFactor, 1);
  timber.section = SectionEntry::Custom(5.6f, 13.5f, false);
  timber.species.name = "Redwood (o.g.)";
  EXPECT_EQ(ComputeTQRAdjustmentFactors(service_, timber, run_).FlatUseFactor, 1);
}

// TQR 4.3.7: a 2x12 on its flat is 1.2 times as strong, whether it was turned or entered as 12 in wide.
TEST_F(TQRAdjustmentFactors, PlankLaidFlat) {
  EXPECT_EQ(ComputeTQRAdjustmentFactors(service_, Lumber(12, 2), run_).FlatUseFactor, 1.2f);
  EXPECT_EQ(ComputeTQRAdjustmentFactors(service_, Lumber(2, 12), run_).FlatUseFactor, 1);
  service_.orientationAngle = 90;
  EXPECT_EQ(ComputeTQRAdjustmentFactors(service_, Lumber(2, 12), run_).FlatUseFactor, 1.2f);
}

TEST_F(TQRAdjustmentFactors, GlulamCombinations) {
  Candidate glulam;
  glulam.material.materialType = MaterialType::Glulam;
  glulam.material.glulamTable = GlulamTable::TableBOrD;
  glulam.section.b = 5.125f;
  glulam.section.laminationThickness = 1.5f;
  struct Case {
    float depth, nonEdgeBonded, deep;
  };
  for (const Case& c : {Case{4.5f, 0.33f, 1}, Case{4.4f, 0.33f, 1}, Case{7.5f, 0.4f, 1}, Case{7.4f, 0.4f, 1},
                        Case{9, 0.5f, 1}, Case{18, 0.5f, 0.88f}}) {
    glulam.section.d = c.depth;
    const ModificationFactors factors = ComputeTQRAdjustmentFactors(service_, glulam, run_);
    EXPECT_EQ(factors.GlulamFactors[ModificationFactors::NonEdgeBondedFactor], c.nonEdgeBonded) << c.depth;
    EXPECT_EQ(factors.GlulamFactors[ModificationFactors::DeepBendingFactor], c.deep) << c.depth;
  }
  // A user's database may not say which glulam table its values are from.
  glulam.material.glulamTable = GlulamTable::None;
  EXPECT_EQ(ComputeTQRAdjustmentFactors(service_, glulam, run_).GlulamFactors[ModificationFactors::NonEdgeBondedFactor],
            0.5f);
  // Only glulam wider than this has two boards side by side in a lamination.
  service_.bondedWidth = 10.75f;
  for (const auto& [width, factor] : {std::pair{10.75f, 1.0f}, {12.25f, 0.5f}}) {
    glulam.section.b = width;
    EXPECT_EQ(
        ComputeTQRAdjustmentFactors(service_, glulam, run_).GlulamFactors[ModificationFactors::NonEdgeBondedFactor],
        factor)
        << width;
  }
  service_.wane = Wane::BothSides;
  for (const auto& [kind, factor] : {std::pair{1, 1.0f}, {3, 0.67f}}) {
    glulam.grade.gradeKind = kind;
    EXPECT_EQ(ComputeTQRAdjustmentFactors(service_, glulam, run_).GlulamFactors[ModificationFactors::WaneFactor],
              factor);
  }
}

TEST_F(TQRAdjustmentFactors, CompositeLumberByLength) {
  Candidate lvl;
  lvl.material.materialType = MaterialType::SCL;
  lvl.material.productCode = ProductCode::SCL15;
  service_.length = 360;
  EXPECT_NEAR(ComputeTQRAdjustmentFactors(service_, lvl, run_).SizeFactorFt, 0.9603f, 0.0001f);
}

}  // namespace
