// Tests connectors between the plies of built-up members.
#include "common/errors/MError.h"
#include "member/checks/fastening/Fastening.h"
#include "member/checks/fastening/PlyConnectors.h"
#include "member/checks/fastening/SideLoads.h"
#include "member/checks/shared/NetSection.h"
#include "member/design/MemberDesign.h"
#include "member/design/input/MemberAnalysis.h"
#include "member/design/input/MemberGeometry.h"
#include "member/results/WDesign.h"
#include "tests/member/MakersGlulam.h"
#include "tests/member/design/TestedMember.h"
#include "tests/member/design/WholeMember.h"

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

// One face carries 300 lb/ft. Each of two plies resists half of it, so connectors transfer 150 lb/ft or 12.5 lb/in.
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

// Bolt holes reduce the shear area and the section modulus of two plies, 3 x 11.25 in together.
// The expected values are calculated by hand.
TEST_F(Fastening, BoltHolesWeakenTheSection) {
  Candidate candidate;
  candidate.plies = 2;
  candidate.section.b = 3;
  candidate.section.d = 11.25f;
  candidate.section.S = 63.28125f;
  FasteningResults bolts;
  bolts.kind = PlyConnector::Bolts;
  bolts.edgeTop = bolts.edgeBottom = 2;
  bolts.base.rows = 2;
  bolts.regions = {{.centre = 50, .width = 10, .rows = 1}};
  const struct {
    // `besideNotch`: the section modulus with a notch 2 in deep in the worse face.
    float diameter, place, area, modulus, besideNotch;
  } cases[] = {{0.5f, 20, 30.75f, 56.262f, 37.076f},
               {0.5f, 46, 32.25f, 57.874f, 38.368f},
               {0.25f, 20, 33.75f, 63.281f, 63.281f}};
  for (const auto& each : cases) {
    bolts.diameter = each.diameter;
    EXPECT_NEAR(GetNetShearArea(candidate, bolts, each.place), each.area, 0.001f) << each.diameter << each.place;
    EXPECT_NEAR(GetNetSectionModulus(candidate, bolts, each.place), each.modulus, 0.01f) << each.diameter << each.place;
    EXPECT_NEAR(GetNetSectionModulus(candidate, bolts, each.place, 2), each.besideNotch, 0.01f) << each.place;
  }
}

