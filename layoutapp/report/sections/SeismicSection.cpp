// Reports the seismic forces of the building and its storeys, the values from which they are
// calculated, and the checks that depend on them.
#include <algorithm>
#include <optional>

#include "building/deflection/IrregularityRules.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/lateral/Overstrength.h"
#include "building/overturning/AnchorForces.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/BuildingQueries.h"
#include "building/structure/PieceRulesOnLine.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/report/sections/BaseShear.h"
#include "layoutapp/report/sections/CanadianSeismicNotes.h"
#include "layoutapp/report/sections/ForbiddenBuilding.h"
#include "layoutapp/report/sections/MaterialNotes.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;
using Pair = std::array<std::optional<float>, 2>;
constexpr int NorthSouth = 0, EastWest = 1;

std::string Decimals(float value, int places) {
  return Format("%.*f", places, value);
}

// --- table of the storeys ---

struct StoreyRow {
  std::string level;
  std::optional<float> weight = {}, height = {}, area = {};
  Pair force = {}, shear = {}, resistance = {}, overcapacity = {}, length = {}, diaphragm = {}, design = {};
  std::string ratioName = {};  // name of the ratio of over-capacities, in the last row
};

// Returns the direction of force that the table shows. If walls differ, the storey may have different
// strengths for opposite forces: the one with less reserve is shown. If over-capacities are checked, all
// storeys show the direction of that check.
DesignRow GetShownSide(const BuildingReportInput& input, const StoreyResults& storey, int direction,
                       WDiaphragmMode diaphragm) {
  using enum DesignRow;
  for (const OvercapacityRatio& judged : input.design->overcapacity) {
    if (judged.diaphragm != diaphragm || judged.direction != direction) continue;
    const auto get = [&](int level) {
      return input.design->storeys[level - 1].capacityRatio(SeismicSide0, diaphragm)[direction];
    };
    return AreEqual(get(2), judged.ratio * get(1)) ? SeismicSide0 : SeismicSide1;
  }
  const auto shear = [&](DesignRow side) { return storey.shear(side, diaphragm)[direction]; };
  const auto capacity = [&](DesignRow side) { return storey.capacity(side, diaphragm)[direction]; };
  const bool other = shear(SeismicSide0) * capacity(SeismicSide1) > shear(SeismicSide1) * capacity(SeismicSide0);
  return other ? SeismicSide0 : SeismicSide1;
}

StoreyRow MakeRow(const BuildingReportInput& input, int level, WDiaphragmMode diaphragm) {
  const std::vector<StoreySeismicForces>& computed = input.design->seismic.storeys;  // empty if forces were entered
  const StoreySeismicForces forces = level <= std::ssize(computed) ? computed[level - 1] : StoreySeismicForces();
  const StoreyResults& storey = input.design->storeys[level - 1];
  const float factor = IsUSA() ? input.settings.design.seismicLoadFactor : 1;
  StoreyRow row{.level = std::to_string(level)};
  if (forces.height > 0) row.height = forces.height;
  if (forces.weight > 0) row.weight = forces.weight;
  row.area = GetFloorArea(input.structure, level);
  for (const int direction : {0, 1}) {
    const DesignRow side = GetShownSide(input, storey, direction, diaphragm);
    const bool computed = input.design->seismic.baseShear[direction].computed;  // false: the user entered the forces
    if (computed) row.force[direction] = forces.directions[direction].force * factor;
    row.shear[direction] = storey.shear(side, diaphragm)[direction];
    row.resistance[direction] = storey.capacity(side, diaphragm)[direction];
    row.overcapacity[direction] = storey.capacityRatio(side, diaphragm)[direction];
    row.length[direction] = storey.systemLength[direction];
    if (!computed) continue;
    row.diaphragm[direction] = storey.diaphragm[direction].force * factor;
    if (storey.diaphragm[direction].design > 0) row.design[direction] = storey.diaphragm[direction].design * factor;
  }
  return row;
}

