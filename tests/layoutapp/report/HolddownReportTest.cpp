// Checks the verdict of a design, and the forces at the ends of walls, in the report.
#include <gtest/gtest.h>

#include <cmath>
#include <regex>
#include <set>

#include "building/design/RigiditySearch.h"
#include "building/lateral/FindingCode.h"
#include "layoutapp/report/ClosestChecks.h"
#include "layoutapp/report/FindingTexts.h"
#include "layoutapp/report/ForcesInMembrix.h"
#include "layoutapp/report/ResultsCsv.h"
#include "layoutapp/report/Verdict.h"
#include "platform/core/Text.h"
#include "tests/analysis/TestMember.h"
#include "tests/building/SmallBuilding.h"
#include "tests/building/capacity/DesignedHouse.h"
#include "tests/layoutapp/report/ReportHouse.h"

namespace {

using enum CheckedPart;

BuildingDesignResults MakeResults(RunFinding finding) {
  ReportHouse house;
  BuildingDesignResults results;
  results.outcome = LateralOutcome::Done;
  results.designed = true;
  results.structure = std::make_shared<WStructure>(house.content.structure);
  results.storeys.resize(2);
  results.findings.push_back(std::move(finding));
  return results;
}

// A comma-separated table, whose cells are found by the names in its heading.
struct CsvTable {
  std::vector<std::string> names;
  std::vector<std::vector<std::string>> rows;

  float Get(size_t row, const std::string& name) const {
    const size_t column = std::ranges::find(names, name) - names.begin();
    return column < rows[row].size() ? static_cast<float>(std::atof(rows[row][column].c_str())) : 0;
  }
  std::string GetText(size_t row, const std::string& name) const {
    return rows[row].at(std::ranges::find(names, name) - names.begin());
  }
};

std::vector<CsvTable> ReadTables(const std::string& text, const std::string& title) {
  std::vector<CsvTable> tables;
  bool reading = false, heading = false;
  for (const std::string& line : Split(text, '\n')) {
    if (line.starts_with("Table: ")) {
      reading = heading = line.find(title) != std::string::npos;
      if (reading) tables.emplace_back();
      continue;
    }
    if (!reading || line.empty()) continue;
    std::vector<std::string> cells = Split(line, ',');
    for (std::string& cell : cells) cell = Trim(cell);
    if (std::exchange(heading, false))
      tables.back().names = cells;
    else
      tables.back().rows.push_back(cells);
  }
  return tables;
}

}  // namespace

// Each failure that a design finds must be in the summary once: at the check that fails, or in the list of failures of
// the whole building. The message after the design must give the reason.
TEST(Verdict, NamesEveryFailure) {
  const Country usa(REGION::USA);
  for (int code = 1; code < static_cast<int>(FindingCode::End); ++code)
    for (const FindingCases& cases : {FindingCases(), FindingCases(WForceGroup::Wind, WDiaphragmMode::Flexible),
                                      FindingCases(WForceGroup::Seismic, WDiaphragmMode::Rigid)}) {
      const BuildingDesignResults results = MakeResults({.code = static_cast<FindingCode>(code),
                                                         .severity = RunFinding::Severity::Failure,
                                                         .level = 1,
                                                         .wall = 0,
                                                         .values = {2, 1},
                                                         .cases = cases});
      size_t told = GetGeneralFindings(results).size();
      for (const CheckVerdict& verdict : GetVerdicts(results)) {
        if (!verdict.remarks.empty()) ++told;
        if (!verdict.remarks.empty() && verdict.outcome != CheckVerdict::Outcome::Failed) ADD_FAILURE() << code;
      }
      EXPECT_EQ(told, 1u) << code;
      const std::string reason = DescribeFinding(results.findings[0], *results.structure);
      EXPECT_GT(reason.size(), 30u) << code;
      EXPECT_PRED_FORMAT2(testing::IsSubstring, reason, WriteClosingMessage(results)) << code;
    }
}

