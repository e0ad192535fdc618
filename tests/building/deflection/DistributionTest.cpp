// Tests whole designs in which the force of a line is shared among its walls by their stiffness.
#include "building/deflection/WallDeflection.h"
#include "building/lateral/FindingCode.h"
#include "tests/building/PlainHouse.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {
constexpr WDiaphragmMode Flexible = WDiaphragmMode::Flexible;
constexpr DesignRow Seismic = DesignRow::SeismicSide1;

// A house of 40 x 30 ft with an inner shear line, on which a wall of 10 ft and one of 20 ft share the force.
struct LineInside {
  LineInside() {
    house.input.defaultHolddown = MakeElasticHolddown();
    first = AddWall(house.structure, {Inches(240), 0}, {Inches(240), Inches(120)});
    second = AddWall(house.structure, {Inches(240), Inches(120)}, {Inches(240), Inches(360)});
    for (int wall : {first, second}) {
      house.structure.walls[wall]->spacing = Inches(16);
      house.structure.walls[wall]->sides[1] = house.structure.walls[1]->sides[1];
      house.structure.walls[wall]->studModel.SetSpecies("S-P-F");
    }
    for (WShearWall* wall : house.structure.walls) wall->sides[0].sheathing.material = material;
    UpdateShearLines(house.structure, house.input.settings.design);
  }
  DesignedHouse house;
  SheathingMaterial material = IsCanada() ? SheathingMaterial::Osb : SheathingMaterial::StructuralI;
  int first = -1, second = -1;
};

TEST(SharingByStiffness, GivesAllSegmentsOfALineTheSameDeflection) {
  for (REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    LineInside line;
    for (bool fourTerm : {false, true}) {
      line.house.input.settings.design.fourTerm = fourTerm || region == REGION::Canada;
      const BuildingDesignResults results = line.house.Design(200);
      const SegmentCase &shorter = results.walls[line.first].segments[0].cases(Seismic, Flexible),
                        &longer = results.walls[line.second].segments[0].cases(Seismic, Flexible);
      EXPECT_GT(shorter.deflection[0].total, 0);
      EXPECT_NEAR(shorter.deflection[0].total, longer.deflection[0].total, shorter.deflection[0].total * 0.005);
      EXPECT_GE(longer.designShear, shorter.designShear * 0.999f);
      const int index = FindLineOfWall(results.structure->lines, line.first);
      const float force = results.At(index, 1).force(Seismic, Flexible);
      EXPECT_GT(force, 0);
      EXPECT_NEAR(shorter.designShear * shorter.length + longer.designShear * longer.length, force, force * 1e-4);
    }
  }
}

// After the wood has shrunk, the ends of the short wall are slack, and the long wall gets more force. The forces around
// its window are those of this greater force, not of the time before.
TEST(SharingByStiffness, GivesPiersTheGreaterForceOfTheirWall) {
  const Country country(REGION::USA);
  LineInside line;
  line.house.input.defaultHolddown.compensatesShrinkage = false;
  line.house.structure.storeys[0].shrinkageLength = Inches(12);
  line.house.structure.walls[line.second]->type = WallType::ForceTransfer;
  line.house.AddOpening(line.second, 96, 144, 30, 66);
  const BuildingDesignResults results = line.house.Design(200, WLoadType::WindShear);
  constexpr DesignRow wind = DesignRow::WindSide1;
  const WallResults& wall = results.walls[line.second];
  const SegmentCase& segment = wall.segments[0].cases(wind, Flexible);
  EXPECT_GT(std::abs(segment.designShear), 1.05f * std::abs(segment.tightShear));
  const int direction = GetDirection(
                results.structure->lines[FindLineOfWall(results.structure->lines, line.second)].GetOrientation()),
            pierCase = GetPierCase(wind, Flexible);
  WWallPiers expected = wall.piers;
  expected.DistributeForces(segment.designShear * segment.length, direction, pierCase);
  const float strap = wall.piers.GetStrapForce(0, false, direction, pierCase);
  EXPECT_GT(std::abs(strap), 0);
  EXPECT_NEAR(strap, expected.GetStrapForce(0, false, direction, pierCase), 0.001f * std::abs(strap));
}

