// Checks the deflections of walls and the drifts of storeys in the report.
#include <gtest/gtest.h>

#include <cmath>

#include "building/lateral/FindingCode.h"
#include "building/structure/StoreyEdits.h"
#include "layoutapp/report/Verdict.h"
#include "layoutapp/report/sections/MovementRows.h"
#include "tests/building/capacity/DesignedHouse.h"
#include "tests/layoutapp/report/ReportHouse.h"
#include "tests/member/Country.h"

namespace {

double Read(const std::string& text) {
  return std::strtod(text.c_str(), nullptr);
}

// Returns the greatest rounding error of a printed number: about 0.005 if it has two decimals.
double GetRounding(const std::string& text) {
  const size_t point = text.find('.');
  size_t digits = 0;
  while (point != std::string::npos && point + 1 + digits < text.size() && std::isdigit(text[point + 1 + digits]))
    ++digits;
  return 0.51 * std::pow(10.0, -static_cast<double>(digits));
}
// Compares a printed value with one that was calculated from rounded figures.
void ExpectPrinted(const std::string& shown, double computed, const std::string& where, double rounding = 0) {
  EXPECT_NEAR(computed, Read(shown), GetRounding(shown) + rounding + 0.02 * std::abs(computed)) << where;
}

}  // namespace

// From the printed figures and the equations below the tables, an engineer must be
// able to calculate each term of a deflection.
TEST(MovementReport, PrintsTheFiguresBehindEachTerm) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    ReportHouse house;
    const WHolddown product = MakeElasticHolddown();
    house.SetHolddown(product);
    house.SetWallTypes(WallType::Segmented);
    house.GenerateWind();
    house.AddQuake(150);
    house.Design();
    const BuildingReportInput input(house.content, house.results, {});
    const double E = house.results.design->groups.front().construction.stud.GetGrade()->E;
    const DeflectionUse use = IsUSA() ? DeflectionUse::Sharing : DeflectionUse::Drift;  // as in the printed tables
    int bent = 0, lifted = 0;
    for (const ReportPart part : {ReportPart::Wind, ReportPart::Seismic})
      for (const WDiaphragmMode diaphragm : Diaphragms) {
        const ReportPlace place{part, diaphragm};
        for (const DeflectionRow& row : GetDeflectionRows(input, place, use)) {
          const auto& own = row.figures;
          if (own.bending.empty() || own.bending == "-") continue;
          const std::string where = row.place.level + " " + row.place.piece + " " + row.place.arrow;
          const double v = Read(own.unitShear), h = Read(own.height), b = Read(own.length), A = Read(own.area);
          if (IsUSA()) {
            ExpectPrinted(own.bending, 8 * v * h * h * h / (E * A * b), where);
            ExpectPrinted(own.shear, v * h / (1000 * Read(own.stiffness)), where);
          } else {
            const double H = 1000 * h;
            if (row.place.level == "Level 2")  // no wall above bends the walls of this level
              ExpectPrinted(own.bending, 2 * v * H * H * H / (3 * E * A * 1000 * b), where);
            EXPECT_NEAR(0.0025 * H * Read(own.nailSlip), Read(own.slip), 0.0025 * H * 0.006 + 0.006) << where;
          }
          ++bent;
        }
        for (const DisplacementRow& row : GetDisplacementRows(input, place, use)) {
          const auto& own = row.figures;
          if (own.product != product.name || own.device == "-") continue;
          const std::string where = row.place.level + " " + row.place.piece + " " + row.place.arrow;
          // The cell looks like this: .100 in at 10.000 kips
          const double most = Read(own.atCapacity),
                       capacity = Read(own.atCapacity.substr(own.atCapacity.find("at") + 2));
          const double allowable = IsUSA() && part == ReportPart::Seismic ? house.settings.seismicLoadFactor : 1;
          ExpectPrinted(own.device, most * allowable * Read(own.tension) / capacity, where);
          const double height = IsUSA() ? 8 : 2.4384;
          const double perTotal = height / Read(own.lever);
          ExpectPrinted(own.deflection, perTotal * Read(own.total), where, perTotal * GetRounding(own.total));
          ++lifted;
        }
      }
    EXPECT_GT(bent, 30);
    EXPECT_GT(lifted, 20);
  }
}

