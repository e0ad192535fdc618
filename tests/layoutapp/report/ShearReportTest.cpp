// Checks walls in the report: their materials and their strength.
#include <gtest/gtest.h>

#include "building/generation/gravity/GravityLoads.h"
#include "building/lateral/FindingCode.h"
#include "building/structure/NewWalls.h"
#include "building/structure/StoreyEdits.h"
#include "building/structure/WallMoves.h"
#include "common/settings/layout/LayoutSettings.h"
#include "common/units/AreaLoads.h"
#include "layoutapp/report/FindingTexts.h"
#include "layoutapp/report/IrregularityRestrictions.h"
#include "layoutapp/report/Verdict.h"
#include "layoutapp/report/sections/ShearResultRows.h"
#include "tests/building/capacity/DesignedHouse.h"
#include "tests/layoutapp/report/FirstPage.h"
#include "tests/layoutapp/report/ReportHouse.h"
#include "tests/member/MadeMaterials.h"

namespace {

std::string WriteReport(DesignedHouse& house, float plf, WLoadType type) {
  LayoutContent content;
  LayoutResults results;
  results.design = std::make_shared<BuildingDesignResults>(house.Design(plf, type));
  results.settings.design = house.input.settings.design;
  content.structure = house.structure;
  ReportChoice choice;
  choice.settings.format.UnitSystem = DisplayUnitSystem;
  return Describe(BuildBuildingReport(BuildingReportInput(content, results, choice)));
}

void ExpectLines(const std::string& report, std::initializer_list<const char*> lines) {
  for (const char* line : lines) EXPECT_NE(report.find(std::string(line) + "\n"), std::string::npos) << line;
}

}  // namespace

// A wind load of 200 plf on 40 ft, times the load factor 0.6, acts on two lines of 30 ft. Panels of 5/16 in with nails
// at 6 in resist 560 / 2 lb/ft, times 0.92 for framing with a specific gravity of 0.42.
TEST(ShearReport, ShowsForceStrengthAndMaterialsOfAUsWall) {
  const Country usa(REGION::USA);
  DesignedHouse house;
  house.AddOpening(2, 100, 160, 0, 80);
  const std::string report = WriteReport(house, 200, WLoadType::WindShear);
  ExpectLines(report, {"Ln1, Lev1 | 1^ | Both | SW,NE | Full | 80 | 2.400 | 1.0 | 258 | 258 | 7.728 | 0.31",
                       "1 | Ext | Structural I | 24/0 | 5/16 | 3 | Horz | 32500 | 8d | Common | N | 6 | 12 | Y | 1",
                       "1 | S-P-F | SS | 1.50 | 5.50 | 16 | 0.42 | 1.50 | 425",
                       "Segment 1 | 0.00 | 0.00 | 8.33 | 8.33 | 8.33 | 0.96 | 8.00 | 2 | 2",
                       "Opening 1 | 0.00 | 8.33 | 13.33 | 5.00 | - | - | 6.67 | 2 | 2"});
}

// If the joints of both faces met on one stud, the nails would split it.
TEST(ShearReport, SaysWherePanelJointsMustNotShareAStud) {
  const Country usa(REGION::USA);
  for (const auto& [inside, nails, told] : {std::tuple(SheathingMaterial::StructuralI, 4.0f, true),
                                            {SheathingMaterial::StructuralI, 6.0f, false},
                                            {SheathingMaterial::GypsumWallboard, 4.0f, false}}) {
    DesignedHouse house;
    for (WShearWall* wall : house.structure.walls) {
      wall->sides[1].sheathing.material = inside;
      for (SheathingSide& side : wall->sides) side.fastening.edgeSpacing = nails;
    }
    const std::string report = WriteReport(house, 200, WLoadType::WindShear);
    EXPECT_EQ(report.find("11. Both faces are sheathed") != std::string::npos, told) << nails;
  }
}

TEST(ShearReport, NamesTheUsersDatabaseOfStuds) {
  const Country usa(REGION::USA);
  AddMadeMaterial("Mill", DatabaseType::Wall, "Lumber-soft", DatabaseType::Wall, [](MaterialDatabase&) {});
  for (const bool own : {false, true}) {
    DesignedHouse house;
    for (WShearWall* wall : house.structure.walls)
      if (own)
        wall->studModel.data.product.SetMaterial(DatabaseType::Wall, "Mill"), wall->studModel.SetSpecies("S-P-F");
    const std::string report = WriteReport(house, 200, WLoadType::WindShear);
    EXPECT_EQ(report.find("From a custom materials database: S-P-F (Mill).") != std::string::npos, own);
  }
}

// Dead loads act on shear lines, whether they were entered for the building or for one wall.
TEST(ShearReport, ListsDeadLoadsOfSingleWalls) {
  const RegionScope usa(REGION::USA);
  ReportHouse house;
  WLoad load(WLoadOrigin::Entered);
  load.SetLoadType(WLoadType::Dead);
  load.SetExtentKind(WExtentKind::Wall);
  load.SetMagnitudes(ToInternalForcePerLength(120, Imperial, Scale::Pound, Scale::Foot));
  const WShearWall& wall = *house.content.structure.walls[0];
  load.GetLine().Set(wall.GetOrientation(), wall.GetPlaneCoordinate(), wall.GetStart(), wall.GetEnd());
  house.content.structure.walls[0]->loads.AddCopy(load, true);
  const int line = FindLineOfWall(house.content.structure.lines, 0);
  const std::string report = Describe(house.Write());
  const std::string row = house.content.structure.lines[line].name + " | 1 | Line | 0.0 | 40.0 | 120.0";
  EXPECT_NE(report.find("== Dead Loads on Shear Lines"), std::string::npos);
  EXPECT_NE(report.find(row), std::string::npos) << row;
}

// The dead load of a wall resists uplift except over door openings. Canada: dead loads that the user has
// entered for a wall count over its whole length.
TEST(ShearReport, SaysWhetherDeadLoadsOverDoorsCount) {
  for (const REGION region : {REGION::USA, REGION::Canada})
    for (const WLoadOrigin origin : {WLoadOrigin::Generated, WLoadOrigin::Entered}) {
      const Country country(region);
      ReportHouse house;
      WLoadGenerationPreferences preferences;
      preferences.gravityIntensities.fill(Psf(10));
      MakeWallDeadLoads(house.content.structure, preferences);
      WLoadArray loads;
      for (const WLoad* load : house.content.structure.loads) loads.Add(std::make_unique<WLoad>(*load, origin));
      house.content.structure.loads = loads;
      const std::string report = Describe(house.Write());
      const bool whole = IsCanada() && origin == WLoadOrigin::Entered;
      EXPECT_EQ(report.find("The dead load of the wall resists uplift, except over door openings") == std::string::npos,
                whole);
      EXPECT_EQ(report.find("over its whole length, also over door openings") != std::string::npos, whole);
    }
}

