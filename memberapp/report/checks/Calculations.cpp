#include "memberapp/report/checks/Calculations.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "common/units/Tolerances.h"
#include "member/checks/shared/Columns.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/checks/CriticalCombinations.h"
#include "memberapp/report/sections/MemberDescription.h"

namespace {

void PrintCantileverReinforcementLine(const MemberDesignData& data, ReportSection& out) {
  const auto& supports = data.iJoist.supports;
  const auto at =
      std::ranges::find_if(supports, [](const auto& each) { return each.reinforcement != ReinforcementKind::None; });
  if (at == supports.end()) return;
  out.Print(" Cantilever reinforcement : Mr = %s, Vr = %s", DescribeMoment(at->addedMoment),
            DescribeForce(at->addedShear));
  constexpr const char* modes[] = {"shear strength", "bending shear", "nailing"};
  if (at->reinforcement != ReinforcementKind::IJoist) out.Print(", %s governs", modes[static_cast<int>(at->shearMode)]);
  out.EndRow();
}

std::string DescribeSpan(float length) {
  return Format("%.2f %s", InReportUnit(ReportUnit::Length, length), GetUnitText(ReportUnit::Length));
}

// Returns a text that says how the unsupported length was found, or null if it is the spacing of the lateral supports.
// Only members with both positive and negative moments need this text.
const char* ExplainUnsupportedLength(const CheckedSection& checked, int sign) {
  const WMember& member = checked.input.member;
  if (!member.beam || !checked.HasMoment(0) || !checked.HasMoment(1)) return nullptr;
  const float spacing = sign == 0 ? member.beam->topLateralSupport : member.beam->bottomLateralSupport;
  const float length = checked.data.bending.sign[sign].unsupportedLength;
  if (checked.input.gravity.LuZeroMoment) return spacing < 0 || spacing > length ? "Lu ends at 0 moment pt." : nullptr;
  if (spacing >= 0) return nullptr;
  return AreEqual(length, member.GetTotalLength()) ? "Lu based on full length" : "Lu based on full span";
}

void PrintLateralStability(const CheckedSection& checked, int sign, ReportSection& out) {
  const ReportInput& input = checked.input;
  const BendingResults::Sign& bending = checked.data.bending.sign[sign];
  std::vector<std::string> parts;
  if (!checked.data.bending.stabilityNotRequired) {
    parts.push_back(Format("Lu = %s  Le = %s  %s = %.1f", DescribeSpan(bending.unsupportedLength),
                           DescribeSpan(bending.effectiveLength), IsCanada() ? "CB" : "RB", bending.slendernessRatio));
    if (const char* why = ExplainUnsupportedLength(checked, sign)) parts.push_back(why);
  }
  if (input.IsBuiltUp()) parts.emplace_back(TurnsPlyByPly(input) ? "b = single ply width" : "b = full member width");
  if (parts.empty()) return;
  out.Print(" Lateral stability%s%s:  %s",
            input.IsUpright() ? ""
            : sign == 0       ? "(+)"
                              : "(-)",
            checked.fire ? " (fire)" : "", parts[0]);
  for (size_t i = 1; i < parts.size(); ++i) out.Print(i == 1 ? "\n                        %s" : "; %s", parts[i]);
  out.EndRow();
}

std::string NameGoverningDirection(const CheckedSection& checked) {
  const AxialResults& axial = checked.data.axial;
  if (IsCanada() && checked.IsTooSlenderColumn()) return "invalid slenderness ratio";
  if (axial.governing == AxialMode::Depth) return "d governs";
  if (axial.governing == AxialMode::SinglePly)
    return IsCanada() ? "b governs, combined 1-ply used" : "b governs, single ply used";
  if (!checked.input.IsBuiltUp()) return "b used";
  return IsCanada() ? Format("b governs, Full section x %s used", FormatTrimmedFloat(axial.builtUpFactor, 2))
                    : "b governs, full section used";
}

}  // namespace

void PrintValues(const ReportInput& input, const std::vector<std::string>& values, std::string_view indent,
                 ReportSection& out, std::string_view separator) {
  if (values.empty()) return;
  std::string line = " " + values.front();
  for (size_t i = 1; i < values.size(); ++i) {
    const bool fits = std::ssize(line) + std::ssize(values[i]) + 2 <= input.GetRuleWidth();
    if (!fits) out.Print("%s\n", std::exchange(line, indent));
    line += (fits ? std::string(separator) : "") + values[i];
  }
  out.Print("%s\n", line);
}