// The row of a force-transfer wall shows the mean deflection of its piers, which are listed below the wall.
TEST(MovementReport, ShowsThePiersOfAWall) {
  const Country usa(REGION::USA);
  ReportHouse house;
  house.SetWallTypes(WallType::ForceTransfer);
  house.AddQuake(150);
  house.Design();
  const BuildingReportInput input(house.content, house.results, {});
  const std::vector<DeflectionRow> rows =
      GetDeflectionRows(input, {ReportPart::Seismic, WDiaphragmMode::Flexible}, DeflectionUse::Sharing);
  std::map<std::string, double> walls;
  std::map<std::string, std::vector<double>> piers;
  for (const DeflectionRow& row : rows) {
    const std::string name = row.place.level + row.place.piece, arrow = row.place.arrow;
    const bool whole = (row.figures.marks & MovementMark::Piers) != 0;
    for (const char* sense : {"S->N", "N->S", "W->E", "E->W"}) {
      const bool north = row.place.direction == 0;
      if (arrow != sense && (arrow != "Both" || (std::string_view("NS").find(sense[0]) != std::string::npos) != north))
        continue;
      const double total = Read(row.figures.total);
      if (whole) walls[name + sense] = total;
      if (!whole && name.find(',') != std::string::npos) piers[name.substr(0, name.find(',')) + sense].push_back(total);
    }
  }
  int checked = 0;
  for (const auto& [wall, totals] : piers) {
    if (!walls.contains(wall)) continue;
    double sum = 0;
    for (const double total : totals) sum += total;
    EXPECT_NEAR(sum / static_cast<double>(totals.size()), walls[wall], 0.0011) << wall;
    ++checked;
  }
  EXPECT_GT(checked, 4);
}

// A wall drifts less if the anchor bolt of its hold-down is thick, or if the published displacement includes a long
// bolt. The report gives the reason.
TEST(MovementReport, DescribesTheAnchorBoltsOfHolddowns) {
  const Country country(REGION::USA);
  constexpr struct {
    // In inches: the length of anchor bolt that the published displacement includes, and the diameter of the
    // bolt. In the house, the bolt is 12 in long.
    float included, diameter;
    const char* note;
  } Cases[] = {{0, 0, ", anchor bolt .625 in."},
               {5, 1, ", anchor bolt 1.000 in."},
               {40, 1, " kips (includes 40.000 in of anchor bolt)."}};
  for (const auto& [included, diameter, note] : Cases) {
    ReportHouse house;
    WHolddown product = MakeElasticHolddown();
    product.anchor = HolddownAnchor::Bolt;
    product.boltMaximumLength = Inches(included);
    product.boltDiameter = Inches(diameter);
    for (const int level : {1, 2}) SetAnchorLengths(house.content.structure, level, 0, Inches(12));
    house.content.structure.holddowns = {product};
    house.SetHolddown(product);
    house.SetWallTypes(WallType::Segmented);
    house.GenerateWind();
    house.Design();
    const std::string report = Describe(house.Write());
    const size_t start = report.find("Displacement of hold-downs at their");
    ASSERT_NE(start, std::string::npos);
    EXPECT_PRED_FORMAT2(testing::IsSubstring, note, report.substr(start, report.find('\n', start) - start));
  }
}

// More or thicker fasteners slip less, so the wall drifts less.
TEST(MovementReport, DescribesTheFastenersOfHolddownsWhoseSlipIsAdded) {
  const Country country(REGION::USA);
  for (const bool slippageIncluded : {false, true}) {
    ReportHouse house;
    WHolddown product = MakeElasticHolddown();
    product.slippageIncluded = slippageIncluded;
    product.boltFasteners = false;
    product.fastenerCount = 20;
    product.fastenerDiameter = Inches(0.148f);
    house.content.structure.holddowns = {product};
    house.SetHolddown(product);
    house.SetWallTypes(WallType::Segmented);
    house.GenerateWind();
    house.Design();
    EXPECT_EQ(Describe(house.Write()).find(", 20 nails of .148 in") == std::string::npos, slippageIncluded);
  }
}

