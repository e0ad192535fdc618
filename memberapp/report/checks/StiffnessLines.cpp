#include "memberapp/report/checks/StiffnessLines.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/units/UnitConversion.h"
#include "member/checks/csa/Steel.h"
#include "member/model/joist/CompositeFloor.h"
#include "memberapp/report/CsvLabels.h"
#include "memberapp/report/checks/Calculations.h"
#include "memberapp/report/checks/FactorsTable.h"
#include "platform/core/StringTable.h"

namespace {

enum : int {
  ApparentModulusText = 1673,
  ApparentAndCompositeText = 1748,
  LiveBesideDeadText = 9540,
  LiveBesidePermanentText = 9546
};

double InSizeUnit(double stored, int power) {
  return stored * std::pow(InReportUnit(ReportUnit::Size, 1), power);
}

float InPoundsOrKilonewtons(float force) {
  return FromInternalForce(force, DisplayUnitSystem, IsMetric() ? Scale::Kilonewton : Scale::Pound);
}

std::string FormatShearStiffness(float stiffness) {
  const float shown = InPoundsOrKilonewtons(stiffness);
  return IsMetric() ? Format("%.0f kN", shown) : Format("%.2fe06 lb", shown / 1e6);
}

std::string NameOfDirection(const CheckedSection& checked) {
  const bool byAngle = IsUSA() || checked.data.codeEdition >= 2019, across = checked.SpansAcrossOuterLayers();
  if (!byAngle) return across ? "x" : "y";
  return Format("%s%s", IsCanada() ? "f," : "", across ? "90" : "0");
}

void PrintPanelStiffness(const CheckedSection& checked, ReportSection& out) {
  const ReferenceValues& values = checked.data.reference;
  const ReferenceValues::Axis& axis = values.axes[values.loadedAxis];
  out.Print(" %s\n", DescribePanelStiffness(checked, axis.stiffness, checked.data.deflection.shearStiffness));
  out.Record(CsvLabel::DeflectionEI, {InMillionsOfStiffness(axis.stiffness)});
  if (!checked.input.IsGraphical()) return;
  const auto modulus = [](float value) {
    return Format("%.0f %s", InReportUnit(ReportUnit::Stress, value), IsMetric() ? "MPa" : "psi");
  };
  out.Print(" E = %s; G = %s; E⊥ = %s; G⊥ = %s\n", modulus(axis.modulus), modulus(values.panel.shearModulus),
            modulus(values.panel.modulusAcross), modulus(values.panel.rollingShearModulus));
}

std::string DescribeSteelInertia(float stiffness) {
  const double inertia = InSizeUnit(stiffness / SteelModulus, 4);
  return IsMetric() ? Format(" I = %.2fe06 mm^4", inertia / 1e6) : Format(" I = %.2f in^4", inertia);
}

// Returns the percentage of the composite action of the floor that the design uses; empty if there is
// none, or if a maker's table gives the effect.
std::string GetCompositePercentage(const CheckedSection& checked) {
  if (!checked.data.deflection.compositeGoverns) return "";
  const float share = GetCompositeFloor(checked.input.member, checked.input.gravity).share;
  return share > 0 ? Format("%g", 100 * share) : "";
}

bool HasApparentModulus(const ReportInput& input) {
  return input.Is(MaterialType::SCL) && !input.gravity.SclModulusTrueE;
}

std::string DescribeBendingStiffness(const CheckedSection& checked, int axis) {
  const ReportInput& input = checked.input;
  const int plies = checked.data.plies;
  const float stiffness = checked.data.reference.axes[axis].stiffness;
  if (input.Is(MaterialType::Steel))
    return DescribeSteelInertia(stiffness / static_cast<float>(plies)) + (plies > 1 ? "/ply" : "");
  const bool perPly = plies > 1 && axis == 0;
  const std::string value =
      FormatStiffness(stiffness / static_cast<float>(perPly ? plies : 1)) + (perPly ? "/ply" : "");
  const std::string percentage = GetCompositePercentage(checked);
  if (!percentage.empty() && HasApparentModulus(input)) return Format(" EIeff = %s", value);
  if (!percentage.empty())
    return Format(" EI%seff = %s (%s%% incl. comp. action)", axis == 0 ? "" : "y", value, percentage);
  if (checked.data.deflection.compositeGoverns) return Format(" EIeff = %s (incl. comp. action)", value);
  if (input.Is(MaterialType::IJoist)) return Format(" EIeff = %s (no comp. action)", value);
  return Format(" EI%s = %s", axis == 0 ? "" : "y", value);
}

std::string DescribeShearDeflection(const CheckedSection& checked) {
  const ReportInput& input = checked.input;
  const std::string rigidity = "GA = " + FormatShearStiffness(checked.data.deflection.shearStiffness);
  if (HasApparentModulus(input)) {
    const std::string percentage = GetCompositePercentage(checked);
    return percentage.empty() ? LoadText(ApparentModulusText) : Format(LoadText(ApparentAndCompositeText), percentage);
  }
  if (input.Is(MaterialType::SCL)) return rigidity;
  if (!input.Is(MaterialType::IJoist)) return "";
  const float constant = FromInternalForce(checked.data.reference.shearConstant, DisplayUnitSystem, 1);
  return Format("K = %.2fe06 %s%s  %s", constant, IsMetric() ? "N" : "lbs", checked.data.plies > 1 ? "/ply" : "",
                rigidity);
}

// Returns the product of the factors of E, such as those for moisture and
// treatment. The printed EI doesn't include them.
float GetFactorOfStiffness(const ReportInput& input) {
  const FactorsTable table = IsUSA() ? WriteFactorsTableTQR(input) : WriteFactorsTableLSD(input);
  const auto row = std::ranges::find(table.rows, std::optional(CsvLabel::E), &FactorRow::csv);
  float factor = 1;
  if (row != table.rows.end())
    for (const ShownFactor& each : {row->service, row->temperature, row->treatment, row->incising, row->system})
      factor *= each.value_or(1.0f);
  return factor;
}

bool HasShortTermLoads(const ReportInput& input) {
  return std::ranges::any_of(input.analysis.results, [](const auto& each) { return each.flags.IsShortTerm(); });
}

}  // namespace