// The user may enter 1 in of slack for hold-downs, which occurs as soon as they are in tension. A wall of 10
// ft then drifts by 0.8 in and one of 20 ft by half as much, so the longer wall resists the force instead of
// the shorter one. Before the slack occurs, both walls resist as if hold-downs had none. Each wall is
// designed for the greater of its two forces.
TEST(SharingByStiffness, DesignsWallsWithAndWithoutEnteredHolddownMovement) {
  enum class Movement { None, OfAllHolddowns, OfTheProduct, OfFasteners };
  for (const REGION region : {REGION::USA, REGION::Canada})
    for (const WallType type : {WallType::Segmented, WallType::Perforated}) {
      const Country country(region);
      std::array<int, 2> walls{};
      const auto design = [&](Movement movement) {
        LineInside line;
        walls = {line.first, line.second};
        for (WShearWall* wall : line.house.structure.walls) Sheathe(*wall, 3);
        for (const int wall : walls) {
          line.house.structure.walls[wall]->type = type;
          line.house.AddOpening(wall, 40, 60, 24, 72);
        }
        HolddownSettings& settings = line.house.input.settings.holddowns;
        WHolddown& product = line.house.input.defaultHolddown;
        WHolddownDisplacement& known = product.displacements[0];
        known.displacement = known.displacementAtStrength = movement == Movement::OfTheProduct ? Inches(1) : 0;
        product.alwaysAtCapacity = movement == Movement::OfTheProduct;
        if (movement == Movement::OfAllHolddowns) settings.displacement = Inches(1);
        if (movement == Movement::OfFasteners) {
          product.slippageIncluded = false;
          settings.elongation = 0;
          settings.slippage = Inches(1);
        }
        return line.house.Design(200);
      };
      const BuildingDesignResults rigid = design(Movement::None);
      for (const Movement movement : {Movement::OfAllHolddowns, Movement::OfTheProduct, Movement::OfFasteners})
        for (const WDiaphragmMode diaphragm : Diaphragms) {
          SCOPED_TRACE(testing::Message() << IsUSA() << int(type) << int(movement) << int(diaphragm));
          const BuildingDesignResults results = design(movement);
          double sum = 0;
          for (const int wall : walls)
            for (const SegmentResults& segment : results.walls[wall].segments) {
              const SegmentCase& own = segment.cases(Seismic, diaphragm);
              const float settled = std::abs(own.designShear),
                          before = std::abs(rigid.walls[wall]
                                                .segments[static_cast<size_t>(segment.index)]
                                                .cases(Seismic, diaphragm)
                                                .designShear);
              sum += settled * own.length;
              if (!own.counts) continue;
              EXPECT_GT(before, 0);
              EXPECT_NEAR(own.GetGreaterShear(), std::max(settled, before), 0.02f * before);
              EXPECT_GE(own.ratio * own.resistance, 0.98f * before);
            }
          const int line = FindLineOfWall(results.structure->lines, walls[0]);
          const float force = std::abs(results.At(line, 1).force(Seismic, diaphragm));
          EXPECT_NEAR(sum, force, 0.001f * force);
          const SegmentCase& shorter = results.walls[walls[0]].segments[0].cases(Seismic, diaphragm);
          EXPECT_LT(std::abs(shorter.designShear), 0.5f * shorter.GetGreaterShear());
        }
    }
}

