// Reports the shear forces on lines, walls and segments, and their strengths.
#include <algorithm>
#include <span>

#include "building/capacity/LineStrength.h"
#include "building/capacity/WallCheck.h"
#include "building/framing/ServiceFactors.h"
#include "building/generation/wind/WindLoads.h"
#include "building/lateral/FindingCode.h"
#include "building/lines/WShearLine.h"
#include "building/site/SiteTexts.h"
#include "building/structure/PieceRulesOnLine.h"
#include "building/walls/WallQueries.h"
#include "common/text/NameList.h"
#include "common/text/Spelling.h"
#include "common/units/QuantityText.h"
#include "common/units/RatioText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/report/FindingTexts.h"
#include "layoutapp/report/ResultsCsv.h"
#include "layoutapp/report/sections/ForbiddenBuilding.h"
#include "layoutapp/report/sections/MaterialNotes.h"
#include "layoutapp/report/sections/ShearResultRows.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;
using Value = std::optional<float>;
using Column = ReportColumn<ShearRow>;

// --- marks next to ratios, and their notes ---

std::string GetBrittleNote(const LayoutDesignSettings& settings) {
  const bool later = settings.IsO86AtLeast(2019);
  return Format(
      "WARNING - These walls fail because panel buckling from O86 %s or a non-ductile nail strength mode from %s "
      "governs for shear resistance Vrs, as per 11.8.1.",
      later ? "11.6.2.2.(b)" : "11.5.1.2.(b)", later ? "12.9.3.2" : "12.9.4.2");
}

// True for a force-transfer wall if no side of it is allowed to transfer force around the openings, and
// nothing else on its line resists the force.
bool IsTransferUncounted(const BuildingDesignResults& results, int index, DesignRow row, WDiaphragmMode diaphragm) {
  const WShearWall& wall = *results.structure->walls.GetAt(index);
  if (wall.type != WallType::ForceTransfer || wall.openings.empty() ||
      !Includes(results.walls[index].designs(row, diaphragm).parts, DesignParts::Shear) ||
      results.walls[index].segments.at(0).cases(row, diaphragm).counts)
    return false;
  const int line = FindLineOfWall(results.structure->lines, index);
  return GetLineStrength(results, {line, wall.level, row, diaphragm}).total <= 0;
}

struct MissingCapacity {
  std::vector<const char*> reasons;  // each reason only once
  bool ofOneSide = false;            // true: only one side has no strength, so there is still a ratio
};
// Returns the reasons why some walls have no capacity in this part of the report.
MissingCapacity FindMissingCapacity(const BuildingReportInput& input, const ReportPlace& place) {
  MissingCapacity missing;
  std::vector<const char*>& reasons = missing.reasons;
  const auto add = [&](const char* reason) {
    if (std::ranges::find(reasons, reason) == reasons.end()) reasons.push_back(reason);
  };
  for (const RunFinding& finding : input.design->findings)
    if (finding.code == FindingCode::TransferForbidden) add("force transfer around their openings is not possible");
  for (int wall = 0; wall < input.structure.walls.GetSize(); ++wall)
    for (const DesignRow row : DesignRows) {
      const WallDesign& design = input.design->walls[wall].designs(row, place.diaphragm);
      const bool shown = place.part == ReportPart::Governing || IsSeismic(row) == place.IsSeismic();
      if (shown && IsTransferUncounted(*input.design, wall, row, place.diaphragm))
        add("only blocked wood panels can transfer forces around openings");
      const bool unknown = design.sides[0].noPublishedValue || design.sides[1].noPublishedValue;
      if (!shown || design.shear != CheckStatus::Failed || (design.resistance > 0 && !unknown)) continue;
      if (const auto fault = FindPerforationFault(input.structure, *input.structure.walls.GetAt(wall))) {
        add(fault == PerforationFault::TooHigh ? "perforated walls may be at most 20 ft high (LTRP 4.3.2.3)"
                                               : "perforated walls need a level top (LTRP 4.3.2.3)");
        continue;
      }
      missing.ofOneSide |= design.resistance > 0;
      const bool hasStrength = std::ranges::any_of(design.sides, [](const auto& side) { return side.capacity > 0; });
      for (const int side : {0, 1}) {
        const char* reason = GetMissingStrength(design.sides[side]);
        const bool counts = !hasStrength || design.sides[side].noPublishedValue;
        if (reason && counts && design.construction.sides[side].HasSheathing()) add(reason);
      }
      if (IsCanada() && hasStrength && design.holddownFactor <= 0) add("Jhd is zero");
    }
  return missing;
}

