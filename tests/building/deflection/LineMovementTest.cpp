// Tests how far shear lines deflect, and which part of a rigid diaphragm's force they resist. These are cases in which
// a simpler calculation gives another result.
#include "building/lateral/FindingCode.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {
constexpr WDiaphragmMode Flexible = WDiaphragmMode::Flexible, Rigid = WDiaphragmMode::Rigid;
constexpr DesignRow Seismic = DesignRow::SeismicSide1;
constexpr int North = 0, East = 1, South = 2, West = 3;

int AddWallInside(DesignedHouse& house) {
  const int wall = AddWall(house.structure, {Inches(240), 0}, {Inches(240), Inches(144)});
  WShearWall& made = *house.structure.walls[wall];
  made.sides[1] = house.structure.walls[East]->sides[1];
  made.spacing = Inches(16);
  made.studModel.SetSpecies("S-P-F");
  UpdateShearLines(house.structure, house.input.settings.design);
  return wall;
}
const SegmentCase& GetPiece(const BuildingDesignResults& results, int wall, WDiaphragmMode diaphragm) {
  return results.walls[static_cast<size_t>(wall)].segments[0].cases(Seismic, diaphragm);
}

// The inner wall has no dead load, and its hold-downs resist only after it has drifted by 0.7
// in: the outer walls resist the whole force.
TEST(LineMovement, OfALooseWallEqualsThatOfTheDiaphragm) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.input.settings.holddowns.shrinkage = 1;
  const int inside = AddWallInside(house);
  for (int wall : {East, West}) house.HoldDown(wall, 500);
  const BuildingDesignResults results = house.Design(100);
  const float moved = GetPiece(results, inside, Rigid).deflection[1].total,
              others = GetPiece(results, East, Rigid).deflection[1].total;
  EXPECT_GT(others, 0);
  EXPECT_NEAR(moved, others, 0.2f * others);
  EXPECT_LT(GetPiece(results, inside, Rigid).designShear * 144, 0.03f * 2800);
}

// The inner wall is a force-transfer wall, but its panels aren't blocked, so the wall doesn't count. The whole force of
// 0.7 x 4000 lb goes to the other two lines.
TEST(LineMovement, GivesNoForceToAWallThatDoesNotCount) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.input.defaultHolddown = MakeElasticHolddown();
  WShearWall& inside = *house.structure.walls[AddWallInside(house)];
  inside.type = WallType::ForceTransfer;
  inside.sides[0].fastening.blocked = false;
  house.AddOpening(4, 48, 96, 36, 80);
  const BuildingDesignResults results = house.Design(100);
  for (int wall : {East, West})
    EXPECT_NEAR(results.At(FindLineOfWall(results.structure->lines, wall), 1).force(Seismic, Rigid), 1400, 5);
}

// The site has a design wind speed of 115 mph. A service wind of 100 mph causes 1.26 times the force for which the
// walls are designed, so their nails slip more than twice as far. Both outer walls have the same force, so a rigid
// diaphragm deflects as far as each wall by itself.
TEST(LineMovement, UnderServiceWindIncludesTheSlipOfNails) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.structure.site.wind.speed = ToInternalLength(115, Imperial, Scale::Mile) / 3600;
  house.input.settings.design.fourTerm = true;
  house.input.defaultHolddown = MakeElasticHolddown();
  for (const int wall : {East, West}) {
    Sheathe(*house.structure.walls[static_cast<size_t>(wall)], 6);
    house.AddOpening(wall, 60, 260, 30, 80);
  }
  const BuildingDesignResults results = house.Design(400, WLoadType::WindShear);
  const auto getDrift = [&](WDiaphragmMode diaphragm) {
    return results.walls[East].segments[0].cases(DesignRow::WindSide1, diaphragm).deflection[1];
  };
  const DeflectionSteps flexible = getDrift(Flexible);
  EXPECT_GT(flexible.holddown, 0.05f);
  EXPECT_NEAR(getDrift(Rigid).total, flexible.total, 0.01f * flexible.total);
}