// The slip of nails and the capacity of hold-downs are published for denser wood than
// that of these studs, so the report warns.
TEST(MovementReport, WarnsOfLightStuds) {
  const Country country(REGION::USA);
  const auto print = [](const char* species) {
    ReportHouse house;
    WHolddown product = MakeElasticHolddown();
    product.boltFasteners = product.slippageIncluded = false;
    product.fastenerCount = 20;
    product.fastenerDiameter = 0.148f;
    house.content.structure.holddowns = {product};
    house.SetHolddown(product);
    house.SetWallTypes(WallType::Segmented);
    for (WShearWall* wall : house.content.structure.walls) wall->studModel.SetSpecies(species);
    house.GenerateWind();
    house.Design();
    return Describe(house.Write());
  };
  constexpr const char* Notes[] = {"The slip of panel nails is published", "The slip of nailed hold-downs is published",
                                   "For Northern those for S-P-F were used, reduced for lighter wood"};
  const std::string dense = print("D.Fir-L"), light = print("Northern");
  for (const char* note : Notes) {
    EXPECT_EQ(dense.find(note), std::string::npos) << note;
    EXPECT_NE(light.find(note), std::string::npos) << note;
  }
}

// ASCE 7 only recommends a limit for drift under wind. The design passes, but its first page and its verdict, with
// which the message after the design begins, mention the drift.
TEST(MovementReport, MentionsWindDriftBeyondTheRecommendedLimit) {
  const Country country(REGION::USA);
  ReportHouse house;
  house.SetHolddown(MakeElasticHolddown());
  house.SetWallTypes(WallType::Segmented);
  house.settings.windDriftLimit = 100000;
  house.GenerateWind();
  house.Design();
  const std::string remark = "The drift of some stories exceeds the recommended limit";
  const std::string report = Describe(house.Write());
  EXPECT_LT(report.find(remark), report.find("== Design Settings"));
  EXPECT_NE(report.find("The drift under wind exceeds the limit in the Design settings on:\nLevel 1"),
            std::string::npos);
  BuildingDesignResults results = *house.results.design;
  results.passed = true;  // otherwise the house fails, because some loads and a wall are missing
  EXPECT_TRUE(DescribeVerdict(results).starts_with(
      "PASS, but the wind drift exceeds the recommended limit under a service wind of 100 mph."));
  EXPECT_NE(report.find("does not include the rotation of upper walls"), std::string::npos);
}

// The first line says on which condition the design passes, and what may take the drift beyond its limit.
TEST(Verdict, NamesWhatTheDriftDependsOn) {
  const FindingCases wind(DesignRow::WindSide1, WDiaphragmMode::Flexible);
  const RunFinding gap{.code = FindingCode::DriftUntilTightened, .level = 1, .line = 0, .cases = wind},
      tilt{.code = FindingCode::DriftOfTiltedWalls, .level = 2, .line = 0, .cases = wind},
      tiltAbove{.code = FindingCode::DriftOfTiltedWalls, .level = 3, .line = 0, .cases = wind},
      otherEarthquake{.code = FindingCode::OtherEarthquake};
  const std::string tightened = "PASS, if the hold-downs are tightened again when the wood is dry.";
  const std::pair<RunFindings, std::string> cases[] = {
      {{}, "PASS – all checks that were made are satisfied."},
      {{gap}, tightened},
      {{tilt}, "PASS, but the tilt of the walls below may take the drift of level 2 beyond its limit."},
      {{tilt, tiltAbove},
       "PASS, but the tilt of the walls below may take the drift of levels 2 and 3 beyond its limit."},
      {{gap, tilt}, tightened + " The tilt of the walls below may take the drift of level 2 beyond its limit."},
      {{otherEarthquake, gap, tilt},
       "The design passes for one of the two earthquakes that the building must be designed for. It passes only if the "
       "hold-downs are tightened again when the wood is dry. The tilt of the walls below may take the drift of level 2 "
       "beyond its limit."}};
  const Country country(REGION::Canada);
  ReportHouse house;
  house.AddQuake(150);
  house.Design();
  for (const auto& [findings, line] : cases) {
    BuildingDesignResults results = *house.results.design;
    results.findings = findings;
    results.passed = true;
    EXPECT_TRUE(DescribeVerdict(results).starts_with(line)) << DescribeVerdict(results);
  }
}

// The manufacturer's tables hold for proprietary walls that stand on a foundation and carry only a roof. For these
// walls, the closing message doesn't tell the user to ask the manufacturer.
TEST(ClosingMessage, DoesNotReferToManufacturersForWallsBelowTheRoof) {
  const Country country(REGION::USA);
  DesignedHouse house;
  for (WShearWall* wall : house.structure.walls) {
    wall->type = WallType::Proprietary;
    wall->proprietary.capacity = {50000, 50000};
    wall->proprietary.deflection = {0.4f, 0.4f};
  }
  const BuildingDesignResults results = house.Design(800);
  ASSERT_TRUE(HasFinding(results.findings, FindingCode::HolddownUnchecked));
  EXPECT_EQ(WriteClosingMessage(results).find("Ask the manufacturer"), std::string::npos);
}