// Each wall that fails has a row that says so in red, with a ratio above 1 or
// without one. Other walls have no such row.
TEST(ShearReport, ShowsEachWallThatFails) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    ReportHouse house;
    house.SetWallTypes(WallType::Segmented);
    house.AddQuake(900);
    house.Design();
    const BuildingReportInput input(house.content, house.results, {});
    int failures = 0;
    for (const WDiaphragmMode diaphragm : Diaphragms) {
      std::map<std::string, bool> shown;
      for (const ShearRow& row : GetShearRows(input, {ReportPart::Seismic, diaphragm}, true)) {
        if (row.of == ShearRow::Of::Line) shown[row.line + row.level] |= row.HasFailed();
        EXPECT_EQ(row.ratio.value_or(0) > 1.001f, (row.marks & ShearMark::Exceeded) != 0) << row.line << row.label;
      }
      std::map<std::string, bool> failed;
      for (int wall = 0; wall < input.structure.walls.GetSize(); ++wall)
        for (const DesignRow row : GetRows(WForceGroup::Seismic)) {
          const WallDesign& design = input.design->walls[wall].designs(row, diaphragm);
          if (!design.made || !Includes(design.parts, DesignParts::Shear)) continue;
          const int line = FindLineOfWall(input.structure.lines, wall);
          failed[input.structure.lines[line].name + GetLevelTitle(input.structure.walls[wall]->level)] |=
              design.shear == CheckStatus::Failed;
        }
      EXPECT_EQ(shown, failed);
      failures += static_cast<int>(std::ranges::count(failed, true, &std::pair<const std::string, bool>::second));
    }
    EXPECT_GT(failures, 0);
  }
}

// Panels that buckle in an earthquake fail below their capacity. Wind that uses
// more of the capacity must not hide that.
TEST(ShearReport, ShowsASeismicFailureDespiteGreaterWind) {
  const Country canada(REGION::Canada);
  DesignedHouse house;
  BuildingDesignResults design = house.Design(100, WLoadType::WindShear);
  for (WallResults& wall : design.walls)
    for (const WWindSide side : {WWindSide::Side0, WWindSide::Side1}) {
      WallDesign& shaken = wall.designs(GetRow(WForceGroup::Seismic, side), WDiaphragmMode::Flexible);
      shaken = wall.designs(GetRow(WForceGroup::Wind, side), WDiaphragmMode::Flexible);
      shaken.ratio /= 2;
      shaken.shear = CheckStatus::Failed;
      shaken.sides[0].buckles = true;
    }
  LayoutContent content;
  LayoutResults results;
  results.design = std::make_shared<BuildingDesignResults>(design);
  results.settings.design = house.input.settings.design;
  content.structure = house.structure;
  int loaded = 0;
  for (const ShearRow& row : GetShearRows(BuildingReportInput(content, results, {}),
                                          {ReportPart::Governing, WDiaphragmMode::Flexible}, false))
    if (row.ratio.value_or(0) > 0) {
      EXPECT_TRUE(row.HasFailed()) << row.label;
      ++loaded;
    }
  EXPECT_GT(loaded, 0);
}

// A reader of the first page alone has to learn that the building fails, and why.
TEST(BuildingReport, BeginsWithTheVerdict) {
  const Country canada(REGION::Canada);
  ReportHouse house;
  house.SetWallTypes(WallType::Segmented);
  house.AddQuake(900);
  house.Design();
  const ReportDocument report = house.Write();
  const auto first = std::ranges::find_if(report, [](const DocumentSection& each) { return !each.title.empty(); });
  ASSERT_NE(first, report.end());
  EXPECT_NE(Describe(*first).find("\nUnder-capacity shearwalls were found on level(s) 1 "), std::string::npos)
      << Describe(*first);
}

// A long note is printed once. Later parts of the report name the part that has it.
TEST(BuildingReport, ExplainsEachTableOnce) {
  const Country canada(REGION::Canada);
  ReportHouse house;
  house.SetWallTypes(WallType::Segmented);
  house.AddQuake(50);
  house.Design();
  const std::string report = Describe(house.Write());
  const std::string legend = "Vrs/L - resistance of both sides",
                    pointer = "For notes that are not repeated below, see ";
  const std::string heading = "Seismic Design (flexible diaphragm)";
  EXPECT_EQ(report.find(legend), report.rfind(legend));
  EXPECT_NE(report.find(pointer + heading + "."), std::string::npos) << report;
  EXPECT_NE(report.find("\n" + heading + "\n"), std::string::npos);
}

// A legend explains only what no earlier legend has explained.
TEST(BuildingReport, ALaterLegendHasOnlyWhatDiffers) {
  const Country usa(REGION::USA);
  ReportHouse house;
  house.SetHolddown(MakeElasticHolddown());
  house.GenerateAll();
  house.Design();
  std::string rigid;  // heading of the report's last part, on rigid diaphragms
  for (const DocumentSection& section : house.Write()) {
    if (section.title.empty()) rigid = Describe(section);
    if (section.title != "Deflection of Shear Walls under Service Wind (flexible diaphragm)") continue;
    const std::string text = Describe(section);
    EXPECT_NE(text.find("Legend: Forces - those of the shear results x "), std::string::npos) << text;
    EXPECT_EQ(text.find("W Gp - "), std::string::npos) << text;
  }
  for (const char* part : {"Wind Design (flexible diaphragm)", "Seismic Design (flexible diaphragm)"})
    EXPECT_NE(rigid.find(part), std::string::npos) << rigid;
}

// Storeys that are built alike are listed once, others separately.
TEST(BuildingReport, ListsEqualStoreysOnce) {
  const Country usa(REGION::USA);
  ReportHouse house(DrawPlainHouse());
  const auto write = [&] {
    house.GenerateWind();
    house.Design();
    return house.WriteText();
  };
  EXPECT_NE(write().find("Wall A-1, levels 1,2 | "), std::string::npos);
  for (WShearWall* wall : house.content.structure.walls)
    if (wall->level == 2 && wall->GetBaseName() == "A-1") wall->ends[0].endStuds = 4;
  const std::string report = write();
  EXPECT_NE(report.find("Wall A-1, level 2 | "), std::string::npos);
  EXPECT_NE(report.find("Wall A-1, level 1 | "), std::string::npos);
  EXPECT_NE(report.find("Wall B-1, levels 1,2 | "), std::string::npos);
}

// Canada: if earthquakes are strong, the report warns that forces below walls
// that stand above openings may be incorrect.
TEST(BuildingReport, WarnsOfForcesBelowWallsAboveOpenings) {
  const Country canada(REGION::Canada);
  const auto write = [](const char* place) {
    ReportHouse house;
    FollowSite(house.content.structure.site, SiteEntry::Location, {house.settings, SiteFacts(), FindLocation(place)});
    house.SetWallTypes(WallType::Segmented);
    for (WShearWall* wall : house.content.structure.walls)
      if (wall->level == 2) wall->openings.clear();
    house.AddQuake(50);
    house.Design();
    return Describe(house.Write());
  };
  const std::string warning = "WARNING: Some drag strut and hold-down forces may be incorrect";
  EXPECT_NE(write("Vancouver (City Hall)").find(warning), std::string::npos);
  EXPECT_EQ(write("Winnipeg").find(warning), std::string::npos);
}