// The diaphragm ties the segments of a line together, so they deflect alike. Each outer wall has a long and a short
// segment, and hold-downs with 0.2 in of slack. Under these forces of the service wind, dead load holds both segments
// down, it only just holds down the short one, or the short one lifts.
TEST(LineMovement, UnderServiceWindIsThatOfAllItsSegments) {
  for (const REGION region : {REGION::USA, REGION::Canada})
    for (const WDiaphragmMode diaphragm : {Flexible, Rigid})
      for (const float plf : {60.0f, 90.0f, 120.0f, 150.0f, 200.0f, 300.0f}) {
        SCOPED_TRACE(testing::Message() << "region " << static_cast<int>(region) << ", diaphragm "
                                        << static_cast<int>(diaphragm) << ", " << plf << " lb/ft");
        const Country country(region);
        DesignedHouse house;
        house.input.settings.design.fourTerm = true;
        house.input.settings.holddowns.extraDeformation = Inches(0.2f);
        house.input.defaultHolddown = MakeElasticHolddown();
        for (const int wall : {East, West}) {
          Sheathe(*house.structure.walls[static_cast<size_t>(wall)], 4);
          house.AddOpening(wall, 60, 100, 30, 80);
          house.HoldDown(wall, 200);
        }
        const std::vector<SegmentResults> segments = house.Design(plf, WLoadType::WindShear).walls[East].segments;
        ASSERT_EQ(segments.size(), 2);
        const auto getDrift = [&](size_t segment) {
          return segments[segment].cases(DesignRow::WindSide1, diaphragm).deflection[1].total;
        };
        EXPECT_GT(getDrift(0), 0);
        EXPECT_NEAR(getDrift(0), getDrift(1), 0.03f * getDrift(1));
      }
}

// Hold-downs with 0.2 in of slack let a wall drift by much more once the wind lifts the ends of all segments. Until
// then the segments that are held down restrain the others. Dead load W at the lifted end of a segment holds it down
// against a shear force of W x lever arm / 96 in. The forces below are the sums of these, calculated by hand. In the
// US, dead load has a factor of 0.9.
TEST(LineMovement, UnderServiceWindHasNoSlackBeforeAllEndsLift) {
  struct Opening {
    float from, to;
  };
  struct Row {
    std::vector<Opening> openings;
    float dead, liftingForce;  // in lb/ft and lb
  };
  const Row rows[] = {{{}, 40, 2231},  // 600 x 357 / 96
                      {{{160, 200}}, 80, 1963},
                      {{{100, 130}, {230, 260}}, 80, 1213},
                      {{{60, 100}, {180, 200}}, 80, 1421}};
  for (const REGION region : {REGION::USA, REGION::Canada})
    for (const Row& row : rows) {
      const Country country(region);
      // One wall resists the wind on 20 ft of the house. Service wind over design wind: (100 / 130)^2, in Canada 0.75.
      const float perForce = IsCanada() ? 1 / (20 * 0.75f) : 0.9f / (20 * 100 * 100 / (130 * 130.0f));
      float before = 0;
      for (const float share : {0.95f, 0.97f, 0.98f, 0.99f, 0.997f, 1.003f, 1.02f}) {
        SCOPED_TRACE(testing::Message() << "region " << static_cast<int>(region) << ", " << row.openings.size()
                                        << " openings, " << share << " times the force that lifts all ends");
        DesignedHouse house;
        house.structure.rigidAnalysis = false;
        house.input.settings.design.fourTerm = true;
        house.input.settings.holddowns.extraDeformation = Inches(0.2f);
        house.input.defaultHolddown = MakeElasticHolddown();
        for (const int wall : {East, West}) {
          WShearWall& own = *house.structure.walls[static_cast<size_t>(wall)];
          Sheathe(own, 4);
          own.sides[0].fastening.size = 8;
          for (const Opening& each : row.openings) house.AddOpening(wall, each.from, each.to, 30, 80);
          house.HoldDown(wall, row.dead);
        }
        const BuildingDesignResults results = house.Design(share * row.liftingForce * perForce, WLoadType::WindShear);
        float drift = 0;
        for (const SegmentResults& segment : results.walls[East].segments)
          drift = std::max(drift, segment.cases(DesignRow::WindSide1, Flexible).deflection[1].total);
        EXPECT_GT(drift, before);
        if (share < 1) {
          EXPECT_LT(drift, Inches(0.03f));
        } else {
          EXPECT_GT(drift, Inches(0.05f));
        }
        before = drift;
      }
    }
}

