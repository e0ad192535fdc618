#include <gtest/gtest.h>

#include "building/lateral/GeneratedLoads.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/BuildingPeriods.h"
#include "common/edition/Program.h"
#include "common/units/RegionScope.h"
#include "tests/building/PlainHouse.h"
#include "tests/building/SmallBuilding.h"

namespace {

// The height for the period reaches from the foundation, at 24 in, to the middle of the roof. That is at
// 130 in plus half of the rise of the roof.
TEST(BuildingPeriods, DependOnTheHeight) {
  RegionScope us(REGION::USA);
  SmallBuilding house;
  house.structure.blocks[0]->rise = 2 * (30 * 12 + 24 - 130);  // makes the height hn 30 ft
  EXPECT_NEAR(GetHeightAboveBase(house.structure), 360, 0.01);
  EXPECT_NEAR(GetApproximatePeriod(house.structure, 0, house.structure.site, house.settings), 0.256, 0.001);
  const SiteFacts facts = GetSiteFacts(house.structure, house.structure.site, house.settings);
  // ASCE 7 table 12.8-1: the limit is 1.4 times the approximate period of 0.256 s, since SD1 is above 0.3.
  EXPECT_NEAR(facts.directions[1].periodLimit, 1.4 * 0.256, 0.001);
  EXPECT_EQ(facts.directions[0].planDimension, 480);
  EXPECT_EQ(GetShearLineSpacing(house.structure, 0), 480);
  EXPECT_EQ(facts.enclosure, 0);

  house.settings.seismicStandard = LoadStandard::UBC;
  // The upper limit of the period by the UBC doesn't depend on this acceleration.
  house.structure.site.seismic.acceleration[2] = 0.05f;
  for (const int zone : {4, 5}) {
    house.structure.site.seismic.zone = zone;
    EXPECT_NEAR(GetPeriodUpperLimit(house.structure, 0, house.structure.site, house.settings),
                (zone == 5 ? 1.3 : 1.4) * 0.256, 0.001);
  }
}

// A wing of 160 x 100 in stands at the end of a house. The south walls of house and wing are 40 in out of line, but
// they don't face each other, so this distance doesn't count.
TEST(BuildingPeriods, UseTheDistanceBetweenLinesThatFaceEachOther) {
  const RegionScope us(REGION::USA);
  const StoreyDefaults storey{96, 10, 13.75f};
  WStructure house;
  ResetStoreys(house, storey);
  house.blocks.AddNewBlock({0, 0}, {480, 360}, house.storeys, 1, {});
  house.blocks.AddNewBlock({480, 40}, {640, 140}, house.storeys, 1, {});
  for (const int block : {0, 1}) SetLevelCount(house, block, 1, storey);
  SetUpLevel(house, 1, {});
  UpdateShearLines(house, {});
  EXPECT_EQ(GetShearLineSpacing(house, 1), 100);  // not 40 in, the distance between the south walls
  EXPECT_EQ(GetShearLineSpacing(house, 0), 160);
}

TEST(BuildingPeriods, InCanadaIncludeTheRoofHeightOfOneStorey) {
  RegionScope canada(REGION::Canada);
  for (int levels : {1, 2}) {
    // Lengths are in millimetres in Canada. The test makes the building 10 m high; its shear lines are 480 mm apart.
    SmallBuilding house(levels);
    house.structure.blocks[0]->rise = 2 * (10024 - house.structure.blocks[0]->GetEaveElevation());
    house.settings.nbcEdition = 2015;
    const float roof = levels == 1 ? 0.004f * 0.48f : 0;
    EXPECT_NEAR(GetApproximatePeriod(house.structure, 0, house.structure.site, house.settings), 0.281 + roof, 0.001);
    EXPECT_NEAR(GetPeriodUpperLimit(house.structure, 0, house.structure.site, house.settings), 0.562, 0.001);
  }
}

// Tests structural systems that only the loads-only program offers. The periods follow from NBC
// 4.1.8.11.(3) and (4), for a height hn of 10 m.
TEST(BuildingPeriods, DependOnTheStructuralSystem) {
  RegionScope canada(REGION::Canada);
  struct Case {
    int material, kind, row, levels;
    double period, limit;
  };
  using namespace CanadianSystem;
  const Case cases[] = {
      {Steel, Frames, 1, 2, 0.478, 0.717},       {Concrete, Frames, 0, 2, 0.422, 0.633},
      {Timber, Frames, 2, 2, 0.2, 0.3},          {Steel, BracedFrames, 3, 2, 0.25, 0.5},
      {Concrete, Walls, 6, 2, 0.281, 0.562},     {Timber, OtherStructure, 4, 2, 0.281, 0.281},
      {Steel, BracedFrames, 3, 1, 0.352, 0.528},  // period: 0.035 hn + 0.004 L, in a building of length L
      {Concrete, Walls, 6, 1, 0.281, 0.562},
  };
  for (const ProgramId program : {ProgramId::Pavrel, ProgramId::Tolvane})
    for (const Case& each : cases) {
      const SetRevert<ProgramId> running(RunningProgram, program);
      SmallBuilding house(each.levels);
      house.structure.blocks[0]->rise = 2 * (10024 - house.structure.blocks[0]->GetEaveElevation());
      house.settings.nbcEdition = 2020;
      house.structure.generation.lateralCode = static_cast<int>(LateralCode::NBC);
      house.structure.generation.site = house.structure.site;
      WSeismicData& seismic = house.structure.site.seismic;
      seismic.material = each.material;
      seismic.structuralSystem.fill(each.kind);
      seismic.systemRow = each.row;
      const WBuildingSite& site = house.structure.site;
      const bool chosen = program == ProgramId::Pavrel;  // other programs design only wood walls
      // The generated loads are for another period, so the loads-only program reports that the site has changed.
      EXPECT_EQ(HasSiteChanged(house.structure, WLoadType::Seismic), chosen);
      const double roof = each.levels == 1 ? 0.002 : 0;
      EXPECT_NEAR(GetApproximatePeriod(house.structure, 0, site, house.settings), chosen ? each.period : 0.281 + roof,
                  0.001);
      EXPECT_NEAR(GetPeriodUpperLimit(house.structure, 0, site, house.settings), chosen ? each.limit : 0.562, 0.001);
    }
}

}  // namespace
