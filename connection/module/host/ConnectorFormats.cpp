#include "connection/module/host/ConnectorFormats.h"

#include <algorithm>

#include "common/base/SetRevert.h"
#include "common/units/QuantityText.h"
#include "common/units/UnitConversion.h"
#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/host/ModuleTexts.h"
#include "platform/core/Profile.h"

namespace {

namespace UnitText {
enum : int { Millimetres = 7, Inches = 8 };
}

using Q = JointQuantity;
constexpr FormatSection CommonSections[] = {
    {Q::Spacing, FormatUse::Report, "SpacingTextOutput"},
    {Q::Spacing, FormatUse::Drawing, "SpacingDiagramOutput"},
    {Q::PlateThickness, FormatUse::Input, "PlateThicknessInput"},
    {Q::PlateThickness, FormatUse::Report, "PlateThicknessTextOutput"},
    {Q::PlateThickness, FormatUse::Drawing, "PlateThicknessDiagramOutput"},
    {Q::Force, FormatUse::Report, "ForceOutput"},
    {Q::PlateSize, FormatUse::Input, "PlateSizeInput"},
    {Q::PlateSize, FormatUse::Report, "PlateSizeTextOutput"},
    {Q::PlateSize, FormatUse::Drawing, "PlateSizeDiagramOutput"},
    {Q::Member, FormatUse::Input, "MemberInput"},
    {Q::Member, FormatUse::Report, "MemberTextOutput"},
    {Q::Member, FormatUse::Drawing, "MemberDiagramOutput"},
};

// Default number of decimals, by JointQuantity.
constexpr int MetricDecimals[] = {2, 0, 2, 2, 0, 0, 0}, ImperialDecimals[] = {4, 3, 4, 0, 3, 3, 3};
constexpr int DefaultDenominator = 32, MostDecimals = 6, LargestDenominator = 64;

// Rounds up a thickness that would otherwise be written more than 1 % too thin: a plate of 5 mm isn't 3/16 in.
float AvoidThinnerPlate(float mm, float step) {
  constexpr float LargestLoss = 0.01f;
  return std::round(mm / step) * step < mm * (1 - LargestLoss) ? std::ceil(mm / step) * step : mm;
}

// While such an object exists, the number formats of the whole program use the display units of the
// connector, and expect values in mm and kN.
class UnitScope {
 public:
  explicit UnitScope(UNIT_SYSTEM units) : display_(DisplayUnitSystem, units), formats_(Formats, Plain(units)) {}

 private:
  static NumberFormats Plain(UNIT_SYSTEM units) {
    return {.ForceScale = units == Metric ? Scale::Kilonewton : Scale::Pound, .ShowZeroAsText = false};
  }
  SetRevert<UNIT_SYSTEM> display_, stored_{StoredUnitSystem, Metric};
  SetRevert<int> forceFactor_{StoredForceFactor, Scale::Kilonewton};
  SetRevert<NumberFormats> formats_;
};

}  // namespace

void ConnectorFormats::Read(const Profile& profile, std::span<const FormatSection> ownSections) {
  entries_ = {};
  for (const auto sections : {std::span<const FormatSection>(CommonSections), ownSections})
    for (const FormatSection& section : sections) {
      const auto read = [&](const char* key, int least, int most) -> std::optional<int> {
        if (!profile.Find(section.name, key)) return {};
        return std::clamp(profile.GetInt(section.name, key), least, most);
      };
      Entry entry{read("MetricPrecision", 0, MostDecimals),
                  read("ImperialPrecision", 0, MostDecimals),
                  read("Scale", 1, LargestDenominator),
                  {}};
      if (const auto format = profile.Find(section.name, "Format")) entry.fractions = Trim(*format) == "FRACTION";
      entries_[static_cast<int>(section.use)][static_cast<int>(section.quantity)] = entry;
    }
}

ConnectorFormats ConnectorFormats::In(UNIT_SYSTEM system) const {
  ConnectorFormats other = *this;
  other.units = system;
  return other;
}

ConnectorFormats::Style ConnectorFormats::GetStyle(JointQuantity quantity, FormatUse use) const {
  const int index = static_cast<int>(quantity);
  const Entry& entry = entries_[static_cast<int>(use)][index];
  if (units == Metric) {
    const int decimals = entry.metricPrecision.value_or(MetricDecimals[index]);
    return {quantity == Q::Spacing && codeIsImperial ? std::max(decimals, 1) : decimals, 1, false};
  }
  const bool fractions = quantity != Q::Force && entry.fractions.value_or(true);
  return {entry.imperialPrecision.value_or(ImperialDecimals[index]),
          fractions ? entry.denominator.value_or(DefaultDenominator) : 1, fractions};
}

float ConnectorFormats::GetStep(const Style& style) const {
  const float step = style.fractions ? 1.0f / style.denominator : std::pow(10.0f, -style.precision);
  return step * (units == Metric ? 1 : Inch);
}

std::string ConnectorFormats::WriteLength(float mm, JointQuantity quantity, FormatUse use, bool label) const {
  const UnitScope scope(units);
  const Style style = GetStyle(quantity, use);
  if (quantity == Q::PlateThickness && use != FormatUse::Input) mm = AvoidThinnerPlate(mm, GetStep(style));
  // Lengths halfway between two steps have to be rounded up: with one decimal, 57.15 mm is written as 57.2. As a float
  // it may be slightly less than 57.15, so a small amount is added first.
  constexpr float FloatError = 0.001f;  // mm
  mm += std::copysign(std::min(FloatError, GetStep(style) / 100), mm);
  return FormatLength(mm, {.precision = style.precision,
                           .fractions = style.fractions ? FRACTION_FORMAT::Fractions : FRACTION_FORMAT::Decimal,
                           .denominator = style.denominator,
                           .label = label});
}

std::string ConnectorFormats::Length(float mm, JointQuantity quantity, FormatUse use) const {
  return WriteLength(mm, quantity, use, true);
}

std::string ConnectorFormats::BareLength(float mm, JointQuantity quantity, FormatUse use) const {
  return WriteLength(mm, quantity, use, false);
}

std::string ConnectorFormats::BareForce(float kN) const {
  return Format("%.*f", GetStyle(Q::Force, FormatUse::Report).precision,
                units == Metric ? kN : KilonewtonsToPounds(kN));
}

std::string ConnectorFormats::Force(float kN) const {
  return BareForce(kN) + " " + GetForceUnit();
}

std::string ConnectorFormats::GetLengthUnit() const {
  return ModuleText(units == Metric ? UnitText::Millimetres : UnitText::Inches);
}

std::string ConnectorFormats::GetForceUnit() const {
  const UnitScope scope(units);
  return Trim(GetForceUnitLabel());
}

std::optional<float> ConnectorFormats::ParseLength(std::string_view text) const {
  const UnitScope scope(units);
  const ParsedNumber parsed = ::ParseLength(text);
  return parsed ? std::optional(parsed.value) : std::nullopt;
}

float ConnectorFormats::RoundUp(float mm, JointQuantity quantity) const {
  constexpr float Slack = 0.01f;  // share of a step, so that whole steps are not rounded up
  const float step = 2 * GetRoundingTolerance(quantity);
  return std::ceil(mm / step - Slack) * step;
}

float ConnectorFormats::GetRoundingTolerance(JointQuantity quantity) const {
  if (quantity == Q::Force) return units == Metric ? 0.005f : PoundsToKilonewtons(0.005f);
  return GetStep(GetStyle(quantity, FormatUse::Input)) / 2;
}