std::string GetNoCapacityNote(const BuildingReportInput& input, const ReportPlace& place) {
  std::string why;
  const MissingCapacity missing = FindMissingCapacity(input, place);
  for (const char* reason : missing.reasons) why += (why.empty() ? "" : ", or ") + std::string(reason);
  if (why.empty()) why = "none of their materials is used to resist this force";
  return std::string("WARNING - These walls have no ") + (IsCanada() ? "resistance" : "design capacity") + ": " + why +
         "." +
         (missing.ofOneSide
              ? " If one side of such a wall has a known strength, the table gives the ratio for this side alone."
              : "");
}

std::vector<MarkNote> GetMarkNotes(const BuildingReportInput& input, const ReportPlace& place) {
  using namespace ShearMark;
  const LayoutDesignSettings& settings = input.settings.design;
  return {{Exceeded, "*", "WARNING - Design capacity has been exceeded.", true},
          {NoCapacity, "**", GetNoCapacityNote(input, place), true},
          {Brittle, "#", GetBrittleNote(settings), true},
          {NeedsHolddowns, "&",
           "WARNING - These walls need hold-downs: their height, strength, nail spacing or nail diameter exceeds the "
           "limits of O86 11.4.5 for walls without hold-downs.",
           true},
          {Unchecked, "~", "The strength of these elements is not checked, because only their rigidity was entered."},
          {WindGoverns, "W", "= wind governs the design of the wall."},
          {SeismicGoverns, "S", "= seismic force governs the design of the wall."}};
}
const MarkNote LimitNote{ShearMark::Limited, "!",
                         "The capacity is limited to the maximum unit shear capacity of perforated walls."};

// --- texts of the cells ---

// Writes a unit shear with enough decimals to reproduce the ratios.
std::string FormatUnitShear(float shear) {
  if (IsMetric()) return FormatForcePerLength(shear);
  return FormatForcePerLength(shear, {.precision = Formats.LineLoadScales.first == Scale::Kip ? 3 : 0});
}
std::string FormatWholeForce(float force) {
  const bool pounds = !IsMetric() && Formats.ForceScale == Scale::Pound;
  return FormatForce(force, {.precision = IsMetric() ? 1 : pounds ? 0 : 3});
}

template <class Write>
auto Show(Value ShearRow::*value, Write write) {
  return [value, write](const ShearRow& row) -> std::string { return row.*value ? write(*(row.*value)) : "-"; };
}
// Returns a function that writes a capacity, or a dash if it is 0. The reason for the
// missing capacity is given next to the ratio.
template <class Write>
auto ShowCapacity(Value ShearRow::*value, Write write) {
  return [value, write](const ShearRow& row) -> std::string {
    return (row.*value).value_or(0) > 0 ? write(*(row.*value)) : "-";
  };
}
template <class Write>
auto ShowSide(BySide<Value> ShearRow::*values, int side, Write write) {
  return [values, side, write](const ShearRow& row) -> std::string {
    const Value& value = (row.*values)[side];
    return value ? write(*value) : "-";
  };
}
std::string FormatSheathed(float length) {
  return FormatLength(length, {.precision = 2});
}
std::string FormatTwoPlaces(float value) {
  return Format("%.2f", value);
}

Column GetLabelColumn(const char* heading, int width) {
  return InWords<ShearRow>({heading, width, Left, [](const ShearRow& row) { return row.label; }});
}
Column GetRatioColumn(const char* heading, int width, const std::vector<MarkNote>& marks) {
  Column column{heading, width, Right, [&marks](const ShearRow& row) {
                  return (row.ratio ? Trim(FormatRatio(*row.ratio)) : "-") + GetSigns(row.marks, marks);
                }};
  column.warning = [](const ShearRow& row) { return row.HasFailed(); };
  return column;
}

void AddWindCase(std::vector<Column>& columns, const char* corner, const char* load) {
  columns.push_back({corner, 6, Centre, [](const ShearRow& row) { return row.corner; }});
  columns.push_back({load, 5, Centre, [](const ShearRow& row) { return row.load; }});
}