std::string DescribeForce(float force) {
  return Format("%s %s", Trim(FormatForceToWidth(std::fabs(force), 9)), GetUnitText(ReportUnit::Force));
}

std::string DescribeMoment(float moment) {
  return Format("%s %s", Trim(FormatMomentToWidth(std::fabs(moment), 9)), GetUnitText(ReportUnit::Moment));
}

std::string DescribeSize(float length) {
  return Format(IsMetric() ? "%.0f mm" : "%.2f\"", InReportUnit(ReportUnit::Size, length));
}

void PrintLateralStabilityLines(const CheckedSection& checked, ReportSection& out) {
  if (checked.input.Is(MaterialType::IJoist) || checked.IsPanel()) return;
  for (const int sign : {0, 1}) {
    const BendingResults::Sign& bending = checked.data.bending.sign[sign];
    if (checked.input.Is(MaterialType::Steel) && bending.unsupportedLength > 0)
      out.Print(
          " Lateral stability(%s):  Lu = %s%s\n", sign == 0 ? "+" : "-", DescribeSpan(bending.unsupportedLength),
          bending.effectiveLength > bending.unsupportedLength ? "  Le = " + DescribeSpan(bending.effectiveLength) : "");
    if (!(bending.effectiveLength > 0 && bending.slendernessRatio > 0)) continue;
    PrintLateralStability(checked, sign, out);
    if (checked.input.IsUpright()) return;
  }
}

void PrintAxialSlendernessLine(const CheckedSection& checked, ReportSection& out) {
  if (!checked.HasCompression() || checked.IsSteelColumn()) return;
  const ReportInput& input = checked.input;
  const char *width = IsCanada() ? "CCb" : "le/b", *depth = IsCanada() ? "CCd" : "le/d";
  const auto ratio = [&](const char* symbol, const char* form, AxialMode mode) {
    return Format("%s%s = %.1f", symbol, form, checked.data.axial.direction[static_cast<size_t>(mode)].slenderness);
  };
  if (checked.IsPanelStrip())
    return out.Print(" %s%s\n", ratio(depth, "", AxialMode::Depth), checked.fire ? " (fire)" : "");

  std::vector<std::string> parts;
  if (input.member.data.builtUpFastener != BuiltUpFastener::NotConnected || !input.IsBuiltUp())
    parts.push_back(ratio(width, input.IsBuiltUp() ? " full" : "", AxialMode::FullWidth));
  if (input.IsBuiltUp()) parts.emplace_back(ratio(width, " 1-ply", AxialMode::SinglePly));
  parts.push_back(ratio(depth, "", AxialMode::Depth));
  const bool allForms = parts.size() == 3;
  parts.insert(parts.begin(), Format("Axial %s%s", checked.fire ? "(fire) " : "", NameGoverningDirection(checked)));
  PrintValues(input, parts, "       ", out, IsCanada() ? "; " : ", ");
  if (IsCanada() && allForms && checked.data.axial.governing != AxialMode::FullWidth)
    out.Print(" CCb full (plies act together): the resistance is %s x that of a solid column\n",
              FormatTrimmedFloat(GetBuiltUpColumnFactor(input.member.data.builtUpFastener), 2));
}

void PrintBearingAtAngle(const CheckedSection& checked, ReportSection& out) {
  if (std::ranges::none_of(checked.data.bearing.supports, [](const auto& at) { return at.slopedStrength > 0; })) return;
  if (IsUSA())
    out.Write(" Bearing: Allowable bearing at an angle F'theta  calculated for each support\n as per TQR 3.10.3\n");
  else
    out.Print(
        " Bearing: Factored compressive resistance at an angle to grain (Nr) calculated\n for each support as per O86 "
        "%s\n",
        checked.ByO86Edition("5.5.8", "6.5.8", "6.5.7"));
}

void PrintDesignCalculations(const ReportInput& input, ReportSection& out) {
  if (input.IsGraphical()) PrintFactorsTables(input, out);
  PrintCriticalCombinations(input, out);

  const CheckedSection checked{input, input.designData};
  ReportSection lines;
  PrintCantileverReinforcementLine(input.designData, lines);
  IsCanada() ? PrintLimitStatesDesignCalculations(checked, lines)
             : PrintAllowableStressDesignCalculations(checked, lines);
  if (lines.rows.empty()) return;
  out.AddHeading("CALCULATIONS:", ReportFont::Body);
  out.Append(std::move(lines));
}
