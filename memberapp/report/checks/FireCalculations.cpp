// Writes how much of the section a fire removes, and the factors for the remaining section.
#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/text/NameList.h"
#include "common/units/UnitConversion.h"
#include "member/checks/Fire.h"
#include "member/checks/shared/BearingCheck.h"
#include "member/checks/tqr/DesignValues.h"
#include "member/design/input/FireExposure.h"
#include "memberapp/report/checks/Calculations.h"
#include "memberapp/report/checks/StiffnessLines.h"

namespace {

constexpr const char* SideNames[] = {"bottom", "top", "right", "left"};  // in the order of FireSide
constexpr const char* Indent = "       ";
constexpr float MinutesInHour = 60;

std::string DescribeDuration(float minutes) {
  if (minutes < MinutesInHour - 0.001f) return Format("%.0f min", minutes);
  return Format("%g h", std::round(minutes / MinutesInHour * 100) / 100);
}

// Formats a value for each exposed side with `describe`. Returns a single text if all sides have the same one,
// otherwise a list with the names of the sides.
template <class Describe>
std::string DescribeSides(const FireExposure& exposure, const std::array<float, 4>& values, Describe describe) {
  std::string first, list;
  bool alike = true;
  for (size_t side = 0; side < values.size(); ++side) {
    if (!exposure.sides[side]) continue;
    const std::string text = describe(values[side]);
    if (list.empty()) first = text;
    alike = alike && text == first;
    AppendToList(list, Format("%s: %s", SideNames[side], text));
  }
  return alike ? first : list;
}

// Returns the charring rate with its unit: mm/min in Canada, in/hr in the US.
std::string DescribeCharRate(float rate) {
  const float perHour = InReportUnit(ReportUnit::Size, IsCanada() ? rate * MinutesInHour : rate);
  if (!IsMetric()) return Format("%.2f in./hr", perHour);
  return IsCanada() ? Format("%.2f mm/min", rate) : Format("%.2f mm/hr", perHour);
}

std::string DescribeSection(const ReportInput& input, float width, float depth) {
  if (input.member.IsSlab()) return DescribeSize(input.member.IsGlulamSlab() ? width : depth);
  return ReplaceAll(DescribeSize(width), " mm", "") + " x " + DescribeSize(depth);
}

// Returns the char depth on each exposed side of a bearing.
float GetBearingCharDepth(const ReportInput& input) {
  float depth = 0;
  for (const BearingResults::Support& at : input.designData.bearing.supports)
    depth = std::max(depth, at.fire.charDepth);
  return depth;
}

void PrintCharring(const CheckedSection& burnt, ReportSection& out) {
  const ReportInput& input = burnt.input;
  const FireResults& fire = burnt.data.fire;
  const FireExposure exposure = DescribeFire(input.member, input.gravity);
  std::vector<std::string> values{"Fire: Required duration = " + DescribeDuration(exposure.minutes)};
  const auto minutes = [](float value) { return Format("%.0f min", value); };
  if (std::ranges::max(exposure.protection) > 0)
    values.push_back("Protection = " + DescribeSides(exposure, exposure.protection, minutes) +
                     (IsUSA() ? " (to be confirmed)" : ""));
  if (IsCanada() || !GetEdition().tqrSince2018) {
    values.push_back("Char rate = " + DescribeSides(exposure, fire.charRates, DescribeCharRate));
  } else {
    values.push_back("Char depth = " + DescribeSides(exposure, fire.charDepths, DescribeSize));
    if (burnt.data.bearing.fireChecked) values.back() += ", for bearing = " + DescribeSize(GetBearingCharDepth(input));
  }
  PrintValues(input, values, Indent, out);

  const std::string left = DescribeSection(input, fire.residualWidth, fire.residualDepth);
  if (!burnt.IsPanel()) {
    out.Print("%sResidual section = %s", Indent, left);
  } else {
    float thickness = fire.panelDepth;
    for (const FireSide side : GetFacesOfPanel(input.member.IsSlab()))
      thickness -= fire.charDepths[static_cast<size_t>(side)] + fire.zeroStrengthDepths[static_cast<size_t>(side)];
    thickness = std::max(thickness, 0.0f);
    out.Print("%sResidual section = %s; Effective section = %s", Indent,
              DescribeSection(input, thickness, burnt.IsPanelColumn() ? fire.panelWidth : thickness), left);
  }
  if (IsCanada()) out.Print("; Kfi = %.2f; Phi = 1.0", fire.strengthFactor);
  out.EndRow();
}

// Writes by how much the axis of the remaining section shifts. Loads keep their position, so the
// design adds this shift to their eccentricity.
void PrintAxisShift(const CheckedSection& burnt, ReportSection& out) {
  if (!burnt.HasAxialForce()) return;
  const FireResults& fire = burnt.data.fire;
  const auto lostAt = [&](FireSide side) {
    const size_t i = static_cast<size_t>(side);
    return fire.charDepths[i] + fire.zeroStrengthDepths[i];
  };
  const float slight = ToInternalLength(0.5f, Metric, Scale::Millimetre);
  float alongD = std::fabs(lostAt(FireSide::Bottom) - lostAt(FireSide::Top)) / 2,
        alongB = std::fabs(lostAt(FireSide::Right) - lostAt(FireSide::Left)) / 2;
  if (burnt.IsPanel()) (burnt.IsPanelColumn() ? alongB : alongD) = std::fabs(fire.panelDepth / 2 - fire.centroidOffset);
  if (std::max(alongD, alongB) < slight) return;
  std::string shift = DescribeSize(std::max(alongD, alongB));
  if (!burnt.input.member.IsSlab()) shift = DescribeSize(alongD) + " (d), " + DescribeSize(alongB) + " (b)";
  out.Print("%sThe centroid shifts by %s, which is added to the eccentricity\n", Indent, shift);
}

void PrintAdjustmentFactors(const CheckedSection& burnt, ReportSection& out) {
  const FireResults& fire = burnt.data.fire;
  bool alongGrain = false, acrossGrain = burnt.data.bearing.fireChecked && burnt.data.bearing.ownChecked;
  if (burnt.data.bearing.fireChecked)
    for (const auto& at : burnt.input.member.data.supportingMembers)
      if (at->IsDesignableSupport()) (BearsOnEndGrain(at->support.type) ? alongGrain : acrossGrain) = true;
  const std::pair<const char*, float> factors[] = {
      {"Fb", IsUSA() && burnt.HasCombined() ? TQRFactorsOf(TQRValue::Bending).fire : fire.factorFb},
      {"Fv", fire.factorFv},
      {"Ft", fire.factorFt},
      {"Fc", alongGrain ? TQRFactorsOf(TQRValue::CompressionParallel).fire : fire.factorFc},
      {"FbE", fire.factorFbE},
      {"FcE", fire.factorFcE},
      {"Fcp", acrossGrain ? TQRFactorsOf(TQRValue::CompressionPerp).fire : 0}};
  std::string list;
  int count = 0;
  for (const auto& [symbol, factor] : factors)
    if (factor > 0)
      list += Format("%s%s x %.2f",
                     count++ == 0 ? ""
                     : count == 5 ? ",\n                           "
                                  : ", ",
                     symbol, factor);
  if (count > 0) out.Print("%sAdjustment factor%s: %s\n", Indent, count > 1 ? "s" : "", list);
}

}  // namespace

void PrintFireCalculations(const ReportInput& input, ReportSection& out) {
  if (!input.fireDesignData) return;
  const CheckedSection burnt{input, *input.fireDesignData, true};
  const FireResults& fire = burnt.data.fire;
  PrintCharring(burnt, out);
  PrintAxisShift(burnt, out);
  if (burnt.IsPanel() && fire.passed) {
    out.Print(
        "%s%s\n", Indent,
        DescribePanelStiffness(burnt, fire.bendingStiffness, burnt.data.bendingLoadPresent ? fire.shearStiffness : 0));
    PrintPanelSectionModulus(burnt, out);
  }
  if (fire.separationMinutes > 0)
    out.Print("%sSeparation = %.0f min%s\n", Indent, std::floor(fire.separationMinutes),
              input.member.data.jointProtection == PanelJoint::Protected ? "" : " at unprotected half-lap joints");
  PrintAdjustmentFactors(burnt, out);
}