std::vector<Column> GetUsColumns(const ReportPlace& place, const std::vector<MarkNote>& marks, bool perforated) {
  constexpr int Outside = 0, Inside = 1;
  const bool wind = !place.IsSeismic();
  std::vector<Column> columns{GetLabelColumn("%1\nShearlines|", wind ? 13 : 17),
                              {"W\nGp", 4, Centre, [](const ShearRow& row) { return row.groups; }},
                              {"For\nDir|", 6, Centre, [](const ShearRow& row) { return row.arrow; }}};
  if (wind) AddWindCase(columns, "Wind\nCase", "<\n<|");
  const std::vector<Column> others{
      {"ASD Shear Force [%Q]\nv", wind ? 5 : 7, Right, Show(&ShearRow::unitShear, FormatUnitShear)},
      {"<\nvmax/vft", wind ? 7 : 8, Right, Show(&ShearRow::greatestShear, FormatUnitShear)},
      {"<\nV [%F]|", 7, Right, Show(&ShearRow::force, FormatWholeForce)},
      {"Asp-Cub\nInt", 4, Centre, ShowSide(&ShearRow::factors, Inside, FormatShortFactor)},
      {"<\nExt|", 4, Centre, ShowSide(&ShearRow::factors, Outside, FormatShortFactor)},
      {"Allowable Shear [%Q]\nInt", wind ? 4 : 5, Right, ShowSide(&ShearRow::capacities, Inside, FormatUnitShear)},
      {"<\nExt", 5, Right, ShowSide(&ShearRow::capacities, Outside, FormatUnitShear)},
      {"<\nCo", 5, Right,
       [=](const ShearRow& row) {
         return perforated && row.perforation ? FormatTwoPlaces(*row.perforation) : std::string("-");
       }},
      {"<\nC", 3, Centre, [](const ShearRow& row) { return row.rule; }},
      {"<\nCmb", 5, Right,
       [](const ShearRow& row) -> std::string {
         if (row.unitCapacity.value_or(0) <= 0) return "-";
         return FormatUnitShear(*row.unitCapacity) + GetSigns(row.marks, {LimitNote});
       }},
      {"<\nV [%F]|", 7, Right, ShowCapacity(&ShearRow::capacity, FormatWholeForce)},
      GetRatioColumn("Resp.\nRatio", 7, marks)};
  columns.insert(columns.end(), others.begin(), others.end());
  return columns;
}

std::vector<Column> GetCanadianColumns(const ReportPlace& place, const std::vector<MarkNote>& marks,
                                       const LayoutDesignSettings& settings) {
  constexpr int Outside = 0, Inside = 1;
  const bool nailed = settings.IsO86AtLeast(2014);  // the strength is calculated from that of one nail
  std::vector<Column> columns{GetLabelColumn("\n%1\nShearlines|", place.IsSeismic() ? 18 : 14),
                              {"\nW\nGp", 4, Centre, [](const ShearRow& row) { return row.groups; }},
                              {"\nFor\nDir|", 6, Centre, [](const ShearRow& row) { return row.arrow; }}};
  if (!place.IsSeismic()) {
    AddWindCase(columns, "\nWind\nCase", "\n<\n<|");
  }
  columns.push_back({"Shear Force\nFHS\n[%L]", 7, Right, Show(&ShearRow::length, FormatSheathed)});
  if (!nailed) columns.push_back({"<\nFv\n[%F]", 8, Right, Show(&ShearRow::force, FormatWholeForce)});
  columns.push_back({"<\nFv/L\n[%Q]|", 7, Right, Show(&ShearRow::unitShear, FormatUnitShear)});
  columns.push_back({nailed ? "Capacities [%Q]\nVhd (vd) / L\nInt" : "Capacities [%Q]\nVhd/L\nInt", 7, Right,
                     ShowSide(&ShearRow::capacities, Inside, FormatUnitShear)});
  columns.push_back({"<\n<\nExt", 7, Right, ShowSide(&ShearRow::capacities, Outside, FormatUnitShear)});
  columns.push_back({"<\nJhd\n", 6, Right, Show(&ShearRow::holddowns, FormatTwoPlaces)});
  if (nailed) {
    columns.push_back({"<\nVrs (vpb) / L\nInt", 7, Right, ShowSide(&ShearRow::resistances, Inside, FormatUnitShear)});
    columns.push_back({"<\n<\nExt", 7, Right, ShowSide(&ShearRow::resistances, Outside, FormatUnitShear)});
  }
  columns.push_back(
      {nailed ? "<\nVrs/L\n|" : "<\nVrs/L\n", 7, Right, ShowCapacity(&ShearRow::unitCapacity, FormatUnitShear)});
  if (!nailed) columns.push_back({"<\nVr\n[%F]|", 8, Right, ShowCapacity(&ShearRow::capacity, FormatWholeForce)});
  columns.push_back(GetRatioColumn("Ratio\nFv/V\n", 8, marks));
  return columns;
}

