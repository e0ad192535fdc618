// Reports the result for the whole building, and for each check.
#include <algorithm>
#include <cmath>
#include <functional>

#include "building/design/RigiditySearch.h"
#include "building/framing/StudSpecies.h"
#include "building/generation/gravity/GravityLoads.h"
#include "building/generation/wind/WindLoads.h"
#include "building/lateral/FindingCode.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/site/WSeismicSite.h"
#include "common/edition/Program.h"
#include "common/locations/CanadianLocations.h"
#include "common/text/Spelling.h"
#include "common/units/NumberText.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/report/BuildingNotes.h"
#include "layoutapp/report/ClosestChecks.h"
#include "layoutapp/report/FindingTexts.h"
#include "layoutapp/report/IrregularityRestrictions.h"
#include "layoutapp/report/ReportSections.h"
#include "layoutapp/report/Verdict.h"
#include "layoutapp/report/WhatToBuild.h"
#include "layoutapp/report/sections/CanadianSeismicNotes.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "layoutapp/report/sections/StudNotes.h"
#include "platform/core/Text.h"

namespace {

using Outcome = CheckVerdict::Outcome;

struct PartText {
  CheckedPart part;
  const char* heading;  // common heading of all checks of this kind; null: each check has its own heading
  const char* passed;
  const char* notNeeded = nullptr;  // text if no check is needed; null: nothing is written then
};
constexpr const char* WallsPass = "All shearwalls have sufficient design capacity.";
constexpr PartText Parts[] = {
    {CheckedPart::ShearWalls, nullptr, WallsPass},
    {CheckedPart::Sheathing, nullptr, WallsPass},
    {CheckedPart::Nails, nullptr, WallsPass},
    {CheckedPart::Holddowns, "HOLD-DOWN DESIGN", "All hold-downs have sufficient design capacity.",
     "No hold-down is needed."},
    {CheckedPart::Compression, "COMPRESSION FORCE DESIGN",
     "Bottom plate has sufficient perpendicular-to-grain compressive capacity under all wall end studs.",
     "No wall end is in compression."},
    {CheckedPart::Drift, "DRIFT", "Storey drift is within the limit on every level."},
    {CheckedPart::StoreyStrength, "STRENGTH OF STOREYS", "No storey is too weak relative to the one above."},
    {CheckedPart::Gypsum, "GYPSUM WALLBOARD",
     "The share of the shear that gypsum wallboard resists is permitted on "
     "each storey."},
    {CheckedPart::Irregularities, "IRREGULARITIES", "No prohibited irregularity was found."},
};

std::string GetHeading(const CheckVerdict& verdict) {
  using enum CheckedPart;
  if (verdict.part == Sheathing) return "Components and Cladding Wind Loads, Out-of-plane Sheathing";
  if (verdict.part == Nails) return "Components and Cladding Wind Loads, Nail Withdrawal";
  const bool seismic = verdict.group == WForceGroup::Seismic;
  const char* loads = seismic ? "Seismic Loads" : verdict.part == ShearWalls ? "Wind Shear Loads" : "Wind Loads";
  return Format("%s, %s Diaphragm", loads, verdict.diaphragm == WDiaphragmMode::Rigid ? "Rigid" : "Flexible");
}

const char* GetClause(const CheckVerdict& verdict, const BuildingReportInput& input) {
  const LayoutDesignSettings& settings = input.settings.design;
  const bool seismic = verdict.group == WForceGroup::Seismic;
  switch (verdict.part) {
    case CheckedPart::Drift:
      if (settings.designCode == LateralCode::UBC) return nullptr;
      if (IsUSA()) return seismic ? "ASCE 7 12.12" : "ASCE 7 CC.2.2";
      return seismic ? GetDriftClause(input) : "NBC 4.1.3.5.(3)";
    case CheckedPart::StoreyStrength: return IsUSA() ? "LTRP 4.1.8" : nullptr;
    case CheckedPart::Gypsum: return settings.IsO86AtLeast(2014) ? "O86 11.8.8" : "O86 Table 9.5.4";
    case CheckedPart::Irregularities: return "NBC 4.1.8.6, 4.1.8.10";
    default: return nullptr;
  }
}

void WriteVerdict(const BuildingDesignResults& results, const CheckVerdict& verdict, const PartText& text,
                  const char* clause, DocumentSection& section) {
  for (const CheckVerdict::Remark& remark : verdict.remarks)  // a paragraph each, so that no page ends within a remark
    section.Add(ReportParagraph::Style::Text, WriteRemark(remark), remark.failure);
  const std::string behind = clause ? Format(" (%s)", clause) : "";
  switch (verdict.outcome) {
    case Outcome::Passed:  // a check that has passed may still have warnings
      if (verdict.remarks.empty()) section.AddText(SpellForCountry(text.passed) + behind);
      return;
    case Outcome::NotNeeded: return section.AddText(text.notNeeded);
    case Outcome::NotAnalysed: return section.AddText(DescribeMissingRigid(results, verdict.group));
    case Outcome::NotChecked: return section.AddText("Not checked." + behind);
    case Outcome::Failed: return;
  }
}

void AddVerdict(const BuildingReportInput& input, DocumentSection& section, const std::string& where = {}) {
  const BuildingDesignResults& results = *input.design;
  if (const std::string earthquake = GetAdditionalDesign(input); !earthquake.empty())
    section.Add(ReportParagraph::Style::Heading, earthquake);
  section.Add(ReportParagraph::Style::Bold, DescribeVerdict(results) + where, !results.passed);
}

// US: names R if it is that of gypsum board or other non-wood panels, with which seismic loads are about three times as
// large as with wood panels alone. Returns an empty text for a higher R.
std::string DescribeLowReduction(const WStructure& structure) {
  constexpr float highestLow = 2.5f;
  const WSeismicData::ByDirection& R = structure.site.seismic.R;
  if (!structure.loads.HasLoadType(WLoadType::Seismic) || std::ranges::min(R) > highestLow) return {};
  const auto write = [](float each) { return FormatNumber(each, 1, TRUNCATION_STYLE::RemoveZeros); };
  if (AreEqual(R[0], R[1])) return ", R = " + write(R[0]);
  return ", R = " + write(R[0]) + " (N-S) and " + write(R[1]) + " (E-W)";
}

// Adds codes and site, so that the first page says to which conditions the result applies.
void AddCodes(const BuildingReportInput& input, DocumentSection& section) {
  const LayoutDesignSettings& settings = input.settings.design;
  const WBuildingSite& site = input.structure.site;
  if (IsCanada()) {
    // If the user entered another wind pressure, the selected place may be wrong, and isn't named.
    const BuildingDefaults& place = input.settings.buildingDefaults;
    const bool isThere = AreEqual(site.wind.pressure, place.GetLocationWind(settings.nbcEdition));
    const std::string name = isThere ? GetLocationName(place.location) : "";
    return section.AddText(Format("NBC %d, CSA O86-%02d. %sWind pressure q = %s kPa.", settings.nbcEdition,
                                  settings.o86Edition % 100, name.empty() ? "" : "Site: " + name + ". ",
                                  Trim(FormatNumber(site.wind.pressure, 3, TRUNCATION_STYLE::KeepOneDecimal))));
  }
  if (!settings.HasAsceEarthquakes()) return;
  const char category = static_cast<char>('A' + WSeismicSite(site, settings).GetDesignCategory());
  section.AddText(
      Format("IBC 2021, ASCE 7-16, LTRP 2021, allowable stress design. Wind %s, seismic design category %c%s.",
             FormatSpeed(site.wind.speed, IsMetric() ? Scale::Kilometre : Scale::Mile, 3600, 0, true), category,
             DescribeLowReduction(input.structure)));
}

// Lists the checks with the highest ratios and their places. The numbers are those of the detailed tables.
void AddClosestChecks(const std::vector<ClosestCheck>& checks, DocumentSection& section) {
  using enum CellAlign;
  const auto cell = [](std::string ClosestCheck::*text) {
    return [text](const ClosestCheck& check) { return check.*text; };
  };
  std::vector<ReportColumn<ClosestCheck>> columns{
      InWords<ClosestCheck>({"Governing check", 26, Left, &ClosestCheck::GetName}),
      {"Used", 8, Right, [](const ClosestCheck& check) { return FormatUse(check.ratio); }},
      InWords<ClosestCheck>({"Where", 40, Left, cell(&ClosestCheck::place)}),
      {"Force / capacity", 26, Right, cell(&ClosestCheck::amounts)}};
  columns[1].warning = [](const ClosestCheck& check) { return check.failed; };
  AddTable(section, columns, checks);
}

// Adds facts about the whole building that fail no check, but that an engineer has to know.
void AddRemarks(const BuildingReportInput& input, DocumentSection& section) {
  const std::string drift = SummariseDriftRemarks(*input.design);  // drifts that are large, but that no code forbids
  std::string offset = DescribeOffsetWalls(input, WDiaphragmMode::Flexible);
  if (offset.empty()) offset = DescribeOffsetWalls(input, WDiaphragmMode::Rigid);
  for (const std::string& remark :
       {DescribeTorsion(*input.design), drift.empty() ? "" : drift + " See the Design Summary.", offset,
        DescribeUncheckedIrregularities(*input.design)})
    if (!remark.empty()) section.AddText(remark);
}

void AddWhatToBuild(const BuildingReportInput& input, DocumentSection& section) {
  const BuildingDesignResults& results = *input.design;
  const std::vector<std::string> toBuild = DescribeWhatToBuild(results, input.settings.design);
  if (!toBuild.empty()) section.Add(ReportParagraph::Style::Bold, results.passed ? "Build:" : "Designed with:");
  for (const std::string& line : toBuild) section.AddText("• " + line);
}

// Returns findings about the whole building. Those about loads come first, because
// a building without weight easily passes.
RunFindings GetGeneralFindings(const BuildingReportInput& input) {
  RunFindings findings = FindMissingWeight(input.structure, input.preferences, input.settings.design);
  std::ranges::copy(GetGeneralFindings(*input.design), std::back_inserter(findings));
  return findings;
}

// Adds the failures with their remedies, and then other notes.
void AddGeneralFindings(const BuildingReportInput& input, NotedPlaces places, DocumentSection& section) {
  const BuildingDesignResults& results = *input.design;
  RunFindings findings = GetGeneralFindings(input);
  std::ranges::stable_sort(findings, std::greater(), &RunFinding::severity);
  const auto isNote = [](const RunFinding& finding) {
    return finding.severity != RunFinding::Severity::Failure && finding.code != FindingCode::None;
  };
  const auto others = std::ranges::stable_partition(findings, std::not_fn(isNote));
  const BuildingNotes notes = GetBuildingNotes({others.begin(), others.end()}, *results.structure, places);
  findings.erase(others.begin(), others.end());
  const auto tell = [&](bool howForcesAreShared) {
    for (const RunFinding& finding : findings)
      if ((finding.detail == FindingDetail::LargestOfSeveralForces) == howForcesAreShared)
        section.Add(ReportParagraph::Style::Text, DescribeFinding(finding, *results.structure),
                    finding.severity == RunFinding::Severity::Failure);
  };
  tell(false);
  if (!notes.ofBuilding.empty()) section.Add(ReportParagraph::Style::Bold, GetNotesHeading(results.passed));
  const bool isFirstPage = places == NotedPlaces::Worst;  // only this page lists unchanged default inputs
  const auto addLines = [&](const std::string& list, size_t most) {
    if (list.empty()) return;
    std::vector<std::string> lines = Split(list, '\n');
    for (size_t i = 0; i < std::min(most, lines.size()); ++i)
      section.Add(lines[i].ends_with(':') ? ReportParagraph::Style::Bold : ReportParagraph::Style::Text, lines[i]);
    if (lines.size() > most)
      section.AddText(Format("%d more in the Design Summary.", static_cast<int>(lines.size() - most)));
  };
  constexpr size_t mostOnFirstPage = 5, all = 1000;
  addLines(notes.ofBuilding, isFirstPage ? mostOnFirstPage : all);
  if (isFirstPage) {
    const std::vector<ClosestCheck> checks = FindClosestChecks(results);
    if (!checks.empty()) AddClosestChecks(checks, section);
    AddRemarks(input, section);
    if (!checks.empty()) AddWhatToBuild(input, section);
  }
  addLines(notes.leftOut, all);
  if (isFirstPage) return addLines(notes.asNew, all);
  tell(true);
  if (std::string unchecked = DescribeUncheckedIrregularities(results); !unchecked.empty())
    section.AddText(std::move(unchecked));
}

// True if the load on some nails exceeds the range of the slip formula.
bool HasSlipOutOfTable(const BuildingDesignResults& results) {
  const auto isBeyond = [](const DeflectionSteps& steps) { return steps.slipOutOfTable[0] || steps.slipOutOfTable[1]; };
  for (const WallResults& wall : results.walls)
    for (const SegmentResults& segment : wall.segments)
      for (const SegmentCase& each : segment.cases)
        for (const DeflectionSteps& steps : each.deflection)
          if (each.counts && (isBeyond(steps) || std::ranges::any_of(steps.piers, isBeyond))) return true;
  return false;
}

// Lists walls that need their gypsum board. It may resist wind and, in Canada, seismic force together with wood panels
// (LTRP 4.3.5, O86 11.8.8). But it needs more nails than a plasterer would normally use.
std::string DescribeNeededGypsum(const BuildingDesignResults& results, WForceGroup group, WDiaphragmMode diaphragm) {
  CheckVerdict::Remark remark{.reason = std::string("The design uses the gypsum board of these walls to resist ") +
                                        (group == WForceGroup::Wind ? "wind" : "seismic forces") +
                                        ". Show the nailing and blocking of gypsum board that resists shear (see "
                                        "Sheathing Materials) on the drawings: ordinary gypsum board has fewer "
                                        "fasteners.",
                              .failure = false};
  if (diaphragm == WDiaphragmMode::Both) diaphragm = WDiaphragmMode::Flexible;
  const WStructure& structure = *results.structure;
  const auto needsGypsum = [&](int index) {
    for (const SegmentResults& segment : results.walls[static_cast<size_t>(index)].segments)
      for (const DesignRow row : GetRows(group)) {
        const SegmentCase& own = segment.cases(row, diaphragm);
        const WallDesign& design = results.walls[static_cast<size_t>(index)].designs(row, diaphragm);
        float gypsum = 0, all = 0;
        for (const int side : {0, 1}) {
          all += own.sideResistance[side];
          if (design.construction.sides[side].sheathing.GetDesignClass() == SheathingClass::Gypsum)
            gypsum += own.sideResistance[side];
        }
        if (own.counts && gypsum > 0 && own.ratio <= 1 && own.ratio * all > all - gypsum) return true;
      }
    return false;
  };
  for (int level = 1; level <= structure.GetLevelCount(); ++level) {
    CheckVerdict::Remark::Level names{.level = level};
    for (int i = 0; i < structure.walls.GetSize(); ++i)
      if (structure.walls.GetAt(i)->level == level && needsGypsum(i))
        names.names.push_back(structure.walls.GetAt(i)->GetBaseName());
    if (!names.names.empty()) remark.levels.push_back(std::move(names));
  }
  return remark.levels.empty() ? "" : WriteRemark(remark);
}

// Lists walls whose bottom plate must be as strong as the lumber of the studs, which the design assumes. In the US,
// plates on a foundation have to be treated, and are often of a weaker species.
std::string DescribeNeededPlates(const BuildingDesignResults& results) {
  constexpr float ofHemFir = 405;  // psi: compressive strength perpendicular to grain
  std::set<std::string> walls;
  for (const HolddownResult& end : results.holddowns) {
    if (end.level != 1 || end.wall < 0 || end.compression.status != CheckStatus::Passed) continue;
    const WShearWall& wall = *results.structure->walls.GetAt(end.wall);
    const float strength = GetPlateStrength(wall.studModel.data.product);
    if (end.compression.demand * strength > ofHemFir * end.plateBearing) walls.insert(wall.GetBaseName());
  }
  if (walls.empty()) return "";
  return WriteRemark(
      {.reason = "The sill plates of these walls need the bearing strength (Fc⊥) of the species of the studs. "
                 "Treated plates are often made of Hem-Fir, which is weaker. Specify the species of the sill plates "
                 "on the drawings.",
       .levels = {{.level = 1, .names = {walls.begin(), walls.end()}}},
       .failure = false});
}

// True for interior shear walls on the lowest level, where many houses only have a wooden floor or a thin slab.
bool StandsInside(const WShearWall* wall) {
  return wall->level == 1 && wall->IsInterior() && wall->IsShearWall();
}

// Lists the struts and straps that the design assumes. All walls of a line share its force as if drag struts continued
// where a wing begins or a wall ends. Force-transfer walls only work with straps at the corners of their openings.
std::string DescribeStruts(const BuildingReportInput& input) {
  // Ordinary nails can resist smaller forces, so these aren't mentioned.
  const float little = ToInternalForce(500, Imperial, Scale::Pound);
  float beside = 0, corners = 0;
  for (const DragStrutResult& strut : input.design->dragStruts) {
    for (const float force : strut.force)
      if (strut.opening < 0 && strut.edge != WEndSide::Unset) beside = std::max(beside, std::abs(force));
    for (const float force : strut.strap) corners = std::max(corners, std::abs(force));
  }
  const char* level = IsUSA() ? ", ASD" : "";
  std::string text = "chords and drag struts (collectors)";
  if (beside > little) text += Format(" (up to %s%s)", FormatForce(beside, {.label = true}), level);
  if (corners >= 1)  // strap forces below 1 pound or 1 newton come from rounding
    text += Format(", the straps at openings with force transfer (up to %s%s)", FormatForce(corners, {.label = true}),
                   level);
  return text;
}

// US: true for a perforated wall, whose bottom plate has to resist uplift between the wall ends too (LTRP 4.3.6.4.2.1).
bool LiftsBetweenEnds(const WShearWall* wall) {
  return IsUSA() && wall->type == WallType::Perforated && !wall->openings.empty();
}

// Returns the additional uplift that the shear connections of walls have to resist.
std::string DescribeUpliftOfPlates(const BuildingReportInput& input) {
  const bool isLoose = std::ranges::any_of(input.design->holddowns, LiftsBottomPlate);
  // The design applies roof uplift only at the ends of walls, which may be far apart.
  const bool isLiftedBetween = input.structure.loads.HasLoadType(WLoadType::WindUplift);
  if (isLiftedBetween)
    return std::string(", also for uplift between the ends of walls") +
           (isLoose ? ", and where they have no hold-down" : "");
  if (isLoose) return ", also for uplift where they have no hold-down";
  return std::ranges::any_of(input.structure.walls, LiftsBetweenEnds)
             ? ", also for uplift between the ends of perforated walls"
             : "";
}

// Mentions end posts with more than two studs. Nothing checks the nails that make these studs act as one post.
std::string DescribeEndPosts(const BuildingReportInput& input) {
  constexpr int usual = 2;
  const auto isPost = [](const WOpeningSide& end) { return end.endStuds > usual; };
  const auto hasPost = [&](const WShearWall* wall) {
    return wall->IsShearWall() && !wall->IsProprietary() &&
           (std::ranges::any_of(wall->ends, isPost) ||
            std::ranges::any_of(wall->openings,
                                [&](const WOpening& opening) { return std::ranges::any_of(opening.sides, isPost); }));
  };
  if (std::ranges::none_of(input.structure.walls, hasPost)) return "";
  return std::string("; nailing of end studs to one another") +
         (input.structure.GetLevelCount() > 1 ? ", and blocking under them in floors" : "");
}

// True if posts at corners have to resist seismic forces of both directions.
// ASCE 7 12.5.4 requires that from category D.
bool ShakesCorners(const BuildingReportInput& input) {
  constexpr int categoryD = 3;
  return IsUSA() && input.settings.design.HasAsceEarthquakes() &&
         input.structure.loads.HasLoadType(WLoadType::Seismic) &&
         WSeismicSite(input.structure.site, input.settings.design).GetDesignCategory() >= categoryD;
}

DocumentSection DescribeCheck(const BuildingReportInput& input, const CheckVerdict& verdict, const PartText& text) {
  const BuildingDesignResults& results = *input.design;
  DocumentSection section;
  WriteVerdict(results, verdict, text, GetClause(verdict, input), section);
  if (verdict.part == CheckedPart::ShearWalls && (IsCanada() || verdict.group == WForceGroup::Wind))
    if (std::string gypsum = DescribeNeededGypsum(results, verdict.group, verdict.diaphragm); !gypsum.empty())
      section.AddText(std::move(gypsum));
  if (verdict.part == CheckedPart::Holddowns && verdict.group == WForceGroup::Seismic)
    if (std::string offset = DescribeOffsetWalls(input, verdict.diaphragm); !offset.empty())
      section.AddText(std::move(offset));
  return section;
}

}  // namespace

