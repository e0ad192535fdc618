// Tests positions of loads and notches as entered and in the analysis, and layers of panels.
#include <functional>

#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/settings/AnalysisSettings.h"
#include "member/model/WSupportingMember.h"
#include "member/results/WDesign.h"
#include "member/texts/LoadValues.h"
#include "member/texts/MemberTexts.h"
#include "tests/member/Country.h"

namespace {

class Placement : public testing::Test {
 protected:
  explicit Placement(Cantilevers cantilevers = Cantilevers::None) {
    beam.data.spanType = SpanType::Clear;
    beam.BuildSupportList({0, 3000}, 1, cantilevers);
    beam.CreateSupportingMembers();
    for (const auto& support : beam.data.supportingMembers) support->SetBearingLength(100);
  }
  WLoad* AddLoad(WDistribution distribution, float start, float end, bool full = false) {
    WLoad* load = beam.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load->SetMemberLoadType(WMemberLoadType::Live);
    load->SetDistribution(distribution);
    load->SetMagnitudes(2);
    load->SetFullLength(full);
    load->SetStart(start);
    load->SetEnd(end);
    return load;
  }
  static std::pair<float, float> RangeOf(const WLoad* load) {
    return {load->GetLocation(WLoadEnd::Start), load->GetLocation(WLoadEnd::End)};
  }