TEST(Verdict, NamesPartsLevelsAndForces) {
  const Country usa(REGION::USA);
  RunFinding finding{.code = FindingCode::WallFailed,
                     .severity = RunFinding::Severity::Failure,
                     .level = 2,
                     .line = 0,
                     .wall = 0,
                     .values = {2, 1}};
  finding.cases.Add({WForceGroup::Wind, WDiaphragmMode::Flexible});
  finding.cases.Add({WForceGroup::Seismic, WDiaphragmMode::Rigid});
  const std::string message = WriteClosingMessage(MakeResults(finding));
  EXPECT_NE(message.find("Under-capacity shearwalls were found on level(s) 2 for flexible and rigid diaphragm wind and "
                         "seismic design."),
            std::string::npos)
      << message;
}

// Each failure in the summary must be marked in the tables for wind and for earthquakes, and in the table for both.
TEST(Verdict, NamesTheSameFailuresAsTheTables) {
  struct Table {
    CsvWriter* write;
    std::vector<CheckedPart> parts;
    const char* place;  // the column with the name of the wall or level
  };
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    ReportHouse house(DrawPlainHouse());
    WHolddown weak = MakeElasticHolddown();
    for (WHolddownDisplacement& each : weak.displacements) {
      each.capacity = each.capacitySPF = each.capacity / 4;
      each.displacement = each.displacementAtStrength = Inches(6);
    }
    house.SetHolddown(weak);
    house.SetWallTypes(WallType::Segmented);
    house.GenerateWind();
    house.AddQuake(500);
    house.Design();
    const BuildingReportInput input(house.content, house.results, {});
    const std::vector<CheckVerdict> verdicts = GetVerdicts(*input.design);
    for (const Table& table :
         {Table{WriteHolddownsCsv, {Holddowns, Compression}, "Wall"}, Table{WriteStoreyDriftCsv, {Drift}, "Level"}})
      for (const WDiaphragmMode diaphragm : Diaphragms) {
        std::set<std::string> either;
        for (const ReportPart part : {ReportPart::Wind, ReportPart::Seismic, ReportPart::Governing}) {
          std::string text;
          table.write(input, {part, diaphragm}, text);
          std::set<std::string> marked, named;
          for (const CsvTable& csv : ReadTables(text, "("))
            for (size_t row = 0; row < csv.rows.size(); ++row)
              if ((csv.rows[row].back() + *(csv.rows[row].end() - 2)).find_first_of("*!^") != std::string::npos)
                marked.insert(ReplaceAll(csv.GetText(row, "Level"), "Level ", "") + " " +
                              csv.GetText(row, table.place));
          for (const CheckVerdict& verdict : verdicts)
            for (const CheckVerdict::Remark& remark : verdict.remarks)
              for (const CheckVerdict::Remark::Level& level : remark.levels)
                for (const std::string& name : level.names)
                  if (std::ranges::count(table.parts, verdict.part) > 0 && verdict.diaphragm == diaphragm &&
                      verdict.group == (part == ReportPart::Seismic ? WForceGroup::Seismic : WForceGroup::Wind))
                    named.insert(Format("%d ", level.level) +
                                 (table.write == WriteStoreyDriftCsv ? std::to_string(level.level) : name));
          EXPECT_EQ(marked, part == ReportPart::Governing ? either : named) << text;
          either.insert(named.begin(), named.end());
        }
        EXPECT_FALSE(either.empty());
      }
  }
}

TEST(Verdict, SaysWhereToChooseStrongerHolddowns) {
  const Country canada(REGION::Canada);
  for (const FindingCode code : {FindingCode::HolddownFailed, FindingCode::WallFailed}) {
    RunFinding finding{.code = code, .severity = RunFinding::Severity::Failure, .level = 1, .wall = 0};
    finding.cases.Add({WForceGroup::Seismic, WDiaphragmMode::Flexible});
    BuildingDesignResults results = MakeResults(finding);
    results.passed = false;
    results.findings.push_back({.code = FindingCode::SeismicNotRequired});  // found where the seismic hazard is low
    results.findings.push_back({.severity = RunFinding::Severity::Warning, .subject = "Of other products."});
    EXPECT_EQ(WriteClosingMessage(results).find("The design does not choose hold-downs") != std::string::npos,
              code == FindingCode::HolddownFailed);
  }
}

