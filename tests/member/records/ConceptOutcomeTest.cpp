#include "member/records/ConceptOutcome.h"
#include "member/results/WDesign.h"
#include "tests/member/Country.h"

namespace {

class ConceptGroup : public testing::Test {
 protected:
  // Returns a checked member with this depth, and with these ratios for bending and for combined stress.
  WBeam Design(float depth, float bending, float combined = 0) {
    WBeam beam;
    beam.SetWidth(1.5f, SizeForm::Actual);
    beam.SetDepth(depth, SizeForm::Actual);
    beam.results.designMode = false;
    WDesign& design = beam.AddDesign(0);
    design.results.push_back({WDesignResults::Governing, {}});
    MemberDesignData& data = design.results.back().data;
    data.bending.sign[0].ratio = bending;
    data.combined.ratio = combined;
    return beam;
  }
  Country us_{REGION::USA};
};

TEST_F(ConceptGroup, ACheckThatIsNotListedMayGovern) {
  const WBeam beam = Design(9.25f, 0.4f, 0.9f);
  EXPECT_EQ(GetListedRatios(beam.data.product, 0), (std::vector<float>{0.4f, 0, 0, 0, 0, 0}));
  EXPECT_EQ(FindGoverningCheck(beam.data.product, 0).criterion, GoverningCriterion::Combined);
}

TEST_F(ConceptGroup, AWebHoleMayGovernAJoist) {
  WBeam joist = Design(9.25f, 0.4f);
  joist.GetCurrentDesign()->GetResults(WDesignResults::Governing)->webHoles.ratio = 0.95f;
  EXPECT_FLOAT_EQ(FindGoverningCheck(joist.data.product, 0).ratio, 0.95f);
}

}  // namespace