// Writes the result and its reasons on the first page.
void WriteOutcome(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  std::vector<std::string> failures = SummariseFailures(*input.design);
  AddVerdict(input, section, failures.empty() ? "" : " The Design Summary names the walls.");
  AddCodes(input, section);
  if (std::string questions = DescribeQuestions(*input.design); !questions.empty())
    section.AddText(std::move(questions));
  for (std::string& failure : failures) section.AddWarning(std::move(failure));
  if (std::string unchecked = DescribeWallsOfOthers(*input.design); !unchecked.empty())
    section.AddText(std::move(unchecked));
  AddGeneralFindings(input, NotedPlaces::Worst, section);
  if (!IsForBracedWalls()) {
    section.Add(ReportParagraph::Style::Bold, "Design separately:");
    section.AddText(SpellForCountry(
        Format("Wall studs for combined gravity, wind and overturning; %sshear connections of walls to floors, roof "
               "and foundation (nailing, anchor bolts)%s%s%s; diaphragms and their openings; %s; the foundation%s; "
               "walls taller than one storey, such as those around rooms that are open to the roof.",
               HasFinding(input.design->findings, FindingCode::BothDirectionsWind) || ShakesCorners(input)
                   ? "corner posts for the simultaneous forces of both walls; "
                   : "",
               IsAnchorageRaised(input) ? " (for seismic forces, 1.2 times the listed force)" : "",
               DescribeUpliftOfPlates(input), DescribeEndPosts(input), DescribeStruts(input),
               std::ranges::any_of(input.structure.walls, StandsInside) ? ", also below interior shear walls" : "")));
  }
  if (const std::string levels = input.NameShownLevels(); !levels.empty())
    section.AddText("This result applies to the whole building. The tables of shear lines and walls show only " +
                    levels + ".");
  section.AddNote("For what the engineer of record has to check, enter and design, see Help > Before You Sign.");
}