std::vector<StoreyRow> GetStoreyRows(const BuildingReportInput& input, WDiaphragmMode diaphragm) {
  const SeismicForces& seismic = input.design->seismic;
  std::vector<StoreyRow> rows;
  for (int level = static_cast<int>(input.design->storeys.size()); level >= 1; --level)
    rows.push_back(MakeRow(input, level, diaphragm));
  StoreyRow all{.level = "All"};
  const float factor = IsUSA() ? input.settings.design.seismicLoadFactor : 1;
  for (const int direction : {0, 1}) {
    const SeismicBaseShear& shear = seismic.baseShear[direction];
    if (!shear.computed) continue;
    all.weight = shear.weight;
    all.force[direction] = shear.shear * factor;
  }
  for (const OvercapacityRatio& ratio : input.design->overcapacity) {
    if (ratio.diaphragm != diaphragm) continue;
    all.overcapacity[ratio.direction] = ratio.ratio;
    all.ratioName = "C2/C1";
  }
  if (!seismic.storeys.empty()) rows.push_back(std::move(all));
  return rows;
}

using Column = ReportColumn<StoreyRow>;

template <class Write>
auto Show(std::optional<float> StoreyRow::*value, Write write) {
  return [value, write](const StoreyRow& row) { return row.*value ? write(*(row.*value)) : std::string("-"); };
}
// Adds two columns with the values of `pair`: one for east-west forces, and then one for north-south forces.
template <class Write>
void AddPair(std::vector<Column>& columns, const std::string& heading, int width, Pair StoreyRow::*pair, Write write) {
  for (const int direction : {EastWest, NorthSouth})
    columns.push_back({(direction == EastWest ? heading + "\nE-W" : std::string("<\nN-S|")), width, Right,
                       [pair, direction, write](const StoreyRow& row) {
                         const std::optional<float>& value = (row.*pair)[direction];
                         return value ? write(*value) : std::string("-");
                       }});
}

std::vector<Column> GetColumns() {
  const auto longLength = [](float value) { return FormatLength(value, {.precision = 2}); };
  const auto ratio = [](float value) { return Decimals(value, 2); };
  const bool usa = IsUSA();
  const std::string last = usa ? "\n" : "";
  std::vector<Column> columns{
      {"Level\n|" + last, 5, Centre, [](const StoreyRow& row) { return row.level; }},
      {"Mass\n[%F]" + last, usa ? 9 : 8, Right, Show(&StoreyRow::weight, FormatExactForce)},
      {usa ? "Height\n[%L]\n" : "Height\n[%L]|", 7, Right, Show(&StoreyRow::height, longLength)}};
  columns[0].face = CellFace::Bold;
  columns[0].heading = usa ? "Level\n\n|" : "Level\n|";
  if (!usa) {
    AddPair(columns, "%W Force Fx [%F]", 8, &StoreyRow::force, FormatExactForce);
    AddPair(columns, "%W Shear Vfi [%F]", 8, &StoreyRow::shear, FormatExactForce);
    AddPair(columns, "Shear Resistance Vri [%F]", 9, &StoreyRow::resistance, FormatExactForce);
    columns.back().text = [](const StoreyRow& row) {
      return row.resistance[NorthSouth] ? FormatExactForce(*row.resistance[NorthSouth])
             : row.ratioName.empty()    ? "-"
                                        : row.ratioName;
    };
    AddPair(columns, "Over-capacity Ci", 7, &StoreyRow::overcapacity, ratio);
    AddPair(columns, "Length of SFRS [%L]", 7, &StoreyRow::length, longLength);
    return columns;
  }
  columns.push_back(
      {"Area\n[" + GetUnitLabel(Quantity::Area, DisplayUnitSystem, 1, Formats.ImperialLengthStyle) + "]\n|", 8, Right,
       Show(&StoreyRow::area, [](float area) { return FormatArea(area); })});
  const auto addThreeLines = [&](const std::string& heading, int width, Pair StoreyRow::*pair) {
    AddPair(columns, heading, width, pair, FormatExactForce);
    columns[columns.size() - 2].heading += "\n";
    columns.back().heading = "<\nN-S\n|";
  };
  addThreeLines("%W Force Fx [%F]", 9, &StoreyRow::force);
  addThreeLines("Shear Resistance [%F]", 9, &StoreyRow::resistance);
  const auto diaphragm = [&](const char* heading, Pair StoreyRow::*pair, int direction) {
    columns.push_back({heading, 9, Right, [pair, direction](const StoreyRow& row) {
                         const std::optional<float>& value = (row.*pair)[direction];
                         return value ? FormatExactForce(*value) : std::string("-");
                       }});
  };
  diaphragm("Diaphragm Force [%F]\nE-W\nFpx", &StoreyRow::diaphragm, EastWest);
  diaphragm("<\n<\nDesign", &StoreyRow::design, EastWest);
  diaphragm("<\nN-S\nFpx", &StoreyRow::diaphragm, NorthSouth);
  diaphragm("<\n<\nDesign", &StoreyRow::design, NorthSouth);
  return columns;
}