// If the wood below the hold-downs shrinks too much, closer nails don't help, so the message advises hold-downs that
// take up shrinkage. If several drifts exceed the limit, the message names only the greatest.
TEST(Verdict, SaysWhatHelpsAgainstDrift) {
  const Country canada(REGION::Canada);
  for (const FindingDetail detail : {FindingDetail::OfHolddowns, FindingDetail::None}) {
    RunFinding finding{.code = FindingCode::DriftFailed,
                       .severity = RunFinding::Severity::Failure,
                       .level = 1,
                       .wall = 0,
                       .values = {6, 5, 4},
                       .detail = detail};
    finding.cases.Add({WForceGroup::Wind, WDiaphragmMode::Flexible});
    BuildingDesignResults results = MakeResults(finding);
    finding.values[0] = 8;
    results.findings.push_back(finding);
    results.passed = false;
    const std::string message = WriteClosingMessage(results);
    EXPECT_EQ(message.find("hold-downs with take-up") != std::string::npos, detail == FindingDetail::OfHolddowns)
        << message;
    EXPECT_NE(message.find("drift of 8 mm exceeds the limit of 5 mm"), std::string::npos) << message;
    EXPECT_EQ(message.find("drift of 6 mm"), std::string::npos) << message;
  }
}

TEST(Verdict, GivesWarningsAfterReasonsForFailure) {
  const Country usa(REGION::USA);
  BuildingDesignResults results =
      MakeResults({.code = FindingCode::ServiceWindStronger, .severity = RunFinding::Severity::Warning});
  results.findings.push_back({.code = FindingCode::NoWalls, .severity = RunFinding::Severity::Failure});
  results.passed = false;
  const std::string message = WriteClosingMessage(results);
  EXPECT_LT(message.find("Refer to"), message.find("service wind"));
  EXPECT_NE(message.find("service wind"), std::string::npos) << message;
}

// A note about how rigid diaphragms distribute forces stands in the report only, and must not replace the advice in the
// closing message. That message gives each reason for a failure only once.
TEST(Verdict, NotesDoNotReplaceAdvice) {
  const Country canada(REGION::Canada);
  BuildingDesignResults results = MakeResults({.code = FindingCode::DriftFailed,
                                               .severity = RunFinding::Severity::Failure,
                                               .level = 1,
                                               .wall = 0,
                                               .values = {6, 5, 4},
                                               .detail = FindingDetail::OfHolddowns,
                                               .cases = {WForceGroup::Wind, WDiaphragmMode::Rigid}});
  results.findings.push_back(
      {.level = 1, .detail = FindingDetail::LargestOfSeveralForces, .subject = LargestOfSeveralForces});
  results.findings.push_back({.severity = RunFinding::Severity::Failure, .subject = "No braces."});
  const std::string message = WriteClosingMessage(results);
  EXPECT_NE(message.find("hold-downs with take-up"), std::string::npos) << message;
  EXPECT_EQ(message.find(LargestOfSeveralForces), std::string::npos) << message;
  EXPECT_EQ(message.find("No braces."), message.rfind("No braces.")) << message;
}

TEST(Verdict, NeedsNoHolddownsIfDeadLoadPreventsUplift) {
  const Country canada(REGION::Canada);
  BuildingDesignResults results = MakeResults({});
  HolddownResult end;
  end.row = DesignRow::SeismicSide1;
  end.total = 0.001f;  // in newtons: a rounding error, not a real tension
  results.holddowns.push_back(end);
  for (const CheckVerdict& verdict : GetVerdicts(results))
    if (verdict.part == CheckedPart::Holddowns) EXPECT_EQ(verdict.outcome, CheckVerdict::Outcome::NotNeeded);
}

// Extremely soft storeys and extreme torsion both have the number 1b, in different tables of ASCE 7. A soft storey
// needs stiffer walls, but torsion needs walls in other places.
TEST(Verdict, DistinguishesSoftStoreysFromTorsion) {
  const Country usa(REGION::USA);
  for (const auto& [detail, name] : {std::pair{FindingDetail::ExtremelySoftStorey, "extreme soft story"},
                                     {FindingDetail::ExtremeTorsion, "extreme torsional irregularity"},
                                     {FindingDetail::ExtremelyWeakStorey, "weak story"}}) {
    const bool weak = detail == FindingDetail::ExtremelyWeakStorey;
    const BuildingDesignResults results = MakeResults({.code = FindingCode::IrregularityForbidden,
                                                       .severity = RunFinding::Severity::Failure,
                                                       .level = 1,
                                                       .values = {weak ? 5.0f : 1.0f, 2},
                                                       .detail = detail,
                                                       .cases = {WForceGroup::Seismic, WDiaphragmMode::Rigid}});
    std::string written;
    for (const CheckVerdict& verdict : GetVerdicts(results))
      for (const CheckVerdict::Remark& remark : verdict.remarks) written += WriteRemark(remark);
    EXPECT_NE(written.find(name), std::string::npos) << written;
  }
}