// Writes findings about loads that don't fit the building. This is needed before the first design, since the loads may
// be all that a user wants from the report.
void WriteStateOfLoads(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  constexpr std::array ofDesigns{FindingCode::NoLoads, FindingCode::OtherEarthquake, FindingCode::WindTorsionMissing};
  for (const RunFinding& finding : CheckGeneratedLoads(input.structure, input.settings.design))
    if (std::ranges::find(ofDesigns, finding.code) == ofDesigns.end())
      section.AddWarning(DescribeFinding(finding, input.structure));
  const RunFindings ofMethods =
      input.generation ? input.generation->findings
                       : DoubtGeneratedWind(input.structure, input.settings.design, input.features.severalBlocks);
  for (const RunFinding& finding : ofMethods)
    section.Add(ReportParagraph::Style::Text, DescribeFinding(finding, input.structure),
                finding.severity != RunFinding::Severity::Note);
}

void WriteDesignSummary(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  const BuildingDesignResults& results = *input.design;
  AddVerdict(input, section);
  DocumentSection general;
  AddGeneralFindings(input, NotedPlaces::All, general);
  if (!general.blocks.empty()) section.Add(ReportParagraph::Style::Heading, "The building as a whole");
  std::ranges::move(general.blocks, std::back_inserter(section.blocks));
  if (IsForBracedWalls()) return;  // the rules for braced walls need no other checks
  const PartText* last = nullptr;
  // Headings of checks with the same result. Their common text is written once, below all of them.
  std::vector<std::string> headings;
  DocumentSection found;
  const auto tell = [&] {
    if (headings.empty()) return;
    std::string heading;
    for (const std::string& each : headings) heading += (heading.empty() ? "" : "; ") + each;
    const bool stands = !last->heading && headings.size() == 1;
    section.Add(stands ? ReportParagraph::Style::Heading : ReportParagraph::Style::Bold, heading);
    std::ranges::move(found.blocks, std::back_inserter(section.blocks));
    headings.clear();
  };
  for (const CheckVerdict& verdict : GetVerdicts(results)) {
    const PartText& text = *std::ranges::find(Parts, verdict.part, &PartText::part);
    if (verdict.outcome == Outcome::NotNeeded && !text.notNeeded) continue;
    const bool ofEnds = verdict.part == CheckedPart::Holddowns || verdict.part == CheckedPart::Compression;
    if (ofEnds && !input.features.holddowns && verdict.remarks.empty()) continue;
    DocumentSection own = DescribeCheck(input, verdict, text);
    const bool goesOn = last == &text || (last && !last->heading && !text.heading);
    if (!goesOn || Describe(own) != Describe(found)) tell();
    if (text.heading && last != &text) section.Add(ReportParagraph::Style::Heading, SpellForCountry(text.heading));
    if (verdict.part == CheckedPart::Compression && last != &text && IsUSA())
      if (std::string plates = DescribeNeededPlates(results); !plates.empty()) section.AddText(std::move(plates));
    last = &text;
    headings.push_back(GetHeading(verdict));
    found = std::move(own);
  }
  tell();
  const bool hasSlipTable = IsUSA() || !input.settings.design.IsO86AtLeast(2014);
  if (hasSlipTable && input.settings.design.calculateDeflection && HasSlipOutOfTable(results))
    section.AddNote(Format(
        "Refer to the Deflection table for possible issues regarding fastener slippage (%s) for walls that otherwise "
        "pass.",
        IsUSA() ? "LTRP Table C4.2.3D" : "O86 Table A.9.7"));
}