// --- notes for the US ---

void AddUsLegend(const BuildingReportInput& input, DocumentSection& section) {
  if (input.design->seismic.storeys.empty())
    return section.AddNote("Legend: Shear Resistance - ASD capacity of the shear walls of the level.");
  const bool limited = input.settings.design.HasAsceEarthquakes();
  section.AddNote(Format(
      "Legend: Mass - seismic weight of the level. %s Force Fx - ASD seismic force of the level. Shear Resistance - "
      "ASD capacity of the shear walls of the level. Fpx - force on the diaphragm from the forces above and its own "
      "mass%s x %.2f for ASD. The connections of walls to the floor or roof above must also resist Fpx. All - total "
      "mass and base shear.",
      GetStoreyWord(), limited ? "; Design - Fpx, but at least 0.2 and at most 0.4 SDS Ie x mass. Fpx and Design" : ",",
      input.settings.design.seismicLoadFactor));
}

void AddVerticalEffect(const BuildingReportInput& input, const WSeismicSite& site, DocumentSection& section) {
  constexpr int categoryC = 2;
  section.Add(ReportParagraph::Style::Bold, "Vertical Seismic Load Effect Ev");
  if (site.GetDesignCategory() < categoryC)
    return section.AddText(Format("Not required for Seismic Design Category %s.", site.GetCategoryText()));
  const auto getSds = [&](int direction) { return GetDesignSDS(input.structure, input.settings.design, direction); };
  const bool alike = RelativeEqual(getSds(NorthSouth), getSds(EastWest));
  const float factor = input.settings.design.seismicLoadFactor, dead = input.settings.design.deadLoadFactor.seismic;
  for (const int direction : {NorthSouth, EastWest}) {
    const float sds = getSds(direction), effect = factor * 0.2f * sds;
    section.AddText(
        Format("%sEv = 0.2 SDS D = 0.2 x %.3f D = %.3f D; x %.2f for ASD: E = %.3f D. Dead load factors: %.2f - E = "
               "%.3f against uplift, 1.0 + E = %.3f with compression.",
               alike ? "" : std::string(GetDirectionName(direction)) + ": ", sds, 0.2f * sds, factor, effect, dead,
               dead - effect, 1 + effect));
    if (alike) return;
  }
}

// Explains the overstrength factor. It applies if walls of an upper storey have no walls below them on their shear
// line, so that other elements take over their force.
void AddOverstrength(const BuildingReportInput& input, const ReportPlace& place, const WSeismicSite& site,
                     DocumentSection& section) {
  constexpr int categoryA = 0;
  if (site.GetDesignCategory() == categoryA) return;
  section.Add(ReportParagraph::Style::Bold, "Overstrength Factor");
  section.AddText(
      Format("Omega0 = %.1f%s. The overstrength factor applies to elements that support discontinuous walls "
             "(lintels, posts) and to drag struts (ASCE 7 12.3.3.3).",
             GetOverstrengthFactor(site.GetData().system, place.diaphragm),
             place.IsRigid() ? "" : " (0.5 less than in Table 12.2-1, because diaphragms are flexible)"));
  for (const EndingLine& ending : FindEndingLines(*input.design)) {
    const LineLevelResults& line = input.design->At(ending.line, ending.level);
    const float force = std::max(std::abs(line.force(DesignRow::SeismicSide1, place.diaphragm)),
                                 std::abs(line.force(DesignRow::SeismicSide0, place.diaphragm)));
    section.AddText(
        Format("Shearline %s resists shear on level %d, but not below it: this is an out-of-plane offset (horizontal "
               "irregularity 4). The floor below has to transfer the force of this line to other lines. In addition to "
               "Fpx, design the floor of level %d for %s, which is the force of the line x Omega0 (ASCE 7 12.10.1.1).",
               input.structure.lines[ending.line].name, ending.level, ending.level - 1,
               FormatForce(force * GetOverstrengthFactor(site.GetData().system, place.diaphragm), {.label = true})));
  }
}

