#include "common/units/QuantityText.h"
#include "member/texts/LoadValues.h"
#include "tests/member/Country.h"

namespace {

WLoad Load(WDistribution distribution, float start, float end, WMemberLoadType type = WMemberLoadType::Live) {
  WLoad load(WLoadOrigin::Entered);
  load.SetMemberLoadType(type);
  load.SetDistribution(distribution);
  load.SetMagnitudes(1);
  load.SetStart(start);
  load.SetEnd(end);
  return load;
}

TEST(LoadValues, ConcentratedLoadsComeBackAsTheyWereTyped) {
  const RegionScope us(REGION::USA);
  WBeam beam, panel;
  panel.data.usage = Usage::FloorPanel;
  const WJoist close({0, 0, 0}, {120, 0, 0}, 16), wide({0, 0, 0}, {120, 0, 0}, 48);
  const struct {
    const WMember& member;
    float line;  // line load on the member from 2000 lb on a square of 30 in
  } cases[] = {{beam, 2000 / 30.0f}, {wide, 2000 / 30.0f}, {close, 2000 * 16 / 900.0f}, {panel, 2000 * 12 / 900.0f}};
  for (const auto& [member, line] : cases) {
    WLoad load = Load(WDistribution::Line, 0, 0, WMemberLoadType::ConcentratedLive);
    SetConcentratedLoad(member, load, {2000, 30});
    EXPECT_FLOAT_EQ(load.GetMagnitude(WLoadEnd::Start), line);
    EXPECT_FLOAT_EQ(load.GetLocation(WLoadEnd::End), 30);
    EXPECT_FLOAT_EQ(GetConcentratedLoad(member, load).force, 2000);
    EXPECT_EQ(FormatRepeatingLoad(load, member.data.usage, member.GetSpacing(), false).force, FormatForce(2000));
  }
}

TEST(LoadValues, ForcesOnStudsAreTypedPerLengthOfWall) {
  const RegionScope us(REGION::USA);
  const WWallStud stud({0, 0, 0}, {0, 0, 96}, 16);
  EXPECT_EQ(FormatSpreadForce(stud, 100), "75");
  EXPECT_FLOAT_EQ(ParseSpreadForce(stud, "75 plf").value, 100);
  EXPECT_FALSE(ParseSpreadForce(stud, "much"));
  EXPECT_FALSE(ParseSpreadForce(WBeam(), "75")) << "no spacing";
}

TEST(LoadValues, UnitsDependOnTheDistribution) {
  const RegionScope us(REGION::USA);
  const WWallStud stud({0, 0, 0}, {0, 0, 96}, 16);
  EXPECT_EQ(GetLoadUnitLabel(Load(WDistribution::Line, 0, 10), nullptr), "plf");
  EXPECT_EQ(GetLoadUnitLabel(Load(WDistribution::Area, 0, 10), nullptr), "psf");
  EXPECT_EQ(GetLoadUnitLabel(Load(WDistribution::Moment, 5, 5), nullptr), "kip-ft");
  EXPECT_EQ(GetLoadUnitLabel(Load(WDistribution::Line, 0, 10, WMemberLoadType::ConcentratedLive), nullptr), "kips");
  WLoad axial = Load(WDistribution::Point, 0, 0);
  axial.SetOrientation(WLoadOrientation::Axial);
  EXPECT_EQ(GetLoadUnitLabel(axial, nullptr), "kips");
  EXPECT_EQ(GetLoadUnitLabel(axial, &stud), "plf");
}

TEST(LoadValues, LoadsOnASupportCountForBothSpans) {
  const RegionScope canada(REGION::Canada);
  WBeam beam;
  beam.BuildSupportList({0, 3000, 6000}, 2, Cantilevers::None);
  for (const WLoad& load : {Load(WDistribution::Point, 3000, 3000), Load(WDistribution::Moment, 3000, 3000),
                            Load(WDistribution::Line, 0, 3000), Load(WDistribution::Line, 2000, 4000),
                            Load(WDistribution::PointOfInterest, 1000, 1000, WMemberLoadType::PointOfInterest)})
    beam.AddLoad(std::make_unique<WLoad>(load));
  EXPECT_EQ(CountLoadsOnSpan(beam, 0), 4);
  EXPECT_EQ(CountLoadsOnSpan(beam, 1), 3);
}

}  // namespace
