// Tests the limits of LTRP 4.2 for the spans and cantilevers of floors and roofs, each just below and just above.
#include "building/lateral/FindingCode.h"
#include "building/structure/LevelSetup.h"
#include "building/structure/StoreyEdits.h"
#include "tests/building/capacity/DesignedHouse.h"

namespace {

struct Rect {
  float west, south, east, north;  // ft
};

// A house that consists of blocks. Its exterior walls in the given places are no shear walls.
struct BlockHouse {
  explicit BlockHouse(const std::vector<Rect>& blocks, int storeys = 1) {
    const StoreyDefaults storey{96, 10, 13.75f};
    ResetStoreys(structure, storey);
    for (const Rect& block : blocks)
      structure.blocks.AddNewBlock({12 * block.west, 12 * block.south}, {12 * block.east, 12 * block.north},
                                   structure.storeys, 1, {WRoofStyle::Flat, 0, 0});
    for (int block = 0; block < structure.blocks.GetSize(); ++block) SetLevelCount(structure, block, storeys, storey);
    for (int level = 1; level <= storeys; ++level) SetUpLevel(structure, level, {});
    for (WShearWall* wall : structure.walls) {
      wall->type = WallType::Segmented;
      Sheathe(*wall, 4);
    }
  }

  // Lets the walls that run north-south at this coordinate resist no forces.
  void Open(float x) {
    for (WShearWall* wall : structure.walls)
      if (wall->GetOrientation() == WLineOrientation::ConstantX && std::abs(wall->GetPlaneCoordinate() - 12 * x) < 1)
        wall->type = WallType::NotShearWall;
  }

  RunFindings Design(WLoadType type, bool deflections = true) {
    UpdateShearLines(structure, {});
    const auto [low, high] = structure.blocks.GetExtents();
    for (int level = 1; level <= structure.GetLevelCount(); ++level)
      for (const WFaceIndex face : {WFaceIndex::South, WFaceIndex::West})
        AddFaceLoad(structure, {.type = type,
                                .face = face,
                                .end = face == WFaceIndex::South ? high.x : high.y,
                                .atStart = 2,
                                .atEnd = 2,
                                .level = level});
    WProgress progress;
    DesignInput input;
    input.settings.design.calculateDeflection = deflections;
    return DesignBuilding(structure, input, progress).findings;
  }