// Equal dead loads on both faces balance each other. But live load may be absent on one of the faces, and so may half
// of the snow. Connectors between the plies then transfer the rest.
TEST_F(Fastening, OnlyPermanentLoadsBalanceThoseOfTheOtherFace) {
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

// Designs the connectors for a light load, and then for a heavy one. For the heavy load 3 to 14 rows suffice, with
// spacings from 2 to 12 in. In two rows the connectors would be only 1 in apart, which is too close.
TEST_F(Fastening, ChoosesTheMiddleOneOfThePatternsThatSuffice) {
  AddLoad(WLoadOrientation::Front, WDistribution::Line, 1);
  const FasteningResults::Region light = Design(2).base;
  EXPECT_EQ(std::pair(light.rows, light.spacing), std::pair(2, 24.0f));
  beam.data.loads[0]->SetMagnitudes(2 * light.capacity / 0.82f);
  const FasteningResults::Region heavy = Design(2).base;
  EXPECT_EQ(std::pair(heavy.rows, heavy.spacing), std::pair(8, 6.0f));
  EXPECT_GE(heavy.resistance, heavy.transfer);
}

// The distance between rows of bolts is 5 bolt diameters D in thick wood and 2.5 D in thin wood. Within a row it is
// at least 3 D. The plies are 1.5 in thick.
TEST_F(Fastening, BoltsKeepTheirDistanceInBothDirections) {
  beam.data.connector = PlyConnector::Bolts;
  WLoad* load = AddLoad(WLoadOrientation::Front, WDistribution::Line, 0);
  const struct {
    int size;
    float least;
  } cases[] = {{0, 1.25f}, {2, 1.5625f}, {4, 2.25f}};
  for (const auto& [size, least] : cases) {
    beam.data.connectorSize = size;
    float closest = 24;
    for (float magnitude = 100; magnitude < 10000; magnitude *= 1.1f) {
      load->SetMagnitudes(magnitude);
      const FasteningResults found = Design(2);
      if (found.status != FasteningStatus::Good) break;
      closest = std::min({closest, found.base.spacing, found.base.rowSpacing});
    }
    EXPECT_FLOAT_EQ(closest, least) << size;
  }
}

// A point load of 4000 lb is spread over the depth of the beam on either side, 22.5 in altogether.
// Half of the load passes between two plies.
TEST_F(Fastening, ConnectorsAreCloserAtAPointLoad) {
  AddLoad(WLoadOrientation::Front, WDistribution::Point, 4000, 72);
  const FasteningResults found = Design(2);
  ASSERT_EQ(found.regions.size(), 1u);
  EXPECT_NEAR(found.regions[0].transfer, 2000 / 22.5f, 0.1f);
  EXPECT_LT(found.regions[0].spacing, found.base.spacing);
  EXPECT_GE(found.regions[0].resistance, found.regions[0].transfer);
}

// 120 in on the plan are 138.6 in along the slope.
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

// From 48 in to 96 in, the back face has no load that balances the load on the front face.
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

TEST_F(Fastening, ReportsWhyConnectorsFail) {
  AddLoad(WLoadOrientation::Front, WDistribution::Line, 25);
  EXPECT_EQ(Design(4).status, FasteningStatus::FourPlies);
  beam.data.connector = PlyConnector::ScrewB;
  EXPECT_EQ(Design(4).status, FasteningStatus::Good);
  beam.data.connectorSize = 1;
  EXPECT_EQ(Design(4).status, FasteningStatus::ScrewTooShort);
  beam.data.connector = PlyConnector::Bolts;
  beam.data.connectorSize = 2;
  beam.data.loads[0]->SetMagnitudes(800);
  EXPECT_EQ(Design(2).status, FasteningStatus::RowsWeaken)
      << "three rows of 1/2 in carry too little, four cut too much";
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
  EXPECT_EQ(ConnectorSizeChoices(PlyConnector::CommonNails, 99).selected, 0) << "no such size";
  EXPECT_EQ(GetConnectorTypeName(PlyConnector::SpiralNails), "Box nails");
  EXPECT_EQ(ConnectorSizeChoices(PlyConnector::Bolts, 1).texts.size(), GetConnectorSizes(PlyConnector::Bolts).size());
}

// Designs whole members with plies of 1.75 in or 44 mm. The expected capacities are calculated by hand from the yield
// equations, with a relative density G of 0.46 (0.47 in Canada).
class JoinedPlies : public WholeMember {
 protected:
  explicit JoinedPlies(REGION region) : WholeMember(region, BearingLength::Unknown) {}

  void Begin(int plies, PlyConnector connector, int size) {
    beam = IsUSA() ? Make<WBeam>("Glulam", "Western Species", "24F-1.7E", 1.75f, 12, plies)
                   : Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 44, 304, plies);
    const_cast<SpeciesEntry*>(beam.GetSpecies())->G = 0.5f;
    Span(beam, {0, IsUSA() ? 120.0f : 3000}, 1);
    beam.beam->topLateralSupport = LateralSupport::Continuous;
    beam.data.connector = connector;
    beam.data.connectorSize = size;
  }
  void Hang(WLoadOrientation face, WMemberLoadType type, float magnitude) {
    Load(beam, type, WDistribution::Line, magnitude)->SetOrientation(face);
  }
  FasteningResults Join() {
    const auto maker = MakeMakersGlulam(beam);
    log.RemoveAll();
    outcome = DesignMember(beam, settings_, log);
    const MemberDesignData* found = beam.GetDesignResults(WDesignResults::Governing);
    return found ? found->fastening : FasteningResults();
  }

  struct Case {
    int plies;
    PlyConnector connector;
    int size;
    float transfer, capacity;
    bool fromOneSide;
  };
  // Designs a beam for each case and checks its connectors. Per unit of length, the front face carries a dead load of
  // `part` and a live load of 3 x `part`, and the back face a dead load of 2 x `part`.
  void ExpectCases(float part, std::initializer_list<Case> cases) {
    for (const Case& each : cases) {
      SCOPED_TRACE(testing::Message() << each.plies << " plies, " << GetConnectorTypeName(each.connector));
      Begin(each.plies, each.connector, each.size);
      Hang(WLoadOrientation::Front, WMemberLoadType::Dead, part);
      Hang(WLoadOrientation::Front, WMemberLoadType::Live, 3 * part);
      Hang(WLoadOrientation::Back, WMemberLoadType::Dead, 2 * part);
      const FasteningResults found = Join();
      EXPECT_TRUE(beam.results.passed);
      EXPECT_NEAR(found.base.transfer, each.transfer, 0.01f);
      EXPECT_NEAR(found.base.capacity, each.capacity, 0.002f * each.capacity);
      EXPECT_EQ(found.fromOneSide, each.fromOneSide);
      EXPECT_GE(found.base.rows * each.capacity / found.base.spacing, each.transfer);
      EXPECT_EQ(found.edgeBottom, found.edgeTop);
    }
  }

  WBeam beam;
  MErrorArray log;
  DesignOutcome outcome = DesignOutcome::Refused;
};
struct USPlies : JoinedPlies {
  USPlies() : JoinedPlies(REGION::USA) {}
};
struct CanadianPlies : JoinedPlies {
  CanadianPlies() : JoinedPlies(REGION::Canada) {}
};