void AddRedundancy(const BuildingReportInput& input, const ReportPlace& place, const WSeismicSite& site,
                   DocumentSection& section) {
  constexpr int categoryA = 0, categoryC = 2;
  const int category = site.GetDesignCategory();
  const RedundancyFactors& rho = input.design->redundancy;
  const bool isOne = rho(EastWest, place.diaphragm) <= 1 && rho(NorthSouth, place.diaphragm) <= 1;
  if (category == categoryA && isOne) return;  // category A has no redundancy factor unless the user entered one
  section.Add(ReportParagraph::Style::Bold, "Redundancy Factor p (rho)");
  section.AddText(Format("E-W %.2f,  N-S %.2f", rho(EastWest, place.diaphragm), rho(NorthSouth, place.diaphragm)));
  const auto describe = [&](int direction) -> std::string {
    if (!IsNearZero(site.GetData().redundancy[direction])) return "The factor was entered for the site.";
    if (category == categoryA) return "Not required for Seismic Design Category A.";
    if (category <= categoryC) return "Permitted to be 1.0 by ASCE 7 12.3.4.1 for Seismic Design Category B and C.";
    return "The factor is determined from the shear walls by ASCE 7 12.3.4.2.";
  };
  if (describe(EastWest) == describe(NorthSouth)) {
    section.AddText(describe(EastWest));
  } else {
    section.AddText("N-S: " + describe(NorthSouth));
    section.AddText("E-W: " + describe(EastWest));
  }
  if (!isOne)
    section.AddText(
        "Applies to shearwall design, hold-down forces and the drag strut force component based on shearline forces; "
        "does not apply to story drift, out-of-plane force, or the diaphragm force Fpx and the drag strut force "
        "component based on it.");
}

void AddTorsionNote(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  const auto isAmplified = [](const StoreyResults& storey) {
    return std::ranges::any_of(storey.torsion, [](const auto& torsion) { return torsion.amplification > 1; });
  };
  if (place.IsRigid() && std::ranges::any_of(input.design->storeys, isAmplified))
    section.AddText(
        "On at least one level and force direction, a torsional irregularity was detected and torsional amplification "
        "factor Ax applied according to 12.8.4.3. Refer to the Torsional Analysis section of the Log File output for "
        "the values of Ax.");
}

// True if the level has walls for which the user entered only a rigidity.
bool HasWallsOfUnknownStrength(const WStructure& structure, int level) {
  return std::ranges::any_of(structure.walls, [&](const WShearWall* wall) {
    return wall->level == level && wall->IsProprietary() && wall->proprietary.notDesigned;
  });
}

constexpr const char* StrengthIsUnknown =
    "Walls that are not designed are not included in the shear resistance. If such a wall is strong, for example a "
    "concrete wall, enter its capacity and deflection in place of its rigidity.";

// Canada: true if a storey is weaker than is permitted, and has walls for which the user entered only a rigidity.
bool IsWeakByUnknownStrength(const BuildingReportInput& input, const ReportPlace& place) {
  return std::ranges::any_of(input.design->irregularities, [&](const FoundIrregularity& found) {
    return found.kind == IrregularityKind::WeakStorey && found.diaphragm == place.diaphragm &&
           (found.violatesCode || found.forbidden == IrregularityStatus::PerLevel) &&
           std::ranges::any_of(found.places, [&](const FoundIrregularity::Place& storey) {
             return HasWallsOfUnknownStrength(input.structure, storey.level);
           });
  });
}