// The design meets the walls in another order than the user, who looks for them line by line.
TEST(Verdict, NamesWallsInTheOrderOfTheShearLines) {
  const Country usa(REGION::USA);
  BuildingDesignResults results = MakeResults({});
  std::vector<std::string> names;
  for (const WShearLine& line : results.structure->lines)
    for (const int wall : line.walls)
      if (const WShearWall& own = *results.structure->walls.GetAt(wall); own.level == 1) {
        names.push_back(own.GetBaseName());
        results.findings.insert(results.findings.begin(), {.code = FindingCode::WallFailed,
                                                           .severity = RunFinding::Severity::Failure,
                                                           .level = 1,
                                                           .wall = wall,
                                                           .values = {2, 1},
                                                           .cases = {WForceGroup::Wind, WDiaphragmMode::Flexible}});
      }
  ASSERT_GT(names.size(), 2u);
  EXPECT_EQ(GetVerdicts(results).front().remarks.at(0).levels.at(0).names, names);
}

// Only wind acts on cladding. So cladding says nothing on the forces that govern the walls, unless it is nearly used
// up.
TEST(Verdict, CladdingOnlyGovernsIfItIsNearlyUsedUp) {
  using enum ClosestCheck::Kind;
  for (const auto& [nails, seismic] : {std::pair(0.62f, true), {0.89f, true}, {0.92f, false}}) {
    const std::vector<ClosestCheck> checks{
        {.kind = Nails, .ratio = nails}, {.kind = ShearWalls, .ratio = 0.5f, .seismic = true}, {.kind = WindDrift}};
    EXPECT_EQ(FindMostUsed(checks)->seismic, seismic) << nails;
  }
  EXPECT_EQ(FindMostUsed({{.kind = Nails, .ratio = 0.3f}})->kind, Nails) << "there are no other checks";
}

// The choice of what the report shows must not change the verdict.
TEST(Verdict, SummaryCoversTheWholeBuilding) {
  const Country usa(REGION::USA);
  ReportHouse house;
  house.AddQuake(3000);
  house.Design();
  ASSERT_FALSE(house.results.design->passed);
  ReportChoice choice;
  choice.settings.format.UnitSystem = DisplayUnitSystem;
  const auto write = [&] {
    const ReportDocument document = BuildBuildingReport(BuildingReportInput(house.content, house.results, choice));
    for (const DocumentSection& section : document)
      if (section.title == "Design Summary") return Describe(section);
    return std::string();
  };
  const std::string all = write();
  EXPECT_NE(all.find("FAILURE"), std::string::npos);
  choice.firstLevel = choice.lastLevel = 2;
  for (const LoadOption option : {LoadOption::Tension, LoadOption::Compression, LoadOption::CombinedHolddowns})
    choice.settings.loadDisplay.options[LoadDisplay::Results][option] = false;
  EXPECT_EQ(write(), all);
  const auto writeDrift = [&](int firstLevel) {
    ReportChoice own = choice;
    own.firstLevel = firstLevel;
    std::string text;
    for (const DocumentSection& section : BuildBuildingReport(BuildingReportInput(house.content, house.results, own)))
      if (section.title.find("Drift") != std::string::npos)
        text += Describe(section).substr(Describe(section).find('\n') + 1);  // without the title, which names levels
    return text;
  };
  EXPECT_FALSE(writeDrift(2).empty());
  EXPECT_EQ(writeDrift(2), writeDrift(1)) << "drift is shown on all levels";
  const std::string report = Describe(BuildBuildingReport(BuildingReportInput(house.content, house.results, choice)));
  for (const char* told : {"show only level 2.", "Seismic Design (flexible diaphragm), level 2 only"})
    EXPECT_NE(report.find(told), std::string::npos) << told;
}