// The front face carries 40 lb/in, the back face 20 lb/in.
TEST_F(USPlies, AgreeWithAHandCalculation) {
  ExpectCases(10, {{2, PlyConnector::CommonNails, 2, 10, 108.8f, true},  // 10d nails, yield mode IV
                   {3, PlyConnector::ScrewB, 2, 20, 150.0f, false},      // screws of 3-1/2 in, yield mode IV
                   {4, PlyConnector::Bolts, 2, 25, 225.4f, true}});      // bolts of 1/2 in, yield mode II
}

// Factored loads: 5.75 N/mm on the front face and 2.5 N/mm on the back face. For two plies 0.9 D + 1.5 L governs, with
// 5.4 N/mm on the front face and 1.8 N/mm on the back face. The load duration factor KD is 1.
TEST_F(CanadianPlies, AgreeWithAHandCalculation) {
  settings_.analysis.ManualSelfWeight = true;
  ExpectCases(1, {{2, PlyConnector::CommonNails, 3, 1.8f, 803, true},  // nails of 3 in, yield mode (g)
                  {3, PlyConnector::ScrewA, 4, 3, 1555, true},         // 39 mm of screw in the last ply, mode (e)
                  {4, PlyConnector::Bolts, 2, 3.6875f, 1614, true}});  // bolts of 1/2 in, yield mode (f)
}

// The front face carries four times as much dead load as live load: KD = 1 - 0.5 log 4 = 0.70. Live load on top of the
// beam increases KD of the wood, but not that of the nails, which don't carry it.
TEST_F(CanadianPlies, LoadOnTopDoesNotIncreaseKDOfTheNails) {
  settings_.analysis.ManualSelfWeight = true;
  for (const float onTop : {0.0f, 1.0f, 5.0f, 20.0f}) {
    Begin(2, PlyConnector::CommonNails, 3);
    Hang(WLoadOrientation::Front, WMemberLoadType::Dead, 2);
    Hang(WLoadOrientation::Front, WMemberLoadType::Live, 0.5f);
    if (onTop > 0) Load(beam, WMemberLoadType::Live, WDistribution::Line, onTop);
    const FasteningResults::Region found = Join().base;
    EXPECT_NEAR(found.transfer, (1.25f * 2 + 1.5f * 0.5f) / 2, 0.001f) << onTop;
    EXPECT_NEAR(found.durationFactor, 0.699f, 0.001f) << onTop;
  }
}

TEST_F(USPlies, NailsFollowTheConditions) {
  Begin(2, PlyConnector::CommonNails, 2);
  Hang(WLoadOrientation::Front, WMemberLoadType::Live, 20);
  beam.data.useFireRetardantFactor = true;
  beam.data.fireRetardantFactor = 0.9f;
  EXPECT_NEAR(Join().base.capacity, 0.9f * 108.8f, 0.1f);
  beam.data.useFireRetardantFactor = false;
  beam.data.fireRetardantFactor = 1;
  settings_.gravity.Procedure = DesignProcedure::LRFD;
  EXPECT_NEAR(Join().base.capacity, 2.16f * 0.8f * 108.8f, 0.2f);
  settings_.gravity.Procedure = DesignProcedure::ASD;
  const_cast<GradeEntry*>(beam.GetGrade())->name = "20F-ES-CPG";
  beam.SetGrade("20F-ES-CPG");
  EXPECT_NEAR(Join().base.capacity, 97.8f, 0.1f) << "G 0.41";

  for (const WLoadOrientation face : {WLoadOrientation::Front, WLoadOrientation::Back})
    Hang(face, WMemberLoadType::Impact, 60);
  const FasteningResults::Region struck = Join().base;
  EXPECT_EQ(struck.durationFactor, 1.6f);
  EXPECT_FLOAT_EQ(struck.transfer, 40);
}

TEST_F(USPlies, ALoadOnTheTipOfASlopedCantileverCounts) {
  for (int slope = 1; slope <= 12; ++slope) {
    Begin(2, PlyConnector::CommonNails, 0);
    beam.data.slopeAngle = static_cast<float>(slope);
    Span(beam, {0, 100.7f, 131.3f}, 2, Cantilevers::Last);
    WLoad* load = Load(beam, WMemberLoadType::Live, WDistribution::Point, 600);
    load->SetOrientation(WLoadOrientation::Back);
    load->SetStart(140);
    const FasteningResults found = Join();
    ASSERT_EQ(found.regions.size(), 1u) << slope;
    EXPECT_NEAR(found.regions[0].transfer, 300 / 12.0f, 0.1f) << slope;
  }
}