void AddWeakStoreyCheck(const BuildingReportInput& input, const ReportPlace& place, const WSeismicSite& site,
                        DocumentSection& section) {
  constexpr int categoryC = 2;
  if (input.structure.GetLevelCount() < 2) return;
  section.Add(ReportParagraph::Style::Bold, "Weak Story (LTRP 4.1.8)");
  if (site.GetDesignCategory() <= categoryC)
    return section.AddText(
        Format("This check is not required for Seismic Design Category %s.", site.GetCategoryText()));
  const float least = GetLeastStrengthBesideAbove(site.GetDesignCategory(), input.settings.design);
  bool weak = false, checked = false, permitted = true, unknown = false, byStandard = false;
  for (const StoreyStrengthRatio& ratio : input.design->storeyRatios) {
    if (ratio.diaphragm != place.diaphragm) continue;
    checked = true;
    if (!ratio.weak) continue;
    weak = true;
    const bool isFarWeaker = ratio.permitted && ratio.ratio < least;
    permitted &= ratio.permitted && !isFarWeaker;
    const int level = ratio.level;
    byStandard |= !ratio.permitted;
    unknown |= (!ratio.permitted || isFarWeaker) && HasWallsOfUnknownStrength(input.structure, level);
    section.AddText(Format("%s: The lateral resistance Vr of story %d is less than that of story %d.",
                           GetDirectionName(ratio.direction), level, level + 1));
    if (ratio.strength <= 0) {
      section.AddText(Format("Vr%d = 0, so the weak story is not permitted.", level));
      continue;
    }
    if (isFarWeaker) {
      section.AddText(Format("Vr%d / Vr%d = %.3f. A ratio below %.2f is not permitted in Seismic Design Category %s.",
                             level, level + 1, ratio.ratio, least, site.GetCategoryText()));
      continue;
    }
    section.AddText(Format("Vr%d / Vr%d = %.3f, %s V%d / Vr%d = %.3f, so the weak story %s permitted.", level,
                           level + 1, ratio.ratio, ratio.permitted ? "but" : "and", level, level, ratio.demand,
                           ratio.permitted ? "is" : "is not"));
  }
  if (!checked) return section.AddText("Not checked.");
  if (weak)
    section.AddText("Vr - the shear resistance of the story, V - the seismic force on it and the stories above.");
  if (unknown) section.AddText(StrengthIsUnknown);
  if (!weak)
    section.AddText(
        "The lateral resistance of each story is greater than or equal to that of the story above. This vertical "
        "distribution of SFRS is permitted.");
  if (!permitted)
    section.AddWarning(Format(
        "FAILURE – This vertical distribution of SRFS strength is not allowed by %s. Design results are shown for "
        "your information only and should not be used for design.",
        byStandard ? "LTRP 4.1.8" : "ASCE 7 12.3.3.1"));
}

void AddEnteredLoads(const BuildingReportInput& input, DocumentSection& section) {
  if (HasEntered(input.structure, WLoadType::Seismic))
    section.AddText(input.design->seismic.storeys.empty()
                        ? "Seismic loads were entered by hand, so the table has no values for Mass, Fx and V."
                        : "Some seismic loads were entered by hand. The design includes these loads, but the Fx and V "
                          "in the table do not.");
}

}  // namespace

void WriteSeismicInformation(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  if (input.design->storeys.empty()) return;
  AddTable<StoreyRow>(section, GetColumns(), GetStoreyRows(input, place.diaphragm));
  const WSeismicSite site(input.structure.site, input.settings.design);
  if (IsUSA()) {
    AddUsLegend(input, section);
    AddBaseShear(input, input.design->seismic, section);
    AddEnteredLoads(input, section);
    const LayoutDesignSettings& settings = input.settings.design;
    const std::string category = DescribeWallCategory(input.structure.site, settings);
    if (const std::string ignored = GetIgnoredElementsNote(*input.design, settings, category); !ignored.empty())
      section.AddText(ignored);
    AddTorsionNote(input, place, section);
    if (input.settings.design.HasAsceEarthquakes()) {
      AddRedundancy(input, place, site, section);
      AddVerticalEffect(input, site, section);
      AddOverstrength(input, place, site, section);
      AddForbiddenIrregularities(input, place, section);
    }
    if (input.settings.design.HasAsceEarthquakes() || !input.design->storeyRatios.empty())
      AddWeakStoreyCheck(input, place, site, section);
    return;
  }
  AddBaseShear(input, input.design->seismic, section);
  AddEnteredLoads(input, section);
  AddCanadianSeismicNotes(input, place, section);
  if (IsWeakByUnknownStrength(input, place)) section.AddText(StrengthIsUnknown);
}