float InMillionsOfStiffness(float stiffness) {
  return static_cast<float>(InSizeUnit(InPoundsOrKilonewtons(stiffness), 2) / 1e6);
}

std::string FormatStiffness(float stiffness) {
  return Format(IsMetric() ? "%.1fe06 kN-mm^2" : "%.2fe06 lb-in^2", InMillionsOfStiffness(stiffness));
}

std::string DescribePanelStiffness(const CheckedSection& checked, float bending, float shear) {
  const std::string direction = NameOfDirection(checked);
  const std::string text = Format("(EI)eff,%s = %s", direction, FormatStiffness(bending));
  if (!(shear > 0)) return text;
  const bool byAxes = IsCanada() && checked.data.codeEdition < 2019;
  return Format("%s; (GA)eff,%s%s = %s", text, byAxes ? "z" : "", direction, FormatShearStiffness(shear));
}

void PrintPanelSectionModulus(const CheckedSection& checked, ReportSection& out) {
  const bool listed = checked.IsPanel() && EditionHas(EditionTrait::OwnPanels);
  if (!checked.input.Is(MaterialType::CLT) || listed || !checked.data.bendingLoadPresent) return;
  const ReferenceValues& values = checked.data.reference;
  const double modulus = InSizeUnit(values.panel.sectionModulus, 3);
  if (checked.IsPanelOnEdge())
    return out.Print(IsMetric() ? " Layers along the span: b = %s; S = %.2fe06 mm^3\n"
                                : " Layers along the span: b = %s; S = %.2f in^3\n",
                     DescribeSize(values.panel.bendingBreadth), IsMetric() ? modulus / 1e6 : modulus);
  if (checked.fire) out.Write("      ");
  out.Print(IsMetric() ? " Seff,%s = %.2fe06 mm^3" : " Seff,%s = %.2f in^3", NameOfDirection(checked),
            IsMetric() ? modulus / 1e6 : modulus);
  if (IsUSA() && !checked.fire)
    out.Print("; (FbS)eff = %s %s", Trim(FormatMomentToWidth(values.momentResistance, 7)),
              GetUnitText(ReportUnit::Moment));
  out.EndRow();
}

void PrintStiffnessLine(const CheckedSection& checked, ReportSection& out) {
  if (!checked.HasDeflection()) return;
  if (checked.IsPanel()) return PrintPanelStiffness(checked, out);
  const ReferenceValues& values = checked.data.reference;
  std::string line;
  const auto add = [&](const std::string& text) {
    const bool fits = std::ssize(line) + std::ssize(text) < checked.input.GetRuleWidth();
    if (!line.empty() && !fits) out.Print("%s\n", std::exchange(line, ""));
    line += text + " ";
  };
  for (const int axis : checked.GetAxes()) {
    add(DescribeBendingStiffness(checked, axis));
    const int plies = axis == 0 ? checked.data.plies : 1;
    out.Record(axis == 0 ? CsvLabel::DeflectionEI : CsvLabel::DeflectionEIy,
               {InMillionsOfStiffness(values.axes[axis].stiffness) / static_cast<float>(plies)});
  }
  add(" " + DescribeShearDeflection(checked));
  out.Print("%s\n", line);
}

void PrintDeflectionRules(const CheckedSection& checked, ReportSection& out) {
  if (!checked.HasDeflection()) return;
  const ReportInput& input = checked.input;
  out.Print(" %s\n", LoadText(input.member.HasSpecialCaseLoads() ? LiveBesidePermanentText : LiveBesideDeadText));
  if (const float factor = GetFactorOfStiffness(input); std::fabs(factor - 1) > 0.001f)
    out.Print(" Deflections are calculated with EI x %.3f (adjustment factors of E)\n", factor);
  if (const float factor = checked.data.deflection.notchFactor; factor > 1.005f)
    out.Print(" Notches increase the deflection by a factor of %.2f\n", factor);
  const DeflectionResults::Value& total = checked.data.deflection.worst[TotalDeflection];
  if (total.entry < 0 || (IsCanada() && !input.Is(MaterialType::CLT))) return;
  const long sustained = std::lround(input.member.data.creepShare);
  if (IsUSA())
    out.Print(" Total deflection = %1.2f permanent + \"live\"%s\n", total.creep,
              HasShortTermLoads(input) ? "; no creep in combinations with wind or impact" : "");
  else if (input.member.IsMaterialOptionOn(input.gravity))
    out.Print(
        " Total deflection = %s x (long-term + %d%%L) + %d%%L + all other\n                    short- and "
        "standard-term\n",
        FormatTrimmedFloat(total.creep, 2), sustained, 100 - sustained);
  else
    out.Print(" Total deflection = %1.2f long term + short- and standard-term\n", total.creep);
  out.Record(CsvLabel::TotalDeflectionFactor, {total.creep});
}