// The bending stiffness of the segment is EI = a^2 / (1 / (Es Ar) + 1 / (E A)). Es Ar is the axial stiffness of the rod
// in tension, E A that of the studs in compression, and a the distance between rod and studs.
TEST(Deflection, OfASegmentWithTiedownRodsInCanada) {
  const Country country(REGION::Canada);
  DesignedHouse house;
  WTiedownComponents rods;
  rods.id = 1;
  rods.name = "25 mm";
  rods.rod.rodDiameter = 25.4f;
  house.structure.tiedownComponents = {rods};
  WShearWall& wall = *house.structure.walls[1];
  wall.sides[0].sheathing.material = SheathingMaterial::Osb;
  for (WOpeningSide& end : wall.ends) {
    end.restraint = EndRestraint::Tiedown;
    end.tiedownComponents = 1;
  }
  const BuildingDesignResults results = house.Design(300);
  const DeflectionSteps& steps = results.walls[1].segments[0].cases(Seismic, Flexible).deflection[0];
  ASSERT_GT(steps.bending, 0);
  const double rod = 506.71 * 199948, studs = double{steps.modulus} * steps.chordArea;  // axial stiffness E A, N
  const double stiffness = steps.lever * steps.lever / (1 / rod + 1 / studs);
  const double force = double{steps.unitShear} * steps.length;
  EXPECT_NEAR(steps.bending, force * std::pow(steps.height, 3) / (3 * stiffness), 0.002 * steps.bending);
}

// Only the upper one of two storeys has tie-down rods. The rods pass through the lower storey, so their elongation
// there counts as well. Without a take-up device, the shrinkage of both floors is slack.
TEST(Deflection, IncludesTheRodThroughTheStoreyBelow) {
  const Country country(REGION::USA);
  SmallBuilding house(2);
  for (WShearWall* wall : house.structure.walls) {
    Sheathe(*wall, 6);
    for (WOpeningSide& end : wall->ends) {
      end.restraint = wall->level == 2 ? EndRestraint::Tiedown : EndRestraint::Holddown;
      end.holddown = NoRestraint;
      end.tiedownComponents = DefaultRestraint;
    }
  }
  house.structure.tiedownComponents = {{.rod = {.rodDiameter = 0.625f, .tensionCapacity = 10000}}};
  for (int level : {1, 2}) house.structure.storeys[static_cast<size_t>(level - 1)].shrinkageLength = 10;
  house.Update();
  AddFaceLoad(house.structure, {.end = 480, .atStart = 20, .atEnd = 20, .level = 2});
  DesignInput input;
  WProgress progress;
  const BuildingDesignResults results = DesignBuilding(house.structure, input, progress);
  const EndDisplacement& lift = results.walls[5].segments[0].cases(Seismic, Flexible).deflection[0].endDisplacement;
  ASSERT_GT(lift.tension, 0);
  // Length of the rod, from below the foundation to 10 in below the top of the upper wall.
  const double length = 96 + 10 + 18 + 3.5 + 96 - 1.5 - 10;
  EXPECT_NEAR(lift.rod, lift.tension * length / (0.3068 * 29e6), 1e-3 * lift.rod);
  const auto& moisture = input.settings.design.moisture;
  const float loss = moisture[LayoutDesignSettings::AtFabrication] - moisture[LayoutDesignSettings::InService];
  EXPECT_NEAR(lift.shrinkage, 0.2f * loss * 20, 1e-5);
}

// LTRP 4.3.2.1: a perforated wall deflects like a single segment under the unit shear vmax. This segment is
// as long as all segments of the wall together. Here they are 3 and 23 ft long, but the short one is 8 / 3
// times as high as long, and counts as 2.25 ft.
TEST(Deflection, OfAPerforatedWallWithANarrowSegment) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.structure.walls[1]->type = WallType::Perforated;
  house.AddOpening(1, 36, 84, 24, 72);
  const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
  const DeflectionSteps& steps = results.walls[1].segments[0].cases(DesignRow::WindSide1, Flexible).deflection[0];
  const float Co = results.walls[1].designs(DesignRow::WindSide1, Flexible).perforationFactor;
  EXPECT_NEAR(steps.length, 25.25 * 12, 0.1);
  EXPECT_NEAR(FromInternalForce(steps.unitShear, Imperial, Scale::Pound) * 12, 1200 / 25.25 / Co, 0.1);
}

