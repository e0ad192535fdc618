// Writes the calculations of a report for designs by CSA O86 and S16.
#include "common/units/UnitConversion.h"
#include "member/checks/csa/Steel.h"
#include "memberapp/report/CsvLabels.h"
#include "memberapp/report/checks/Calculations.h"
#include "memberapp/report/checks/StiffnessLines.h"

namespace {

constexpr float PoundsPerFootInKilogramPerMetre = 0.67197f;

void PrintSteelClasses(const CheckedSection& checked, ReportSection& out) {
  const CombinedResults::Steel& steel = checked.data.combined.steel;
  if (steel.axialClass == 0 && steel.sectionClass == 0) return;
  out.Write(" Classification (S16 11.2): ");
  if (checked.HasCompression()) out.Print("Axial Class %d ", steel.axialClass);
  if (checked.data.bendingLoadPresent) out.Print("Flexural Class %d", steel.sectionClass);
  out.EndRow();
  if (const DBSpecies* species = checked.input.member.GetSpecies();
      species && checked.HasCompression() && IsSteelOfClassH(*species))
    out.Print(" Hot-formed or stress-relieved (Class H): n = %.2f (S16 13.3.1)\n", ClassHColumnCurve);
  if (!checked.HasCombined() || checked.data.combined.axialForce > 0) return;
  out.Print(" Combined: Mf = %s; Cf = %s\n", DescribeMoment(checked.data.combined.moment),
            DescribeForce(checked.data.combined.axialForce));
  out.Write("\n S16 clause      U1     w1      Cr      Mr\n");
  for (size_t i = 0; i < steel.U1.size(); ++i)
    out.Print(" 13.8.3(%c)     %s   %.2f  %s %s\n", static_cast<char>('a' + i),
              steel.U1[i] < NoResistance ? Format("%.3f", steel.U1[i]) : " inf.", steel.omega1[i],
              FormatForceToWidth(steel.Cr[i], 7), FormatMomentToWidth(steel.Mr[i], 7));
  out.Write("\n");
}

const char* NameSimplifiedClause(const CheckedSection& checked) {
  switch (checked.data.shear.glulam.clause) {
    case GlulamShearClause::LongCompressionNotch: return checked.ByO86Edition("", "7.5.7.3(a)", "7.5.7.4(a)");
    case GlulamShearClause::ShortCompressionNotch: return checked.ByO86Edition("", "7.5.7.3(b)", "7.5.7.4(b)");
    default: return checked.ByO86Edition("6.5.7.2.1 (b)", "7.5.7.2(b)", "7.5.7.3(b)");
  }
}

void PrintGlulamShearClause(const CheckedSection& checked, ReportSection& out) {
  const ShearResults::Glulam& glulam = checked.data.shear.glulam;
  if (checked.IsOnItsSide()) return;  // glulam on its side is checked by the rules for lumber
  if (glulam.rule == GlulamShearRule::Simplified)
    out.Print(" Shear Vr:  O86 %s used", NameSimplifiedClause(checked));
  else if (glulam.rule == GlulamShearRule::TotalLoad)
    out.Print(" Shear %s used;  Wf = sum of all loads",
              checked.ByO86Edition("Vr:  O86 6.5.7.2.1 (a)", "Wr:  O86 7.5.7.2(a)", "Wr:  O86 7.5.7.3(a)"));
  else
    return;
  if (glulam.viaNotchClause)
    out.Print("\n            via %s, using %s", checked.ByO86Edition("", "7.5.7.4.1", "7.5.7.5.1"),
              glulam.netArea ? "net area An" : "gross area Ag");
  out.EndRow();
}

void PrintMomentMagnifier(const CheckedSection& checked, ReportSection& out) {
  const CombinedResults& combined = checked.data.combined;
  if (!checked.HasCombined() || checked.IsTooSlenderCombined() || combined.axialForce > 0 || checked.IsSteelColumn())
    return;
  if (checked.input.gravity.OmitSecondaryMoment || !(combined.ratio < NoResistance)) return;
  const char* indent = checked.fire ? "      " : "";
  if (checked.IsByHandbook()) {
    out.Print("%s Mfp-Δ = Mf + Pf (Δf + e0 + Δ0) / (1 - Pf / Pe,v) = %s\n", indent,
              DescribeMoment(combined.amplifiedMoment));
    out.Print("%s Refer to FPInnovations CLT Handbook Chp. 3  2.4.1.2\n", indent);
  } else if (checked.input.Is(MaterialType::CLT)) {
    out.Print("%s Mfp-Δ = Mf x  (1 / (1 - Pf / Pe,v)) = Mf x %.2f\n", indent, combined.amplification);
  } else {
    out.Print("%s 1/(1-Pf/Pe) = %5.2f\n", indent, combined.amplification);
  }
  out.Record(CsvLabel::CombinedMomentModificationFactor, {combined.amplification});
}

// Writes the effect of the eccentricity that a fire causes perpendicular to the plane of bending.
void PrintMomentAcross(const CheckedSection& checked, ReportSection& out) {
  const float added = checked.data.combined.eccentricTerm;
  if (checked.HasCombined() && !checked.IsTooSlenderCombined() && added > 0)
    out.Print("       The eccentricity parallel to %s adds %.2f to the ratio\n", checked.IsWeakAxisColumn() ? "d" : "b",
              added);
}

void PrintVibration(const CheckedSection& checked, ReportSection& out) {
  const VibrationResults& vibration = checked.data.vibration;
  if (!(vibration.ktss > 0)) return;
  const float metre = ToInternalLength(1, Metric, Scale::Metre);
  const std::string mass = IsMetric() ? Format("%.2f kg/m", vibration.linearMass)
                                      : Format("%.2f lb/ft", vibration.linearMass * PoundsPerFootInKilogramPerMetre);
  out.Print(" Vibration: EIeff = %s; mL = %s; Ktss = %.3f\n", FormatStiffness(vibration.stiffness * metre * metre),
            mass, vibration.ktss);
}

// Writes the notches, two in each line.
void PrintNotches(const CheckedSection& checked, ReportSection& out) {
  const std::vector<NotchResults::Support>& supports = checked.data.notch.supports;
  if (checked.HasInvalidNotch()) return;
  int count = 0;
  for (int i = 0; i < std::ssize(supports); ++i) {
    if (!checked.input.member.HasNotchAt(i)) continue;
    const NotchResults::Support& notch = supports[i];
    out.Print(" Notch %d%s: dn = %s", i + !checked.input.member.HasStartCantilever(), checked.fire ? " (fire)" : "",
              DescribeSize(notch.depth));
    const float beyond = notch.extentRight >= 0 ? notch.extentRight : notch.extentLeft;
    const float e = notch.reach > 0 ? notch.reach : beyond;  // length of the notch from the centre of the bearing
    if (e >= 0) out.Print("  %s = %s", notch.onTensionFace ? "e" : "ec", DescribeSize(e));
    out.Write(++count % 2 ? " " : "\n");
  }
  out.EndRow();
}

}  // namespace

void PrintLimitStatesDesignCalculations(const CheckedSection& checked, ReportSection& out) {
  const std::vector<CheckedSection> sections = GetCheckedSections(checked.input);
  if (checked.IsSteelColumn()) PrintSteelClasses(checked, out);
  PrintGlulamShearClause(checked, out);
  PrintPanelSectionModulus(checked, out);
  PrintStiffnessLine(checked, out);
  PrintDeflectionRules(checked, out);
  PrintBearingAtAngle(checked, out);
  for (const CheckedSection& each : sections) PrintAxialSlendernessLine(each, out);
  PrintMomentMagnifier(checked, out);
  if (const auto* base = checked.GetBaseBearing())
    out.Print(" Bearing: Lb = %s, KB = %.2f\n", DescribeSize(base->length), base->supportAreaFactor);
  PrintVibration(checked, out);
  PrintFireCalculations(checked.input, out);
  if (sections.back().fire) PrintMomentMagnifier(sections.back(), out);
  PrintMomentAcross(sections.back(), out);
  for (const CheckedSection& each : sections) PrintLateralStabilityLines(each, out);
  for (const CheckedSection& each : sections) PrintNotches(each, out);
}
