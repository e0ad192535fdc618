#include <gtest/gtest.h>

#include "common/edition/EditionRules.h"
#include "common/materials/LumberSizeFactor.h"
#include "common/units/RegionScope.h"
#include "member/checks/csa/LoadDuration.h"
#include "member/checks/csa/MaterialFactors.h"
#include "member/checks/csa/SizeFactors.h"
#include "member/checks/csa/Stability.h"

namespace {

using Factors = ModificationFactors;

Candidate Wood(MaterialType type, float b, float d, int plies = 1) {
  Candidate candidate;
  candidate.plies = plies;
  candidate.material.materialType = type;
  candidate.section.b = b * static_cast<float>(plies);
  candidate.section.d = d;
  return candidate;
}

// The expected values are calculated by hand from the formulas and tables of O86, in mm and MPa.

TEST(CSAFormulas, AgreeWithHandCalculations) {
  struct Case {
    const char* what;
    float value, byHand;
  };
  const float CB = CSABendingSlenderness(CSAEffectiveBendingLength(2400), 235, 38);
  for (const Case& c : {
           Case{"KD, PL/PS = 1", CSALongTermDurationFactor(1), 1},
           Case{"KD, PL/PS = 3", CSALongTermDurationFactor(3), 0.761f},
           Case{"KD, PL/PS = 10", CSALongTermDurationFactor(10), 0.65f},
           Case{"CB = sqrt(4608 x 235) / 38", CB, 27.3846f},
           Case{"KL, CK = sqrt(0.97 x 9500 / 11.8) = 27.95", CSALateralStability(CB, 9500, 11.8f), 0.693f},
           Case{"KL = 0.65 x 9500 / (40^2 x 11.8)", CSALateralStability(40, 9500, 11.8f), 0.3271f},
           Case{"KL, CB = 10", CSALateralStability(10, 9500, 11.8f), 1},
           Case{"KL = 1 - (10.5 / 27.95)^4 / 3", CSALateralStability(10.5f, 9500, 11.8f), 0.9934f},
           Case{"KZc = 6.3 (89 x 3000)^-0.13", CSALumberCompressionFactor(89, 3000), 1.241f},
           Case{"KZc at most", CSALumberCompressionFactor(38, 1000), 1.3f},
           Case{"KC, Cc = 33.71", CSAColumnStability(3000 / 89.0f, 11.5f, 1.241f, 6500), 0.2939f},
           Case{"KC of a braced column", CSAColumnStability(0, 11.5f, 1.3f, 6500), 1},
           Case{"KZcg = 0.68 (0.13 x 0.152 x 3)^-0.13", CSAGlulamCompressionFactor(0.05928f), 0.9819f},
           Case{"KZbg, reference beam", CSAGlulamBendingFactor(130, 610, 9100, 2019), 1},
           Case{"KZbg = (130/175 x 610/760 x 9100/12000)^0.1", CSAGlulamBendingFactor(175, 760, 12000, 2019), 0.9237f},
           Case{"KZbg at most", CSAGlulamBendingFactor(80, 114, 1000, 2019), 1.3f},
           Case{"KZbg of 2009 = 1.03 (0.13 x 9.1)^-0.18", CSAGlulamBendingFactor(130, 610, 9100, 2009), 0.9993f},
           Case{"KZb 38 x 235", CSALumberSizeFactor(38, 235), 1.1f},
           Case{"KZb 89 x 89", CSALumberSizeFactor(89, 89), 1.7f},
           Case{"KZb 140 x 343", CSALumberSizeFactor(140, 343), 1},
           Case{"KZb 38 x 38", CSALumberSizeFactor(38, 38), 1.7f},
           Case{"KZb 64 x 387", CSALumberSizeFactor(64, 387), 0.8f},
           Case{"KZb of 130 mm laminations on edge", CSALaminationSizeFactor(130), 1.4385f},
           Case{"beams on their flat, a grade of one's own", GetGradeNameFactor("Mill 1", false), 0.77f},
           Case{"KZt 38 x 89", CSALumberTensionFactor(89), 1.5f},
           Case{"KZt 38 x 235", CSALumberTensionFactor(235), 1.1f},
           Case{"KZcp, b/d = 1.5", CSABearingSizeFactor(57, 38), 1.075f},
           Case{"KZcp at most", CSABearingSizeFactor(184, 38), 1.15f},
           Case{"KZcp of a joist on edge", CSABearingSizeFactor(38, 235), 1},
           Case{"KN, 38 x 235, 40 deep, 60 long", CSANotchFactor(235, 40, 60), 1.3714f},
       })
    EXPECT_NEAR(c.value, c.byHand, 0.0005f) << c.what;
}

class CSAFactors : public testing::Test {
 protected:
  RegionScope canada_{REGION::Canada};
  ServiceConditions service_;
};

TEST_F(CSAFactors, SystemFactors) {
  struct Case {
    const char* what;
    MaterialType type;
    int plies;
    Usage usage;
    BuiltUpFastener fastener;
    LoadSharing sharing;
    float spacing, bending, compression, tension;
  };
  constexpr BuiltUpFastener OnePiece = BuiltUpFastener::NoPlies, Nails = BuiltUpFastener::Nailed,
                            Loose = BuiltUpFastener::NotConnected;
  using enum MaterialType;
  for (const Case& c : {
           Case{"alone", Sawn, 1, Usage::FloorJoist, OnePiece, LoadSharing::None, 400, 1, 1, 1},
           Case{"case 1", Sawn, 1, Usage::FloorJoist, OnePiece, LoadSharing::Case1, 400, 1.1f, 1.1f, 1.1f},
           Case{"case 2", Sawn, 1, Usage::FloorJoist, OnePiece, LoadSharing::Case2, 400, 1.4f, 1.1f, 1.1f},
           Case{"case 2, machine graded", MSR, 1, Usage::WallStud, OnePiece, LoadSharing::Case2, 610, 1.2f, 1.1f, 1.1f},
           Case{"too far apart", Sawn, 1, Usage::FloorJoist, OnePiece, LoadSharing::Case2, 800, 1, 1, 1},
           Case{"built-up beam", Sawn, 3, Usage::Beam, Nails, LoadSharing::Case1, 0, 1.1f, 1, 1},
           Case{"nailed column", Sawn, 3, Usage::Column, Nails, LoadSharing::Case1, 0, 1.1f, 1, 1},
           Case{"column of loose plies", Sawn, 3, Usage::Column, Loose, LoadSharing::Case1, 0, 1, 1, 1},
           Case{"one ply of a built-up material", Sawn, 1, Usage::Beam, Nails, LoadSharing::Case1, 0, 1, 1, 1},
           Case{"one of several beams", Sawn, 1, Usage::Beam, OnePiece, LoadSharing::Case1, 0, 1.1f, 1.1f, 1.1f},
           Case{"one of several girders", Glulam, 1, Usage::Beam, OnePiece, LoadSharing::Case1, 0, 1.1f, 1.1f, 1},
           Case{"single LVL beam", SCL, 1, Usage::Beam, OnePiece, LoadSharing::None, 0, 1, 1, 1},
           Case{"one of several LVL beams", SCL, 1, Usage::Beam, OnePiece, LoadSharing::Case1, 0, 1.04f, 1, 1},
           Case{"glulam joists", Glulam, 1, Usage::RoofJoist, OnePiece, LoadSharing::Case1, 600, 1.1f, 1.1f, 1},
           Case{"LVL joists", SCL, 1, Usage::FloorJoist, OnePiece, LoadSharing::Case1, 400, 1.04f, 1, 1},
           Case{"LVL beam of 2 plies", SCL, 2, Usage::Beam, Nails, LoadSharing::Case1, 0, 1, 1, 1},
           Case{"LVL beam of 3 plies", SCL, 3, Usage::Beam, Nails, LoadSharing::Case1, 0, 1.04f, 1, 1},
           Case{"nailed LVL column", SCL, 3, Usage::Column, Nails, LoadSharing::Case1, 0, 1.04f, 1, 1},
           Case{"LVL column of loose plies", SCL, 3, Usage::Column, Loose, LoadSharing::Case1, 0, 1, 1, 1},
       }) {
    service_.usage = c.usage;
    service_.fastener = c.fastener;
    service_.loadSharing = c.sharing;
    service_.spacing = c.spacing;
    const Factors factors = ComputeCSAFactors(service_, Wood(c.type, 38, 235, c.plies));
    EXPECT_EQ(factors.KH, (std::array{c.bending, c.compression, c.tension})) << c.what;
  }
}

TEST_F(CSAFactors, WetServiceAndTreatmentByThickness) {
  struct Case {
    const char* what;
    Candidate candidate;
    bool dry;
    float KSb, KSc, KT, KTE;
  };
  service_.treatment = Treatment::Preservative;
  for (const Case& c : {
           Case{"thin and dry", Wood(MaterialType::Sawn, 38, 235), true, 1, 1, 0.75f, 0.90f},
           Case{"thin and wet", Wood(MaterialType::Sawn, 89, 235), false, 0.84f, 0.69f, 0.85f, 0.95f},
           Case{"thick and wet", Wood(MaterialType::Sawn, 140, 292), false, 1, 0.91f, 1, 1},
           Case{"thin plies stay thin", Wood(MaterialType::Sawn, 38, 235, 3), false, 0.84f, 0.69f, 0.85f, 0.95f},
           Case{"glulam", Wood(MaterialType::Glulam, 80, 304), false, 0.80f, 0.75f, 1, 1},
       }) {
    service_.dryService = c.dry;
    const Factors factors = ComputeCSAFactors(service_, c.candidate);
    const int column = CSASizeColumn(service_, c.candidate);
    EXPECT_EQ(factors.KS[Factors::Bending][column], c.KSb) << c.what;
    EXPECT_EQ(factors.KS[Factors::CompressionParallel][column], c.KSc) << c.what;
    EXPECT_EQ(factors.KTStrength[column], c.KT) << c.what;
    EXPECT_EQ(factors.KTModulus[column], c.KTE) << c.what;
  }
}

}  // namespace