// LTRP table 4.3.4: unblocked gypsum board gives no strength to a segment that is 96 in high and 60 in long, but
// strengthens the segment of 70 in next to it.
TEST(Deflection, ExcludesSidesThatAreTooSlenderToCount) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.input.defaultHolddown = MakeElasticHolddown();
  WShearWall& wall = *house.structure.walls[1];
  Sheathe(wall, 6);
  wall.sides[1].sheathing = {.material = SheathingMaterial::GypsumWallboard, .thickness = 0.5f};
  wall.sides[1].fastening = {.kind = FastenerKind::CoolerNail, .size = 5, .edgeSpacing = 7, .fieldSpacing = 7};
  house.AddOpening(1, 60, 290, 24, 72);
  house.input.settings.design.fourTerm = true;
  const BuildingDesignResults results = house.Design(50, WLoadType::WindShear);
  const auto getShare = [&](size_t segment) {
    const DeflectionSteps& steps =
        results.walls[1].segments[segment].cases(DesignRow::WindSide1, Flexible).deflection[0];
    return steps.sideShear[1] / steps.unitShear;
  };
  EXPECT_EQ(getShare(0), 0);
  EXPECT_GT(getShare(1), 0.05f);
}

// Two moments from the storey above bend the piers next to a window. The force of the upper wall enters at
// the gable, on average 4.33 ft above that wall, and the force of the storey itself enters at the floor, 10
// in above the lower wall. Both piers rotate by the same angle, so each resists a share of the moment M by
// the square of its length b: M b² / sum(b²).
TEST(Deflection, OfPiersIncludesTheMomentFromTheStoreyAbove) {
  const Country country(REGION::Canada);
  DesignedHouse house;
  house.input.defaultHolddown = MakeElasticHolddown();
  house.structure = Build({.levels = 2});
  int lower = -1, upper = -1;
  for (int i = 0; i < house.structure.walls.GetSize(); ++i) {
    WShearWall& wall = *house.structure.walls[i];
    Sheathe(wall, 6);
    wall.type = WallType::Segmented;
    if (wall.faceIndex == WFaceIndex::East) (wall.level == 1 ? lower : upper) = i;
  }
  house.structure.walls[lower]->type = WallType::ForceTransfer;
  house.AddOpening(lower, 40, 100, 24, 72);
  const float load = ToInternalForcePerLength(100, Imperial, Scale::Pound, Scale::Foot);
  for (const int level : {1, 2})
    AddFaceLoad(house.structure,
                {.type = WLoadType::WindShear, .end = Inches(480), .atStart = load, .atEnd = load, .level = level});
  WProgress progress;
  const BuildingDesignResults results = DesignBuilding(house.structure, house.input, progress);
  const auto get = [&](int wall) -> const SegmentCase& {
    return results.walls[wall].segments[0].cases(DesignRow::WindSide1, Flexible);
  };
  const std::vector<DeflectionSteps>& piers = get(lower).deflection[0].piers;
  ASSERT_EQ(piers.size(), 2u);
  const float reach = results.walls[upper].segments[0].height + Inches(12 * 4.33f);
  const float whole = get(upper).deflectionShear * get(upper).length * reach +
                      get(lower).deflectionShear * get(lower).length * Inches(10);
  EXPECT_GT(whole, 0);
  EXPECT_NEAR(piers[0].upperMoment + piers[1].upperMoment, whole, 0.001f * whole);
  EXPECT_NEAR(piers[0].upperMoment / piers[1].upperMoment, std::pow(piers[0].length / piers[1].length, 2), 1e-4);
}