// A rigid diaphragm moves as one body, so a wall in its middle drifts by the mean of the two outer walls. The walls
// differ in length and dead load. So under these winds all ends are held down, some ends lift, or all ends lift.
// Together the walls resist the service wind on 40 ft of the house.
TEST(LineMovement, UnderServiceWindIsThatOfARigidBody) {
  for (const REGION region : {REGION::USA, REGION::Canada})
    for (const float plf : {60.0f, 100.0f, 150.0f, 200.0f, 300.0f}) {
      SCOPED_TRACE(testing::Message() << "region " << static_cast<int>(region) << ", " << plf << " lb/ft");
      const Country country(region);
      DesignedHouse house;
      house.input.settings.design.fourTerm = true;
      house.input.settings.holddowns.extraDeformation = Inches(0.1f);
      house.input.defaultHolddown = MakeElasticHolddown();
      const int inside = AddWallInside(house);
      const std::array walls{West, inside, East};
      const std::array deadLoads{60.0f, 100.0f, 200.0f};
      house.AddOpening(West, 60, 200, 30, 80);
      for (const size_t i : {0u, 1u, 2u}) {
        WShearWall& wall = *house.structure.walls[static_cast<size_t>(walls[i])];
        Sheathe(wall, 4);
        wall.sides[0].fastening.size = 8;
        house.HoldDown(walls[i], deadLoads[i]);
      }
      const BuildingDesignResults results = house.Design(plf, WLoadType::WindShear);
      std::array<float, 3> drifts{};
      float force = 0;
      for (const size_t i : {0u, 1u, 2u})
        for (const SegmentResults& segment : results.walls[static_cast<size_t>(walls[i])].segments) {
          const SegmentCase& own = segment.cases(DesignRow::WindSide1, Rigid);
          drifts[i] = std::max(drifts[i], own.deflection[1].total);
          force += std::abs(own.driftShear) * own.length;
        }
      EXPECT_GT(drifts[0], 1.5f * drifts[2]);
      EXPECT_NEAR(drifts[1], (drifts[0] + drifts[2]) / 2, 0.02f * drifts[1]);
      const float service = IsCanada() ? 0.75f : 100 * 100 / (130 * 130.0f);  // over the design wind
      EXPECT_NEAR(force, ToInternalForce(40 * plf * service, Imperial, Scale::Pound), 0.01f * force);
    }
}

// Each load case has its own equilibrium. So if wind also acts on another face of the house, no wall drifts less than
// under either wind alone. Hold-downs have a gap of 0.25 in, so walls are much softer once their ends lift.
TEST(LineMovement, UnderServiceWindIsNotReducedByAnotherWind) {
  for (const REGION region : {REGION::USA, REGION::Canada})
    for (const float west : {100.0f, 220.0f, 300.0f}) {
      SCOPED_TRACE(testing::Message() << "region " << static_cast<int>(region) << ", " << west << " lb/ft");
      const Country country(region);
      DesignedHouse house;
      house.input.settings.design.fourTerm = true;
      house.input.settings.holddowns.extraDeformation = Inches(0.25f);
      house.input.defaultHolddown = MakeElasticHolddown();
      house.AddOpening(West, 60, 200, 30, 80);
      house.AddOpening(North, 60, 300, 30, 80);
      for (const int wall : {North, East, South, West}) {
        Sheathe(*house.structure.walls[static_cast<size_t>(wall)], 4);
        house.HoldDown(wall, 100);
      }
      const auto getDrifts = [](const BuildingDesignResults& results) {
        std::array<float, 4> drifts{};
        for (size_t wall = 0; wall < drifts.size(); ++wall)
          for (const SegmentResults& segment : results.walls[wall].segments)
            drifts[wall] = std::max(drifts[wall], segment.cases(DesignRow::WindSide1, Rigid).deflection[1].total);
        return drifts;
      };
      const std::array fromWest = getDrifts(house.Design(west, WLoadType::WindShear, WFaceIndex::West)),
                       fromSouth = getDrifts(house.Design(300, WLoadType::WindShear));
      const float load = ToInternalForcePerLength(west, Imperial, Scale::Pound, Scale::Foot);
      AddFaceLoad(
          house.structure,
          {.type = WLoadType::WindShear, .face = WFaceIndex::West, .end = Inches(360), .atStart = load, .atEnd = load});
      WProgress progress;
      const std::array both = getDrifts(DesignBuilding(house.structure, house.input, progress));
      for (size_t wall = 0; wall < both.size(); ++wall)
        EXPECT_GE(both[wall], 0.99f * std::max(fromWest[wall], fromSouth[wall])) << "wall " << wall;
      EXPECT_NEAR(both[West], fromSouth[West], 0.01f * both[West]);
    }
}

// If panels are unblocked, the elongation of a hold-down is computed for an increased tension. The increase has to
// apply from the smallest uplift on, so that the deflection doesn't jump.
TEST(LineMovement, OfAnUnblockedWallGrowsSteadilyOnceItLifts) {
  const Country country(REGION::USA);
  float before = 0;
  int lifted = 0;
  for (float plf = 100; plf < 180; plf += 2) {
    DesignedHouse house;
    house.structure.rigidAnalysis = false;
    house.input.defaultHolddown = MakeElasticHolddown();
    house.input.defaultHolddown.displacements[0].displacementAtStrength = 5;
    for (int wall : {East, West}) {
      house.HoldDown(wall, 48);
      house.structure.walls[wall]->sides[0].fastening.blocked = false;
    }
    const SegmentCase piece = GetPiece(house.Design(plf), East, Flexible);
    if (piece.ends[0].tension <= 0) continue;
    if (++lifted > 1) EXPECT_NEAR(piece.deflection[1].total, before, 0.01) << plf;
    before = piece.deflection[1].total;
  }
  EXPECT_GT(lifted, 30);
}