  WStructure structure;
};

const RunFinding* Find(const RunFindings& findings, FindingCode code) {
  const auto found = std::ranges::find(findings, code, &RunFinding::code);
  return found == findings.end() ? nullptr : &*found;
}

// The house is 30 ft wide and has no shear wall in the east, so it is irregular in torsion. It may cantilever by 30 ft
// with one storey, and by 0.67 x 30 = 20.1 ft with more. With flexible diaphragms alone the program doesn't find the
// torsion. Then the same limits apply, unless the user has entered that the building is regular. In that case the
// cantilever may have 35 ft, which the finding names.
TEST(DiaphragmLimits, OfCantileversDependOnTheStoreysOfTheBuilding) {
  const Country usa(REGION::USA);
  struct Case {
    int storeys;
    float reach;
    bool forbidden;
  };
  for (const Case& each : {Case{1, 29.9f, false}, {1, 30.1f, true}, {2, 20, false}, {2, 20.2f, true}})
    for (const bool rigid : {true, false}) {
      SCOPED_TRACE(Format("%d %g %d", each.storeys, each.reach, rigid));
      const float inner = 15, length = inner + each.reach;
      BlockHouse house({{0, 0, length, 30}}, each.storeys);
      house.Open(length);
      for (int level = 1; level <= each.storeys; ++level)
        Sheathe(*house.structure.walls[AddWall(house.structure, {12 * inner, 0}, {12 * inner, 360}, level)], 4);
      house.structure.rigidAnalysis = rigid;
      const auto isForbidden = [&] {
        const RunFindings findings = house.Design(WLoadType::Seismic);
        const RunFinding* found = Find(findings, FindingCode::CantileverForbidden);
        if (found) EXPECT_EQ(found->detail, rigid ? FindingDetail::None : FindingDetail::NotKnown);
        if (found && !rigid) EXPECT_NEAR(found->values.at(2), 12 * 35, 0.01);
        return found != nullptr;
      };
      EXPECT_EQ(isForbidden(), each.forbidden);
      house.structure.site.seismic.torsionByProgram = false;
      if (!rigid) EXPECT_FALSE(isForbidden());
    }
}

// Under wind alone, a regular building may cantilever by 1.5 times the width of each wing, and by 35 ft.
TEST(DiaphragmLimits, OfCantileversDependOnTheWidthOfTheWing) {
  const Country usa(REGION::USA);
  struct Case {
    const char* name;
    std::vector<Rect> wings;
    float limit;  // ft; 0: permitted
  };
  for (const Case& each : {Case{"just short enough", {{40, 0, 54.9f, 10}}, 0},
                           {"just too long", {{40, 0, 55.1f, 10}}, 15},
                           {"up to 35 ft", {{40, 0, 74.9f, 25}}, 0},
                           {"beyond 35 ft", {{40, 0, 75.1f, 25}}, 35},
                           {"6 ft are always permitted", {{40, 0, 46, 3}}, 0},
                           {"beside a wing with an end wall", {{40, 0, 56, 10}, {40, 20, 60, 30}}, 15}}) {
    SCOPED_TRACE(each.name);
    std::vector<Rect> blocks{{0, 0, 40, 30}};
    blocks.insert(blocks.end(), each.wings.begin(), each.wings.end());
    BlockHouse house(blocks);
    house.Open(each.wings[0].east);
    const RunFindings findings = house.Design(WLoadType::WindShear);
    const RunFinding* found = Find(findings, FindingCode::CantileverForbidden);
    ASSERT_EQ(found != nullptr, each.limit > 0);
    if (found) EXPECT_NEAR(found->values.at(1), 12 * each.limit, 0.01);
  }
}

// The program doesn't calculate how far a cantilever deflects in earthquakes, and says so if it is longer than 15 ft.
TEST(DiaphragmLimits, OfDriftIncludeLongCantilevers) {
  const Country usa(REGION::USA);
  for (const WLoadType type : {WLoadType::Seismic, WLoadType::WindShear})
    for (const float reach : {14.9f, 15.1f}) {
      BlockHouse house({{0, 0, 80 + reach, 30}});
      house.Open(80 + reach);
      Sheathe(*house.structure.walls[AddWall(house.structure, {960, 0}, {960, 360})], 4);
      const bool told = Find(house.Design(type), FindingCode::CantileverBends) != nullptr;
      EXPECT_EQ(told, type == WLoadType::Seismic && reach > 15) << reach;
    }
}

// The top storey of 60 x 30 ft projects beyond lower storeys that are shorter, as over a carport that isn't drawn. The
// floor below it reaches as far as the top storey, but not the floor of the storey below.
TEST(DiaphragmLimits, ApplyToFloorsBelowAProjectingStorey) {
  const Country usa(REGION::USA);
  struct Case {
    int storeys;
    float length;                // of the lower storeys, in ft
    std::vector<int> forbidden;  // on these levels
  };
  for (const Case& each : {Case{2, 25.1f, {}}, {2, 24.9f, {1}}, {3, 25.1f, {}}, {3, 24.9f, {2}}}) {
    SCOPED_TRACE(Format("%d %g", each.storeys, each.length));
    const float length = each.length;
    BlockHouse house({{0, 0, 60, 30}}, each.storeys);
    for (WShearWall* wall : house.structure.walls) {
      if (wall->level == each.storeys) continue;
      const bool isEast = wall->GetOrientation() == WLineOrientation::ConstantX && wall->GetPlaneCoordinate() > 1;
      const WPoint low = wall->GetLowEnd(), high = wall->GetHighEnd(true);
      const auto shorten = [&](float x) { return std::min(x, 12 * length); };
      wall->SetFromCorners({isEast ? 12 * length : shorten(low.x), low.y, low.z},
                           {isEast ? 12 * length : shorten(high.x), high.y, high.z}, house.structure.points);
    }
    std::vector<int> levels;
    for (const RunFinding& finding : house.Design(WLoadType::WindShear))
      if (finding.code == FindingCode::CantileverForbidden) levels.push_back(finding.level);
    EXPECT_EQ(levels, each.forbidden);
  }
}

// A house of 40 x 20 ft has three storeys. Its lowest storey is open in the east, 16 ft beyond a shear wall, where its
// floor may cantilever by 0.67 x 20 = 13.4 ft. The third storey is 8 ft wider or longer, which changes neither the
// width nor the reach of the floor on the lowest storey.
TEST(DiaphragmLimits, IgnoreStoreysThatDoNotStandOnTheFloor) {
  const Country usa(REGION::USA);
  for (const auto& [length, width] : {std::pair(40.0f, 20.0f), {40, 28}, {48, 20}}) {
    SCOPED_TRACE(Format("%g x %g", length, width));
    BlockHouse house({{0, 0, length, width}}, 3);
    WStructure& structure = house.structure;
    for (WShearWall* wall : structure.walls) {
      if (wall->level == 3) continue;
      const auto shorten = [](const WPoint& end) {
        return WPoint(std::min(end.x, 480.0f), std::min(end.y, 240.0f), end.z);
      };
      wall->SetFromCorners(shorten(wall->GetLowEnd()), shorten(wall->GetHighEnd(true)), structure.points);
    }
    for (WShearWall* wall : structure.walls)
      if (wall->level == 1 && wall->GetOrientation() == WLineOrientation::ConstantX && wall->GetPlaneCoordinate() > 1)
        wall->type = WallType::NotShearWall;
    for (const int level : {1, 2, 3}) Sheathe(*structure.walls[AddWall(structure, {288, 0}, {288, 240}, level)], 4);
    const RunFindings findings = house.Design(WLoadType::Seismic);
    const auto found = std::ranges::find_if(findings, [](const RunFinding& finding) {
      return finding.code == FindingCode::CantileverForbidden && finding.level == 1;
    });
    ASSERT_NE(found, findings.end());
    EXPECT_NEAR(found->values.at(0), 12 * 16, 0.01);
    EXPECT_NEAR(found->values.at(1), 160, 0.01);
  }
}

// A floor may span 4 times its width. A wing is judged by its own width, also if the house has no wall beside it.
TEST(DiaphragmLimits, OfSpansDependOnTheWidthOfTheWing) {
  const Country usa(REGION::USA);
  struct Case {
    const char* name;
    std::vector<Rect> wings;
    float open, inner;  // without shear walls there; x of a cross wall in the first wing, ft
    bool refused;
  };
  for (const Case& each : {Case{"just short enough", {{20, 0, 67.9f, 12}}, 20, 0, false},
                           {"just too long", {{20, 0, 68.1f, 12}}, 20, 0, true},
                           {"with a cross wall", {{20, 0, 80, 12}}, 20, 50, false},
                           {"beside a wing with a cross wall", {{20, 0, 80, 12}, {20, 28, 80, 40}}, 0, 50, true}}) {
    SCOPED_TRACE(each.name);
    std::vector<Rect> blocks{{0, 0, 20, 40}};
    blocks.insert(blocks.end(), each.wings.begin(), each.wings.end());
    BlockHouse house(blocks);
    if (each.open > 0) house.Open(each.open);
    if (each.inner > 0) AddWall(house.structure, {12 * each.inner, 0}, {12 * each.inner, 144});
    EXPECT_EQ(Find(house.Design(WLoadType::WindShear), FindingCode::DiaphragmSlender) != nullptr, each.refused);
  }
}

// In a building that is irregular in torsion, a rigid floor may be 1.5 times as long as wide. If walls are designed for
// flexible floors too, a longer one is only reported, and not at all in Seismic Design Category A.
TEST(DiaphragmLimits, OfRigidFloorsDependOnTorsion) {
  const Country usa(REGION::USA);
  using enum RunFinding::Severity;
  struct Case {
    float length;
    bool flexible, irregular;
    std::optional<RunFinding::Severity> told;
    bool deflections = true;  // without them the program doesn't know whether the building is irregular
    bool categoryA = false;
  };
  for (const Case& each : {Case{44.9f, false, true, {}},
                           {45.1f, false, true, Failure},
                           {45.1f, true, true, Warning},
                           {45.1f, false, false, {}},
                           {44.9f, false, true, {}, false},
                           {45.1f, false, true, Failure, false},
                           {45.1f, true, true, {}, false},
                           {45.1f, true, true, {}, true, true},
                           {45.1f, false, true, Failure, true, true}}) {
    SCOPED_TRACE(Format("%g %d %d", each.length, each.flexible, each.irregular));
    BlockHouse house({{0, 0, each.length, 30}});
    if (each.irregular) house.Open(each.length);
    const float inner = 12 * (each.length - 15);
    Sheathe(*house.structure.walls[AddWall(house.structure, {inner, 0}, {inner, 360})], 4);
    house.structure.flexibleAnalysis = each.flexible;
    if (each.categoryA) {
      house.structure.site.seismic.acceleration = {0.1f, 0, 0.03f};
      house.structure.site.seismic.torsionByProgram = false;  // in category A the program finds less torsion
      house.structure.site.seismic.SetIrregularity(SiteIrregularity::Torsional);
    }
    const RunFindings findings = house.Design(WLoadType::Seismic, each.deflections);
    const RunFinding* found = Find(findings, FindingCode::DiaphragmTooLong);
    ASSERT_EQ(found != nullptr, each.told.has_value());
    if (found) EXPECT_EQ(found->severity, *each.told);
    if (found) EXPECT_EQ(found->subject, each.flexible ? "line 2" : "");  // the line next to the open end
  }
}

}  // namespace
