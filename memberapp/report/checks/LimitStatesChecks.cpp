// Writes the strength rows of the check table for designs by CSA O86 and S16: factored forces and factored resistances.
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/report/checks/CheckTable.h"
#include "memberapp/report/checks/ColumnDirections.h"

namespace {

using enum CsvLabel;

constexpr float Buckles = 0.99999f;  // the member buckles from a ratio Pf / Pe of 1 on, less a rounding error

// Returns the symbol of a resistance. Since 2019 those of panels have an index for flatwise bending.
std::string ResistanceSymbol(const CheckedSection& checked, const char* symbol) {
  return Format(checked.IsPanel() && checked.data.codeEdition >= 2019 ? "%s,f" : "%s", symbol);
}

bool IsAtCompressionNotch(const ShearResults::Glulam& glulam) {
  return glulam.clause == GlulamShearClause::LongCompressionNotch ||
         glulam.clause == GlulamShearClause::ShortCompressionNotch;
}

const char* LabelOfShear(const CheckedSection& checked) {
  const ShearResults::Glulam& glulam = checked.data.shear.glulam;
  if (glulam.rule == GlulamShearRule::None) return " Shear";
  if (glulam.clause == GlulamShearClause::LongCompressionNotch)
    return checked.ByO86Edition(" Shear (b)", " Shear 7.5.7.3a", " Shear 7.5.7.4a");
  if (glulam.clause == GlulamShearClause::ShortCompressionNotch)
    return checked.ByO86Edition(" Shear (b)", " Shear 7.5.7.3b", " Shear 7.5.7.4b");
  return checked.ByO86Edition(" Shear (b)", " Shear 7.5.7.2b", " Shear 7.5.7.3b");
}

// True if the row of this rule shows its ratio. O86 has two rules for glulam in shear, one for the shear force and one
// for the total load, and glulam only has to pass one of them. The row of the rule that doesn't govern shows no ratio.
bool Decides(const ShearResults& shear, GlulamShearRule rule, const Comparison& row) {
  if (shear.glulam.rule == GlulamShearRule::None || shear.glulam.rule == rule) return true;
  return shear.glulam.rule == GlulamShearRule::Notch && row.GetRatio() <= shear.ratio;
}

void AddShearRow(CheckTable& table, const Comparison& row) {
  table.checked.HasInvalidNotch() ? table.AddWithoutCapacity(row) : table.Add(row);
}

void PrintShearAtSection(CheckTable& table) {
  const CheckedSection& checked = table.checked;
  const ReportInput& input = checked.input;
  const ShearResults& shear = checked.data.shear;
  const bool atSupport = input.IsUpright() || (input.IsProductMaterial() && !input.Is(MaterialType::CLT)) ||
                         input.member.IsConnection(shear.support);
  const bool namesAxes = checked.IsBiaxial() && !input.member.IsGlulamSlab() && !checked.HasInvalidNotch();
  const auto demand = [&](const char* axis) {
    return Format("Vf%s%s", namesAxes ? axis : "", atSupport ? "" : namesAxes ? "@d" : " @d");
  };
  if (!checked.IsOnItsSide()) {
    Comparison row{LabelOfShear(checked),
                   demand("x"),
                   ResistanceSymbol(checked, namesAxes ? "Vrx" : "Vr"),
                   ReportUnit::Force,
                   shear.force,
                   shear.resistance,
                   {},
                   namesAxes ? ShearXAnalysis : VfShearAnalysis};
    row.decides = Decides(shear, GlulamShearRule::Simplified, row);
    const bool tooLarge = shear.glulam.totalLoadResistance > 0 && !shear.glulam.volumeRule;
    if (tooLarge && !IsAtCompressionNotch(shear.glulam))
      table.AddRemark(row.label, {"n/a  (volume > 2.0 m^3)", 19});
    else if (input.IsUpright() || !GetEdition().noShearRowWhenInclined || shear.ratio > 1)  // failures always get a row
      AddShearRow(table, row);
  }
  if (!checked.IsBiaxial()) return;
  const char* label = checked.IsOnItsSide() ? " Shear" : checked.data.reference.axes[1].asLumber ? "       7.5.3" : "";
  AddShearRow(table, {label,
                      demand("y"),
                      namesAxes ? "Vry" : "Vr",
                      ReportUnit::Force,
                      shear.forceWeak,
                      shear.resistanceWeak,
                      {},
                      ShearYAnalysis});
}

void PrintTotalLoad(CheckTable& table) {
  const CheckedSection& checked = table.checked;
  const ShearResults& shear = checked.data.shear;
  Comparison row{checked.ByO86Edition(" Shear (a)", " Shear 7.5.7.2a", " Shear 7.5.7.3a"),
                 checked.IsBiaxial() ? "Wfx" : "Wf",
                 checked.ByO86Edition("Vr", "Wr", "Wr"),
                 ReportUnit::Force,
                 shear.glulam.totalLoad * checked.GetShareOfAxis(0),
                 shear.glulam.totalLoadResistance,
                 {},
                 WfShearAnalysis};
  row.decides = Decides(shear, GlulamShearRule::TotalLoad, row);
  AddShearRow(table, row);
}

void PrintFractureAtNotch(CheckTable& table) {
  const CheckedSection& checked = table.checked;
  const ShearResults::NotchRule& notch = checked.data.shear.notchRule;
  const char* label = notch.ofGlulam ? checked.ByO86Edition(" Shear", " Shear 7.5.7.4.2", " Shear 7.5.7.5.2")
                                     : checked.ByO86Edition(" Shear 5.5.5.3", " Shear 6.5.5.3", " Shear 6.5.4.4");
  AddShearRow(table, {label,
                      "Vf",
                      "Fr",
                      ReportUnit::Force,
                      notch.force * checked.GetShareOfAxis(checked.IsOnItsSide()),
                      notch.resistance,
                      {},
                      NotchShearAnalysis});
}

void PrintShear(CheckTable& table) {
  const CheckedSection& checked = table.checked;
  const ShearResults& shear = checked.data.shear;
  table.RecordHeading(ShearDesignResults);
  PrintShearAtSection(table);
  const bool onItsSide = checked.IsOnItsSide();
  if (shear.glulam.totalLoadResistance > 0 && !onItsSide) PrintTotalLoad(table);
  if (shear.notchRule.ran) PrintFractureAtNotch(table);
  if (onItsSide || shear.ratioCombined <= NotChecked || checked.HasInvalidNotch()) return;
  const bool splits = shear.notchRule.ran && shear.ratio * shear.resistance > 1.001f * shear.force;
  const char* formula = shear.glulam.rule == GlulamShearRule::TotalLoad ? "Wfx/Wr  +  Vfy/Vry"
                        : splits                                        ? "Vf/Fr  +  Vfy/Vry"
                        : checked.IsLumber()                            ? "(Vfx + Vfy)/Vr"
                                                                        : "Vfx/Vrx  +  Vfy/Vry";
  table.AddInteraction(" Biaxial", formula, shear.ratioCombined, BiaxialShear);
}

void PrintMoment(CheckTable& table, int sign) {
  const CheckedSection& checked = table.checked;
  const BendingResults::Sign& bending = checked.data.bending.sign[sign];
  const char* label = sign == 0 ? " Moment(+)" : " Moment(-)";
  const CsvLabel csv = sign == 0 ? PositiveBendingXAnalysis : NegativeBendingXAnalysis;
  const float moment = checked.GetMoment(sign);
  if (checked.IsTooSlenderToBend(sign)) {
    const char* clause = checked.ByO86Edition("6.5.6.4.3", "7.5.6.4.3", "7.5.6.4.3");
    table.AddFailure(label, {Format("Failed - invalid slenderness ratio (O86 %s)", clause)}, csv,
                     checked.IsBiaxial() ? 7 : 3);
  } else if (!checked.IsBiaxial() || checked.IsOnItsSide()) {
    table.AddMoment({label, "Mf", ResistanceSymbol(checked, "Mr"), ReportUnit::Moment, moment,
                     checked.IsOnItsSide() ? bending.resistanceWeak : bending.resistance, bending.ratio, csv},
                    "Mf/Mr + Tf/Tr");
  } else {
    table.Add(
        {label, "Mfx", "Mrx", ReportUnit::Moment, moment * checked.GetShareOfAxis(0), bending.resistance, {}, csv});
    table.Add({"",
               "Mfy",
               "Mry",
               ReportUnit::Moment,
               moment * checked.GetShareOfAxis(1),
               bending.resistanceWeak,
               {},
               sign == 0 ? PositiveBendingYAnalysis : NegativeBendingYAnalysis});
    table.AddInteraction("", "(Mf/Mr)x + (Mf/Mr)y", bending.ratio,
                         sign == 0 ? PositiveBendingBiaxial : NegativeBiaxialBending);
  }
}

void PrintTooSlender(CheckTable& table, const char* label, CsvLabel csv, int values) {
  const CheckedSection& checked = table.checked;
  const char* clauses =
      checked.IsSteelColumn() ? "S16 10.4.2"
      : checked.input.Is(MaterialType::CLT) && !checked.IsByHandbook()
          ? "O86 8.4.5.3"
          : checked.ByO86Edition("O86 5.5.6.2.2, 6.5.8.2", "O86 6.5.6.2.2, 7.5.8.2", "O86 6.5.5.2.2, 7.5.8.2");
  table.AddFailure(label, {Format("Invalid slenderness ratio (%s)", clauses)}, csv, values);
}

Comparison CompareAxial(const CheckedSection& checked, const char* label, float force, float resistance) {
  const char letter = force > 0 ? 'T' : checked.IsSteelColumn() ? 'C' : 'P';
  return {label, std::string{letter, 'f'}, std::string{letter, 'r'}, ReportUnit::Force, force, resistance};
}

void PrintAxialForce(CheckTable& table) {
  const CheckedSection& checked = table.checked;
  const AxialResults& axial = checked.data.axial;
  table.RecordHeading(ColumnAxialDesignResults);
  if (checked.IsTooSlenderColumn()) return PrintTooSlender(table, " Axial", PfAnalysis, 3);
  const std::vector<ColumnDirection> directions = GetColumnDirections(checked);
  if (directions.empty()) {
    Comparison row = CompareAxial(checked, " Axial", axial.force, axial.resistance);
    row.csv = PfAnalysis;
    return table.Add(row);
  }
  for (const ColumnDirection& direction : directions) {
    Comparison row = CompareAxial(checked, direction.checkLabel, axial.force, direction.results.resistance);
    row.decides = direction.governs;
    if (direction.governs) row.csv = PfAnalysis;
    table.Add(row);
  }
}

void PrintSteelInteraction(CheckTable& table) {
  const CombinedResults& combined = table.checked.data.combined;
  const auto add = [&](const char* clause, const char* formula, int index) {
    table.AddInteraction(" Combined", formula, combined.steel.ratios[index], AxialCompression, {clause, 36});
  };
  if (combined.axialForce < 0) {
    int index = 0;
    for (const char* clause : {"13.8.3(a)", "13.8.3(b)", "13.8.3(c)"}) add(clause, "Cf/Cr  +  U1*Mf/Mr", index++);
    return;
  }
  add("13.9.1", "Tf/Tr + Mf/Mr", 3);
  const bool plastic = combined.steel.sectionClass <= 2;
  const char *clause = plastic ? "13.9.2(a)" : "13.9.2(b)",
             *formula = plastic ? "Mf/Mr-(Tf*Z)/(Mr*A)" : "Mf/Mr-(Tf*S)/(Mr*A)";
  if (combined.steel.ratios[4] > 0)
    add(clause, formula, 4);
  else
    table.Add({.label = " Combined",
               .formula = formula,
               .ratio = "< 0.0",
               .kind = CheckRow::Kind::Remark,
               .remark = clause,
               .remarkAt = 36});
}

// Adds rows for the moment and the axial force of the combined check, if they differ from those in the rows above.
void PrintPartsOfInteraction(CheckTable& table) {
  const CheckedSection& checked = table.checked;
  const CombinedResults& combined = checked.data.combined;
  const BendingResults::Sign& bending = checked.data.bending.sign[combined.moment < 0];
  const bool sameMoment = std::fabs(combined.moment) <= 1.001f * checked.GetMoment(combined.moment < 0);
  if (combined.entry == bending.entry && combined.entry == checked.data.axial.entry && sameMoment &&
      AreEqual(bending.durationFactor, checked.data.axial.durationFactor))
    return;
  table.Add({" Combined",
             "Mf",
             ResistanceSymbol(checked, "Mr"),
             ReportUnit::Moment,
             combined.moment,
             combined.momentResistance,
             {},
             AxialCombinedMomentAnalysis});
  Comparison axial = CompareAxial(checked, " Combined", combined.axialForce, combined.axialResistance);
  axial.csv = AxialCombinedCompressionAnalysis;
  table.Add(axial);
}

void PrintCombined(CheckTable& table) {
  const CheckedSection& checked = table.checked;
  const CombinedResults& combined = checked.data.combined;
  if (checked.IsTooSlenderCombined()) return PrintTooSlender(table, " Combined", AxialCompression, 1);
  if (checked.IsSteelColumn()) return PrintSteelInteraction(table);
  PrintPartsOfInteraction(table);
  const auto add = [&](const char* formula, const std::string& remark = "") {
    table.AddInteraction(" Combined", formula, combined.ratio, AxialCompression, {remark});
  };
  const char* bothWays = combined.eccentricTerm > 0 ? "both ways:" : "";
  if (combined.axialForce > 0)
    add("Tf/Tr + Mf/Mr");
  else if (combined.eulerRatio >= Buckles)
    table.AddInteraction(" Combined", "Pf/Pe", combined.eulerRatio, AxialCompression);
  else if (checked.input.Is(MaterialType::CLT))
    add(checked.IsByHandbook() ? "(Pf/Pr)^2 + (Mfp-Δ/Mr)" : "Pf/Pr + (Mfp-Δ/Mr)",
        "Mfp-Δ =" + FormatMomentToWidth(std::fabs(combined.amplifiedMoment), 7));
  else if (checked.input.gravity.OmitSecondaryMoment)
    add("(Pf/Pr)^2 + (Mf/Mr)", bothWays);
  else
    add("(Pf/Pr)^2 + (Mf/Mr)*1/(1-Pf/Pe)", bothWays);
}

// Adds the bearing of the support. A plate under a column is compressed from both sides, either of which may govern.
void PrintSupportBearing(CheckTable& table, const BearingResults::Support& base) {
  const BearingResults::Support::NearSupport& plate = base.nearSupport;
  const std::string label = GetSupportLabel(table.checked.input);
  if (plate.ratio > base.supportRatio)
    table.Add({label, "Qf", "Qr", ReportUnit::Force, plate.load, plate.resistance, plate.ratio, {}, true, "^"});
  else
    table.Add({label, "Qf", "Qr", ReportUnit::Force, base.reaction, base.supportCapacity, base.supportRatio});
}

}  // namespace

void PrintLimitStatesChecks(CheckTable& table) {
  const CheckedSection& checked = table.checked;
  if (checked.HasShear()) PrintShear(table);
  if (checked.data.bendingLoadPresent) table.RecordHeading(BendingDesignResults);
  for (const int sign : {0, 1})
    if (checked.HasMoment(sign)) PrintMoment(table, sign);
  if (checked.HasAxialForce()) PrintAxialForce(table);
  if (checked.HasCombined()) PrintCombined(table);
  if (const auto* base = checked.GetBaseBearing(); base && !checked.fire) PrintSupportBearing(table, *base);
}