// If rigid diaphragms would rotate freely, the report gives that reason instead of results.
TEST(Verdict, TellsWhyThereIsNoRigidAnalysis) {
  const Country usa(REGION::USA);
  ReportHouse house;
  WWallArray& walls = house.content.structure.walls;
  for (int wall = 0; wall < walls.GetSize(); ++wall)  // leaves one shear line in each direction
    if (wall % 8 > 1) walls[wall]->type = WallType::NotShearWall;
  house.GenerateWind();
  house.Design();
  ASSERT_FALSE(house.results.design->rigidPossible.wind);
  int told = 0;
  for (const DocumentSection& section : house.Write()) {
    told += Describe(section).find("Rigid diaphragms were not analyzed for level") != std::string::npos;
    EXPECT_EQ(section.title.find("(rigid"), std::string::npos) << section.title;
  }
  EXPECT_EQ(told, 2) << "in the summary and in place of the results";
  LayoutSettings settings;
  settings.format.UnitSystem = DisplayUnitSystem;
  EXPECT_EQ(RenderResultsCsv(house.content, house.results, settings).find("(Rigid"), std::string::npos);
}

// An engineer who checks the report must get every sum and every ratio from the numbers next to it. The sums include
// dead load, so each table must warn against entering it twice.
TEST(HolddownReport, SumsAndRatiosFollowFromWhatIsPrinted) {
  for (const REGION region : {REGION::USA, REGION::Canada}) {
    const Country country(region);
    ReportHouse house;
    house.SetHolddown(MakeElasticHolddown());
    house.GenerateWind();
    house.AddQuake(150);
    house.Design();
    LayoutSettings settings;
    settings.design = house.settings;
    settings.format.UnitSystem = DisplayUnitSystem;
    const std::string text = RenderResultsCsv(house.content, house.results, settings);
    const std::vector<CsvTable> tables = ReadTables(text, "Hold-Down Design");
    ASSERT_FALSE(tables.empty());
    int checked = 0;
    for (const CsvTable& table : tables)
      for (size_t row = 0; row < table.rows.size(); ++row) {
        ASSERT_EQ(table.rows[row].size(), table.names.size());
        const bool compression = table.GetText(row, "Hold-down") == "Compression";
        const float sign = compression ? -1.0f : 1.0f, rounding = IsUSA() ? 2.5f : 0.025f;
        float sum = table.Get(row, "Shear") - sign * table.Get(row, "Dead") + sign * table.Get(row, "Uplift");
        if (IsUSA()) sum += table.Get(row, "Jx");  // column Jx has the vertical seismic effect Ev
        EXPECT_NEAR(table.Get(row, "Cmb'd"), sum, rounding) << row;
        const float capacity = table.Get(row, "Cap");
        if (capacity <= 0) continue;
        ++checked;
        EXPECT_NEAR(table.Get(row, "Crit Resp."), table.Get(row, "Cmb'd") / capacity, 0.0101) << row;
      }
    EXPECT_GT(checked, 0);
    int warned = 0;
    for (const DocumentSection& section : house.Write()) {
      if (!section.title.starts_with("Hold-down Design (flexible")) continue;  // later tables don't repeat the note
      EXPECT_PRED_FORMAT2(testing::IsSubstring, "eave out Dead: enter dead load separately", Describe(section));
      ++warned;
    }
    EXPECT_EQ(warned, 2) << "wind and earthquakes";
  }
}

// The report names the load combination with which deflections are calculated, such as 1.0 W + 0.9 D. An engineer must
// get the tension under service wind from it: 600 lb/ft x 20 ft, reduced to the service wind speed, at a height of 8 ft
// and with a lever of 29.75 ft, less the dead load of 1500 lb times its factor.
TEST(HolddownReport, ShowsTheLoadCombinationForDeflections) {
  const Country usa(REGION::USA);
  DesignedHouse house;
  house.HoldDown(1, 100);
  house.input.defaultHolddown = MakeElasticHolddown();
  const BuildingDesignResults results = house.Design(600, WLoadType::WindShear);
  const SegmentCase& piece = results.walls[1].segments[0].cases(DesignRow::WindSide1, WDiaphragmMode::Flexible);
  // The pressure of the service wind, divided by that of the design wind. 0.6 is the load factor of the design wind.
  const float service = piece.driftShear / piece.designShear * 0.6f;
  const float lift = 600 * 20 * service * 8 / 29.75f;
  LayoutContent content;
  content.structure = house.structure;
  LayoutResults designed;
  designed.design = std::make_shared<BuildingDesignResults>(results);
  designed.settings.design = house.input.settings.design;
  const std::string report = Describe(BuildBuildingReport(BuildingReportInput(content, designed, {})));
  const std::string label = "1.0 MRI wind + ";
  const size_t at = report.find(label);
  ASSERT_NE(at, std::string::npos);
  const float factor = std::stof(report.substr(at + label.size()));
  ASSERT_GT(lift, 1600);
  EXPECT_NEAR(piece.deflectionEnds[1][0].tension, lift - factor * 1500, 2);
}

