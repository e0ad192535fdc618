// Writes the strength rows of the check table for designs by the TQR. They compare stresses for solid wood, and forces
// or moments for products with listed resistances, such as I-joists.
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/report/checks/CheckTable.h"

namespace {

using enum CsvLabel;

// True if the check table shows forces instead of stresses. Some editions show forces for their
// own products even if stresses are checked.
bool ShowsForces(const CheckedSection& checked) {
  const int product = GetEdition().productReportedInForces;
  return checked.IsCheckedByForces() || product == 1 ||
         (product > 1 && product == static_cast<int>(checked.input.material.productCode));
}

bool HasPanelSymbols(const CheckedSection& checked) {
  return checked.input.Is(MaterialType::CLT) && !EditionHas(EditionTrait::OwnPanels);
}

// Returns the label of a row. A member that is rotated about its length bends about both axes of its section, and has a
// row for each. If it is rotated by 90 degrees, it only bends about the weak axis, and has only that row.
std::string LabelOfAxis(const CheckedSection& checked, std::string_view label, int axis) {
  return Format("%-12s%s", axis == 0 || checked.IsOnItsSide() ? label : "", axis == 0 ? "x-x" : "y-y");
}

Comparison CompareShear(const CheckedSection& checked, int axis) {
  const ShearResults& shear = checked.data.shear;
  const bool byForce = ShowsForces(checked) || checked.input.GetCodeYear() >= 2024 ||
                       checked.data.designProcedure != DesignProcedure::ASD;
  const std::string mark = shear.nearSupportLoads && !checked.input.Is(MaterialType::IJoist) ? "*" : "";
  Comparison row{" Shear",
                 "V" + mark,
                 HasPanelSymbols(checked) ? "Vs'" : "Vr",
                 ReportUnit::Force,
                 axis == 0 ? shear.force : shear.forceWeak,
                 axis == 0 ? shear.resistance : shear.resistanceWeak,
                 axis == 0 ? shear.ratio : shear.ratioWeak,
                 checked.IsCheckedByForces() ? ShearXAnalysis : ShearAnalysis};
  if (byForce) return row;
  row.demandSymbol = "fv" + mark;
  row.capacitySymbol = "Fv'";
  row.unit = ReportUnit::Stress;
  row.capacity = axis == 0 ? shear.allowableStress : shear.allowableStressWeak;
  row.demand = axis == 0 ? shear.stress : shear.ratioWeak * row.capacity;
  return row;
}

void PrintShear(CheckTable& table) {
  const CheckedSection& checked = table.checked;
  table.RecordHeading(ShearDesignResults);
  if (checked.HasInvalidNotch()) return table.AddWithoutCapacity(CompareShear(checked, checked.IsOnItsSide()));
  if (!checked.IsBiaxial()) return table.Add(CompareShear(checked, 0));

  for (int axis = checked.IsOnItsSide(); axis < 2; ++axis) {
    Comparison row = CompareShear(checked, axis);
    row.label = LabelOfAxis(checked, row.label, axis);
    row.csv = axis == 0 ? ShearXAnalysis : ShearYAnalysis;
    table.Add(row);
  }
  if (checked.IsOnItsSide()) return;
  const bool byForce = CompareShear(checked, 0).unit == ReportUnit::Force;
  const char* formula = checked.IsLumber() ? (byForce ? "(Vx + Vy) / Vr" : "(fvx + fvy) / Fv'")
                                           : (byForce ? "Vx / Vrx + Vy / Vry" : "fvx / Fvx'  +  fvy / Fvy'");
  table.AddInteraction("", formula, checked.data.shear.ratioCombined, BiaxialShear, {"Biaxial", 8});
}

struct MomentRows {
  const char* label;
  CsvLabel single, strong, weak, both;
};
constexpr MomentRows MomentSigns[] = {{" Bending(+)", PositiveBendingAnalysis, PositiveBendingXAnalysis,
                                       PositiveBendingYAnalysis, PositiveBendingBiaxial},
                                      {" Bending(-)", NegativeBendingAnalysis, NegativeBendingXAnalysis,
                                       NegativeBendingYAnalysis, NegativeBiaxialBending}};

Comparison CompareMoment(const CheckedSection& checked, int sign, int axis) {
  const BendingResults::Sign& bending = checked.data.bending.sign[sign];
  const float moment = checked.GetMoment(sign) * checked.GetShareOfAxis(axis);
  const float resistance = axis == 0 ? bending.resistance : bending.resistanceWeak;
  const char* label = MomentSigns[sign].label;
  if (ShowsForces(checked))
    return {label, "M", HasPanelSymbols(checked) ? "M'" : "Mr", ReportUnit::Moment, moment, resistance};
  const float modulus = axis == 0 ? bending.sectionModulus : bending.sectionModulusWeak;
  if (!(modulus > 0)) return {label, "M", "Mr", ReportUnit::Moment, moment, 0};
  return {label, "fb", "Fb'", ReportUnit::Stress, moment / modulus, resistance / modulus};
}

void PrintBiaxialMoment(CheckTable& table, int sign) {
  const CheckedSection& checked = table.checked;
  const MomentRows& rows = MomentSigns[sign];
  for (int axis = checked.IsOnItsSide(); axis < 2; ++axis) {
    Comparison row = CompareMoment(checked, sign, axis);
    row.label = LabelOfAxis(checked, row.label, axis);
    row.csv = axis == 0 ? rows.strong : rows.weak;
    table.Add(row);
  }
  const BendingResults::Sign& bending = checked.data.bending.sign[sign];
  const DBSection& section = checked.input.section;
  if (bending.givesWay)
    table.AddFailure("",
                     {section.b > section.d ? "Biaxial 3.9-3: Failed, fby / FbEy >= 1.0"
                                            : "Biaxial 3.9-3: Failed, fbx / FbEx >= 1.0",
                      8},
                     rows.both, 1);
  else if (!checked.IsOnItsSide())
    table.AddInteraction("", "3.9-3: fb1/Fb1'+fb2/Fb2'/(1-(fb1/FbE)^2)", bending.ratio, rows.both, {"Biaxial", 8});
}

void PrintMoment(CheckTable& table, int sign) {
  const CheckedSection& checked = table.checked;
  const MomentRows& rows = MomentSigns[sign];
  const CsvLabel csv = checked.IsBiaxial() || checked.IsCheckedByForces() ? rows.strong : rows.single;
  if (checked.IsTooSlenderToBend(sign))
    return table.AddFailure(rows.label, {"Failed due to invalid slenderness ratio (TQR 3.3.3.7)"}, csv,
                            checked.IsBiaxial() ? 7 : 3);
  if (checked.IsBiaxial()) return PrintBiaxialMoment(table, sign);
  Comparison row = CompareMoment(checked, sign, 0);
  row.ratio = checked.data.bending.sign[sign].ratio;
  row.csv = csv;
  table.AddMoment(row, ShowsForces(checked) ? "M/Mr + T/Tr" : "fb/Fb' + ft/Ft'");
}

const char* SlendernessClause(const CheckedSection& checked) {
  if (!checked.IsTooSlenderColumn() && checked.data.combined.CL == InvalidSlenderness) return "3.3.3.7";
  return checked.input.IsBuiltUp() ? "15.3.2.3" : "3.7.1.4";
}

void PrintCombined(CheckTable& table) {
  const CheckedSection& checked = table.checked;
  const CombinedResults& combined = checked.data.combined;
  struct Equation {
    const char *loads, *name;
    CsvLabel csv;
  };
  const float rounding = std::fabs(combined.eccentricMoment) / 10000;
  const bool sideLoads = std::fabs(combined.moment) > std::max(NotChecked, rounding);
  const CsvLabel eccentricCsv = sideLoads ? AxialEccentricAndSideLoadBending : AxialEccentricBending;
  const bool sideways = combined.eulerMarginOk && combined.bendingEulerStress > 0;
  const Equation equation =
      combined.axialForce > 0 ? Equation{"(tension + side load bending)", "Eq.3.9-1 or 3.9-2", AxialSideMoments}
      : combined.ratioEccentric <= NotChecked
          ? Equation{"(axial compression + side load bending)", sideways ? "Eq.3.9-4" : "Eq.3.9-3", AxialSideMoments}
      : checked.input.IsCLTWallPanel() ? Equation{"(axial + eccentric moment + side loads)", "Eq.C15.4-5", eccentricCsv}
      : checked.fire && combined.eccentricTerm > 0
          ? Equation{"(axial + bending in both directions)", "Eq.15.4-1", eccentricCsv}
      : sideLoads
          ? Equation{"(axial + eccentric + side load bending)", sideways ? "Eq.15.4-2" : "Eq.15.4-1", eccentricCsv}
          : Equation{"(axial + eccentric moment)", sideways ? "Eq.15.4-4" : "Eq.15.4-3", eccentricCsv};
  if (checked.IsTooSlenderCombined())
    table.AddFailure(" Combined", {Format("%s = Failed (TQR %s)", equation.loads, SlendernessClause(checked))},
                     equation.csv, 1);
  else if (!combined.eulerMarginOk)
    table.AddFailure(" Combined", {Format("%s = Failed (1 - fc/FcE) <= 0", equation.name)}, equation.csv, 1);
  else
    table.AddInteraction(" Combined", equation.name, checked.GetCombinedRatio(), equation.csv, {equation.loads});
}

void PrintAxialForce(CheckTable& table) {
  const CheckedSection& checked = table.checked;
  const AxialResults& axial = checked.data.axial;
  const float area = checked.data.reference.area, stress = area > 0 ? std::fabs(axial.force) / area : 0;
  const float allowed = area > 0 ? axial.resistance / area : 0;
  table.RecordHeading(ColumnAxialDesignResults);
  if (axial.force > 0)
    table.Add({" Axial", "ft", "Ft'", ReportUnit::Stress, stress, allowed, axial.ratio, AxialTensionAnalysis});
  else if (checked.IsTooSlenderColumn())
    table.AddFailure(" Axial", {Format("Failed due to invalid slenderness ratio (TQR %s)", SlendernessClause(checked))},
                     AxialCompressionAnalysis, 3);
  else
    table.Add({" Axial", "fc", "Fc'", ReportUnit::Stress, stress, allowed, axial.ratio, AxialCompressionAnalysis});
  const bool needsPlate = axial.fcRatio > NeedsBearingPlate;
  if (axial.force < 0 || needsPlate)
    table.Add({" Axial Bearing", "fc", "Fc*", ReportUnit::Stress, axial.fcRatio * axial.fcStar, axial.fcStar,
               axial.fcRatio, AxialBearingAnalysis, true, needsPlate ? "*" : ""});
}

void PrintSupportBearing(CheckTable& table, const BearingResults::Support& base) {
  const bool fire = table.checked.fire;
  const std::string label = GetSupportLabel(table.checked.input);
  if (fire && !table.checked.data.bearing.fireChecked) return;
  const float ratio = fire ? base.fire.ratio : base.supportRatio;
  const float force = fire ? base.fire.reaction : base.reaction,
              capacity = fire ? base.fire.capacity : base.supportCapacity;
  const float area = fire ? base.fire.length * base.fire.width : base.area;
  if (ShowsForces(table.checked) || !(area > 0))
    table.Add({label, "Qf", "Qr", ReportUnit::Force, force, capacity, ratio});
  else
    table.Add({label, "fcp", "Fcp", ReportUnit::Stress, force / area, capacity / area, ratio});
}

}  // namespace

void PrintAllowableStressChecks(CheckTable& table) {
  const CheckedSection& checked = table.checked;
  if (checked.HasShear()) PrintShear(table);
  if (checked.data.bendingLoadPresent) table.RecordHeading(BendingDesignResults);
  for (const int sign : {0, 1})
    if (checked.HasMoment(sign)) PrintMoment(table, sign);
  if (checked.HasAxialForce()) PrintAxialForce(table);
  if (const auto* base = checked.GetBaseBearing()) PrintSupportBearing(table, *base);
  if (checked.HasCombined()) PrintCombined(table);
}
