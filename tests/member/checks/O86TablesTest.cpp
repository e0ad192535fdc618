// Tests the modification factors against a second copy of the tables of CSA O86.
#include <gtest/gtest.h>

#include <cmath>

#include "common/edition/EditionRules.h"
#include "common/materials/LumberSizeFactor.h"
#include "common/units/RegionScope.h"
#include "member/checks/csa/MaterialFactors.h"
#include "member/checks/csa/SizeFactors.h"
#include "member/checks/shared/Columns.h"

namespace {
using enum MaterialType;

// Service condition factor KS in wet service for bending, shear, compression along and across the grain,
// tension along and across the grain, and E.
constexpr struct {
  const char* clause;
  MaterialType material;
  float b, d;
  double factors[7];
} Wet[] = {{"table 6.4.2, up to 89 mm", Sawn, 89, 235, {0.84, 0.96, 0.69, 0.67, 0.84, 1, 0.94}},
           {"table 6.4.2, above 89 mm", Sawn, 140, 292, {1, 1, 0.91, 0.67, 1, 1, 1}},
           {"table 7.4.2", Glulam, 130, 304, {0.80, 0.87, 0.75, 0.67, 0.75, 0.85, 0.90}}};

// Treatment factor KT of pressure-treated wood, for strength and for E.
constexpr struct {
  const char* clause;
  MaterialType material;
  bool dry;
  double strength, modulus;
} Preservative[] = {{"table 6.4.3, dry", Sawn, true, 0.75, 0.90},
                    {"table 6.4.3, wet", Sawn, false, 0.85, 0.95},
                    {"8.3.3, panels", CLT, true, 0.75, 0.90}};

// System factor KH of joists for bending and shear, compression along the grain, and tension along the grain.
constexpr struct {
  const char* clause;
  MaterialType material;
  LoadSharing sharing;
  double factors[3];
} Systems[] = {{"table 6.4.4, case 1", Sawn, LoadSharing::Case1, {1.1, 1.1, 1.1}},
               {"table 6.4.4, case 1, MSR", MSR, LoadSharing::Case1, {1.1, 1.1, 1.1}},
               {"table 6.4.4, case 2", Sawn, LoadSharing::Case2, {1.4, 1.1, 1.1}},
               {"table 6.4.4, case 2, MSR", MSR, LoadSharing::Case2, {1.2, 1.1, 1.1}},
               {"7.4.3", Glulam, LoadSharing::Case1, {1.1, 1.1, 1}},
               {"15.3", SCL, LoadSharing::Case1, {1.04, 1, 1}}};

// Size factors of table 6.4.5 by the larger dimension of the section, `large`, in mm. KZb and KZv
// also depend on the smaller dimension: `thin` is for 38 to 64 mm, `middle` for 89 to 102 mm,
// `thick` for 114 mm or more. `tension` is KZt.
constexpr struct {
  float large;
  double thin, middle, thick, tension;
} Sizes[] = {{38, 1.7, 0, 0, 1.5},      {64, 1.7, 0, 0, 1.5},      {89, 1.7, 1.7, 0, 1.5},    {114, 1.5, 1.6, 1.3, 1.4},
             {140, 1.4, 1.5, 1.3, 1.3}, {184, 1.2, 1.3, 1.3, 1.2}, {191, 1.2, 1.3, 1.3, 1.2}, {235, 1.1, 1.2, 1.2, 1.1},
             {241, 1.1, 1.2, 1.2, 1.1}, {286, 1.0, 1.1, 1.1, 1.0}, {292, 1.0, 1.1, 1.1, 1.0}, {337, 0.9, 1.0, 1.0, 0.9},
             {343, 0.9, 1.0, 1.0, 0.9}, {387, 0.8, 0.9, 0.9, 0.8}};

class O86 : public testing::Test {
 protected:
  static Candidate MakeWood(MaterialType material, float b = 38, float d = 235) {
    Candidate wood;
    wood.material.materialType = material;
    wood.section.b = b;
    wood.section.d = d;
    return wood;
  }
  RegionScope canada_{REGION::Canada};
  ServiceConditions service_;
};

TEST_F(O86, ServiceAndTreatment) {
  service_.dryService = false;
  for (const auto& [clause, material, b, d, factors] : Wet) {
    const Candidate wood = MakeWood(material, b, d);
    const auto column = static_cast<size_t>(CSASizeColumn(service_, wood));
    const ModificationFactors found = ComputeCSAFactors(service_, wood);
    for (size_t i = 0; i < 7; ++i) EXPECT_NEAR(found.KS[i][column], factors[i], 1e-5) << clause << ", KS " << i;
  }
  service_.treatment = Treatment::Preservative;
  for (const auto& [clause, material, dry, strength, modulus] : Preservative) {
    service_.dryService = dry;
    const ModificationFactors found = ComputeCSAFactors(service_, MakeWood(material));
    EXPECT_NEAR(found.KTStrength[0], strength, 1e-5) << clause;
    EXPECT_NEAR(found.KTModulus[0], modulus, 1e-5) << clause;
  }
}

TEST_F(O86, SystemFactors) {
  service_.usage = Usage::FloorJoist;
  for (const auto& [clause, material, sharing, factors] : Systems) {
    service_.loadSharing = sharing;
    for (const float spacing : {610.0f, 612.0f}) {
      service_.spacing = spacing;
      const ModificationFactors found = ComputeCSAFactors(service_, MakeWood(material));
      for (size_t i = 0; i < 3; ++i)
        EXPECT_NEAR(found.KH[i], spacing < 611 ? factors[i] : 1, 1e-5) << clause << ", KH " << i << " at " << spacing;
    }
  }
}

TEST_F(O86, SizeFactors) {
  for (const auto& [large, thin, middle, thick, tension] : Sizes) {
    for (const auto& [small, factor] :
         {std::pair{38.0f, thin}, {64.0f, thin}, {89.0f, middle}, {102.0f, middle}, {114.0f, thick}, {140.0f, thick}})
      if (small <= large && factor > 0)
        EXPECT_NEAR(CSALumberSizeFactor(small, large), factor, 1e-5)
            << "table 6.4.5, KZb of " << small << " x " << large;
    EXPECT_NEAR(CSALumberTensionFactor(large), tension, 1e-5) << "table 6.4.5, KZt of " << large;
    EXPECT_NEAR(CSALaminationSizeFactor(large), thin, 1e-5) << "table 6.4.5, KZb of laminations of " << large;
  }
  for (const auto& [ratio, factor] : {std::pair{0.5f, 1.0}, {1.0f, 1.0}, {1.5f, 1.075}, {2.0f, 1.15}, {3.0f, 1.15}})
    EXPECT_NEAR(CSABearingSizeFactor(38 * ratio, 38), factor, 1e-5) << "table 6.5.6.4, KZcp of b/d " << ratio;
  for (const auto& [grade, factor] : {std::pair{"SS", 0.88}, {"No.1", 0.77}, {"No.2", 0.77}})
    EXPECT_NEAR(GetGradeNameFactor(grade, false), factor, 1e-5) << "table 6.3.1C, wide face, " << grade;
}

// Each product has its own size factor. The listed reference depth of 457 mm and
// exponent of 0.111 count only for some products.
TEST_F(O86, CompositeLumber) {
  using enum ProductCode;
  for (const auto& [product, depth, reference, power] : {std::tuple{LVL14, 241.3, 304.8, 0.2},
                                                         {SCL15, 241.3, 304.8, 0.18},
                                                         {SCL18, 609.6, 457.0, 0.25},
                                                         {PernholmSCL, 50.8, 304.8 * 2 / 3.5, 0.111},
                                                         {SCL24, 241.3, 304.8, 0.111},
                                                         {ProductCode::None, 241.3, 305.0, 1 / 9.}})
    EXPECT_NEAR(CSACompositeLumberSizeFactor(product, static_cast<float>(depth), 457, 0.111f),
                std::pow(reference / depth, power), 1e-4)
        << "15.3, KZb of product " << static_cast<int>(product) << ", " << depth;
  EXPECT_FLOAT_EQ(CSACompositeLumberSizeFactor(LVL14, 38, 0, 0), 1.47f) << "15.3, thin LVL";
  DBGrade grade;
  grade.referenceLength = 914.4f;
  grade.lengthExponent = 9;
  for (const auto& [product, length, factor] : {std::tuple{SCL15, 1000.0, 1.17},
                                                {SCL15, 9144.0, std::pow(20 / 30., 0.1)},
                                                {PernholmSCL, 5800.0, 1.0},
                                                {PernholmSCL, 9144.0, std::pow(20 / 30., 0.075)},
                                                {SCL18, 9144.0, std::pow(3 / 30., 1 / 9.)}})
    EXPECT_NEAR(CSACompositeLumberTensionFactor(product, static_cast<float>(length), grade), factor, 1e-4)
        << "15.3, KZt of product " << static_cast<int>(product) << ", " << length;
  grade.lengthExponent = 0;
  EXPECT_EQ(CSACompositeLumberTensionFactor(SCL18, 9144, grade), 1) << "no exponent is listed";
}

TEST_F(O86, FireAndBuiltUpColumnFactors) {
  for (const auto& [material, factor] : {std::pair{Sawn, 1.5}, {MSR, 1.5}, {Glulam, 1.35}, {SCL, 1.25}, {CLT, 1.25}})
    EXPECT_NEAR(CSAFireStrengthFactor(MakeWood(material), {}), factor, 1e-5)
        << "annex B, Kfi of material " << static_cast<int>(material);
  for (const auto& [fastener, factor] :
       {std::pair{BuiltUpFastener::Nailed, 0.6}, {BuiltUpFastener::Bolted, 0.75}, {BuiltUpFastener::SplitRing, 0.8}})
    EXPECT_NEAR(GetBuiltUpColumnFactor(fastener), factor, 1e-5) << "6.5.5.4, fastening " << static_cast<int>(fastener);
}
}  // namespace