// NBC 2020 has seismic categories where earlier editions compare IeFaSa(0.2) with 0.35.
TEST(HolddownReport, GivesTheReasonForStrongerAnchorageByTheEditionOfTheCode) {
  const Country canada(REGION::Canada);
  for (const auto& [edition, reason] : {std::pair(2015, "1.2 because IeFaSa(0.2) is 0.35 or more"),
                                        {2020, "1.2 because the seismic category is SC3 or SC4"}}) {
    ReportHouse house;
    house.settings.nbcEdition = edition;
    house.AddQuake(150);
    house.Design();
    const std::string text = house.WriteText();
    EXPECT_NE(text.find(reason), std::string::npos) << reason;
    EXPECT_EQ(text.find("1.2 because"), text.find(reason));
  }
}

// In allowable stress design, earthquakes have a vertical effect Ev by ASCE 7, but not by the UBC.
TEST(HolddownReport, HasVerticalSeismicEffectsByAsceOnly) {
  const Country usa(REGION::USA);
  for (const LateralCode code : {LateralCode::US, LateralCode::UBC}) {
    ReportHouse house;
    house.SetHolddown(MakeElasticHolddown());
    house.GenerateAll();
    house.settings.SetCode(code);
    house.Design();
    const std::string report = Describe(house.Write());
    EXPECT_EQ(report.find(" | Ev | ") != std::string::npos, code == LateralCode::US);
    const auto lifts = [](const HolddownResult& end) { return end.vertical != 0; };
    EXPECT_EQ(std::ranges::any_of(house.results.design->holddowns, lifts), code == LateralCode::US);
  }
}

// In buildings from earlier versions, upper hold-downs may lack a second hold-down below the
// floor, although no user has chosen that.
TEST(HolddownReport, NamesUpperHolddownsWithoutOneBelowTheFloor) {
  const Country usa(REGION::USA);
  WHolddown product = MakeElasticHolddown();
  const auto write = [&](int code) {
    ReportHouse house;
    house.content.structure.holddowns = {product};
    house.SetHolddown(product);
    for (WShearWall* wall : house.content.structure.walls)
      for (WOpeningSide& end : wall->ends) end.attachmentCode = code;
    for (WShearWall* wall : house.content.structure.walls) wall->openings.clear();
    house.AddQuake(300);
    house.Design();
    return Describe(house.Write());
  };
  const std::string note = "Hold-downs without a second hold-down below the floor: ";
  EXPECT_EQ(write(1).find(note), std::string::npos);  // a strap needs no second hold-down below
  product.anchor = HolddownAnchor::Bolt;
  EXPECT_NE(write(1).find(note + "Level 2: "), std::string::npos);
  EXPECT_EQ(write(2).find(note), std::string::npos);
}

// Canada: the engineer designs the fastenings. The report says where they have to
// resist more than the listed shear forces.
TEST(HolddownReport, NamesForcesOnFasteningsBesidesShear) {
  const Country canada(REGION::Canada);
  for (const bool strong : {false, true})
    for (const bool held : {false, true}) {
      ReportHouse house(DrawPlainHouse());
      house.SetHolddown(MakeElasticHolddown());
      house.SetWallTypes(WallType::Segmented);
      for (WShearWall* wall : house.content.structure.walls)
        wall->holddownArrangement = held ? HolddownArrangement::AllSegments : HolddownArrangement::WhereRequired;
      house.content.structure.site.seismic.acceleration.fill(strong ? 0.8f : 0.1f);
      house.AddQuake(60);
      house.Design();
      const std::string text = house.WriteText();
      const auto tells = [&](const char* part) { return text.find(part) != std::string::npos; };
      EXPECT_EQ(tells("(for seismic forces, 1.2 times the listed force)"), strong) << held;
      EXPECT_EQ(tells("also for uplift where they have no hold-down"), !held) << strong;
      EXPECT_EQ(
          tells("Near an end with Anchorage, the fastening of the bottom plate also has to resist at least Cmb'd"),
          !held)
          << strong;
    }
}