// Some makers only list how far a hold-down elongates under its allowable force. In an earthquake, the allowable force
// is 0.7 of the full force, so the hold-down elongates by 1 / 0.7 times the listed value.
TEST(LineMovement, UsesTheAllowableMovementOfHolddownsWithoutAStrengthValue) {
  const Country country(REGION::USA);
  const auto lift = [](float atStrength) {
    DesignedHouse house;
    house.input.defaultHolddown = MakeElasticHolddown();
    house.input.defaultHolddown.displacements[0].displacement = 1;
    house.input.defaultHolddown.displacements[0].displacementAtStrength = atStrength;
    return GetPiece(house.Design(100), East, Flexible).deflection[1].total;
  };
  EXPECT_NEAR(lift(0), lift(1 / 0.7f), 1e-5);
  EXPECT_GT(lift(0), lift(0.5f) + 0.001f);
}

// With 51 lb/ft of dead load, the ends of the walls are only just held down. A little more force would lift an end, and
// elongate its hold-down by 2.5 in at once. Multiplied by Cd = 4, this adds 4 x 2.5 x 8 / 29.75 = 2.69 in to the drift,
// which is more than the allowed 2.4 in. So a warning reports the drift.
TEST(LineMovement, OfALiftedEndIsAmplifiedInTheDrift) {
  const Country country(REGION::USA);
  DesignedHouse house;
  house.structure.rigidAnalysis = false;
  house.structure.site.seismic.Cd = {4, 4};
  house.input.defaultHolddown = MakeElasticHolddown();
  house.input.defaultHolddown.alwaysAtCapacity = true;
  house.input.defaultHolddown.displacements[0].displacementAtStrength = 2.5f;
  for (int wall : {East, West}) house.HoldDown(wall, 51);
  const BuildingDesignResults results = house.Design(100);
  const auto told = std::ranges::find(results.findings, FindingCode::DriftNearlyFails, &RunFinding::code);
  ASSERT_NE(told, results.findings.end());
  EXPECT_NEAR(told->values[0], 2.69 + 4 * GetPiece(results, East, Flexible).deflection[1].total, 0.05);
}

// Shrinkage below its hold-downs lets the west wall drift, while dead load holds down the east wall and an inner wall.
// No force causes shrinkage, so that alone doesn't make the house irregular. Only if forces are shared by capacity,
// each line deflects by itself, with its slack.
TEST(LineMovement, OfALooseExteriorWallIsNoTorsionOfARigidFloor) {
  for (const REGION region : {REGION::USA, REGION::Canada})
    for (const ForceSharing sharing : {ForceSharing::ByStiffness, ForceSharing::ByCapacity}) {
      SCOPED_TRACE(testing::Message() << "region " << static_cast<int>(region) << " sharing "
                                      << static_cast<int>(sharing));
      const Country country(region);
      DesignedHouse house;
      house.input.settings.design.distribution = sharing;
      house.input.settings.holddowns.shrinkage = Inches(1);
      const int inside = AddWallInside(house);
      if (IsCanada())
        for (WShearWall* wall : house.structure.walls) wall->sides[0].sheathing.material = SheathingMaterial::Osb;
      for (int wall : {East, inside}) house.HoldDown(wall, 2000);
      const BuildingDesignResults results = house.Design(300);
      ASSERT_EQ(results.storeys[0].torsion[0].foundCases.size(), 4);
      for (const TorsionCase& each : results.storeys[0].torsion[0].foundCases)
        EXPECT_EQ(each.ratio > 1.2, sharing == ForceSharing::ByCapacity) << each.ratio;
    }
}

// Accidental eccentricity adds a little force to the walls on one side. This may be just enough to lift their ends, and
// to elongate their hold-downs by 0.7 in. That alone doesn't make the house irregular.
TEST(LineMovement, OfASymmetricalHouseCausesNoTorsion) {
  const Country country(REGION::USA);
  for (const ForceSharing sharing : {ForceSharing::ByStiffness, ForceSharing::ByCapacity})
    for (float plf = 40; plf <= 60; plf += 2) {
      SCOPED_TRACE(plf);
      DesignedHouse house;
      house.input.settings.design.distribution = sharing;
      house.input.settings.holddowns.shrinkage = 2.5f;
      for (int wall : {East, West}) house.HoldDown(wall, plf);
      EXPECT_FALSE(house.Design(100).storeys[0].torsion[0].designedIrregular);
    }
}
}  // namespace