TEST_F(USPlies, UnconnectedPliesFailAMemberAndASearchReportsWhy) {
  Begin(4, PlyConnector::CommonNails, 0);
  Hang(WLoadOrientation::Front, WMemberLoadType::Live, 15);
  EXPECT_EQ(Join().status, FasteningStatus::FourPlies);
  EXPECT_FALSE(beam.results.passed);
  beam.data.product.ResetSize();
  beam.data.width = beam.data.depth = {};
  beam.data.plies = {2, 2};
  Join();
  EXPECT_EQ(outcome, DesignOutcome::NoSection);
  ASSERT_EQ(log.GetSize(), 1);
  EXPECT_TRUE(log[0]->GetErrorText().ends_with("No nail long enough to penetrate the member."))
      << log[0]->GetErrorText();
}

TEST_F(USPlies, ConnectorsAreCheckedOnlyForMembersThatNeedThem) {
  Begin(4, PlyConnector::CommonNails, 0);
  Hang(WLoadOrientation::Front, WMemberLoadType::Live, 15);
  Design(beam);
  EXPECT_TRUE(beam.results.passed) << "another maker's glulam";

  const auto maker = MakeMakersGlulam(beam);
  WJoist joist;
  joist.data.product = beam.data.product;
  EXPECT_TRUE(TakesPlyConnectors(beam));
  EXPECT_FALSE(TakesPlyConnectors(joist));
}

using enum WMemberLoadType;
using BuiltUpInTheUS = TestedInTheUS;
using BuiltUpInCanada = TestedInCanada;

// The load of 1000 lb spreads over twice the depth of the beam, 22.5 in. The
// connectors transfer half of it to the other ply.
TEST_F(BuiltUpInTheUS, ASmallLoadNearALargeOneDoesNotReduceItsConnectors) {
  WBeam beam = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-1.7E", 1.5f, 11.25f, 2), 144);
  const auto maker = MakeMakersGlulam(beam);
  beam.data.connector = PlyConnector::CommonNails;
  for (const auto& [force, place] : {std::pair{1000.0f, 50.0f}, {1.0f, 72.0f}}) {
    WLoad* load = Load(beam, Live, WDistribution::Point, force);
    load->SetStart(place);
    load->SetOrientation(WLoadOrientation::Front);
  }
  EXPECT_NEAR(Design(beam).fastening.regions.at(0).transfer, 1001 / 22.5 / 2, 0.01);
}

// The screw reaches 4.5 - 3.125 = 1.375 in into the second ply, and 1.148 in without its tip. Its full
// capacity would need ten diameters of 0.227 in.
TEST_F(BuiltUpInTheUS, TheTipOfAScrewDoesNotCountAsPenetration) {
  WBeam beam = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-1.7E", 3.125f, 12, 2), 144);
  const auto maker = MakeMakersGlulam(beam);
  beam.data.connector = PlyConnector::ScrewC;
  Line(beam, Live, 5)->SetOrientation(WLoadOrientation::Front);
  EXPECT_NEAR(Design(beam).fastening.base.capacity, 169.7f, 0.5f);
}

// Two rows of 1/2 in bolts need 2 in to each edge, and 2.5 in between the rows.
TEST_F(BuiltUpInTheUS, ABuiltUpSectionTooShallowForItsBoltsFails) {
  WBeam beam = BracedBeam(Make<WBeam>("Glulam", "Western Species", "24F-1.7E", 3.125f, 6, 2), 72);
  const auto maker = MakeMakersGlulam(beam);
  beam.data.connector = PlyConnector::Bolts;
  beam.data.connectorSize = 2;
  Line(beam, Live, 5)->SetOrientation(WLoadOrientation::Front);
  const MemberDesignData given = Design(beam);
  EXPECT_TRUE(given.bending.passed && given.shear.passed && given.deflection.passed && given.bearing.passed);
  EXPECT_EQ(given.fastening.status, FasteningStatus::TooShallow);
  EXPECT_FALSE(beam.results.passed);
  beam.data.depth = {};
  Design(beam);
  EXPECT_FLOAT_EQ(FindLightestProduct(beam.results.candidates)->GetSection()->d, 7.5f);
}

// The load duration factor is KD = 1 - 0.5 log(3 / 1), for 3 N/mm of dead load and 1 N/mm of live load.
TEST_F(BuiltUpInCanada, LongTermLoadsLowerTheResistanceOfNailsBetweenPlies) {
  WBeam beam = BracedBeam(Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 38, 286, 2), 3000);
  const auto maker = MakeMakersGlulam(beam);
  settings_.analysis.ManualSelfWeight = true;
  beam.data.connector = PlyConnector::CommonNails;
  Line(beam, Dead, 3)->SetOrientation(WLoadOrientation::Front);
  Line(beam, Live, 1)->SetOrientation(WLoadOrientation::Front);
  EXPECT_NEAR(Design(beam).fastening.base.durationFactor, 0.7614f, 0.001f);
}

}  // namespace