// --- notes below the table ---

std::string GetCaseLegend(const LayoutDesignSettings& settings, const std::vector<ShearRow>& rows) {
  std::set<std::string> cases;
  for (const ShearRow& row : rows) cases.insert(row.load);
  const std::string loads =
      settings.IsEnvelope()
          ? "load case A or B of the low-rise procedure"
          : ExplainTerms({{"Full", "full loads"}, {"Part", "partial loads"}, {"Min", "minimum loads"}}, cases);
  return "Wind Case - the corner from which the governing wind comes" +
         (loads.empty() ? "" : ", and its load case, " + loads) + ". ";
}

// Explains symbols and columns that only some tables have.
void AddRowLegends(const std::vector<ShearRow>& rows, DocumentSection& section) {
  const auto any = [&](auto test) { return std::ranges::any_of(rows, test); };
  if (any([](const ShearRow& row) { return row.groups.find('^') != std::string::npos; }))
    section.AddNote("^ - this wall governs the design of all walls with the same number under W Gp (wall group).");
  // True if the unit shear is that of one wall or segment, so that it isn't the
  // whole force divided by the whole length.
  const auto isOfOnePart = [](const ShearRow& row) {
    constexpr float seen = 0.005f;
    return row.force && row.unitShear && row.length && !RelativeEqual(*row.force, *row.unitShear * *row.length, seen);
  };
  if (any(isOfOnePart))
    section.AddNote(
        "For lines and whole walls, the table shows the unit shear and unit capacity of the wall or segment with the "
        "highest ratio.");
}

std::string GetSideLegend(const std::vector<ShearRow>& rows) {
  const auto acts = [&](size_t side) {
    return std::ranges::any_of(rows, [side](const ShearRow& row) { return row.capacities[side].has_value(); });
  };
  const char* ofSides = acts(0) && acts(1) ? "Int, Ext - allowable shear of the interior and exterior side"
                        : acts(1)          ? "Int - allowable shear of the interior side"
                                           : "Ext - allowable shear of the exterior side";
  return std::string(ofSides) + " with the Asp-Cub factors. ";
}

bool HasOpenWall(const BuildingReportInput& input, WallType type) {
  const WWallArray& walls = input.structure.walls;
  return std::any_of(walls.begin(), walls.end(),
                     [type](const WShearWall* wall) { return wall->type == type && !wall->openings.empty(); });
}

// Explains the capacity of force-transfer walls below other walls. Such a wall may be fully used by the forces of the
// walls above, even if the force of its own storey is far below its resistance.
std::string GetNoteBelowStoreys(const BuildingReportInput& input) {
  const auto bearsOthers = [&](const WShearWall* wall) {
    return wall->type == WallType::ForceTransfer && !wall->openings.empty() &&
           wall->level < input.structure.GetLevelCount();
  };
  return std::ranges::any_of(input.structure.walls, bearsOthers)
             ? " The forces from the walls above use a part of the strength of a force-transfer wall. Allowable V of "
               "such a wall is the rest of its strength."
             : "";
}