// A hospital fails if a storey is only a little softer than the one above, which is no irregularity yet.
TEST(BuildingReport, WarnsOfForbiddenStoreysInEachTable) {
  const Country canada(REGION::Canada);
  BuildingDefaults::Gravity weights = GenerationInput().settings.buildingDefaults.gravity;
  weights.snow = 0;  // with snow, the code would permit none of the hospitals in this test
  const WLoadGenerationPreferences withoutSnow(weights, /*all=*/false);
  std::set<bool> seen;
  for (const int strongLevel : {1, 2}) {
    ReportHouse house(DrawPlainHouse());
    house.content.structure.site.general.importance = Importance::PostDisaster;
    house.SetWallTypes(WallType::Segmented);
    for (WShearWall* wall : house.content.structure.walls)
      if (wall->level == strongLevel) wall->sides[1] = wall->sides[0];
    house.Generate(withoutSnow);
    house.Design();
    for (const DocumentSection& section : house.Write()) {
      const bool table = section.title.starts_with("Structural Irregularities");
      if (!table && !section.title.starts_with("Seismic Information")) continue;
      const bool rigid = section.title.find("(rigid") != std::string::npos;
      const bool fails = std::ranges::any_of(house.results.design->findings, [&](const RunFinding& finding) {
        return finding.code == FindingCode::IrregularityForbidden &&
               finding.cases.Has(WForceGroup::Seismic, rigid ? WDiaphragmMode::Rigid : WDiaphragmMode::Flexible);
      });
      const char* warning = table ? "WARNING: Design fails because"
                                  : "one irregularity was found that is not permitted for this building";
      EXPECT_EQ(Describe(section).find(warning) != std::string::npos, fails) << Describe(section);
      seen.insert(fails);
    }
  }
  EXPECT_EQ(seen.size(), 2u);
}

TEST(BuildingReport, NamesIrregularitiesThatWereNotChecked) {
  const Country canada(REGION::Canada);
  ReportHouse house;
  house.SetWallTypes(WallType::Segmented);
  house.AddQuake(50);  // entered loads, so the weights are unknown
  house.Design();
  const char* byHand = "did not check them (NBC 4.1.8.6): weight.";
  EXPECT_NE(DescribeRestrictions(*house.results.design, house.settings).find(byHand), std::string::npos);
  const ReportDocument report = house.Write();
  EXPECT_NE(Describe(report).find("User must perform manual check"), std::string::npos);
  for (const DocumentSection& section : report)
    if (section.title == "Result of the Design" || section.title == "Design Summary") {
      EXPECT_NE(Describe(section).find(byHand), std::string::npos) << Describe(section);
    }
}

// Ordinary gypsum board has too few nails to resist shear. So the report names the
// walls whose design relies on gypsum board.
TEST(BuildingReport, NamesTheWallsThatNeedTheirGypsumBoard) {
  for (const auto& [region, gypsum] :
       {std::pair(REGION::USA, false), {REGION::USA, true}, {REGION::Canada, false}, {REGION::Canada, true}}) {
    const Country country(region);
    ReportHouse house;
    house.SetWallTypes(WallType::Segmented);
    for (WShearWall* wall : house.content.structure.walls)
      if (gypsum) {
        wall->sides[1] = WShearWall(0, house.settings.o86Edition).sides[1];
        if (IsCanada()) {
          SheathingSide& board = wall->sides[1];
          board.sheathing.material = SheathingMaterial::GypsumBoardTypeX;
          board.sheathing.thickness = 12.5f;
          board.fastening.kind = FastenerKind::DrywallScrew;
          board.fastening.size = 1;
          board.fastening.edgeSpacing = board.fastening.fieldSpacing = 200;
        }
        wall->sides[0].sheathing.material = SheathingMaterial::NoSheathing;
      }
    if (IsCanada()) house.content.structure.site.wind.pressure = 0.15f;
    house.GenerateWind();
    house.Design();
    const std::string text = house.WriteText();
    EXPECT_EQ(text.find("The design uses the gypsum board of these walls") != std::string::npos, gypsum);
  }
}

// Other engineers may design an old house next to an addition, or panels next to a garage door. The
// report must not say that all walls pass.
TEST(BuildingReport, NamesWallsThatOthersDesign) {
  const Country usa(REGION::USA);
  for (const auto& [others, notDesigned] : {std::pair(0, false), {2, true}, {2, false}}) {
    ReportHouse house;
    house.SetWallTypes(WallType::Segmented);
    for (int index = 0; index < others; ++index) {
      WShearWall& wall = *house.content.structure.walls[index];
      wall.type = WallType::Proprietary;
      wall.proprietary.notDesigned = notDesigned;
      wall.proprietary.capacity = {50000, 50000};
      wall.proprietary.deflection = {0.4f, 0.4f};
    }
    house.AddQuake(400);
    house.Design();
    const std::string text = house.WriteText(), message = WriteClosingMessage(*house.results.design);
    for (const std::string& told : {text.substr(0, text.find("Design Settings")), message}) {
      EXPECT_EQ(told.find("strength of 2 wall(s) was not checked") != std::string::npos, notDesigned) << told;
      EXPECT_EQ(told.find("Ask the manufacturer") != std::string::npos, others > 0) << told;
    }
  }
}

// Perpendicular to the grain, Douglas fir resists 625 psi, but treated plates of Hem-Fir only 405 psi.
TEST(BuildingReport, SaysWhereTreatedPlatesWouldBeTooWeak) {
  const Country usa(REGION::USA);
  for (const float plf : {100, 550}) {
    ReportHouse house;
    house.SetWallTypes(WallType::Segmented);
    for (WShearWall* wall : house.content.structure.walls) wall->studModel.SetSpecies("D.Fir-L");
    house.AddQuake(plf);
    house.Design();
    float most = 0;
    for (const HolddownResult& end : house.results.design->holddowns)
      if (end.level == 1) most = std::max(most, end.compression.ratio);
    ASSERT_EQ(most > 405.0f / 625, plf > 100) << most;
    ASSERT_LT(most, 1);
    EXPECT_EQ(house.WriteText().find("often made of Hem-Fir") != std::string::npos, plf > 100);
  }
}

TEST(BuildingReport, SaysOnTheFirstPageWhatIsLeftToDesign) {
  const Country usa(REGION::USA);
  ReportHouse house;
  house.SetWallTypes(WallType::Segmented);
  house.AddQuake(50);
  house.Design();
  for (const DocumentSection& section : house.Write())
    if (section.title == "Result of the Design") {
      for (const char* left :
           {"shear connections of walls to floors, roof and foundation", "rooms that are open to the roof"})
        EXPECT_NE(Describe(section).find(left), std::string::npos) << left;
      return;
    }
  FAIL();
}