// Tests the strap above a window in the middle of the lower wall. It resists the couple V h / L of this wall, where V
// is the shear of the wall, h its height and L its length. The couple of the upper wall is added if segments of that
// wall end above the edges of the window. If an upper segment of 8 ft stands above the window instead, its hold-downs,
// 93 in apart, cause a couple V h / 93 in the opposite direction.
TEST(ForceTransfer, IncludesOverturningForcesOfWallsAboveOpenings) {
  const Country country(REGION::USA);
  const struct {
    std::vector<std::pair<float, float>> windows;  // of the upper wall; the lower wall has one in its middle
    float load;                                    // load on the lower level, lb/ft
    float share;                                   // couple from the upper wall, divided by its V h / L
    WallType above = WallType::Segmented;
  } cases[] = {{{}, 100, 0},
               {{{144, 216}}, 100, 1},
               {{{144, 216}}, 100, 1, WallType::Perforated},  // the upper segments are anchored all along
               {{{40, 100}}, 100, 0},
               {{{24, 132}, {228, 336}}, 0, 1 - 360 / 93.0f}};
  for (const auto& c : cases) {
    DesignedHouse house;
    house.structure = Build({.levels = 2, .roof = WRoofStyle::Flat});
    house.input.settings.holddowns.addJoistDepth = false;
    house.input.settings.holddowns.autoOffset = false;
    house.input.settings.holddowns.offset = Inches(1.5f);
    std::array<int, 2> walls{};
    for (int i = 0; i < house.structure.walls.GetSize(); ++i) {
      WShearWall& wall = *house.structure.walls[i];
      Sheathe(wall, 6);
      wall.type = WallType::Segmented;
      if (wall.faceIndex == WFaceIndex::East) walls.at(static_cast<size_t>(wall.level - 1)) = i;
    }
    house.structure.walls[walls[0]]->type = WallType::ForceTransfer;
    house.structure.walls[walls[1]]->type = c.above;
    house.AddOpening(walls[0], 144, 216, 24, 72);
    for (const auto& [from, to] : c.windows) house.AddOpening(walls[1], from, to, 24, 72);
    for (const int level : {1, 2}) {
      const float load = ToInternalForcePerLength(level == 1 ? c.load : 100, Imperial, Scale::Pound, Scale::Foot);
      AddFaceLoad(house.structure,
                  {.type = WLoadType::WindShear, .end = Inches(480), .atStart = load, .atEnd = load, .level = level});
    }
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(house.structure, house.input, progress);
    const WallResults& lower = results.walls[walls[0]];
    const auto getForce = [&](int wall) { return results.walls[wall].designs(DesignRow::WindSide1, Flexible).force; };
    const WPier& strap = lower.piers.GetPiers()[lower.piers.GetOpenings()[0].above];
    const float couple = std::abs(getForce(walls[0]) + c.share * getForce(walls[1])) * 96 / 360;
    const int along = GetDirection(WLineOrientation::ConstantX);
    EXPECT_GT(getForce(walls[1]), 0);
    EXPECT_NEAR(std::abs(strap.force[along][GetPierCase(DesignRow::WindSide1, Flexible)]) * Inches(48), couple,
                0.01f * couple)
        << c.share;
    // The design ratio of the wall is the greatest ratio of unit shear to sheathing strength among its parts.
    const WallDesign& design = lower.designs(DesignRow::WindSide1, Flexible);
    float use = 0;
    for (const WPier& pier : lower.piers.GetPiers())
      use = std::max(use, std::abs(pier.force[along][GetPierCase(DesignRow::WindSide1, Flexible)]) /
                              (design.sides[0].capacity * pier.aspectFactors[0]));
    EXPECT_NEAR(design.ratio, use, 0.005f * use) << c.share;
    EXPECT_NEAR(design.maxUnitShear / design.partStrength, use, 0.005f * use) << c.share;
  }
}

