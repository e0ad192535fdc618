#include "common/units/QuantityField.h"

#include <algorithm>
#include <cmath>

#include "common/base/SetRevert.h"
#include "common/units/DecimalComma.h"
#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"
#include "platform/core/Text.h"

namespace {

constexpr int PlainDecimals = 2;
constexpr int MoreDecimals = 2;
constexpr int DecimalsOfFeet = 3;

bool IsLength(const QuantityField& field) {
  return field.kind == Quantity::Length || field.kind == Quantity::ShortLength;
}

// Returns the style of a field with all values filled in.
NumberStyle CompleteStyle(const QuantityField& field) {
  NumberStyle style = field.style;
  if (!field.kind) {
    style.precision = style.precision.value_or(field.whole ? 0 : PlainDecimals);
    return style;
  }
  const Quantity formatted = field.kind == Quantity::Area ? Quantity::Length : *field.kind;
  const UnitFormatCell& cell = UnitFormatTable[DisplayUnitSystem][static_cast<int>(formatted)];
  const bool lengthsAlone = IsLength(field) || field.kind == Quantity::Area;
  const UnitScales scales = lengthsAlone                     ? UnitScales{1, cell.scales.first}
                            : field.kind == Quantity::Moment ? Formats.MomentScales  // kip-feet if forces are in kips
                                                             : cell.scales;
  style.force = style.force.value_or(scales.first);
  style.length = style.length.value_or(scales.second);
  // Feet need three decimals, because a sixteenth of an inch is 0.005 feet.
  const bool decimalFeet = field.kind == Quantity::Length && !IsMetric() && Formats.ImperialLengthStyle == Scale::Foot;
  style.precision = style.precision.value_or(decimalFeet ? std::max(cell.decimals, DecimalsOfFeet) : cell.decimals);
  style.fractions = style.fractions.value_or(cell.fractionFormat);
  const bool fractions = style.fractions == FRACTION_FORMAT::Fractions;
  style.denominator = style.denominator.value_or(fractions ? cell.fractionDenominator : 1);
  return style;
}

std::string WriteInStyle(const QuantityField& field, float value, const NumberStyle& style) {
  SetRevert zeroAsNumber(Formats.ShowZeroAsText, false);
  SetRevert inchesAlone(Formats.ImperialLengthStyle, style.length == Scale::Inch ? 1 : Formats.ImperialLengthStyle);
  return Trim(field.kind ? FormatQuantity(*field.kind, value, style)
                         : FormatNumber(value, *style.precision, style.truncation.value_or(Formats.TruncationStyle)));
}

// Returns the length that a user means by decimal feet: 6.667, and also 6.67, mean 6'-8". With at
// least three decimals the result is the nearest sixteenth of an inch, with two the nearest inch, if
// the difference is no more than rounding.
float GetMeantLength(std::string_view text, float inches) {
  std::string number = Trim(text);
  for (const std::string_view mark : {"'", "ft"})
    if (number.ends_with(mark)) number = Trim(number.substr(0, number.size() - mark.size()));
  const size_t point = number.find('.');
  if (point == number.npos || number.find_first_not_of("0123456789.+-") != number.npos) return inches;
  const auto decimals = static_cast<double>(number.size() - point - 1);
  const double parts = decimals > 2 ? 16 : 1, meant = std::round(inches * parts) / parts;
  const double rounding = 0.5 * std::pow(10, -decimals), slack = 1e-6;
  return decimals > 1 && std::fabs(meant - inches) / 12 <= rounding + slack ? static_cast<float>(meant) : inches;
}

// Removes L/ from a text like L/480.
std::string_view CutSpan(std::string_view text) {
  const size_t slash = text.find('/');
  const std::string before = Trim(text.substr(0, slash));
  return slash != text.npos && (before == "L" || before == "l") ? text.substr(slash + 1) : text;
}

ParsedNumber ReadInStyle(const QuantityField& field, std::string_view typed, const NumberStyle& style) {
  const std::string text = WithDecimalPoint(typed);
  SetRevert zeroAsNumber(Formats.ShowZeroAsText, false);
  if (!field.kind) return ParsePlainNumber(field.ofSpan ? CutSpan(text) : std::string_view(text));
  if (IsLength(field)) {
    ParsedNumber length = ParseLength(text, *style.length, field.compact);
    if (!length || IsMetric() || style.length != Scale::Foot) return length;
    const float inches = InInches(length.value), meant = GetMeantLength(text, inches);
    if (meant != inches) length.value = Inches(meant);
    return length;
  }
  if (field.kind == Quantity::Force) return ParseForce(text, *style.force);
  return ParseQuantity(*field.kind, text, *style.force, *style.length);
}

// True if two values differ only by the rounding of a unit conversion.
bool IsSame(float a, float b) {
  return std::fabs(a - b) <= 2e-6f * std::fabs(b);
}

std::string DescribeRange(const QuantityField& field) {
  QuantityField labelled = field;
  labelled.style.label = true;
  const auto limit = [&](const std::optional<float>& value) { return labelled.Write(*value); };
  if (field.atLeast && field.atMost) return Format(" from %s to %s", limit(field.atLeast), limit(field.atMost));
  if (field.above && field.atMost) return Format(" above %s, up to %s", limit(field.above), limit(field.atMost));
  if (field.above) return " above " + limit(field.above);
  if (field.atLeast) return " of at least " + limit(field.atLeast);
  return field.atMost ? " of at most " + limit(field.atMost) : "";
}

std::string DescribeWhatItTakes(const QuantityField& field) {
  const char* what = IsLength(field)                 ? "a length"
                     : field.kind == Quantity::Force ? "a force"
                     : field.whole                   ? "a whole number"
                                                     : "a number";
  return Format("%s takes %s%s.", field.name.empty() ? FieldNameMark : field.name, what, DescribeRange(field));
}

}  // namespace

