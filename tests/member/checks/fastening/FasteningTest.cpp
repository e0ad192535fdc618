// Built-up members with loads on one face.
#include "common/errors/MError.h"
#include "member/checks/fastening/Fastening.h"
#include "member/checks/fastening/PlyConnectors.h"
#include "member/checks/fastening/SideLoads.h"
#include "member/design/MemberDesign.h"
#include "member/design/input/MemberAnalysis.h"
#include "member/design/input/MemberGeometry.h"
#include "tests/member/Country.h"

namespace {

class Fastening : public testing::Test {
 protected:
  Fastening() {
    beam.SetMaterial("Built-up");
    beam.SetSpecies("D.Fir-L");
    beam.SetGrade("No.2");
    beam.SetWidth(1.5f, SizeForm::Actual);
    beam.SetDepth(11.25f, SizeForm::Actual);
    beam.BuildSupportList({0, 144}, 1, Cantilevers::None);
    beam.CreateSupportingMembers();
    beam.data.connector = PlyConnector::CommonNails;
  }

  WLoad* AddLoad(WLoadOrientation face, WDistribution distribution, float magnitude, float place = 0) {
    WLoad* load = beam.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load->SetMemberLoadType(WMemberLoadType::Live);
    load->SetDistribution(distribution);
    load->SetOrientation(face);
    load->SetMagnitudes(magnitude);
    load->SetFullLength(distribution == WDistribution::Line);
    load->SetStart(place);
    return load;
  }

  FasteningResults Design(int plies) {
    beam.PlaceLoadsForAnalysis();
    const DesignSettings settings;
    const WAnalysis analysis = AnalyzeMember(beam, settings);
    DesignRun run;
    run.member = DescribeMember(beam, settings);
    run.analysis = &analysis;
    Candidate candidate;
    candidate.plies = plies;
    candidate.species = *beam.GetSpecies();
    candidate.section = beam.GetSection()->ForPlies(plies);
    return DesignBuiltUpFastening(beam, run, candidate);
  }

  const Country us_{REGION::USA};
  WBeam beam;
};

// 300 lb/ft on one face: each of two plies takes half, 150 lb/ft or 12.5 lb/in.
TEST_F(Fastening, PassesHalfTheLoadToTheOtherPly) {
  AddLoad(WLoadOrientation::Front, WDistribution::Line, 25);
  const FasteningResults found = Design(2);
  EXPECT_EQ(found.status, FasteningStatus::Good);
  EXPECT_FLOAT_EQ(found.base.transfer, 12.5f);
  EXPECT_EQ(found.base.side, MemberFace::Front);
  EXPECT_GE(found.base.resistance, found.base.transfer);
  EXPECT_FLOAT_EQ(found.length, 2.5f);
  EXPECT_TRUE(found.regions.empty());
}

TEST_F(Fastening, LoadsOnBothFacesBalance) {
  AddLoad(WLoadOrientation::Front, WDistribution::Line, 25);
  AddLoad(WLoadOrientation::Back, WDistribution::Line, 25);
  EXPECT_FLOAT_EQ(Design(2).base.transfer, 0);
  EXPECT_NEAR(Design(3).base.transfer, 25 / 3.0f, 0.01f);
}

// 4000 lb spread over a depth on either side: 2000 / 22.5 in pass between two plies.
TEST_F(Fastening, IsCloserAtAPointLoad) {
  AddLoad(WLoadOrientation::Front, WDistribution::Point, 4000, 72);
  const FasteningResults found = Design(2);
  ASSERT_EQ(found.regions.size(), 1u);
  EXPECT_NEAR(found.regions[0].transfer, 2000 / 22.5f, 0.1f);
  EXPECT_LT(found.regions[0].spacing, found.base.spacing);
  EXPECT_GE(found.regions[0].resistance, found.regions[0].transfer);
}

// 120 in of plan lie 138.6 in up the slope.
TEST_F(Fastening, FindsAPointLoadOnASlope) {
  beam.data.slopeAngle = 30;
  beam.BuildSupportList({0, 144}, 1, Cantilevers::None);
  AddLoad(WLoadOrientation::Front, WDistribution::Point, 4000, 120);
  const FasteningResults found = Design(2);
  ASSERT_EQ(found.regions.size(), 1u);
  EXPECT_NEAR(found.regions[0].transfer, 2000 / 22.5f, 0.1f);
}

TEST_F(Fastening, ALoadCountsOnceOverAnInteriorSupport) {
  beam.BuildSupportList({0, 144, 288}, 2, Cantilevers::None);
  beam.CreateSupportingMembers();
  AddLoad(WLoadOrientation::Front, WDistribution::Line, 25);
  EXPECT_FLOAT_EQ(Design(2).base.transfer, 12.5f);
}

// Between 48 and 96 in nothing balances the load on the front.
TEST_F(Fastening, AGapInTheLoadsOfOneFaceGoverns) {
  AddLoad(WLoadOrientation::Front, WDistribution::Line, 25);
  for (const auto& [start, end] : {std::pair{0.0f, 48.0f}, {96.0f, 200.0f}}) {
    WLoad* load = AddLoad(WLoadOrientation::Back, WDistribution::Line, 25, start);
    load->SetFullLength(false);
    load->SetStart(start);
    load->SetEnd(end);
  }
  EXPECT_FLOAT_EQ(Design(2).base.transfer, 12.5f);
}

TEST_F(Fastening, SaysWhatDoesNotWork) {
  AddLoad(WLoadOrientation::Front, WDistribution::Line, 25);
  EXPECT_EQ(Design(4).status, FasteningStatus::FourPlies);
  beam.data.connector = PlyConnector::ScrewB;
  EXPECT_EQ(Design(4).status, FasteningStatus::Good);
  beam.data.connectorSize = 1;
  EXPECT_EQ(Design(4).status, FasteningStatus::ScrewTooShort);
  beam.data.connector = PlyConnector::CommonNails;
  beam.data.connectorSize = 0;
  beam.data.loads.RemoveAll();
  AddLoad(WLoadOrientation::Front, WDistribution::Line, 20000);
  EXPECT_EQ(Design(2).status, FasteningStatus::TooWeak);
  EXPECT_EQ(Design(1).kind, PlyConnector::None);
}

TEST_F(Fastening, NailsAreListedByPennyweight) {
  const ChoiceList sizes = ConnectorSizeChoices(PlyConnector::CommonNails, 4);
  EXPECT_EQ(sizes.texts.front(), "(unknown)");
  EXPECT_EQ(sizes.texts.at(sizes.selected), "16d (3.5\") x 0.162\"");
  EXPECT_EQ(GetConnectorTypeName(PlyConnector::SpiralNails), "Box nails");
  EXPECT_EQ(ConnectorSizeChoices(PlyConnector::Bolts, 1).texts.size(), GetConnectorSizes(PlyConnector::Bolts).size());
}

// The design of the member says it with its other results.
TEST_F(Fastening, IsPartOfTheDesign) {
  beam.data.builtUpFastener = BuiltUpFastener::Nailed;
  beam.data.width = {1.5f, 1.5f};
  beam.data.depth = {11.25f, 11.25f};
  beam.data.plies = {3, 3};
  AddLoad(WLoadOrientation::Front, WDistribution::Line, 15);
  MErrorArray log;
  DesignMember(beam, {}, log);
  const MemberDesignData* found = beam.GetDesignResults(WDesignResults::Governing);
  ASSERT_TRUE(found);
  EXPECT_FLOAT_EQ(found->fastening.base.transfer, 10);
}

}  // namespace