// A house of three storeys, whose east walls have their windows above one another. The strap above the lowest window
// resists the couples V h / L of all three walls, whichever way the upper walls are anchored. V is the shear of a wall,
// h its height and L its length. If the wall in the middle has no window, it carries the forces of the top wall to its
// ends, so only the couple of the lowest wall is left.
TEST(ForceTransfer, IncludesOverturningForcesOfAllStoreysAbove) {
  const Country country(REGION::USA);
  constexpr WallType Whole = WallType::ForceTransfer;
  using enum WallType;
  const struct {
    WallType middle, top;
    bool window = true;  // in the middle wall
  } cases[] = {{Segmented, Segmented},  {Perforated, Perforated},      {Segmented, Perforated},
               {Perforated, Segmented}, {Segmented, Segmented, false}, {Segmented, Perforated, false}};
  for (const auto& c : cases) {
    DesignedHouse house;
    house.structure = Build({.levels = 3, .roof = WRoofStyle::Flat});
    house.input.settings.holddowns.addJoistDepth = false;
    house.input.settings.holddowns.autoOffset = false;
    house.input.settings.holddowns.offset = Inches(1.5f);
    std::array<int, 3> walls{};
    for (int i = 0; i < house.structure.walls.GetSize(); ++i) {
      WShearWall& wall = *house.structure.walls[i];
      Sheathe(wall, 6);
      wall.type = Segmented;
      if (wall.faceIndex == WFaceIndex::East) walls.at(static_cast<size_t>(wall.level - 1)) = i;
    }
    const std::array types{Whole, c.middle, c.top};
    for (size_t level = 0; level < walls.size(); ++level) {
      house.structure.walls[walls[level]]->type = types[level];
      if (level != 1 || c.window) house.AddOpening(walls[level], 144, 216, 24, 72);
    }
    const float load = ToInternalForcePerLength(30, Imperial, Scale::Pound, Scale::Foot);
    for (const int level : {1, 2, 3})
      AddFaceLoad(house.structure,
                  {.type = WLoadType::WindShear, .end = Inches(480), .atStart = load, .atEnd = load, .level = level});
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(house.structure, house.input, progress);
    float sum = 0;
    for (const int wall : walls) {
      const float force = std::abs(results.walls[wall].designs(DesignRow::WindSide1, Flexible).force);
      ASSERT_GT(force, 0);
      if (c.window || wall == walls[0]) sum += force;
    }
    const WWallPiers& piers = results.walls[walls[0]].piers;
    const WPier& strap = piers.GetPiers()[piers.GetOpenings()[0].above];
    const float force =
        strap.force[GetDirection(WLineOrientation::ConstantX)][GetPierCase(DesignRow::WindSide1, Flexible)];
    EXPECT_NEAR(std::abs(force) * Inches(48), sum * 96 / 360, 0.01f * sum * 96 / 360)
        << static_cast<int>(c.middle) << " below " << static_cast<int>(c.top);
  }
}

// The gable above a wall of 30 ft has slopes of 30 degrees. The wind force enters along these slopes, on average 4.33
// ft above the wall. A strap at a window resists a couple: this force times `height` / 30 ft. At a window near the end
// of the wall, `height` is 8 + 4.33 - 2.31 ft, since the gable is 2.31 ft high there and resists the force up to this
// height. In the middle, `height` is that of a wall without a gable.
TEST(ForceTransfer, IncludesTheForceOfAGableUpToTheOpening) {
  const Country country(REGION::USA);
  const struct {
    float from, to;
    double height;
  } cases[] = {{24, 72, 8 + 4.330 - 2.309}, {288, 336, 8 + 4.330 - 2.309}, {144, 216, 8}};
  for (const auto& c : cases) {
    DesignedHouse house;
    house.structure = Build({.roof = WRoofStyle::Gable});
    for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 6);
    const int east = 1;
    ASSERT_EQ(house.structure.walls[east]->faceIndex, WFaceIndex::East);
    house.structure.walls[east]->type = WallType::ForceTransfer;
    house.AddOpening(east, c.from, c.to, 24, 72);
    const WallResults wall = house.Design(100, WLoadType::WindShear).walls[east];
    const double force = wall.designs(DesignRow::WindSide1, Flexible).force, couple = force * c.height / 30;
    ASSERT_GT(force, 0);
    const WPier& strap = wall.piers.GetPiers()[wall.piers.GetOpenings()[0].above];
    const int along = GetDirection(WLineOrientation::ConstantX);
    EXPECT_NEAR(strap.force[along][GetPierCase(DesignRow::WindSide1, Flexible)] * 48, couple, 0.002 * couple) << c.from;
  }
}