// ASCE 7 lets one storey drift beyond the limit if interior walls and cladding
// can follow. The report has to ask for that.
TEST(MovementReport, SaysThatCladdingHasToFollowTheDriftOfOneStorey) {
  const Country country(REGION::USA);
  for (float plf = 50; plf < 800; plf *= 1.2f) {
    DesignedHouse house;
    house.input.defaultHolddown = MakeElasticHolddown();
    auto& displacement = house.input.defaultHolddown.displacements[0];
    displacement.displacement = displacement.displacementAtStrength = Inches(2);
    for (int wall : {1, 3}) house.AddOpening(wall, 60, 300, 0, 80);
    LayoutContent content;
    LayoutResults results;
    results.design = std::make_shared<BuildingDesignResults>(house.Design(plf));
    results.settings.design = house.input.settings.design;
    content.structure = house.structure;
    if (!HasFinding(results.design->findings, FindingCode::DriftFailed)) continue;
    const std::string report = Describe(BuildBuildingReport(BuildingReportInput(content, results, {})));
    EXPECT_NE(report.find("ceilings and exterior walls to accommodate the drift"), std::string::npos);
    EXPECT_NE(report.find("* The drift exceeds the limit. ASCE 7 permits this in one-story buildings"),
              std::string::npos);
    return;
  }
  FAIL();
}

// The report gives the factor by which forces in the shear results are multiplied to get those that deflect a wall.
TEST(MovementReport, ShowsTheFactorFromShearForcesToDeflections) {
  struct Case {
    REGION region;
    WLoadType load;
    const char *title, *factor;
    DeflectionUse use;
    float value;
  };
  constexpr float speeds = 100.0f / 130;
  const Case cases[] = {
      {REGION::USA, WLoadType::WindShear, "Deflection of Shear Walls (", "", DeflectionUse::Sharing, 1},
      {REGION::USA, WLoadType::WindShear, "Deflection of Shear Walls under Service Wind (",
       " x 0.592 (square of the ratio of service to design wind speed) / 0.60", DeflectionUse::Drift,
       speeds * speeds / 0.6f},
      {REGION::USA, WLoadType::Seismic, "Deflection of Shear Walls (", " / 0.70", DeflectionUse::Sharing, 1 / 0.7f},
      {REGION::Canada, WLoadType::WindShear, "Deflection of Shear Walls (",
       " x 0.75 (importance factor for service) / 1.40 (load factor) / 1.00", DeflectionUse::Drift, 0.75f / 1.4f},
      {REGION::Canada, WLoadType::Seismic, "Deflection of Shear Walls (", "", DeflectionUse::Sharing, 1}};
  for (const Case& each : cases) {
    const Country country(each.region);
    DesignedHouse house;
    LayoutContent content;
    LayoutResults results;
    results.design = std::make_shared<BuildingDesignResults>(house.Design(100, each.load));
    results.settings.design = house.input.settings.design;
    content.structure = house.structure;
    const DesignRow row =
        GetRow(each.load == WLoadType::Seismic ? WForceGroup::Seismic : WForceGroup::Wind, WWindSide::Side1);
    const SegmentCase& piece = results.design->walls[1].segments[0].cases(row, WDiaphragmMode::Flexible);
    const float used = piece.deflection[static_cast<size_t>(each.use)].unitShear;
    EXPECT_NEAR(used / std::abs(piece.designShear), each.value, 0.001f) << each.title << each.factor;
    const ReportDocument report = BuildBuildingReport(BuildingReportInput(content, results, {}));
    const auto section = std::ranges::find_if(
        report, [&](const DocumentSection& section) { return section.title.starts_with(each.title); });
    ASSERT_NE(section, report.end()) << each.title;
    const std::string text = Describe(*section), start = "Forces - those of the shear results";
    EXPECT_NE(text.find(*each.factor ? start + each.factor + " (" : "v - "), std::string::npos) << text;
    if (!*each.factor) EXPECT_EQ(text.find(start), std::string::npos) << text;
  }
}