std::string GetUsLegend(const BuildingReportInput& input, const ReportPlace& place, const std::vector<ShearRow>& rows) {
  std::string legend = "Legend: W Gp - wall group, listed with the materials. ";
  if (!place.IsSeismic()) legend += GetCaseLegend(input.settings.design, rows);
  legend += Format("v - ASD shear force per length of full-height sheathing%s. ",
                   place.IsSeismic() ? ", with the redundancy factor" : "");
  const bool perforated = HasOpenWall(input, WallType::Perforated);
  if (perforated) legend += "vmax - v / Co of perforated walls (LTRP 4.3.6.4). ";
  if (HasOpenWall(input, WallType::ForceTransfer))
    legend +=
        "vft - highest unit shear relative to strength beside, above or below the openings of a force-transfer wall. ";
  legend +=
      "V - force of the whole wall or segment. Asp-Cub - factors for the aspect ratio and for unblocked panels. " +
      GetSideLegend(rows) + (perforated ? "Co - perforation factor. " : "");
  std::set<std::string> rules;
  for (const ShearRow& row : rows) rules.insert(row.rule);
  const std::string combined =
      ExplainTerms({{"A", "added"}, {"S", "the stronger side or twice the weaker side"}, {"G", "by stiffness"}}, rules);
  if (!combined.empty()) legend += "C - how the strengths of the two sides of a wall are combined: " + combined + ". ";
  legend += "Cmb - the combined allowable shear" + std::string(perforated ? ", with Co" : "");
  if (HasOpenWall(input, WallType::ForceTransfer))
    return legend +
           ". In the row of a whole force-transfer wall, Cmb is the allowable shear of the part of the wall where vft "
           "acts. Resp. Ratio - v / Cmb; for a whole force-transfer wall vft / Cmb." +
           GetNoteBelowStoreys(input);
  return legend + ". Resp. Ratio - v / Cmb.";
}

std::string GetCanadianLegend(const BuildingReportInput& input, const ReportPlace& place,
                              const std::vector<ShearRow>& rows) {
  const LayoutDesignSettings& settings = input.settings.design;
  std::string legend = "Legend: W Gp - wall group, listed with the materials. ";
  if (!place.IsSeismic()) legend += GetCaseLegend(settings, rows);
  legend += "FHS - length of full-height sheathing; Fv/L - factored shear force / FHS. ";
  if (settings.IsO86AtLeast(2014))
    legend +=
        "Vhd (vd) / L - resistance of the nails on each side; Jhd - hold-down effect factor (O86 11.4.5); Vrs (vpb) / "
        "L - the lower of Jhd times the resistance of the nails and the panel buckling resistance; Vrs/L - resistance "
        "of both sides together. ";
  else
    legend +=
        "Vhd/L - resistance of each side; Jhd - hold-down effect factor; Vrs/L - resistance of both sides times Jhd. ";
  legend += Format(
      "The resistances of wood panels include phi = %.1f, KD = 1.15 and KSF = %.2f, which depends on the moisture of "
      "the framing in service and when it is nailed. ",
      settings.IsO86AtLeast(2014) ? 0.8f : 0.7f,
      GetNailServiceFactor(settings.IsDry(LayoutDesignSettings::InService),
                           settings.IsDry(LayoutDesignSettings::AtFabrication), NailStrength::Lateral));
  if (HasOpenWall(input, WallType::ForceTransfer))
    legend +=
        "For a whole force-transfer wall, Fv/L and Vrs/L are the values beside, above or below its openings with the "
        "highest ratio. ";
  return legend + "Ratio - (Fv/L) / (Vrs/L).";
}

// Removes the rows of walls that are alone on their line and level, if the row of the line shows the same values.
std::vector<ShearRow> WithoutLoneWalls(const std::vector<ShearRow>& rows) {
  const auto findEnd = [&](size_t first) {  // returns the end of the rows for one line, wall or segment
    size_t end = first + 1;
    while (end < rows.size() && rows[end].of == rows[first].of && rows[end].label.empty()) ++end;
    return end;
  };
  const auto readsAlike = [](const ShearRow& line, const ShearRow& wall) {
    if (line.marks != wall.marks || line.arrow != wall.arrow || line.groups != wall.groups) return false;
    return std::ranges::all_of(std::array{&ShearRow::length, &ShearRow::force, &ShearRow::unitShear,
                                          &ShearRow::greatestShear, &ShearRow::perforation, &ShearRow::holddowns,
                                          &ShearRow::unitCapacity, &ShearRow::capacity, &ShearRow::ratio},
                               [&](Value ShearRow::*value) {
                                 return (line.*value).has_value() == (wall.*value).has_value() &&
                                        RelativeEqual((line.*value).value_or(0), (wall.*value).value_or(0), 1e-4f);
                               });
  };
  std::vector<ShearRow> shown;
  std::span<const ShearRow> line;
  for (size_t first = 0, end = 0; first < rows.size(); first = end) {
    end = findEnd(first);
    const std::span<const ShearRow> own(&rows[first], end - first);
    if (own[0].of == ShearRow::Of::Line) line = own;
    if (own[0].of != ShearRow::Of::Wall || !std::ranges::equal(line, own, readsAlike))
      shown.insert(shown.end(), own.begin(), own.end());
  }
  return shown;
}