// The lower wall has no strength left for the force of its own storey, so a second wall on the line resists this force.
// The lower wall still fails if the overturning forces of the wall above are too large.
TEST(ForceTransfer, FailsUnderTheForcesOfTheWallAboveAlone) {
  const Country country(REGION::USA);
  for (const float plf : {100, 700}) {
    DesignedHouse house;
    house.input.settings.design.distribution = ForceSharing::ByCapacity;
    house.structure = Build({.levels = 2, .roof = WRoofStyle::Flat});
    std::array<int, 2> walls{};
    for (int i = 0; i < house.structure.walls.GetSize(); ++i) {
      const WShearWall& wall = *house.structure.walls[i];
      if (wall.faceIndex == WFaceIndex::East) walls.at(static_cast<size_t>(wall.level - 1)) = i;
    }
    const float plane = house.structure.walls[walls[0]]->GetPlaneCoordinate() - Inches(4);
    AddWall(house.structure, {plane, 0}, {plane, Inches(360)}, 1);
    for (WShearWall* wall : house.structure.walls) {
      Sheathe(*wall, 6);
      wall->type = WallType::Segmented;
    }
    for (const int wall : walls) house.AddOpening(wall, 144, 216, 24, 72);
    house.structure.walls[walls[0]]->type = WallType::ForceTransfer;
    UpdateShearLines(house.structure, house.input.settings.design);
    const float load = ToInternalForcePerLength(plf, Imperial, Scale::Pound, Scale::Foot);
    AddFaceLoad(house.structure,
                {.type = WLoadType::WindShear, .end = Inches(480), .atStart = load, .atEnd = load, .level = 2});
    WProgress progress;
    const BuildingDesignResults results = DesignBuilding(house.structure, house.input, progress);
    const WallDesign& design = results.walls[walls[0]].designs(DesignRow::WindSide1, Flexible);
    EXPECT_EQ(design.shear, plf > 100 ? CheckStatus::Failed : CheckStatus::Passed);
    EXPECT_LT(design.ratio, 3);
    const auto told = std::ranges::find(results.findings, FindingCode::WallFailed, &RunFinding::code);
    ASSERT_EQ(told != results.findings.end(), plf > 100);
    if (plf == 100) continue;
    EXPECT_EQ(design.force, 0);
    EXPECT_NEAR(told->values.at(0) / told->values.at(1), design.ratio, 0.01f) << "the finding is about the same part";
  }
}

// TQR 4.3.3 and 2.3.3, O86 6.4.2: in wet or hot service, studs and panels are less stiff.
TEST(Deflection, IsLargerInWetAndHotService) {
  const auto getSteps = [](float moisture, int heat) {
    DesignedHouse house;
    house.input.defaultHolddown = MakeElasticHolddown();
    LayoutDesignSettings& settings = house.input.settings.design;
    settings.fourTerm = true;
    settings.moisture[LayoutDesignSettings::InService] = moisture;
    settings.temperatureRange = heat;
    Sheathe(*house.structure.walls[1], 4);
    return house.Design(100).walls[1].segments[0].cases(Seismic, Flexible).deflection[0];
  };
  for (REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    const DeflectionSteps dry = getSteps(0.1f, 0), wet = getSteps(0.25f, 0);
    ASSERT_GT(dry.bending, 0);
    EXPECT_NEAR(wet.bending / dry.bending, 1 / (IsUSA() ? 0.9 : 0.94), 1e-3);
    EXPECT_NEAR(wet.shear[0] / dry.shear[0], 1 / 0.85, 1e-3);
    if (IsUSA()) EXPECT_NEAR(getSteps(0.1f, 2).bending / dry.bending, 1 / 0.9, 1e-3);
  }
}

