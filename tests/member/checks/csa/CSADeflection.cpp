#include "member/checks/csa/Deflection.h"
#include "member/checks/csa/MaterialFactors.h"
#include "tests/member/design/CanadianDesign.h"

namespace {

class CSADeflection : public CanadianDesign {
 protected:
  // A 38 x 235 joist with EI 3.904e11 deflects by 5 x 0.8 x 4000^4 / (384 EI) = 6.83 mm under live load.
  CSADeflection() { Analyse({4000}, {Uniform(0.2f), Uniform(0.8f, LoadCode::Live)}); }
  bool Check() {
    candidate_.factors = ComputeCSAFactors(run_.member.service, candidate_);
    results_ = {};
    return CSACheckDeflection(run_, candidate_, WithLive, 0, results_);
  }
  float Ratio(DeflectionKind kind) const { return results_.deflection.worst[kind].ratio; }
};

TEST_F(CSADeflection, EachKindOfLoadHasItsLimit) {
  EXPECT_TRUE(Check());
  EXPECT_NEAR(Ratio(LiveDeflection), 6.830f * 360 / 4000, 0.001f);
  EXPECT_NEAR(Ratio(TotalDeflection), 8.538f * 240 / 4000, 0.001f);
  EXPECT_NEAR(Ratio(PermanentDeflection), 1.708f * 360 / 4000, 0.001f);
  candidate_.weight = 0.1f;  // the own weight is a permanent load
  Check();
  EXPECT_NEAR(Ratio(PermanentDeflection), 1.5f * 1.708f * 360 / 4000, 0.001f);
  run_.member.deflection.cambered = true;
  Check();
  EXPECT_EQ(Ratio(TotalDeflection), 0);
  EXPECT_EQ(Ratio(PermanentDeflection), 0);
  EXPECT_NEAR(results_.deflection.camber, 1.5f * 1.708f, 0.005f);
}

TEST_F(CSADeflection, StorageCountsAsLiveAndAsLongTermLoad) {
  Analyse({4000}, {Uniform(0.2f), Uniform(0.8f, LoadCode::RoofLiveOrStorage)});
  Check();
  EXPECT_NEAR(Ratio(LiveDeflection), 6.830f * 360 / 4000, 0.001f);
  EXPECT_NEAR(Ratio(PermanentDeflection), 8.538f * 360 / 4000, 0.001f);
}

TEST_F(CSADeflection, WetServiceReducesTheStiffness) {
  Check();
  const float dry = Ratio(LiveDeflection);
  run_.member.service.dryService = false;
  Check();
  EXPECT_NEAR(Ratio(LiveDeflection), dry / 0.94f, 0.001f);
}

// A quarter of the live load is sustained. The deflection from sustained live load and from dead load counts
// twice, because CLT creeps: O86-19 8.5.2.
TEST_F(CSADeflection, CreepOfPanelsAndOfColumnsMadeFromPanels) {
  candidate_.material.materialType = MaterialType::CLT;
  candidate_.section.EI = 3.904e11f;
  run_.member.deflection.creepShare = 25;
  run_.gravity.TotalDeflectionFactor = 2;
  for (const Usage usage : {Usage::FloorPanel, Usage::Column}) {
    run_.member.service.usage = usage;
    Check();
    EXPECT_NEAR(Ratio(TotalDeflection), (2 * 1.708f + 6.830f * 1.25f) * 240 / 4000, 0.002f);
    EXPECT_NEAR(Ratio(LiveDeflection), 6.830f * 360 / 4000, 0.001f);
  }
}

// The greater modulus of composite lumber has no part for shear deflection. It counts only if the settings add this
// deflection.
TEST_F(CSADeflection, ModulusOfCompositeLumber) {
  candidate_.grade.ETrue = 10000;
  for (const bool isComposite : {true, false})
    for (const bool addsShear : {true, false}) {
      candidate_.material.materialType = isComposite ? MaterialType::SCL : MaterialType::Sawn;
      run_.gravity.SclModulusTrueE = addsShear;
      EXPECT_FLOAT_EQ(CSACase(run_, candidate_, WithLive).DeflectionModulus(), isComposite && addsShear ? 10000 : 9500);
    }
}

TEST_F(CSADeflection, FailsWithoutStiffness) {
  candidate_.grade.E = 0;
  EXPECT_FALSE(Check());
}

}  // namespace
