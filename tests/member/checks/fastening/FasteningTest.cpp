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

// One face may be without its live load, or with half of its snow.
TEST_F(Fastening, OnlyLoadsThatStayBalanceThoseOfTheOtherFace) {
  const struct {
    WMemberLoadType type;
    float ofTwoPlies, ofThreePlies;
  } cases[] = {{WMemberLoadType::Dead, 0, 8},
               {WMemberLoadType::Live, 12, 16},
               {WMemberLoadType::RoofLive, 12, 16},
               {WMemberLoadType::Snow, 0.7f * 6, 0.7f * 12}};
  for (const auto& each : cases) {
    beam.ClearLoads();
    for (const WLoadOrientation face : {WLoadOrientation::Front, WLoadOrientation::Back})
      AddLoad(face, WDistribution::Line, 24)->SetMemberLoadType(each.type);
    EXPECT_NEAR(Design(2).base.transfer, each.ofTwoPlies, 0.01f) << static_cast<int>(each.type);
    EXPECT_NEAR(Design(3).base.transfer, each.ofThreePlies, 0.01f) << static_cast<int>(each.type);
  }
}

// Two rows would stand 1 in apart. From 3 rows to 14 the spacing lies between 2 and 12 in.
TEST_F(Fastening, TakesTheMiddleOneOfThePatternsThatCarry) {
  AddLoad(WLoadOrientation::Front, WDistribution::Line, 1);
  const FasteningResults::Region light = Design(2).base;
  EXPECT_EQ(std::pair(light.rows, light.spacing), std::pair(2, 24.0f));
  beam.data.loads[0]->SetMagnitudes(2 * light.capacity / 0.82f);
  const FasteningResults::Region heavy = Design(2).base;
  EXPECT_EQ(std::pair(heavy.rows, heavy.spacing), std::pair(8, 6.0f));
  EXPECT_GE(heavy.resistance, heavy.transfer);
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
  AddLoad(WLoadOrientation::Front, WDistribution::Line, 25)->SetMemberLoadType(WMemberLoadType::Dead);
  for (const auto& [start, end] : {std::pair{0.0f, 48.0f}, {96.0f, 200.0f}}) {
    WLoad* load = AddLoad(WLoadOrientation::Back, WDistribution::Line, 25, start);
    load->SetMemberLoadType(WMemberLoadType::Dead);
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
  EXPECT_TRUE(beam.results.passed);

  beam.data.plies = {4, 4};
  DesignMember(beam, {}, log);
  EXPECT_FALSE(beam.results.passed) << "no nails join four plies";
  beam.data.depth = {};
  EXPECT_EQ(DesignMember(beam, {}, log), DesignOutcome::NoSection);
}

}  // namespace
