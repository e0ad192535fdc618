// Writes the calculations of a report for designs by the TQR.
#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/report/CsvLabels.h"
#include "memberapp/report/checks/Calculations.h"
#include "memberapp/report/checks/FactorsTable.h"
#include "memberapp/report/checks/StiffnessLines.h"
#include "platform/core/StringTable.h"

namespace {

namespace NotchText {
enum : int {
  TensionFace = 4051,
  CompressionFace = 4393,
  LongAsForce = 6035,
  InteriorAsForce = 6036,
  LongAsStress = 6037,
  InteriorAsStress = 6038,
  Connection = 6091
};
}

std::string FormatStressValue(float stress) {
  return Format("%.*f", IsMetric(), InReportUnit(ReportUnit::Stress, stress));
}

const char* StressUnit() {
  return IsMetric() ? "MPa" : "psi";
}

// Returns the greatest shear. If loads act in both directions, it may be within the span instead of at its end.
float GetLargestShear(const ShearResults& shear) {
  return std::max(shear.supportForce, std::hypot(shear.force, shear.forceWeak));
}

std::string DescribeSourceOfShear(const CheckedSection& checked) {
  const WMember& member = checked.input.member;
  const ShearResults& shear = checked.data.shear;
  constexpr float rounding = 1.001f;
  if (GetLargestShear(shear) > shear.supportForce * rounding) return Format("V design within span %d", shear.span + 1);
  const int number = shear.support + !member.HasStartCantilever();
  if (member.IsConnection(shear.support)) return Format("V design = V at connection support %d", number);
  if (member.HasNotchAt(shear.support)) return Format("V design = V at notched support %d", number);
  return Format("V design%s from TQR %s at support %d", shear.nearSupportLoads ? "*" : "",
                checked.input.GetCodeYear() >= 2024 ? "3.4.2.2(a)" : "3.4.3.1(a)", number);
}

// Returns the line with the shear force; empty if the edition shows no forces.
std::string DescribeShear(const CheckedSection& checked) {
  const ReportInput& input = checked.input;
  const ShearResults& shear = checked.data.shear;
  const bool oblique = checked.IsBiaxial() && !checked.IsOnItsSide();
  const std::string largest = DescribeForce(GetLargestShear(shear));
  if (!input.IsUpright() && !input.Is(MaterialType::IJoist) &&
      (checked.IsPanel() || (input.GetCodeYear() >= 2024 && !oblique)))
    return Format("%s, V max = %s", DescribeSourceOfShear(checked), largest);
  if (!GetEdition().namesGoverningCombinations || input.IsCLTWallPanel()) return "";
  if (input.IsUpright()) return "V = " + largest;
  if (input.Is(MaterialType::IJoist) || checked.HasInvalidNotch()) return "V max = " + largest;
  if (oblique)
    return Format("V max = %s, Vx design = %s, Vy design = %s", largest, DescribeForce(shear.force),
                  DescribeForce(shear.forceWeak));
  return Format("V max = %s, V design%s = %s (TQR 3.4.3.1(a))", largest, shear.nearSupportLoads ? "*" : "",
                DescribeForce(std::max(shear.force, shear.forceWeak)));
}

void PrintForces(const CheckedSection& checked, ReportSection& out) {
  const ReportInput& input = checked.input;
  const AxialResults& axial = checked.data.axial;
  std::vector<std::string> values;
  if (std::string shear = checked.HasShear() ? DescribeShear(checked) : ""; !shear.empty())
    values.push_back(std::move(shear));
  for (const int sign : {0, 1})
    if (checked.HasMoment(sign) && !checked.IsTooSlenderToBend(sign) && GetEdition().namesGoverningCombinations &&
        !checked.IsPanel())
      values.push_back(Format("M(%s) = %s", sign == 0 ? "+" : "-", DescribeMoment(checked.GetMoment(sign))));
  const bool builtUp = checked.HasCompression() && input.IsBuiltUp();
  if (checked.HasAxialForce())
    values.push_back("P = " + DescribeForce(axial.force) + (builtUp ? Format(", Kf =%5.2f", axial.builtUpFactor) : ""));
  if (checked.IsPanel() && checked.data.bendingLoadPresent) {
    const ReferenceValues::Axis& axis = checked.data.reference.axes[checked.data.reference.loadedAxis];
    const char* direction = checked.SpansAcrossOuterLayers() ? "90" : "0";
    values.push_back(Format("Fs,%s = %s %s; Fb,%s = %s %s", direction, FormatReferenceStress(axis.shear, 1),
                            StressUnit(), direction, FormatStressValue(axis.bending[0]), StressUnit()));
  }
  if (checked.IsPanel() && axial.eulerStress > 0)
    values.push_back("PcE = " + DescribeForce(axial.eulerStress * checked.data.reference.area));
  PrintValues(input, values, " ", out);
  if (builtUp) out.Record(CsvLabel::Kf, {axial.builtUpFactor});
}

void PrintNotchEffect(const CheckedSection& checked, ReportSection& out) {
  const ShearResults& shear = checked.data.shear;
  if (!checked.HasShear() || checked.HasInvalidNotch() || shear.notchFactor == 1) return;
  const bool asForce = checked.input.GetCodeYear() >= 2024;
  const int text = checked.input.member.IsConnection(shear.support) ? NotchText::Connection
                   : shear.notchKind == NotchedFace::Tension        ? NotchText::TensionFace
                   : !shear.notchPastShearSection                   ? NotchText::CompressionFace
                   : shear.atInteriorNotch ? (asForce ? NotchText::InteriorAsForce : NotchText::InteriorAsStress)
                                           : (asForce ? NotchText::LongAsForce : NotchText::LongAsStress);
  out.Print(" %s%s\n", checked.fire ? "Fire: " : "", Format(LoadText(text), Format("%.3f", shear.notchFactor)));
}

// Writes all values in the interaction of compression and bending.
void PrintCombined(const CheckedSection& checked, ReportSection& out) {
  if (!checked.HasCombined() || checked.IsTooSlenderCombined()) return;
  const CombinedResults& combined = checked.data.combined;
  const char* label = checked.fire ? "Combined (fire)" : "Combined";
  const bool otherwise = combined.axialForce < 0 && combined.builtUpFactor != checked.data.axial.builtUpFactor;
  out.Print(" %s: M = %s; P = %s%s\n", label, DescribeMoment(combined.moment), DescribeForce(combined.axialForce),
            otherwise ? Format(", Kf = %.2f", combined.builtUpFactor) : "");
  if (combined.axialForce > 0 || !(combined.momentResistance > 0)) return;

  const auto bendingStress = [&](float moment) {
    return FormatStressValue(std::fabs(moment) / combined.momentResistance * combined.bendingStrength);
  };
  const std::string allowed = FormatStressValue(combined.bendingStrength), side = bendingStress(combined.moment);
  const std::string eccentric = bendingStress(combined.eccentricMoment),
                    buckling = FormatStressValue(combined.eulerStress);
  out.Print(" %s (%s): Fb' = %s; fb = %s;", label, StressUnit(), allowed, side);
  if (combined.eccentricMoment != 0)
    out.Print(" fb(ecc) = fc(6e/%s) = %s;", checked.IsWeakAxisColumn() ? "b" : "d", eccentric);
  else if (combined.ratioEccentric > 0)
    out.Write(" fb is reduced by the eccentric load;");
  out.Record(CsvLabel::CombinedAxialAndBendingFb, {side, allowed, buckling, eccentric});
  out.Print("\n Fc' = %s; fc = %s", FormatStressValue(combined.compressionStrength),
            FormatStressValue(combined.stress));
  if (combined.bendingEulerStress > 0)
    out.Print("; FcE2 = %s; FbE = %s; fc/FcE2 + (fb/FbE)^2", FormatStressValue(combined.widthEulerStress),
              FormatStressValue(combined.bendingEulerStress));
  else if (combined.eulerStress > 0)
    out.Print("; FcE = %s, (1 - fc/FcE) =%5.2f", buckling, 1 - combined.stress / combined.eulerStress);
  out.Record(CsvLabel::Amplification, {combined.amplification});
  out.EndRow();
  if (checked.fire && combined.eccentricTerm > 0)
    out.Print(" %s: the eccentricity parallel to %s adds %.2f to the ratio\n", label,
              checked.IsWeakAxisColumn() ? "d" : "b", combined.eccentricTerm);
}

}  // namespace

void PrintAllowableStressDesignCalculations(const CheckedSection& checked, ReportSection& out) {
  PrintForces(checked, out);
  for (const CheckedSection& each : GetCheckedSections(checked.input)) PrintNotchEffect(each, out);
  PrintPanelSectionModulus(checked, out);
  PrintStiffnessLine(checked, out);
  for (const CheckedSection& each : GetCheckedSections(checked.input)) PrintCombined(each, out);
  PrintDeflectionRules(checked, out);
  if (const auto* base = checked.GetBaseBearing())
    out.Print(" Bearing: Reaction = %s, Capacity = %s, Lb = %s, Cb = %.2f\n", DescribeForce(base->reaction),
              DescribeForce(base->supportCapacity), DescribeSize(base->length), base->supportAreaFactor);
  PrintBearingAtAngle(checked, out);
  PrintFireCalculations(checked.input, out);
  for (const CheckedSection& each : GetCheckedSections(checked.input)) PrintAxialSlendernessLine(each, out);
  for (const CheckedSection& each : GetCheckedSections(checked.input)) PrintLateralStabilityLines(each, out);
}