// A new building starts with usual values, which many buildings don't meet. The report
// names those that the user hasn't changed.
TEST(BuildingReport, NamesEntriesThatAreStillDefaults) {
  for (const REGION region : {REGION::USA, REGION::Canada})
    for (const bool asNew : {true, false}) {
      const Country country(region);
      WStructure drawn = DrawPlainHouse();
      const float middle = drawn.walls[0]->GetLength() / 2;
      ASSERT_GE(AddWall(drawn, 1, {middle, 0}, {middle, middle}, WShearWall(3, 2019)), 0);
      UpdateShearLines(drawn, {});
      ReportHouse house(drawn);
      house.SetWallTypes(WallType::Segmented);
      const WShearWall newOuter(0, house.settings.o86Edition), newInner(3, house.settings.o86Edition);
      for (WShearWall* wall : house.content.structure.walls) {
        if (asNew) wall->CopyConstruction(wall->IsInterior() ? newInner : newOuter);
        if (!asNew) wall->sides[0].sheathing.material = SheathingMaterial::StructuralSheathing;
        if (!asNew && wall->IsInterior()) wall->type = WallType::NotShearWall;
        if (!asNew) wall->studModel.SetGrade(IsUSA() ? "No.2" : "No.1/No.2");  // every species has this grade
      }
      if (!asNew) house.content.structure.site.seismic.acceleration[0] = 1.5f;
      // The wind pressure isn't the 0.45 kPa of Vancouver, so the site is no default.
      if (asNew) house.content.structure.site.wind.pressure = 0.6f;
      // Canada: the default is rough terrain, which reduces the wind. Rough terrain must extend upwind for 1 km.
      if (IsCanada()) house.content.structure.site.wind.exposure = 1;
      if (IsCanada() && !asNew) house.content.structure.site.wind.terrainDistance = 0.9f;
      WLoadGenerationPreferences weights(BuildingDefaults().gravity, /*all=*/false);
      weights.gravityKinds[static_cast<size_t>(GravityKind::Snow)] = true;
      if (!asNew)
        for (const GravityKind kind : {GravityKind::Floor, GravityKind::Roof, GravityKind::Snow})
          weights.gravityIntensities[static_cast<size_t>(kind)] *= 2;
      house.Generate(weights);
      house.Design();
      const RunFindings& findings = house.results.design->findings;
      std::string entries;
      for (const RunFinding& finding : findings)
        if (finding.code == FindingCode::EntriesAsNew)
          for (const UNIT_SYSTEM shown : {Imperial, Metric}) {  // units that the user chooses after the design
            LayoutSettings settings;
            settings.format.UnitSystem = shown;
            const AppliedSettings applied(settings);
            entries += DescribeEntryAsNew(finding) + "\n";
          }
      const std::string ofOthers = ReplaceAll(entries, "the site: Vancouver (City Hall)\n", "");
      // Canada: the report names Vancouver as a default site if the wind pressure is still that of Vancouver.
      EXPECT_EQ(ofOthers != entries, region == REGION::Canada && !asNew);
      ASSERT_EQ(!ofOthers.empty(), asNew);
      if (!asNew) continue;
      for (const char* unit : {" psf (excluding", " kN/m^2 (excluding"})
        EXPECT_NE(entries.find(unit), std::string::npos) << entries;
      EXPECT_EQ(entries.find("Ss = 0.75 g and S1 = 0.40 g") != std::string::npos, region == REGION::USA);
      EXPECT_EQ(entries.find("Structural I") != std::string::npos, region == REGION::USA);
      EXPECT_EQ(entries.find("the snow of Vancouver") != std::string::npos, region == REGION::Canada);
      EXPECT_EQ(entries.find("rough terrain") != std::string::npos, region == REGION::Canada);
      EXPECT_EQ(entries.find("snow of 40") != std::string::npos, region == REGION::USA) << entries;
      for (const char* entry : {"studs of D.Fir-L", "interior walls", "as deep as exterior studs",
                                "partitions that are not drawn", "excluding ceilings"})
        EXPECT_NE(entries.find(entry), std::string::npos) << entries;
    }
}

// NBC 4.1.7.3: rough terrain reduces the wind only if it extends upwind for 1 km. Then the user has to confirm it, for
// a house as well as for a farm building.
TEST(BuildingReport, CanadianBuildingsAskToConfirmRoughTerrain) {
  const Country canada(REGION::Canada);
  constexpr int open = 0, rough = 1;
  const struct {
    int terrain;
    float distance;  // km
    Importance importance;
    bool asks;
  } cases[] = {{rough, 1001, Importance::Normal, true},
               {rough, 1001, Importance::Low, true},
               {rough, 1.01f, Importance::Normal, true},
               {rough, 0.99f, Importance::Normal, false},
               {open, 1001, Importance::Low, false}};
  for (const auto& c : cases) {
    ReportHouse house(DrawPlainHouse());
    WBuildingSite& site = house.content.structure.site;
    site.wind.exposure = c.terrain;
    site.wind.terrainDistance = c.distance;
    site.general.importance = c.importance;
    house.GenerateAll();
    house.Design();
    const auto asks = [](const RunFinding& finding) {
      return finding.code == FindingCode::EntriesAsNew && finding.subject.find("29 % stronger") != std::string::npos;
    };
    EXPECT_EQ(std::ranges::any_of(house.results.design->findings, asks), c.asks) << c.terrain << ", " << c.distance;
    // The answer holds for this place. Another place has another wind pressure.
    for (const RunFinding& finding : house.results.design->findings)
      if (asks(finding)) house.content.confirmedEntries.push_back(finding.values);
    house.Design();
    EXPECT_FALSE(std::ranges::any_of(house.results.design->findings, asks));
    site.wind.pressure *= 1.1f;
    house.GenerateAll();
    house.Design();
    EXPECT_EQ(std::ranges::any_of(house.results.design->findings, asks), c.asks);
  }
}

// Snow of 25 psf is too little to count as seismic weight (ASCE 7 12.7.2), and 150 psf was entered by the user. So only
// the default of 40 psf has to be confirmed. An older confirmation didn't name the snow.
TEST(BuildingReport, AsksToConfirmTheSnowThatCountsAsSeismicWeight) {
  const Country usa(REGION::USA);
  for (const float psf : {25, 40, 150})
    for (const bool confirmed : {false, true}) {
      ReportHouse house(DrawPlainHouse());
      const BuildingDefaults asNew;
      WLoadGenerationPreferences weights(asNew.gravity, /*all=*/false);
      weights.gravityKinds[static_cast<size_t>(GravityKind::Snow)] = true;
      weights.gravityIntensities[static_cast<size_t>(GravityKind::Snow)] = Psf(psf);
      house.Generate(weights);
      if (confirmed)
        house.content.confirmedEntries = {
            {static_cast<float>(EntryAsNew::Weights), asNew.gravity.floor, asNew.gravity.roof}};
      house.Design();
      std::string told;
      for (const RunFinding& finding : house.results.design->findings)
        if (finding.subject.starts_with("seismic weight")) told = DescribeEntryAsNew(finding);
      EXPECT_EQ(told.empty(), confirmed && psf != 40) << psf;
      EXPECT_EQ(told.ends_with(", snow of 40 psf"), psf == 40) << told;
    }
}