// Many interior walls stand on a wooden floor over a basement. An interior shear wall needs a foundation.
TEST(HolddownReport, SaysThatInteriorShearWallsNeedAFoundation) {
  const Country canada(REGION::Canada);
  for (const auto& [inside, type] :
       {std::pair(true, WallType::Segmented), {true, WallType::NotShearWall}, {false, WallType::Segmented}}) {
    ReportHouse house(DrawPlainHouse());
    house.SetWallTypes(WallType::Segmented);
    WShearWall& wall = *house.content.structure.walls[0];
    wall.interior = inside ? WFrameInterior::Interior : WFrameInterior::Exterior;
    wall.type = type;
    house.AddQuake(60);
    house.Design();
    const bool told = house.WriteText().find("also below interior shear walls") != std::string::npos;
    EXPECT_EQ(told, inside && type == WallType::Segmented);
  }
}

// For O86-09, the program has shear strengths for panels of 7.5 mm only, and none for wind perpendicular to panels. So
// the message must advise a later edition of O86, not another thickness or material.
TEST(Verdict, AdvisesALaterEditionIfPanelsHaveNoStrength) {
  const Country canada(REGION::Canada);
  for (const auto& [o86, nbc] : {std::pair(2009, 2010), std::pair(2014, 2015)})
    for (const float thickness : {0.f, 12.5f}) {
      ReportHouse house;
      house.settings.o86Edition = o86;
      house.settings.nbcEdition = nbc;
      for (WShearWall* wall : house.content.structure.walls) wall->sides[0].sheathing.thickness = thickness;
      house.GenerateWind();
      house.Design();
      const std::string message = WriteClosingMessage(*house.results.design, {});
      EXPECT_EQ(message.find("a later edition") != std::string::npos, o86 == 2009) << message;
      EXPECT_EQ(message.find("The program has strengths against wind for OSB"), std::string::npos) << message;
      EXPECT_EQ(message.find("Choose (unknown)"), std::string::npos) << message;
    }
}

TEST(Verdict, AsksToConfirmADefaultHolddownWithTakeUp) {
  const Country usa(REGION::USA);
  for (const bool takesUp : {true, false})
    for (const bool isChosen : {true, false}) {
      ReportHouse house(DrawPlainHouse());
      house.SetWallTypes(WallType::Segmented);
      WHolddown product = MakeElasticHolddown();
      product.compensatesShrinkage = takesUp;
      house.SetHolddown(product);
      if (isChosen) {
        product.id = 7;
        house.content.structure.holddowns = {product};
        for (WShearWall* wall : house.content.structure.walls)
          for (WOpeningSide& end : wall->ends) end.holddown = product.id;
      }
      house.GenerateWind();
      house.Design();
      const bool asks = std::ranges::any_of(house.results.design->findings, [](const RunFinding& finding) {
        return finding.code == FindingCode::EntriesAsNew && finding.subject.starts_with("hold-downs with take-up");
      });
      EXPECT_EQ(asks, takesUp && !isChosen);
    }
}

TEST(HolddownTable, SaysWhereNoHolddownIsRequired) {
  const Country usa(REGION::USA);
  ReportHouse house(DrawPlainHouse());
  house.SetHolddown(MakeElasticHolddown());
  house.SetWallTypes(WallType::Perforated);
  house.GenerateWind();
  house.Design();
  auto pressed = std::make_shared<BuildingDesignResults>(*house.results.design);
  for (HolddownResult& end : pressed->holddowns) {  // makes the forces at all wall ends compression
    end.total = -std::abs(end.total) - 100;
    end.tension = {};
  }
  house.results.design = pressed;
  std::string text;
  for (const DocumentSection& section : house.Write())
    if (section.title.starts_with("Hold-down Design")) text += Describe(section);
  EXPECT_NE(text.find("Not required"), std::string::npos) << text;
  EXPECT_EQ(text.find("elastic"), std::string::npos) << text;
}