// Names the wind procedure, and load cases that the program doesn't generate: those of the envelope
// procedure that also rotate the building.
void AddProcedureNotes(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  if (place.IsSeismic()) return;
  const LayoutDesignSettings& settings = input.settings.design;
  const std::string procedure = GetWindProcedureText(settings);
  const char* code = procedure.starts_with("and ") ? "NBC 4.1.7 " : procedure.starts_with("Cp") ? "NBC, " : "";
  section.AddText("Wind procedure: " + (code + procedure) + ".");
  constexpr float leastRelief = 0.01f;
  const float relief = GetRoofRelief(input.structure);
  if (settings.windMethod == WWindMethod::LowRise && relief >= leastRelief)
    section.AddText(
        Format("The wind loads include suction on the roof, which reduces the wind force on a level by up to %.0f%%. "
               "NBC permits this reduction, but the real force may be higher: choose walls with spare capacity.",
               100 * relief));
  if (settings.windMethod != WWindMethod::AsceLowRise) return;
  constexpr int MostLevels = 2;
  if (input.structure.GetLevelCount() <= MostLevels)
    section.AddText(
        "The torsional load cases of ASCE 7 Figure 28.3-1 do not apply to buildings of one or two stories.");
  else
    section.AddWarning(
        "WARNING - The torsional load cases of ASCE 7 Figure 28.3-1 apply to buildings of more than two stories, but "
        "this design does not include them. Choose the procedure for buildings of all heights.");
}

void AddUsNotes(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  const LayoutDesignSettings& settings = input.settings.design;
  const bool isUbc = settings.designCode == LateralCode::UBC;
  if (!isUbc && HasOpenWall(input, WallType::Perforated))
    section.AddText(
        "Refer to Elevation View diagrams for individual level for uplift anchorage force t for perforated walls "
        "given by LTRP 4.3.6.4.2.1.");
  if (!isUbc && !place.IsSeismic() && !input.HasLoads(WLoadType::Seismic))
    section.AddText(
        "Lateral forces due to 0.01 building mass from ASCE 1.4.2 are not checked. Design for seismic loading in "
        "Design Category A to apply these forces.");
  if (const float factor = GetServiceFactorOfWalls(settings); factor < 1)
    section.AddText(
        Format("The allowable shear has been multiplied by %.2f, because nails are weaker at the service moisture and "
               "temperature in the Design settings (TQR 11.3.3, 11.3.4).",
               factor));
  const std::string category = DescribeWallCategory(input.structure.site, settings);
  for (const std::string& note : GetIgnoredMaterialNotes(*input.design, settings, category, place.IsSeismic()))
    section.AddText(note);
  const auto& factors = settings.capacityFactor;
  for (const WForceGroup group : {WForceGroup::Wind, WForceGroup::Seismic}) {
    const bool shown = place.part == ReportPart::Governing || place.IsSeismic() == (group == WForceGroup::Seismic);
    if (shown && !RelativeEqual(factors[group], 1))
      section.AddText(Format(
          "Because of a factor in the Design settings, allowable shear values are %.0f%% of the published values.",
          100 * factors[group]));
  }
}