// The wall between a house and its garage carries the storey above, so it is no partition.
TEST(BuildingReport, AWallBelowAnExteriorWallIsNoPartition) {
  const Country usa(REGION::USA);
  const auto inches = [](float length) { return ToInternalLength(length, Imperial, Scale::Inch); };
  for (const float x : {240, 480}) {
    WStructure drawn = MakeHouseOfPlainWalls();
    ASSERT_GE(AddWall(drawn, 1, {inches(x), inches(60)}, {inches(x), inches(300)}, WShearWall(3, 2019)), 0);
    UpdateShearLines(drawn, {});
    ReportHouse house(drawn);
    for (WShearWall* wall : house.content.structure.walls)
      if (wall->IsInterior()) wall->CopyConstruction(WShearWall(3, house.settings.o86Edition));
    house.GenerateAll();
    house.Design();
    const bool told = std::ranges::any_of(house.results.design->findings, [](const RunFinding& finding) {
      return finding.subject.starts_with("interior walls are designed as shear walls");
    });
    EXPECT_EQ(told, x == 240);
  }
}

// The wooden storeys stand on one of concrete; in the US, also on cripple walls.
TEST(BuildingReport, WarnsOfAFoundationHighAboveTheGround) {
  struct Case {
    REGION region;
    float metres;
    bool told;
  };
  for (const Case& each : {Case{REGION::Canada, 1, false}, Case{REGION::Canada, 3.6f, true},
                           Case{REGION::USA, 0.6f, false}, Case{REGION::USA, 1.2f, true}}) {
    const Country country(each.region);
    ReportHouse house(DrawPlainHouse());
    const float foundation = ToInternalLength(each.metres, Metric, Scale::Metre);
    SetFoundationElevation(house.content.structure, foundation);
    house.SetWallTypes(WallType::Segmented);
    house.GenerateAll();
    house.Design();
    const RunFindings& findings = house.results.design->findings;
    const auto found = std::ranges::find(findings, FindingCode::StoreyBelowFoundation, &RunFinding::code);
    ASSERT_EQ(found != findings.end(), each.told);
    if (each.told) EXPECT_NEAR(found->values.at(0), foundation, 0.1);
  }
}

// The floor of 40 x 30 ft weighs 12,000 lb. No more than that may hold down the walls below it.
TEST(BuildingReport, WarnsIfMoreDeadLoadHoldsWallsDownThanTheFloorWeighs) {
  const Country usa(REGION::USA);
  for (const float plf : {150, 500}) {  // dead load of the floor alone; of everything above the wall
    ReportHouse house(DrawPlainHouse());
    house.SetWallTypes(WallType::Segmented);
    for (WShearWall* wall : house.content.structure.walls)
      if (wall->level == 1 && wall->GetOrientation() == WLineOrientation::ConstantY)
        wall->lineLoad = ToInternalForcePerLength(plf, Imperial, Scale::Pound, Scale::Foot);
    house.GenerateAll();
    house.Design();
    const RunFindings& findings = house.results.design->findings;
    const auto found = std::ranges::find(findings, FindingCode::DeadLoadDoubtful, &RunFinding::code);
    ASSERT_EQ(found != findings.end(), plf > 150);
    if (plf == 150) continue;
    EXPECT_EQ(found->level, 1);
    EXPECT_NEAR(found->values.at(0), 40000, 1);
    EXPECT_NEAR(found->values.at(1), 12000, 1);
  }
}

// The upper storey projects, so its wall stands on joists. If it projects by no more than the depth of the floor, 10
// in, the wall counts as in line with the wall below. Beyond that it is an irregularity, even if a setting puts both
// walls on one shear line: in earthquakes the joists then need overstrength.
TEST(BuildingReport, SaysWhereWallsAreNotInLineWithThoseBelow) {
  const Country usa(REGION::USA);
  const struct {
    float inches;
    bool quake;
    std::optional<FindingCode> told;
  } cases[] = {{0, false, {}},
               {4, false, {}},
               {9, false, FindingCode::WallsBeside},
               {9, true, FindingCode::WallsBeside},
               {11, true, FindingCode::WallsFarBeside},
               {24, true, FindingCode::WallsFarBeside},
               {24, false, FindingCode::WallsBeside}};
  for (const auto& each : cases) {
    SCOPED_TRACE(testing::Message() << each.inches << " " << each.quake);
    ReportHouse house(DrawPlainHouse());
    house.SetWallTypes(WallType::Segmented);
    WStructure& structure = house.content.structure;
    const WShearWall* upper = structure.walls.FindMatch(
        [](const WShearWall& wall) { return wall.level == 2 && wall.faceIndex == WFaceIndex::South; });
    ASSERT_FALSE(MoveAcross(structure, structure.walls.IndexOf(upper), -Inches(each.inches), {}));
    LayoutDesignSettings settings;
    settings.levelOffsetFactor = 3;
    UpdateShearLines(structure, settings);
    house.GenerateWind();
    if (each.quake) house.AddQuake(50);
    house.Design();
    std::optional<FindingCode> told;
    for (const RunFinding& finding : house.results.design->findings)
      if (finding.code == FindingCode::WallsBeside || finding.code == FindingCode::WallsFarBeside) {
        told = finding.code;
        EXPECT_FLOAT_EQ(finding.values.at(0), Inches(each.inches));
      }
    EXPECT_EQ(told, each.told);
  }
}

// If the code forbids the whole building, each table of strengths says that its values must not be used for design.
TEST(ShearReport, WarnsWhereTheBuildingIsNotPermitted) {
  const Country usa(REGION::USA);
  const auto hasWarning = [](const std::vector<SiteIrregularity>& entered, WDiaphragmMode diaphragm) {
    ReportHouse house;
    WSeismicData& site = house.content.structure.site.seismic;
    site.acceleration[0] = 2.5f;
    site.acceleration[2] = 1.2f;
    site.torsionByProgram = false;
    for (const SiteIrregularity which : entered) site.SetIrregularity(which);
    house.SetWallTypes(WallType::Segmented);
    house.AddQuake(50);
    house.Design();
    const std::string title = std::string("Shear Results ") + (diaphragm == WDiaphragmMode::Rigid ? "(rigid" : "(flex");
    for (const DocumentSection& section : house.Write())
      if (section.title.starts_with(title))
        return Describe(section).find("should not be used for design") != std::string::npos;
    ADD_FAILURE() << title;
    return false;
  };
  for (const WDiaphragmMode diaphragm : Diaphragms) {
    EXPECT_FALSE(hasWarning({}, diaphragm));
    EXPECT_TRUE(hasWarning({SiteIrregularity::ExtremeWeakStorey}, diaphragm));
    // Flexible diaphragms don't transfer torsion.
    EXPECT_EQ(hasWarning({SiteIrregularity::ExtremeTorsional}, diaphragm), diaphragm == WDiaphragmMode::Rigid);
  }
}

