// Tests values that follow from a member's loads, such as the factor for
// continuous joists and the shear in a wall panel.
#include "common/units/AreaLoads.h"
#include "common/units/UnitConversion.h"
#include "member/checks/shared/InPlaneShear.h"
#include "member/design/input/MemberAnalysis.h"
#include "tests/member/Country.h"

namespace {

WLoad* AddLoad(WLoadArray& loads, WMemberLoadType type, WDistribution distribution, float magnitude) {
  WLoad* load = loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
  load->SetMemberLoadType(type);
  load->SetDistribution(distribution);
  load->SetMagnitudes(magnitude);
  load->SetStart(0);
  load->SetEnd(120);
  return load;
}

// The factor for continuous joists is the reaction of their middle support under uniform load, divided by that of two
// simple spans. It follows from the three-moment equation, here for spans whose lengths have the ratio 1 or 2.
TEST(LoadRules, ContinuousJoistsLoadTheirMiddleSupportMore) {
  const Country us(REGION::USA);
  WBeam beam;
  EXPECT_FLOAT_EQ(beam.data.areaLoadFraction, 1.25f);
  beam.data.spanRatio = 2;
  beam.data.UpdateContinuousReactionFactor();
  EXPECT_FLOAT_EQ(beam.data.areaLoadFraction, 1.375f);

  // The analysis gets a varying area load as a line load, which includes its
  // width and the factor for continuous joists.
  beam.data.continuousSupport = true;
  WLoad* load = AddLoad(beam.data.loads, WMemberLoadType::Live, WDistribution::Area, 0);
  load->SetTributaryWidth(10);
  load->SetMagnitudes(1, 2);
  const LOAD record = DescribeAnalysis(beam, DesignSettings()).loads.at(0);
  EXPECT_FLOAT_EQ(record.startMagnitude, 13.75f);
  EXPECT_FLOAT_EQ(record.endMagnitude, 27.5f);
}

TEST(LoadRules, HeavyLiveLoadsMayNotBeHalved) {
  const Country us(REGION::USA);
  const float psf = Psf(1);
  WJoist joist;
  joist.joist->spacing = 12;
  AddLoad(joist.data.loads, WMemberLoadType::Live, WDistribution::Area, 100 * psf);
  AddLoad(joist.data.loads, WMemberLoadType::Snow, WDistribution::Area, 30 * psf);
  EXPECT_TRUE(joist.AllowsHalfLiveLoad());
  AddLoad(joist.data.loads, WMemberLoadType::Live, WDistribution::Line, 20 * psf * 12);
  EXPECT_FALSE(joist.AllowsHalfLiveLoad()) << "120 psf act together";

  WBeam beam;
  AddLoad(beam.data.loads, WMemberLoadType::Live, WDistribution::Line, 100);
  EXPECT_TRUE(beam.AllowsHalfLiveLoad()) << "its pressure is not known";
  AddLoad(beam.data.loads, WMemberLoadType::StorageLiveUS, WDistribution::Line, 100);
  EXPECT_FALSE(beam.AllowsHalfLiveLoad());
}

TEST(LoadRules, PanelLoadsAreConvertedToUnitWidthOnlyOnce) {
  const Country us(REGION::USA);
  WBeam panel;
  panel.data.usage = Usage::FloorPanel;
  AddLoad(panel.data.loads, WMemberLoadType::Live, WDistribution::Line, 100)->SetTributaryWidth(24);
  for (int i = 0; i < 2; ++i) panel.NormaliseLoadsToUnitWidth();
  EXPECT_FLOAT_EQ(panel.data.loads[0]->GetMagnitude(WLoadEnd::Start), 50);
  EXPECT_FLOAT_EQ(panel.data.loads[0]->GetTributaryWidth(), 12);
}

// 3000 lb of wind on a panel 100 in long are 30 lb/in. The panel resists 20 lb/in
// x 1.6, the load duration factor of wind.
TEST(LoadRules, WallPanelsResistShearInTheirPlane) {
  const Country us(REGION::USA);
  WColumn panel;
  AddLoad(panel.data.inPlaneLoads, WMemberLoadType::Wind, WDistribution::Point, 3000);
  DesignRun run;
  Candidate candidate;
  candidate.section.cltInPlaneVr = 20;
  MemberDesignData unknown, found;
  run.member.inPlaneForces = DescribeInPlaneForces(panel);
  EXPECT_FALSE(CheckInPlaneShear(run, candidate, unknown)) << "the panel has no length";
  panel.column->panelLength = 100;
  run.member.inPlaneForces = DescribeInPlaneForces(panel);
  EXPECT_TRUE(CheckInPlaneShear(run, candidate, found));
  EXPECT_FLOAT_EQ(found.inPlane.ratio, 30 / 32.0f);
  candidate.section.cltInPlaneVr = 0;
  EXPECT_FALSE(CheckInPlaneShear(run, candidate, found));
  EXPECT_FALSE(found.messages.empty());  // the messages say why the shear can't be checked
  EXPECT_FLOAT_EQ(found.inPlane.ratio, NoResistance);
}

// 30 kN on a panel 3 m long are 10 N/mm. The factored wind load is 1.4 x 10 = 14 N/mm, or 16.1 N/mm with the importance
// category High. Factored soil pressure is 1.5 x 10 = 15 N/mm. The seismic load has a factor of 1.
TEST(LoadRules, CanadianPanelsResistFactoredShear) {
  const Country canada(REGION::Canada);
  using enum WMemberLoadType;
  WColumn panel;
  panel.column->panelLength = 3000;
  for (const WMemberLoadType type : {Wind, Seismic, Hydrostatic})
    AddLoad(panel.data.inPlaneLoads, type, WDistribution::Point, 30000);
  const auto force = [&](WMemberLoadType type) { return DescribeInPlaneForces(panel)[static_cast<int>(type)]; };
  EXPECT_FLOAT_EQ(force(Wind), 14);
  EXPECT_FLOAT_EQ(force(Seismic), 10);
  EXPECT_FLOAT_EQ(force(Hydrostatic), 15);
  // Soil pressure and wind act together: 15 + 14 N/mm. The resistance is 1.15 x 20 N/mm.
  DesignRun run;
  run.settings.DurationFactors[0] = 0.65f;
  run.settings.DurationFactors[3] = 1.15f;
  run.member.inPlaneForces = DescribeInPlaneForces(panel);
  Candidate candidate;
  candidate.section.cltInPlaneVr = 20;
  MemberDesignData found;
  EXPECT_FALSE(CheckInPlaneShear(run, candidate, found));
  EXPECT_FLOAT_EQ(found.inPlane.ratio, 29 / 23.0f);
  panel.data.importanceCategory = ImportanceCategory::High;
  EXPECT_FLOAT_EQ(force(Wind), 16.1f);
}

}  // namespace