std::string QuantityField::Write(float value) const {
  NumberStyle tried = CompleteStyle(*this);
  const std::string usual = WriteInStyle(*this, value, tried);
  if (IsSame(ReadInStyle(*this, usual, tried).value, value)) return usual;
  // A value from the other unit system may have no exact text. The first text
  // whose value is near enough is then written.
  const float slack = IsLength(*this) ? 0.01f : 0.005f;  // 38 mm may become 1-1/2", but not 1 mm 1/16"
  const auto isNear = [&](float read) { return std::fabs(read - value) <= slack * std::fabs(value); };
  std::string nearest = isNear(ReadInStyle(*this, usual, tried).value) ? usual : "";
  tried.fractions = FRACTION_FORMAT::Decimal;
  tried.denominator = 1;
  std::string text;
  for (const int most = *tried.precision + MoreDecimals; *tried.precision <= most; ++*tried.precision) {
    text = WriteInStyle(*this, value, tried);
    const float read = ReadInStyle(*this, text, tried).value;
    if (IsSame(read, value)) return text;
    if (nearest.empty() && isNear(read)) nearest = text;
  }
  return nearest.empty() ? text : nearest;
}

std::string QuantityField::GetUnit() const {
  if (!kind) return {};
  const NumberStyle complete = CompleteStyle(*this);
  return GetUnitLabel(*kind, DisplayUnitSystem, *complete.force, *complete.length);
}

ParsedNumber QuantityField::Read(std::string_view text) const {
  ParsedNumber typed = ReadInStyle(*this, text, CompleteStyle(*this));
  if (!typed) return {0, DescribeWhatItTakes(*this) + " " + typed.reason, typed.empty};
  // Greater values than these can't belong to a building or member. Files with such values
  // couldn't be read, and sums would overflow.
  const float most = kind && kind != Quantity::Area && kind != Quantity::Moment ? 1e9f : 1e10f;
  if (std::fabs(typed.value) > most) return {0, DescribeWhatItTakes(*this) + Format(" \"%s\" is too large.", text)};
  // Accept a limit as it is displayed, even if rounding has moved it outside the range.
  for (const std::optional<float>& limit : {atLeast, atMost})
    if (limit && (IsSame(typed.value, *limit) || Trim(text) == Write(*limit)) &&
        (typed.value < atLeast.value_or(typed.value) || typed.value > atMost.value_or(typed.value)))
      typed.value = *limit;
  // A member with a length of a millionth of an inch can't be designed, and its file couldn't be read.
  const float least = above && IsLength(*this) ? *above + DefaultTolerance : above.value_or(0);
  const bool inRange =
      (!above || typed.value > least) && (!atLeast || typed.value >= *atLeast) && (!atMost || typed.value <= *atMost);
  const bool countable = typed.value == std::floor(typed.value) && std::fabs(typed.value) < 1e9f;
  if (!inRange || (whole && !countable)) return {0, DescribeWhatItTakes(*this)};
  return typed;
}