// The parts next to and above openings explain the ratio of a force-transfer wall: the worst part has the same ratio.
TEST(ShearReport, ShowsThePartsOfForceTransferWalls) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    DesignedHouse house;
    house.AddOpening(1, 150, 190, 30, 70);
    house.structure.walls[1]->type = WallType::ForceTransfer;
    LayoutResults results;
    results.design = std::make_shared<BuildingDesignResults>(house.Design(100));
    const LayoutContent content;
    const BuildingReportInput input(content, results, {});
    std::map<std::string, float> walls, parts;
    int openings = 0;
    std::string wall, name;
    for (const ShearRow& row : GetShearRows(input, {ReportPart::Seismic, WDiaphragmMode::Flexible}, true)) {
      if (!row.label.empty()) name = row.level + row.label;
      if (row.of == ShearRow::Of::Wall) wall = name;
      openings += row.of == ShearRow::Of::Opening;
      if (!row.ratio || row.of == ShearRow::Of::Line) continue;
      float& ratio = (row.of == ShearRow::Of::Wall ? walls : parts)[wall];
      ratio = std::max(ratio, *row.ratio);
      if (row.of != ShearRow::Of::Wall) EXPECT_NEAR(*row.unitShear / *row.unitCapacity, *row.ratio, 1e-4f);
    }
    EXPECT_GT(openings, 0);
    ASSERT_FALSE(parts.empty());
    for (const auto& [each, ratio] : parts) EXPECT_NEAR(walls[each], ratio, 1e-4f) << each;
  }
}

// If the strength of a wall was entered, nothing is known about its studs.
TEST(ShearReport, ShowsWhatIsKnownOfProprietaryWalls) {
  const Country usa(REGION::USA);
  DesignedHouse house;
  WShearWall& wall = *house.structure.walls[1];
  wall.type = WallType::Proprietary;
  wall.proprietary.capacity.fill(ToInternalForce(9000, Imperial, Scale::Pound));
  wall.proprietary.deflection.fill(Inches(0.5f));
  const std::string report = WriteReport(house, 200, WLoadType::WindShear);
  ExpectLines(report,
              {"2 | Proprietary | - | - | - | - | - | - | -",
               "9. Proprietary shear resisting element with the design capacities in lbs and deflection at "
               "maximum capacity in in.",
               "2 | 9000 | 9000 | 0.50 | 0.50",
               "Uplift at the ends of these proprietary walls with their own anchors was not checked:\nLevel 1: 2-1"});
}

// A wall isn't checked if the user has entered only its rigidity. The line of this wall then has no ratio, or only that
// of the other wall on the line. In either case "~" marks the cell, even if the other wall has no strength.
TEST(ShearReport, TellsThatALineIsNotChecked) {
  const Country usa(REGION::USA);
  DesignedHouse house;
  WShearWall& bare = *house.structure.walls[1];
  const WPoint start = bare.GetBaseLine().GetStartPoint(), end = bare.GetBaseLine().GetEndPoint();
  const int added = AddWall(house.structure, start, end, 1);
  for (SheathingSide& side : house.structure.walls[1]->sides) side.sheathing.material = SheathingMaterial::NoSheathing;
  WShearWall& rigid = *house.structure.walls[added];
  rigid.type = WallType::Proprietary;
  rigid.proprietary.notDesigned = true;
  UpdateShearLines(house.structure, house.input.settings.design);
  const auto writeRow = [&] {
    const std::string report = WriteReport(house, 200, WLoadType::WindShear);
    const size_t line = std::min(report.find("Ln2, Lev1"), report.size());
    return report.substr(line, report.find('\n', line) - line);
  };
  const std::string alone = writeRow();
  EXPECT_TRUE(alone.ends_with("| -~")) << alone;
  house.structure.walls[1]->sides = house.structure.walls[0]->sides;
  const std::string beside = writeRow();
  EXPECT_TRUE(beside.ends_with("~") && !beside.ends_with("-~")) << beside;
}

// Walls with the same materials form a group, also if they resist no shear. The table of materials and the table
// of shear lines must name the same groups.
TEST(ShearReport, ListsTheSameMaterialGroupsInAllTables) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    ReportHouse house;
    house.SetWallTypes(WallType::Segmented);
    WShearWall& plain = *house.content.structure.walls[0];
    plain.type = WallType::NotShearWall;
    plain.sides[0].fastening.edgeSpacing /= 2;
    house.GenerateWind();
    house.Design();
    const auto collect = [&](const char* title, const char* heading) {
      std::set<std::string> groups;
      for (const DocumentSection& section : house.Write())
        for (const ReportBlock& block : section.blocks) {
          const auto* table = std::get_if<ReportTable>(&block);
          if (!table || !section.title.starts_with(title)) continue;
          int column = -1;
          for (const TableRow& row : table->rows)
            for (const TableCell& cell : row.cells) {
              if (cell.text == heading) column = cell.column;
              if (row.kind == TableRow::Kind::Body && cell.column == column)
                // A cell may name two groups of walls, separated by a comma.
                for (const std::string& group : Split(cell.text, ',')) groups.insert(group);
            }
        }
      return groups;
    };
    const std::set<std::string> groups = collect("Framing Materials", "Grp");
    EXPECT_GT(groups.size(), 1u);
    EXPECT_EQ(collect("Shear Lines", "Group"), groups);
  }
}

// The user has to know that neither wall group has passed for both kinds of diaphragm.
TEST(ShearReport, SaysThatWallsWereDesignedSeparatelyForEachDiaphragm) {
  const Country usa(REGION::USA);
  DesignedHouse house;
  const int east = 1, middle = AddWall(house.structure, {240, 0}, {240, 120});
  house.structure.walls[middle]->CopyConstruction(*house.structure.walls[east]);
  UpdateShearLines(house.structure, house.input.settings.design);
  for (const bool worst : {true, false}) {
    house.input.settings.design.worstDiaphragm = worst;
    const std::string report = WriteReport(house, 300, WLoadType::Seismic);
    EXPECT_EQ(report.find("checked for its own diaphragm only") == report.npos, worst);
  }
}

// If only the rigidity of an element is entered, the user is responsible for its strength. That is no failure.
TEST(ShearReport, NamesElementsThatAreNotChecked) {
  const Country usa(REGION::USA);
  DesignedHouse house;
  WShearWall& wall = *house.structure.walls[1];
  wall.type = WallType::Proprietary;
  wall.proprietary.notDesigned = true;
  wall.proprietary.deflection.fill(1000);
  const std::string report = WriteReport(house, 200, WLoadType::WindShear);
  EXPECT_NE(report.find("| -~\n"), std::string::npos) << report;
  EXPECT_NE(report.find("\n~ The strength of these elements is not checked"), std::string::npos);
  EXPECT_EQ(report.find("WARNING - These walls have no design capacity"), std::string::npos);
}

// LTRP 4.3.3.4: of a segment that is 3 ft long and 8 ft high, only 3 x 2 x 3 / 8 = 2.25 ft count. With the other 32 ft
// of the wall, a length of 34.25 ft resists shear.
TEST(ShearReport, ReducesTheLengthOfNarrowSegmentsInPerforatedWalls) {
  const Country usa(REGION::USA);
  DesignedHouse house;
  house.AddOpening(2, 36, 96, 0, 80);
  house.structure.walls[2]->type = WallType::Perforated;
  const std::string report = WriteReport(house, 200, WLoadType::WindShear);
  EXPECT_NE(report.find("| 40.00 | 34.25 | - | 8.00 |"), std::string::npos) << report;
  ExpectLines(report, {"Segment 1 | 0.00 | 0.00 | 3.00 | 3.00 | 2.25 | 2.67 | 8.00 | - | -"});
}