// US, rigid diaphragms: the drift at the centre of mass decides. The drift of the edge is marked if it is too great.
TEST(MovementReport, MarksTheEdgeThatDriftsTooFar) {
  const Country country(REGION::USA);
  DesignedHouse house;
  LayoutContent content;
  LayoutResults results;
  const auto design = std::make_shared<BuildingDesignResults>(house.Design(100));
  for (StoreyDrift& drift : design->storeys[0].drifts) {
    if (drift.force.diaphragm != WDiaphragmMode::Rigid) continue;
    drift.atCentre = drift.passed = true;
    drift.elasticAtCentre = drift.amplifiedAtCentre = drift.limit / 2;
    drift.amplified = drift.limit * 1.5f;
  }
  results.design = design;
  results.settings.design = house.input.settings.design;
  content.structure = house.structure;
  const std::string report = Describe(BuildBuildingReport(BuildingReportInput(content, results, {})));
  EXPECT_NE(report.find(" | 1.50e | 0.50\n"), std::string::npos) << report;
}

// Returns the table of drifts for a user who has chosen governing results only.
static std::string DescribeGoverningDrift(const DesignedHouse& house, const BuildingDesignResults& design) {
  LayoutContent content;
  LayoutResults results;
  results.design = std::make_shared<BuildingDesignResults>(design);
  results.settings.design = house.input.settings.design;
  content.structure = house.structure;
  ReportChoice choice;
  auto& shown = choice.settings.loadDisplay.options[LoadDisplay::Results];
  shown[LoadOption::Wind] = shown[LoadOption::Seismic] = false;
  shown[LoadOption::Governing] = true;
  const ReportDocument report = BuildBuildingReport(BuildingReportInput(content, results, choice));
  const auto drift = std::ranges::find_if(
      report, [](const DocumentSection& section) { return section.title.starts_with("Story Drift"); });
  return drift == report.end() ? "" : Describe(*drift);
}

// The seismic drift is listed even if drift under wind isn't checked. The report gives a
// limit only for drifts that the table shows.
TEST(MovementReport, ShowsTheDriftThatGoverns) {
  const Country country(REGION::USA);
  DesignedHouse house;
  const std::string wind = DescribeGoverningDrift(house, house.Design(100, WLoadType::WindShear));
  EXPECT_NE(wind.find("Wind: serviceability limit"), std::string::npos) << wind;
  EXPECT_EQ(wind.find("Seismic: "), std::string::npos) << wind;

  DesignedHouse shaken;
  shaken.input.settings.design.checkWindDrift = false;
  const std::string seismic = DescribeGoverningDrift(shaken, shaken.Design(100, WLoadType::Seismic));
  EXPECT_NE(seismic.find("Seismic: 2.5% of the height hsx"), std::string::npos) << seismic;
  EXPECT_EQ(seismic.find("Wind: "), std::string::npos) << seismic;
}

TEST(MovementReport, LetsNoKnownDriftHideAnUnknownOne) {
  const Country country(REGION::USA);
  DesignedHouse house;
  BuildingDesignResults design = house.Design(100, WLoadType::WindShear);
  std::vector<StoreyDrift>& drifts = design.storeys[0].drifts;
  const std::string unknown = "The drift is not known";
  EXPECT_EQ(DescribeGoverningDrift(house, design).find(unknown), std::string::npos);
  for (StoreyDrift drift : std::vector(drifts)) {
    const DesignRow row = GetRow(WForceGroup::Seismic, drift.force.side);
    drift.force.lateral = static_cast<WLateralCase>(row);
    drift.amplified = 0;
    drift.passed = false;
    drifts.push_back(drift);
  }
  const std::string text = DescribeGoverningDrift(house, design);
  EXPECT_NE(text.find(unknown), std::string::npos) << text;
}

// If the user has chosen governing results only, the table shows one ratio: that of the drift at
// the centre of mass, if this drift decides.
TEST(MovementReport, ShowsTheGoverningDriftAtTheCentreOfMass) {
  const Country country(REGION::USA);
  DesignedHouse house;
  BuildingDesignResults design = house.Design(100);
  for (StoreyDrift& drift : design.storeys[0].drifts) {
    drift.atCentre = true;
    drift.passed = false;
    drift.amplified = 3 * drift.limit;
    drift.elasticAtCentre = drift.amplifiedAtCentre = 2 * drift.limit;
  }
  const std::string text = DescribeGoverningDrift(house, design);
  EXPECT_NE(text.find("| C of M |"), std::string::npos) << text;
  EXPECT_NE(text.find("| 2.00*S"), std::string::npos) << text;
  EXPECT_EQ(text.find("3.00"), std::string::npos) << text;
}