// Tolvane lists forces with their load factors, and Membrix multiplies loads by the same factors. A beam in Membrix
// must resist the listed force, neither less nor more, if the user enters the force as the report says.
TEST(ForcesInMembrix, AreNotFactoredTwice) {
  constexpr float force = 1000, span = 4000;
  const std::pair<Importance, ImportanceCategory> categories[] = {
      {Importance::Normal, ImportanceCategory::Normal},
      {Importance::Low, ImportanceCategory::Low},
      {Importance::High, ImportanceCategory::High},
      {Importance::PostDisaster, ImportanceCategory::PostDisaster}};
  for (const REGION region : {REGION::USA, REGION::Canada})
    for (const auto& [importance, category] : categories)
      for (const bool ofWind : {true, false}) {
        const RegionScope country(region);
        const std::string text = ExplainForcesInMembrix({.wind = ofWind, .earthquake = !ofWind}, importance);
        const size_t found = text.find("divided by ");
        const float entered = found == std::string::npos ? force : force / std::stof(text.substr(found + 11));
        TestMember beam({span}, {Point(entered, span / 2, ofWind ? LoadCode::Wind : LoadCode::Earthquake)});
        if (IsCanada()) beam.options.standard = OXRDesignCode::CSA;
        const bool isChosen = text.find("importance category") != std::string::npos;
        beam.importance = isChosen ? category : ImportanceCategory::Normal;
        float moment = 0;
        for (const WAnalysisResults& results : beam.Analyze().results)
          if (results.spans.size() > 0) moment = std::max(moment, std::abs(MomentAt(results, 0, span / 2)));
        EXPECT_NEAR(moment, force * span / 4, 0.005 * force * span) << text;
      }
}

// An interior wall of the upper storey stands from 5 to 13 ft. Each of its ends needs a post below, unless the wall
// continues there. Whoever works from the report alone must find the places of both posts, or of both forces on a
// header.
TEST(HolddownReport, NamesEachPostBelowAnUpperWall) {
  struct Case {
    const char* name;
    float start, end;  // the wall below, ft
    bool overDoor;
    const char* advice;  // null: no post is needed
  };
  for (const Case& each : {Case{"longer wall", 0, 20, false, "Design a post at each of these places for "},
                           {"door", 0, 20, true, " upward at each of these places."},
                           {"no wall", 0, 0, false, "Design a post at each of these places for "},
                           {"same wall", 5, 13, false, nullptr}}) {
    SCOPED_TRACE(each.name);
    const Country usa(REGION::USA);
    ReportHouse house(DrawPlainHouse());
    WStructure& structure = house.content.structure;
    const auto add = [&](float start, float end, int level) -> WShearWall& {
      WShearWall& wall = *structure.walls[AddWall(structure, {240, 12 * start}, {240, 12 * end}, level)];
      wall.CopyConstruction(*structure.walls[0]);
      return wall;
    };
    add(5, 13, 2);
    if (each.end > 0) {
      WShearWall& below = add(each.start, each.end, 1);
      const float floor = below.GetBaseElevation();
      if (each.overDoor)
        ASSERT_TRUE(below.AddOpening({240, 48, floor + 80}, {240, 180, floor}, {WOpeningSide(1), WOpeningSide(1)}));
    }
    UpdateShearLines(structure, house.settings);
    house.AddQuake(200);
    house.Design();
    const std::string report = house.WriteText();
    std::smatch places;
    const bool told = std::regex_search(report, places, std::regex("([0-9.]+)' and ([0-9.]+)' from its south end: "));
    ASSERT_EQ(told, each.advice != nullptr) << report;
    EXPECT_EQ(HasFinding(house.results.design->findings, FindingCode::PostUnchecked), told);
    if (!told) continue;
    const float start = each.end > 0 ? each.start : 5;  // without a wall below, the line starts with the upper wall
    EXPECT_NEAR(std::stof(places[1]), 5 - start, 0.5);  // hold-downs and studs are up to half a foot from the end
    EXPECT_NEAR(std::stof(places[2]), 13 - start, 0.5);
    EXPECT_PRED_FORMAT2(testing::IsSubstring, each.advice, report);
    EXPECT_PRED_FORMAT2(testing::IsSubstring, "Do not deduct dead load from the upward force.", report);
    EXPECT_EQ(report.find("Design a post for"), std::string::npos) << "a post without its place";
  }
}