// Lists the storeys where gypsum board resists no force, and those where its share is too large.
void AddGypsumNotes(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  const bool hasGypsum = input.structure.walls.FindMatch(WallWhere::HasClass(SheathingClass::Gypsum)) != nullptr;
  if (!hasGypsum) return;
  const char* clause = input.settings.design.IsO86AtLeast(2014) ? "O86 11.8.8" : "O86 Table 9.5.4";
  std::array<bool, 7> states{};
  bool exceeded = false, lacking = false;
  for (const StoreyResults& storey : input.design->storeys)
    for (const DesignRow row : GetRows(place.IsSeismic() ? WForceGroup::Seismic : WForceGroup::Wind))
      for (const GypsumShare& share : storey.gypsum(row, place.diaphragm)) {
        states.at(static_cast<size_t>(share.state)) = true;
        exceeded |= share.exceeded;
        lacking |= share.othersLack;
      }
  using enum GypsumShare::Applicability;
  struct StateNote {
    GypsumShare::Applicability state;
    const char* text;
  };
  constexpr StateNote notes[] = {
      {ManyStoreys, "Gypsum wallboard does not contribute, because the building has more than four storeys (%s)."},
      {HighStorey, "Gypsum wallboard does not contribute on storeys that are too high for it (%s)."},
      {IgnoredWind, "Gypsum wallboard does not contribute, because it is ignored by a Design setting."},
      {IgnoredSeismic, "Gypsum wallboard does not contribute, because it is ignored by a Design setting."},
      {Damp, "Gypsum wallboard does not contribute in damp service (%s)."}};
  for (const StateNote& note : notes)
    if (states[static_cast<size_t>(note.state)]) section.AddText(Format(note.text, clause));
  if (!place.IsSeismic()) return;
  if (exceeded)
    section.AddWarning(
        Format("WARNING - Gypsum wallboard resists a greater share of a storey's shear than %s permits.", clause));
  if (lacking)
    section.AddWarning(
        Format("WARNING - The wood panels alone cannot resist the share of the shear that %s requires them to resist.",
               clause));
}

}  // namespace

void AddUnsettledLines(const BuildingReportInput& input, const ReportPlace& place, DeflectionUse use,
                       DocumentSection& section) {
  std::string names;
  for (size_t line = 0; line < input.design->lines.size(); ++line) {
    bool unsettled = false;
    for (const LineLevelResults& level : input.design->lines[line].levels)
      for (const DesignRow row : DesignRows)
        if (place.part == ReportPart::Governing || IsSeismic(row) == place.IsSeismic())
          unsettled |= level.notConverged(
              row, place.diaphragm)[static_cast<size_t>(IsSeismic(row) ? DeflectionUse::Sharing : use)];
    if (unsettled) AppendToList(names, input.structure.lines[line].name);
  }
  if (names.empty()) return;
  const bool byCapacity = input.settings.design.distribution == ForceSharing::ByCapacity;
  section.AddWarning(
      Format("WARNING - The distribution of forces to the walls by %s did not converge on shearline(s) %s. The "
             "calculated forces on these lines are approximate: choose walls with spare capacity.",
             byCapacity ? "capacity" : "stiffness", names));
}

void WriteShearResults(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  const LayoutDesignSettings& settings = input.settings.design;
  const std::vector<ShearRow> rows = GetShearRows(input, place, IsCanada() || input.Shows(ReportSwitch::Pieces));
  if (rows.empty()) return;
  const std::vector<MarkNote> marks = GetMarkNotes(input, place);
  AddTable<ShearRow>(section,
                     IsCanada() ? GetCanadianColumns(place, marks, settings)
                                : GetUsColumns(place, marks, HasOpenWall(input, WallType::Perforated)),
                     WithoutLoneWalls(rows),
                     {{GroupOpens::Headings,
                       [](const ShearRow& row) { return std::string(GetDirectionName(row.direction)); }, LeastRoom},
                      {GroupOpens::Rule, [](const ShearRow& row) { return row.line; }}});
  unsigned found = 0;
  for (const ShearRow& row : rows) found |= row.marks;
  AddMarkNotes(section, found, marks);
  AddMarkNotes(section, found, {LimitNote});
  AddUnsettledLines(input, place, DeflectionUse::Sharing, section);
  if (std::ranges::any_of(rows, &ShearRow::tight))
    section.AddText(
        "The force on some segments is greatest before the wood shrinks and the hold-downs take up their slack, on "
        "other segments after that. Each segment is designed for its greatest force, so the sum of these forces can "
        "exceed the force on their line.");
  AddForbiddenBuilding(input, place, section);
  section.AddNote(IsCanada() ? GetCanadianLegend(input, place, rows) : GetUsLegend(input, place, rows));
  AddRowLegends(rows, section);
  AddProcedureNotes(input, place, section);
  if (place.IsRigid())
    section.AddText(
        SpellForCountry("The rigidities of the shear lines, and the centres and eccentricities of each level, are "
                        "under View > Run Details > "
                        "Torsional Analysis, and in the .tor file in the folder of the building."));
  IsCanada() ? AddGypsumNotes(input, place, section) : AddUsNotes(input, place, section);
}