  const Country canada_{REGION::Canada};
  WBeam beam;
};

TEST_F(Placement, LoadsAreMeasuredFromTheFirstReactionPoint) {
  const WLoad* full = AddLoad(WDistribution::Line, 0, 3000, true);
  const WLoad* partial = AddLoad(WDistribution::Line, 1000, 2000);
  const WLoad* onSupport = AddLoad(WDistribution::Point, 30, 30);
  const WLoad* between = AddLoad(WDistribution::Point, 1550, 1550);
  beam.PlaceLoadsForAnalysis();
  EXPECT_EQ(RangeOf(full), std::pair(-50.0f, 3150.0f));
  EXPECT_EQ(RangeOf(partial), std::pair(950.0f, 1950.0f));
  EXPECT_EQ(RangeOf(onSupport), std::pair(0.0f, 0.0f));
  EXPECT_EQ(RangeOf(between), std::pair(1500.0f, 1500.0f));
  beam.PlaceLoadsForAnalysis();
  EXPECT_EQ(RangeOf(partial), std::pair(950.0f, 1950.0f)) << "as often as the design asks";
}

// The design first assumes a bearing 100 mm long, which the force is on, and then one of 10 mm. The
// force must then be next to the bearing again.
TEST_F(Placement, AForceNextToABearingReturnsToItsPosition) {
  for (const ProgramId program : {ProgramId::Membrix, ProgramId::ShearWalls}) {
    const SetRevert<ProgramId> running(RunningProgram, program);
    beam.data.loads.RemoveAll();
    beam.data.spanType = SpanType::Design;
    const WLoad* force = AddLoad(WDistribution::Point, 40, 40);
    for (const float bearing : {100, 10}) {
      for (const auto& support : beam.data.supportingMembers) support->SetBearingLength(bearing);
      beam.PlaceLoadsForAnalysis();
    }
    EXPECT_GT(force->GetLocation(WLoadEnd::Start), 30) << static_cast<int>(program);
  }
}

// In clear spans, inner bearings count as 5.5 in long until the design has found their lengths. The loads must
// then stay at midspan or on their support.
TEST_F(Placement, LoadsKeepTheirPlaceInAClearSpanOnceBearingsAreKnown) {
  constexpr float span = 1000, unknown = 139.7f, found = 40;
  beam.BuildSupportList({0, span, 2 * span, 3 * span, 4 * span}, 4, Cantilevers::None);
  beam.CreateSupportingMembers();
  for (const int end : {0, 4}) beam.GetSupportAt(end)->SetBearingLength(found);
  std::vector<const WLoad*> midspan, onSupport;
  const auto type = [&](float place) {
    WLoad* load = AddLoad(WDistribution::Point, place, place);
    load->SetInitialStart(place), load->SetInitialEnd(place);
    return load;
  };
  for (int i = 0; i < 4; ++i) midspan.push_back(type(i * (span + unknown) + span / 2));
  for (int i = 1; i < 4; ++i) onSupport.push_back(type(i * (span + unknown) - unknown / 2));
  beam.AddDesign(0).results.push_back({WDesignResults::Governing, {}});
  BearingResults::Support bearing;
  bearing.length = bearing.requiredLength = found;
  beam.GetCurrentDesign()->GetResults(WDesignResults::Governing)->bearing.supports.assign(5, bearing);
  beam.SetDefaultBearingFlags(false);

  beam.PlaceLoadsForAnalysis();
  for (int i = 0; i < 4; ++i) EXPECT_NEAR(RangeOf(midspan[i]).first, (i + 0.5f) * (span + found), 0.01f) << i;
  for (int i = 1; i < 4; ++i) EXPECT_NEAR(RangeOf(onSupport[i - 1]).first, i * (span + found), 0.01f) << i;
  const float fromEnd = GetRange(beam, *midspan[3], true).start;
  EXPECT_NEAR(fromEnd, 3.5f * (span + found) + found / 2, 0.01f);
  WLoad sameFromEnd = *midspan[3];
  sameFromEnd.SetInitialStart(-1);
  EXPECT_NEAR(GetRange(beam, sameFromEnd, false).start, midspan[3]->GetInitialStart(), 0.01f);
}

TEST_F(Placement, LoadsBeyondTheMemberAreRemoved) {
  AddLoad(WDistribution::Line, 3200, 3500);
  const WLoad* reachesOut = AddLoad(WDistribution::Line, 1000, 4000);
  beam.PrepareLoads();
  ASSERT_EQ(beam.data.loads.GetSize(), 1);
  EXPECT_FLOAT_EQ(reachesOut->GetEnd(), 3200) << "two bearings of 100 and the clear span";
}

// The loads at the tip of the overhang were entered after a design, which found that the member begins 50 mm before its
// first reaction point. They have to stay at the tip after the file was opened again.
TEST_F(Placement, LoadsAtTheTipOfAnOverhangStayThere) {
  beam.data.spanType = SpanType::Design;
  beam.BuildSupportList({0, 3000, 4000}, 2, Cantilevers::Last);
  const WLoad *force = AddLoad(WDistribution::Point, 4050, 4050), *line = AddLoad(WDistribution::Line, 3050, 4050);
  beam.PrepareLoads();
  beam.PlaceLoadsForAnalysis();
  EXPECT_EQ(RangeOf(force), std::pair(4000.0f, 4000.0f));
  EXPECT_EQ(RangeOf(line), std::pair(3000.0f, 4000.0f));
}

// If the user types a span of 400 mm instead of 4000 mm and corrects it, the
// concentrated load must be 750 mm long again.
TEST_F(Placement, AConcentratedLoadRegainsItsLengthWhenAShortSpanGrows) {
  WLoad* load = AddLoad(WDistribution::Line, 0, 0);
  load->SetMemberLoadType(WMemberLoadType::ConcentratedLive);
  SetConcentratedLoad(beam, *load, {9000, 750});
  for (const float span : {400.0f, 4000.0f}) {
    beam.BuildSupportList({0, span}, 1, Cantilevers::None);
    beam.PrepareLoads();
    std::vector<LOAD> records{load->MakeRecord()};
    EXPECT_TRUE(beam.SplitEndLoads(records, WAnalysisSettings()).empty());
    EXPECT_NEAR((records[0].end - records[0].start) * records[0].startMagnitude, 9000, 0.1);
  }
  EXPECT_EQ(RangeOf(load), std::pair(0.0f, 750.0f));
}

// Reports list only the force and width of a concentrated load. So a file can't make it act on less of its patch, or
// upwards. Files of earlier versions store a patch that was shortened to the span.
TEST_F(Placement, AConcentratedLoadActsOnItsWholePatch) {
  beam.BuildSupportList({0, 4000}, 1, Cantilevers::None);
  const std::function<void(WLoad&)> changes[] = {
      [](WLoad& load) { load.SetEnd(400), load.SetLocations(0, 400); },
      [](WLoad& load) { load.SetStart(740), load.SetLocations(740, 750); },
      [](WLoad& load) { load.SetMagnitude(WLoadEnd::End, -load.GetMagnitude(WLoadEnd::Start)); },
      [](WLoad& load) { load.SetFullLength(true); },
      [](WLoad& load) { load.SetDistribution(WDistribution::Point); },
      [](WLoad&) {}};
  for (const auto& change : changes) {
    beam.data.loads.RemoveAll();
    WLoad* load = AddLoad(WDistribution::Line, 0, 0);
    load->SetMemberLoadType(WMemberLoadType::ConcentratedLive);
    SetConcentratedLoad(beam, *load, {9000, 750});
    change(*load);
    beam.PrepareLoads();
    const LOAD record = load->MakeRecord();
    EXPECT_EQ(record.distribution, LoadCode::PartialLine);
    EXPECT_EQ(std::pair(record.start, record.end), std::pair(0.0f, 750.0f));
    EXPECT_EQ(std::pair(record.startMagnitude, record.endMagnitude), std::pair(12.0f, 12.0f));
  }
}

// A wall of 3 kN/m perpendicular to the span of a panel loads a strip of 1 m with 3 kN, and a strip of 1 ft with 0.914
// kN. The force of a post doesn't depend on the width of the strip.
TEST_F(Placement, APerpendicularWallLoadsAPanelByItsStripWidth) {
  beam.data.databaseType = DatabaseType::Slab;
  beam.SetUsage(Usage::FloorPanel);
  WLoad *wall = AddLoad(WDistribution::Point, 1000, 1000), *post = AddLoad(WDistribution::Point, 2000, 2000);
  wall->SetMagnitudes(3000);
  wall->SetPointUdlMark(true);
  wall->SetTributaryWidth(1000);
  const SetRevert display(DisplayUnitSystem, Imperial);
  beam.PrepareLoads({.stripChanged = true});
  EXPECT_NEAR(wall->GetMagnitude(WLoadEnd::Start), 914.4f, 0.1f);
  EXPECT_EQ(post->GetMagnitude(WLoadEnd::Start), 2);
}

// Cuts off the loads beyond the reaction points, since these loads act on the supports directly.
TEST_F(Placement, LoadsAreCutAtTheReactionPoints) {
  LOAD load;
  load.distribution = LoadCode::Trapezoid;
  load.start = -200;
  load.end = 800;
  load.startMagnitude = 0;
  load.endMagnitude = 10;
  std::vector<LOAD> loads{load};
  const std::vector<LOAD> beyond = beam.SplitEndLoads(loads, WAnalysisSettings());
  ASSERT_EQ(beyond.size(), 1u);
  EXPECT_EQ(beyond[0].distribution, LoadCode::PartialLine);
  EXPECT_FLOAT_EQ(beyond[0].start, -50);
  EXPECT_FLOAT_EQ(beyond[0].end, 0);
  EXPECT_FLOAT_EQ(beyond[0].startMagnitude, 1.75f);
  EXPECT_FLOAT_EQ(loads[0].start, 0);
  EXPECT_FLOAT_EQ(loads[0].startMagnitude, 2);
  EXPECT_FLOAT_EQ(loads[0].endMagnitude, 10);
  beam.beam->cantilevers = Cantilevers::Both;
  loads = {load};
  EXPECT_TRUE(beam.SplitEndLoads(loads, WAnalysisSettings()).empty());
}

TEST_F(Placement, PointsOfInterestMarkTheEndsOfNotches) {
  beam.SetEndNotches(20, 150, NotchedEnds::Both, NotchKind::Bottom);
  for (int designs = 0; designs < 2; ++designs) beam.AddNotchEndLoads();
  ASSERT_EQ(beam.data.loads.GetSize(), 2);
  EXPECT_EQ(beam.data.loads[0]->GetName(), "Notch end 1");
  EXPECT_FLOAT_EQ(beam.GetNotchLoadOffset(0, 1), 50) << "150 from the end, the bearing is 100 long";
  EXPECT_EQ(beam.GetNotchLayout(), NotchedEnds::Both);
  beam.SetTaperedNotches(true);
  EXPECT_FALSE(beam.GetNotchAt(0)->tapered) << "a bottom notch never is";
  beam.RemoveNotchAtSupport(0, false);
  EXPECT_EQ(beam.GetNotchLayout(), NotchedEnds::Last);
  beam.GetNotchAt(1)->length = 0;
  EXPECT_TRUE(beam.HasNotchAt(1)) << "without a length it is as long as the bearing";
  EXPECT_TRUE(DescribeNotches(beam).text.find("length = Lb") != std::string::npos) << DescribeNotches(beam).text;
  beam.AddNotchEndLoads();
  EXPECT_FLOAT_EQ(beam.GetNotchLoadOffset(1, 0), beam.GetSpanLength(0)) << "at the face of the support";
}

// For all types of span, the notch ends 150 mm from the end of the member. This is 100 mm from the reaction point.
TEST_F(Placement, NotchesEndAtTheSamePositionForEverySpanType) {
  for (const SpanType type : {SpanType::Clear, SpanType::Design, SpanType::Full}) {
    beam.data.spanType = type;
    beam.SetEndNotches(20, 150, NotchedEnds::Both, NotchKind::Bottom);
    beam.AddNotchEndLoads();
    beam.PlaceLoadsForAnalysis();
    ASSERT_EQ(beam.data.loads.GetSize(), 2);
    EXPECT_FLOAT_EQ(RangeOf(beam.data.loads[0]).first, 100) << static_cast<int>(type);
    EXPECT_FLOAT_EQ(RangeOf(beam.data.loads[1]).first, beam.GetSupportLocation(1, true, true) - 100)
        << static_cast<int>(type);
  }
}

TEST(Layers, AlternateInDirection) {
  const Country canada(REGION::Canada);
  WBeam panel;
  panel.data.databaseType = DatabaseType::Slab;
  panel.SetMaterial("CLT");
  panel.data.outerLayerOrientation = PanelOrientation::AlongSpan;
  const auto patternOf = [&](int layers, bool doubled) {
    DBSection section;
    section.cltLayers = layers;
    section.cltDoubleOuter = doubled;
    section.cltLongitudinalT = 35;
    section.cltTransverseT = 20;
    std::string pattern;
    for (int i = 0; i < layers; ++i) pattern += panel.IsLayerLongitudinal(i, &section) ? '|' : '-';
    return pattern + " " + std::to_string(static_cast<int>(panel.GetTotalLayerThickness(&section)));
  };
  EXPECT_EQ(patternOf(5, false), "|-|-| 145");
  EXPECT_EQ(patternOf(7, true), "||-|-|| 215");
  panel.data.outerLayerOrientation = PanelOrientation::AcrossSpan;
  EXPECT_EQ(patternOf(5, false), "-|-|- 145") << "the panel turns, its layers stay";
}

}  // namespace