// A line has two perforated walls. Lengths of 2.25 + 6 ft and of 2.25 + 12 ft resist shear in them. The strength of
// each wall is the strength per foot times this length.
TEST(ShearReport, ShowsOneLengthOfPerforatedWallsInAllTables) {
  const Country usa(REGION::USA);
  DesignedHouse house;
  const int added = SplitWall(house.structure, 1, Inches(144));
  UpdateShearLines(house.structure, {});
  for (const int wall : {1, added}) {
    house.structure.walls[wall]->type = WallType::Perforated;
    house.AddOpening(wall, 36, 72, 0, 80);
  }
  const std::string report = WriteReport(house, 200, WLoadType::WindShear);
  const auto find = [&](const char* title, const std::string& start) {
    const size_t row = report.find("\n" + start + " | ", report.find(std::string("== ") + title)) + 1;
    return report.substr(row, report.find('\n', row) - row);
  };
  double strength = 0;
  for (const auto& [wall, length] : {std::pair<std::string, double>("2-1", 8.25), {"2-2", 14.25}}) {
    const std::string shown = Format(" | %.2f | ", length);
    for (const std::string& row : {find("Shear Lines", "Wall " + wall), find("Deflection of Shear Walls (", wall)})
      EXPECT_NE(row.find(shown), std::string::npos) << row;
    const std::vector<double> numbers = ReadNumbers(find("Shear Results", "Wall " + wall));
    const double capacity = *(numbers.end() - 2), ofFoot = *(numbers.end() - 3);  // strength in kips, and in plf
    EXPECT_NEAR(1000 * capacity / ofFoot, length, 0.05);
    strength += capacity;
  }
  EXPECT_NE(find("Shear Lines", "Line 2").find(" | 22.50 | "), std::string::npos);
  EXPECT_NEAR(*(ReadNumbers(find("Shear Results", "Ln2, Lev1")).end() - 2), strength, 0.002);
}

TEST(ShearReport, ShowsTheReductionForWetService) {
  const Country usa(REGION::USA);
  for (const bool wet : {false, true}) {
    DesignedHouse house;
    for (WShearWall* wall : house.structure.walls) Sheathe(*wall, 6);
    if (wet) house.input.settings.design.moisture[LayoutDesignSettings::InService] = 0.25f;
    const std::string report = WriteReport(house, 200, WLoadType::WindShear);
    EXPECT_EQ(report.find("The allowable shear has been multiplied by 0.70") != std::string::npos, wet);
    // The strength of the wall is 785 / 2 x 0.92 = 361 lb/ft if the wood is dry, and 0.7 times that if it is wet.
    EXPECT_EQ(report.find("| 361 |") != std::string::npos, !wet) << report;
    EXPECT_EQ(report.find("| 253 |") != std::string::npos, wet) << report;
  }
}

// The factors for the strength of plates apply below end studs, even if the framing is wet only during construction.
TEST(ShearReport, ShowsTheFactorsForTheStrengthOfPlates) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    DesignedHouse house;
    const auto getStrength = [&] {
      float strongest = 0;
      for (const HolddownResult& end : house.Design(200, WLoadType::WindShear).holddowns)
        strongest = std::max(strongest, end.compression.capacity);
      return strongest;
    };
    const float dry = getStrength();
    ASSERT_GT(dry, 0);
    EXPECT_EQ(WriteReport(house, 200, WLoadType::WindShear).find(" = 0.67"), std::string::npos);
    house.input.settings.design.moisture[LayoutDesignSettings::AtFabrication] = 0.25f;
    EXPECT_NEAR(getStrength() / dry, 0.67f, 1e-4f);
    EXPECT_NE(WriteReport(house, 200, WLoadType::WindShear).find(IsUSA() ? "CM = 0.67" : "Kscp = 0.67"),
              std::string::npos);
  }
}

// If there are only seismic loads, the report gives a length of 0 for a wall that resists only wind.
TEST(ShearReport, ListsTheLengthThatResistsTheGivenLoads) {
  const Country usa(REGION::USA);
  for (const WLoadType type : {WLoadType::WindShear, WLoadType::Seismic}) {
    DesignedHouse house;
    house.input.settings.design.woodOnlySeismic = true;
    SheathingSide& side = house.structure.walls[1]->sides[0];
    side.sheathing.material = SheathingMaterial::GypsumBoardTypeX;
    side.sheathing.thickness = 0.5f;
    side.fastening.kind = FastenerKind::CoolerNail;
    side.fastening.size = 5;
    side.fastening.edgeSpacing = side.fastening.fieldSpacing = 7;
    const std::string report = WriteReport(house, 200, type);
    const char* length = type == WLoadType::Seismic ? "| 30.00 | 0.00 | 0.27 |" : "| 30.00 | 30.00 | 0.27 |";
    EXPECT_NE(report.find(length, report.find("Wall 2-1 | Seg")), std::string::npos) << report;
  }
}

// Forces flow around openings only through panels with nails on all edges.
TEST(ShearReport, SaysWhyAWallCannotTransferForces) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    DesignedHouse house;
    house.AddOpening(1, 150, 190, 30, 70);
    house.structure.walls[1]->type = WallType::ForceTransfer;
    house.structure.walls[1]->sides[0].fastening.blocked = false;
    const std::string report = WriteReport(house, 200, WLoadType::WindShear);
    EXPECT_NE(report.find(": only blocked wood panels can transfer forces around openings."), std::string::npos)
        << report;
    // The table shows a dash instead of the strength factor if the wall has no strength.
    if (IsCanada()) EXPECT_NE(report.find(" | N | -\n"), std::string::npos) << report;
  }
}

// In zone 4 of the UBC, panels may be twice as high as long; elsewhere, 3.5 times.
TEST(ShearReport, LimitsNarrowSegmentsByTheZonesOfTheUbc) {
  const Country usa(REGION::USA);
  for (const int zone : {3, 5}) {
    DesignedHouse house;
    house.input.settings.design.designCode = LateralCode::UBC;
    house.structure.site.seismic.zone = zone;
    const std::string report = WriteReport(house, 200, WLoadType::Seismic);
    EXPECT_NE(report.find(zone == 5 ? "\n3.5 | 2.0 | - " : "\n3.5 | 3.5 | - "), std::string::npos) << zone;
  }
}

// Gypsum board that the settings exclude against wind still resists earthquakes.
TEST(ShearReport, CountsGypsumBoardThatResistsOnlyEarthquakes) {
  const Country canada(REGION::Canada);
  DesignedHouse house;
  house.input.settings.design.woodOnlyWind = true;
  house.input.settings.design.woodOnlySeismic = false;
  for (WShearWall* wall : house.structure.walls)
    wall->sides[0].sheathing.material = SheathingMaterial::GypsumBoardTypeX;
  const std::string report = WriteReport(house, 10, WLoadType::Seismic);
  const size_t row = report.find("Wall A-1 | ");
  ASSERT_NE(row, std::string::npos);
  const std::string text = report.substr(row, report.find('\n', row) - row);
  EXPECT_NE(text.find("| 0.00 | 12.19 | 12.19 | 12.19 |"), std::string::npos) << text;
}

