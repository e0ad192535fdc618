#include "memberapp/report/ReportText.h"

#include <cmath>

#include "common/base/SetRevert.h"
#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"
#include "member/results/MemberDesignData.h"
#include "platform/core/Defects.h"
#include "platform/core/Text.h"

namespace {

constexpr int WidestNumber = 79;

int ForcePrecision() {
  return ShowsPounds() ? 0 : 2;
}

// Reports a defect if a value isn't a number, since asterisks or "inf." would hide it.
void NoticeNoNumber(double value) {
  if (std::isnan(value)) ReportDefect("A value in the report is not a number");
}

}  // namespace

std::string FormatNumberToWidth(double value, int width, int precision) {
  if (width > WidestNumber) return "?";
  NoticeNoNumber(value);
  if (std::fabs(value) < 0.5 * std::pow(10, -precision)) value = 0;  // avoids "-0.00"
  const auto fits = [&](const std::string& text) { return std::isfinite(value) && std::ssize(text) <= width; };
  std::string text = Format("%*.*f", width, precision, value);
  if (std::fabs(value) < 1 || fits(text)) return text;
  const double nearest = std::round(value);  // a whole number like 132 may be stored as slightly less
  const bool isWhole = std::fabs(value - nearest) <= 1e-6 * std::fabs(value);
  text = Format("%*.0f", width, isWhole ? nearest : std::trunc(value));
  return fits(text) ? text : std::string(width, '*');
}

std::string FormatMagnitudeToWidth(double value, int width, int precision) {
  const std::string plain = FormatNumberToWidth(value, width, precision);
  for (int power = 3; plain.starts_with('*') && std::isfinite(value) && power <= 9; ++power) {
    const std::string scaled = Format("%*.0fe%d", width - 2, value / std::pow(10, power), power);
    if (std::ssize(scaled) <= width) return scaled;
  }
  return plain;
}

std::string FormatForceToWidth(float force, int width) {
  return FormatMagnitudeToWidth(InReportUnit(ReportUnit::Force, force), width, ForcePrecision());
}

std::string FormatMomentToWidth(float moment, int width) {
  return FormatMagnitudeToWidth(InReportUnit(ReportUnit::Moment, moment), width, ForcePrecision());
}

std::string FormatExponentPrecision(std::string pattern, float millions) {
  if (millions >= 100) return pattern;
  return ReplaceAll(std::move(pattern), "%7.0fe06", millions < 10 ? "%7.2fe06" : "%7.1fe06");
}

std::string FormatTrimmedFloat(double value, int mostDecimals) {
  std::string text = Format("%.*f", mostDecimals, value);
  while (mostDecimals > 0 && text.ends_with('0') && !text.ends_with(".0")) text.pop_back();
  return text;
}

bool ShowsPounds() {
  return !IsMetric() && Formats.ForceScale == Scale::Pound;
}

float InReportUnit(ReportUnit unit, float stored) {
  const UNITS force = ShowsPounds() ? Scale::Pound : Scale::Kip;  // in metric units this scale means kilonewtons
  const UNITS loadForce = IsMetric() ? Scale::Kilonewton : Scale::Pound;
  const UNITS length = IsMetric() ? Scale::Metre : Scale::Foot;
  switch (unit) {
    case ReportUnit::Size: return FromInternalLength(stored, DisplayUnitSystem, 1);
    case ReportUnit::Force: return FromInternalForce(stored, DisplayUnitSystem, force);
    case ReportUnit::Stress: return FromInternalStress(stored, DisplayUnitSystem, 1, 1);
    case ReportUnit::Moment: return FromInternalMoment(stored, DisplayUnitSystem, force, length);
    case ReportUnit::Length: return FromInternalLength(stored, DisplayUnitSystem, length);
    case ReportUnit::LineLoad: return FromInternalForcePerLength(stored, DisplayUnitSystem, loadForce, length);
    case ReportUnit::Pressure: return FromInternalAreaLoad(stored, DisplayUnitSystem, loadForce, length);
  }
  return stored;
}

std::string GetUnitText(ReportUnit unit) {
  struct Labels {
    const char *metric, *kips, *pounds = kips;
  };
  constexpr Labels labels[] = {{"mm", "in"}, {"kN", "kips", "lbs"}, {"N/mm^2", "psi"}, {"kN-m", "kip-ft", "lbs-ft"},
                               {"m", "ft"},  {"kN/m", "plf"},       {"kN/m2", "psf"}};
  const Labels& label = labels[static_cast<int>(unit)];
  return IsMetric() ? label.metric : ShowsPounds() ? label.pounds : label.kips;
}

std::string FormatSizeText(float length, NumberStyle style) {
  const SetRevert unchanged(Formats, Formats);
  SetUnitFormats(false);
  Formats.ImperialLengthStyle = Scale::Inch;
  Formats.TruncationStyle = TRUNCATION_STYLE::RemoveZeros;
  if (IsMetric()) Formats.FractionFormat = FRACTION_FORMAT::Decimal, Formats.FractionDenominator = 1;
  if (!style.precision) style.precision = IsMetric() ? 0 : 2;
  return FormatLength(length, style);
}
