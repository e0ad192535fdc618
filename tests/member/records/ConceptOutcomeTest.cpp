#include "member/records/ConceptOutcome.h"
#include "tests/member/Country.h"

namespace {

class ConceptGroup : public testing::Test {
 protected:
  // A checked member of that size with these ratios.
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
  DesignGroupRecord group_;
};

TEST_F(ConceptGroup, TakesTheSectionThatNeedsMost) {
  EXPECT_TRUE(UpdateDesignGroup(group_, Design(9.25f, 0.5f)));
  EXPECT_FLOAT_EQ(group_.depth, 9.25f);
  EXPECT_FALSE(UpdateDesignGroup(group_, Design(9.25f, 0.4f)));
  EXPECT_TRUE(UpdateDesignGroup(group_, Design(9.25f, 0.4f, 0.9f)));
  EXPECT_EQ(group_.governingCriterion, GoverningCriterion::Combined);
  EXPECT_TRUE(UpdateDesignGroup(group_, Design(11.25f, 0.1f))) << "a larger one, whatever its ratio";
  EXPECT_FLOAT_EQ(group_.governingRatio, 0.1f);
}

TEST_F(ConceptGroup, ListingHasFixedColumns) {
  const WBeam beam = Design(9.25f, 0.5f);
  const std::string line =
      MakeListingLine({"b17 with a long name", "Floor beams", "", false, false}, beam.data.product, 0);
  EXPECT_EQ(line.size(), 80u);
  EXPECT_EQ(line.substr(0, 42), "b17 with a longFloor beams     0.50    -  ");
  EXPECT_EQ(line.substr(66), "Bending       ");
}

}  // namespace