// One end of the wall is lifted with 200 lb, and has 50 lb of dead load in reserve. The other end is compressed with
// 300 lb, of which 200 lb come from shear.
TEST(SharingByStiffness, DeadLoadDelaysUpliftUnderShear) {
  const SegmentEndForces lifted{.shear = 200, .reserve = 50}, pressed{.compression = 300, .shear = -200};
  EXPECT_EQ(GetUnderShear(lifted, 1).reserve, 50);
  EXPECT_NEAR(GetUnderShear(lifted, 1.2f).tension, 0, 1e-3);
  EXPECT_NEAR(GetUnderShear(lifted, 1.2f).reserve, 10, 1e-3);
  const SegmentEndForces more = GetUnderShear(lifted, 1.5f);
  EXPECT_NEAR(more.tension, 50, 1e-3);
  EXPECT_EQ(more.reserve, 0);
  EXPECT_NEAR(GetUnderShear(more, 1 / 1.5f).reserve, 50, 1e-3);
  EXPECT_NEAR(GetUnderShear(pressed, 1.5f).compression, 400, 1e-3);
}

// The share of a line in the force of a rigid diaphragm follows from the stiffness
// that the line's walls have under this share.
TEST(SharingByStiffness, GivesLinesTheStiffnessOfTheirWalls) {
  for (REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    DesignedHouse house;
    house.input.defaultHolddown = MakeElasticHolddown();
    house.input.settings.design.fourTerm = true;
    if (region == REGION::Canada)
      for (WShearWall* wall : house.structure.walls) wall->sides[0].sheathing.material = SheathingMaterial::Osb;
    house.AddOpening(3, 60, 290, 0, 80);  // the west wall keeps 130 of 360 in
    const BuildingDesignResults results = house.Design(300);
    const LevelAnalysis* analysis = results.storeys[0].FindAnalysis({.diaphragm = WDiaphragmMode::Rigid});
    ASSERT_NE(analysis, nullptr);
    std::array<double, 2> stiffness{};  // of the west wall and of the east wall
    const std::array walls{3, 1};
    for (size_t side : {0u, 1u})
      for (const SegmentResults& segment : results.walls[walls[side]].segments)
        stiffness[side] += segment.cases(Seismic, WDiaphragmMode::Rigid).stiffness;
    const double west = analysis->lines.at(0).direct / analysis->total;
    EXPECT_NEAR(west, stiffness[0] / (stiffness[0] + stiffness[1]), 0.006);
    EXPECT_LT(west, 0.45);
  }
}

// Force-transfer walls of gypsum wallboard have no strength. So only one wall in each direction resists, and nothing
// keeps a rigid diaphragm from rotating. The run fails, whether or not flexible diaphragms are designed for as well.
TEST(SharingByStiffness, FailsForARigidDiaphragmWithOneLineInEachDirection) {
  const Country country(REGION::USA);
  for (const bool flexible : {false, true}) {
    DesignedHouse house;
    house.structure.flexibleAnalysis = flexible;
    for (int wall : {2, 3}) {
      house.structure.walls[wall]->sides[0].sheathing.material = SheathingMaterial::GypsumWallboard;
      house.structure.walls[wall]->type = WallType::ForceTransfer;
      house.AddOpening(wall, 40, 320, 0, 80);
    }
    const BuildingDesignResults results = house.Design(100, WLoadType::WindShear);
    EXPECT_TRUE(HasFinding(results.findings, FindingCode::RigidImpossible));
    EXPECT_TRUE(::HasFailure(results.findings));
  }
}

TEST(SharingByStiffness, GivesALargerDeflectionForALargerForce) {
  const Country country(REGION::USA);
  LineInside line;
  line.house.input.settings.design.fourTerm = true;
  for (WShearWall* wall : line.house.structure.walls) {  // with entered constructions, which the design doesn't change
    wall->sides[0].sheathing.thickness = 15 / 32.0f;
    wall->sides[0].fastening.size = 8;
    wall->sides[0].fastening.edgeSpacing = 3;
    wall->sides[0].fastening.fieldSpacing = 12;
  }
  float before = 0;
  for (float plf : {100.0f, 200.0f, 400.0f}) {
    const BuildingDesignResults results = line.house.Design(plf);
    const float moved = results.walls[line.second].segments[0].cases(Seismic, Flexible).deflection[0].total;
    EXPECT_GE(moved, 2 * before);
    before = moved;
  }
}
}  // namespace