// --- table of comma-separated values ---

namespace {

using CsvColumns = std::vector<CsvColumn<ShearRow>>;

// Writes out the names of lines, walls and segments, as in: Wall A-1 | Seg. 2.
void SpellOutLabels(std::vector<ShearRow>& rows) {
  std::string wall, name;
  for (ShearRow& row : rows) {
    if (!row.label.empty()) name = Trim(ReplaceAll(row.label, ",", ""));
    const bool isPart = row.of == ShearRow::Of::Piece || row.of == ShearRow::Of::Opening;
    if (!isPart) wall = name;
    row.label = isPart ? wall + " | " + name : name;
  }
}

CsvColumns GetUsCsvColumns() {
  constexpr int Outside = 0, Inside = 1;
  return {{" Shear Force v", Show(&ShearRow::unitShear, FormatUnitShear)},
          {" Shear Force vmax", Show(&ShearRow::greatestShear, FormatUnitShear)},
          {" Shear Force V (lbs)", Show(&ShearRow::force, FormatWholeForce)},
          {" Asp-Cub Int", ShowSide(&ShearRow::factors, Inside, FormatShortFactor)},
          {" Asp-Cub Ext", ShowSide(&ShearRow::factors, Outside, FormatShortFactor)},
          {"Allowable Shear Int", ShowSide(&ShearRow::capacities, Inside, FormatUnitShear)},
          {" Allowable Shear Ext", ShowSide(&ShearRow::capacities, Outside, FormatUnitShear)},
          {" Co", Show(&ShearRow::perforation, FormatTwoPlaces)},
          {" C", &ShearRow::rule},
          {" Cmb", ShowCapacity(&ShearRow::unitCapacity, FormatUnitShear)},
          {" V [lbs]", ShowCapacity(&ShearRow::capacity, FormatWholeForce)}};
}

CsvColumns GetCanadianCsvColumns(bool wind) {
  constexpr int Outside = 0, Inside = 1;
  CsvColumns columns;
  if (wind)
    columns = {{"Wind Case ref", [](const ShearRow& row) { return ReplaceAll(row.corner, ",", " "); }},
               {" Wind Case", &ShearRow::load}};
  columns.insert(columns.end(),
                 {{wind ? " Shear Force FHS" : "Shear Force FHS", Show(&ShearRow::length, FormatSheathed)},
                  {" Shear Force Fv/L", Show(&ShearRow::unitShear, FormatUnitShear)},
                  {" Vhd (vd) / L Int", ShowSide(&ShearRow::capacities, Inside, FormatUnitShear)},
                  {" Vhd(vd) / L Ext", ShowSide(&ShearRow::capacities, Outside, FormatUnitShear)},
                  {" Jhd", Show(&ShearRow::holddowns, FormatTwoPlaces)},
                  {" Vrs (vpb) / L Int", ShowSide(&ShearRow::resistances, Inside, FormatUnitShear)},
                  {" Vrs (vpb) / L Ext", ShowSide(&ShearRow::resistances, Outside, FormatUnitShear)},
                  {" Vrs / L", ShowCapacity(&ShearRow::unitCapacity, FormatUnitShear)}});
  return columns;
}

}  // namespace

void WriteShearResultsCsv(const BuildingReportInput& input, const ReportPlace& place, std::string& text) {
  std::vector<ShearRow> rows = GetShearRows(input, place, true);
  SpellOutLabels(rows);
  CsvColumns columns{{"Level", &ShearRow::level},
                     {" Line", &ShearRow::line},
                     {" Wall", &ShearRow::label},
                     {" Force Direction", &ShearRow::arrow},
                     {" Wall Group", &ShearRow::groups}};
  const CsvColumns others = IsUSA() ? GetUsCsvColumns() : GetCanadianCsvColumns(!place.IsSeismic());
  columns.insert(columns.end(), others.begin(), others.end());
  const std::vector<MarkNote> marks = GetMarkNotes(input, place);
  columns.push_back({IsUSA() ? " Resp. Ratio" : " Ratio Fv/V", GetRatioColumn("", 0, marks).text});
  AddCsvTable(text, "Shear Results " + GetCsvQualifier(place), columns, rows);
}
