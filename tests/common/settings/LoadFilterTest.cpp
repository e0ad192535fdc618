#include <gtest/gtest.h>

#include <algorithm>

#include "common/settings/layout/LoadFilter.h"
#include "common/units/RegionScope.h"

namespace {

// Makes a wind load on a building face that runs from west to east.
WLoad MakeFaceLoad(WFaceIndex face, WWindSide side) {
  WLoad load(WLoadOrigin::Generated);
  load.SetLineOrientation(WLineOrientation::ConstantY);
  load.SetFace(face);
  load.SetWindSide(side);
  load.SetMagnitudes(1);
  return load;
}

class ShownLoads : public testing::Test {
 protected:
  bool Shows(const WLoad& load, LoadDisplay::Group group = LoadDisplay::Plan) const {
    return LoadFilter{.display = display_, .design = design_, .group = group, .face = load.GetFace()}.Shows(load);
  }
  void Set(LoadOption option, bool on = true) { display_.Set(LoadDisplay::Plan, option, on); }

  RegionScope usa_{REGION::USA};
  LayoutDesignSettings design_;
  LoadDisplay display_;
};

TEST_F(ShownLoads, AreThoseOfWindFromOneCorner) {
  const WLoad windward = MakeFaceLoad(WFaceIndex::South, WWindSide::Side1),
              leeward = MakeFaceLoad(WFaceIndex::North, WWindSide::Side0),
              fromNorth = MakeFaceLoad(WFaceIndex::North, WWindSide::Side1);
  EXPECT_TRUE(Shows(windward) && Shows(leeward));
  EXPECT_FALSE(Shows(fromNorth));
  Set(LoadOption::FromNorthEast);
  EXPECT_FALSE(Shows(windward) || Shows(leeward));
  EXPECT_TRUE(Shows(fromNorth));
}

TEST_F(ShownLoads, CanBeHiddenByKind) {
  const WLoad wind = MakeFaceLoad(WFaceIndex::South, WWindSide::Side1);
  WLoad seismic = wind;
  seismic.SetLoadType(WLoadType::Seismic);
  EXPECT_TRUE(Shows(wind) && !Shows(seismic));
  Set(LoadOption::Seismic);
  EXPECT_TRUE(!Shows(wind) && Shows(seismic));
  Set(LoadOption::Wind);

  WLoad partial = wind, rigid = wind;
  partial.SetCaseSlot(WLateralCase::Partial);
  rigid.SetDiaphragm(WDiaphragmMode::Rigid);
  EXPECT_TRUE(!Shows(partial) && !Shows(rigid));
  Set(LoadOption::Partial);
  EXPECT_TRUE(Shows(partial) && !Shows(wind));
  Set(LoadOption::Full);
  Set(LoadOption::RigidDiaphragm);
  EXPECT_TRUE(Shows(rigid));
  Set(LoadOption::OnFaces, false);
  EXPECT_FALSE(Shows(wind));
}

// An entered load acts in all wind cases, so it is shown with each of them. If the user also entered a separate load
// for partial wind, only this load is shown with the partial case.
TEST_F(ShownLoads, AreThoseOfTheSelectedWindCase) {
  using enum LoadOption;
  const WLoad full = MakeFaceLoad(WFaceIndex::South, WWindSide::Side1);
  WLoad partial = full, least = full, entered(WLoadOrigin::Entered), withPartial(WLoadOrigin::Entered), seismic = full;
  partial.SetCaseSlot(WLateralCase::Partial);
  least.SetCaseSlot(WLateralCase::Minimum);
  for (WLoad* load : {&entered, &withPartial}) {
    load->SetLineOrientation(WLineOrientation::ConstantY);
    load->SetFace(WFaceIndex::South);
    load->SetLoadType(WLoadType::WindShear);
    load->SetWindSide(WWindSide::Side1);
  }
  withPartial.EditForce().caseLoadMark = true;
  const auto check = [&](LoadOption shown, const std::vector<bool>& expected) {
    Set(shown);
    std::vector<bool> found;
    for (const WLoad* load : std::initializer_list<const WLoad*>{&full, &partial, &least, &entered, &withPartial})
      found.push_back(Shows(*load));
    EXPECT_EQ(found, expected) << LoadDisplay::GetName(shown);
  };
  check(Full, {true, false, false, true, true});
  check(Partial, {false, true, false, true, false});
  check(Minimum, {false, false, true, true, true});
  seismic.SetLoadType(WLoadType::Seismic);
  Set(Seismic);
  EXPECT_TRUE(Shows(seismic));

  const RegionScope canada(REGION::Canada);
  Set(Wind);
  design_.windMethod = WWindMethod::General;
  check(Partial, {false, true, false, true, false});
}

// The selected wind direction also counts for low-rise wind, although wind from the other
// side may cause a larger force on the line.
TEST_F(ShownLoads, InAnElevationAreThoseOfTheSelectedWindDirection) {
  for (const WWindSide side : {WWindSide::Side1, WWindSide::Side0}) {
    WLoad force(WLoadOrigin::Copy);
    force.SetLineOrientation(WLineOrientation::ConstantY);
    force.SetLoadType(WLoadType::WindShear);
    force.SetForceKind(WForceKind::LineForce);
    force.SetDistribution(WDistribution::Point);
    force.SetFace(WFaceIndex::South);
    force.SetPattern(WLoadPattern::A1);
    force.SetWindSide(side);
    const unsigned larger = side == WWindSide::Side1 ? WLoadFlag::GoverningWind : 0;
    force.SetFlagBits(WLoadFlag::GoverningWindSide | larger);
    for (const LoadOption corner : {LoadOption::FromSouthWest, LoadOption::FromNorthEast}) {
      display_.Set(LoadDisplay::Elevation, corner, true);
      EXPECT_EQ(Shows(force, LoadDisplay::Elevation),
                (corner == LoadOption::FromSouthWest) == (side == WWindSide::Side1));
    }
  }
}

TEST(LoadOptions, ChangeRelatedOptions) {
  using enum LoadOption;
  struct Case {
    LoadDisplay::Group group;
    LoadOption option;
    bool on, followed;
    std::vector<LoadOption> nowOn, nowOff;
  };
  const Case cases[] = {
      {LoadDisplay::Plan, NorthSouthLines, false, true, {EastWestLines}, {NorthSouthLines}},
      {LoadDisplay::Plan, Minimum, false, true, {Minimum}, {Full, Partial}},
      {LoadDisplay::Plan, Governing, true, true, {Governing}, {Wind, Seismic}},
      {LoadDisplay::Plan, FromNorthWest, true, true, {FromNorthWest}, {FromSouthWest, FromSouthEast}},
      {LoadDisplay::Elevation, FromSouthWest, false, true, {FromSouthWest}, {FromNorthEast}},
      {LoadDisplay::Plan, OnLines, false, false, {OnFaces}, {OnLines}},
      {LoadDisplay::Results, HolddownParts, false, true, {}, {HolddownParts, CombinedHolddowns}},
      {LoadDisplay::Results, FromSouthWest, true, true, {FromNorthEast, FromNorthWest}, {}},
  };
  RegionScope usa(REGION::USA);
  for (const Case& test : cases) {
    LoadDisplay display;
    EXPECT_EQ(display.Set(test.group, test.option, test.on), test.followed);
    for (LoadOption on : test.nowOn) EXPECT_TRUE(display.Shows(test.group, on)) << LoadDisplay::GetName(on);
    for (LoadOption off : test.nowOff) EXPECT_FALSE(display.Shows(test.group, off)) << LoadDisplay::GetName(off);
  }
}

// For directional and for low-rise wind, exactly one case is always shown, even after the method has changed.
TEST(LoadOptions, AlwaysShowOneWindCase) {
  using enum LoadOption;
  const std::vector<LoadOption> directional{Full, Partial, Minimum},
      lowRise{LowRiseNorthSouth, LowRiseEastWest, LowRiseBoth, Minimum};
  RegionScope usa(REGION::USA);
  LoadDisplay display;
  const auto count = [&](const std::vector<LoadOption>& cases) {
    return std::ranges::count_if(cases, [&](LoadOption each) { return display.Shows(LoadDisplay::Plan, each); });
  };
  for (const LoadOption chosen : {Minimum, Partial, LowRiseEastWest, Minimum, LowRiseNorthSouth, Full, Minimum, Full}) {
    SCOPED_TRACE(LoadDisplay::GetName(chosen));
    display.Set(LoadDisplay::Plan, chosen, true);
    EXPECT_TRUE(display.Shows(LoadDisplay::Plan, chosen));
    EXPECT_EQ(count(directional), 1);
    EXPECT_EQ(count(lowRise), 1);
  }
}

}  // namespace