// Canada: gypsum board may resist 80 % of the force. Here it resists all, because there is no wood to resist the rest.
TEST(ShearReport, MarksWhatGypsumResistsBeyondItsShare) {
  const Country canada(REGION::Canada);
  DesignedHouse house;
  for (const int wall : {1, 3}) {
    SheathingSide& side = house.structure.walls[wall]->sides[0];
    side.sheathing.material = SheathingMaterial::GypsumBoardTypeX;
    side.sheathing.thickness = 12.5f;
    side.fastening.kind = FastenerKind::DrywallScrew;
    side.fastening.size = 1;
    side.fastening.edgeSpacing = side.fastening.fieldSpacing = 150;
  }
  const std::string report = WriteReport(house, 50, WLoadType::Seismic);
  // Each line gets 55 % of the force, because the centre of mass may be off by 5 %: 1.1
  // times 8.90 kN, which is half of the force.
  ExpectLines(
      report,
      {"1 | 80% | 21.76 | 0.00 | 9.79 (!) | 0.0! (!) | 9.79 (!) | 100.0* (!) | 9.79 (!) | 0.0! (!) | "
       "9.79 (!) | 100.0* (!)",
       "! WARNING - Wood panels cannot resist the share of the force that O86 11.8.8 requires them to resist. (!)",
       "* WARNING - Gypsum wallboard resists a greater share than O86 11.8.8 permits. (!)"});
  house.input.settings.design.moisture[LayoutDesignSettings::InService] = 0.25f;
  constexpr const char* damp = "Gypsum wallboard does not resist shear in damp service (O86 11.8.8).";
  ExpectLines(WriteReport(house, 50, WLoadType::Seismic), {damp});
  house.structure.site.seismic.R.fill(1);  // with R = 1, the share of gypsum board has no limit
  house.structure.site.seismic.overstrength.fill(1);
  ExpectLines(WriteReport(house, 50, WLoadType::Seismic), {damp});
}

// Because of their hold-downs, walls may be stronger in one direction than in the other. So the report shows the
// resistance of the wood panels for both directions.
TEST(ShearReport, ShowsTheStrengthOfWoodPanelsInBothDirections) {
  const Country canada(REGION::Canada);
  ReportHouse house;
  house.SetWallTypes(WallType::Segmented);
  house.content.structure.walls[1]->sides[1].sheathing.material = SheathingMaterial::GypsumBoardTypeX;
  house.AddQuake(50);
  house.Design();
  BuildingDesignResults results = *house.results.design;
  for (const int direction : {0, 1}) {
    const auto get = [&](DesignRow row) -> GypsumShare& {
      return results.storeys[0].gypsum(row, WDiaphragmMode::Flexible)[direction];
    };
    get(DesignRow::SeismicSide0).otherResistance = 37630;
    get(DesignRow::SeismicSide1).otherResistance = 33670;
  }
  house.results.design = std::make_shared<BuildingDesignResults>(results);
  const std::string report = Describe(house.Write());
  EXPECT_NE(report.find(" | 37.63\n33.67 | "), std::string::npos) << report;
}

// O86 12.9.2: nails of 3.33 x 48 mm need panels of 2.5 diameters, 8.3 mm, and a
// depth of 5 diameters, 16.7 mm, in the stud.
TEST(ShearReport, TellsWhyWallsHaveNoStrength) {
  const Country canada(REGION::Canada);
  const auto write = [](float thickness, float underlay) {
    DesignedHouse house;
    for (WShearWall* wall : house.structure.walls) {
      SheathingSide& side = wall->sides[0];
      side.sheathing.material = SheathingMaterial::DouglasFirPlywood;
      side.sheathing.thickness = thickness;
      side.sheathing.underlayThickness = underlay;
      side.fastening.kind = FastenerKind::PowerDrivenNail;
      side.fastening.size = 5;
      side.fastening.edgeSpacing = 150;
      side.fastening.fieldSpacing = 300;
    }
    return WriteReport(house, 100, WLoadType::WindShear);
  };
  const std::string warning = "WARNING - These walls have no resistance: ";
  const std::string strong = write(12.5f, 0);
  EXPECT_EQ(strong.find(warning), std::string::npos);
  EXPECT_NE(strong.find(" | 3.33 | 1-7/8 | 35 | "), std::string::npos) << strong;  // nail lengths are in inches
  EXPECT_NE(write(7.5f, 0).find(warning + "the panels are too thin for their nails."), std::string::npos);
  EXPECT_NE(write(18.5f, 15.9f).find(warning + "the nails reach less than 5 diameters into the studs."),
            std::string::npos);
}

// OSB of 9.5 mm has no published stiffness, but the plywood on the inside has one.
TEST(ShearReport, SaysWhichSideOfAWallARatioIsFor) {
  const Country canada(REGION::Canada);
  const std::string note =
      "If one side of such a wall has a known strength, the table gives the ratio for this side alone.";
  for (const bool bothSides : {false, true}) {
    DesignedHouse house;
    for (WShearWall* wall : house.structure.walls) {
      Sheathe(*wall, 6);
      if (bothSides) wall->sides[1] = wall->sides[0];
      wall->sides[0].sheathing.plies = 2;  // the row of four plies, for which no stiffness is published
    }
    const std::string report = WriteReport(house, 10, WLoadType::WindShear);
    EXPECT_NE(report.find("WARNING - These walls have no resistance: no strength is published"), std::string::npos);
    EXPECT_EQ(report.find(note) != std::string::npos, bothSides) << report;
  }
}

// If walls share a force by their strength, the force per length isn't uniform.
TEST(ShearReport, SaysHowAForceIsShared) {
  const Country usa(REGION::USA);
  DesignedHouse house;
  LayoutDesignSettings& settings = house.input.settings.design;
  const auto write = [&] {
    const std::string report = WriteReport(house, 100, WLoadType::WindShear),
                      label = "Design shearwall force/length: | ";
    const size_t start = report.find(label) + label.size();
    return report.substr(start, report.find('\n', start) - start);
  };
  EXPECT_EQ(write(), "By the rigidity of each wall on the shearline");
  settings.distributeInLine = false;
  EXPECT_EQ(write(), "Uniform over the shearline");
  settings.distribution = ForceSharing::ByCapacity;
  EXPECT_EQ(write(), "By the capacity of each wall on the shearline");
}

// The number of nails must not be converted like a length.
TEST(ShearReport, CountsTheNailsOfBoardsInAnyUnits) {
  const Country usa(REGION::USA);
  const SetRevert metric(DisplayUnitSystem, Metric);
  DesignedHouse house;
  for (WShearWall* wall : house.structure.walls) {
    SheathingSide& side = wall->sides[0];
    side.sheathing.material = SheathingMaterial::DiagonalLumber;
    side.sheathing.thickness = 0.75f;
    side.fastening.edgeSpacing = 3;
    side.fastening.fieldSpacing = 2;
  }
  const std::string report = WriteReport(house, 100, WLoadType::WindShear);
  EXPECT_NE(report.find("Common | N | 3 | 2 | "), std::string::npos) << report;
}
