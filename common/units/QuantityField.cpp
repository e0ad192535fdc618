#include "common/units/QuantityField.h"

#include <cmath>

#include "common/base/SetRevert.h"
#include "platform/core/Text.h"

namespace {

constexpr int PlainDecimals = 2;
constexpr int MoreDecimals = 2;

bool IsLength(const QuantityField& field) {
  return field.kind == Quantity::Length || field.kind == Quantity::ShortLength;
}

// The field's style with nothing left open.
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
                            : field.kind == Quantity::Moment ? Formats.MomentScales  // they follow the forces' scale
                                                             : cell.scales;
  style.force = style.force.value_or(scales.first);
  style.length = style.length.value_or(scales.second);
  style.precision = style.precision.value_or(cell.decimals);
  style.fractions = style.fractions.value_or(cell.fractionFormat);
  style.denominator = style.denominator.value_or(cell.fractionDenominator);
  return style;
}

std::string WriteInStyle(const QuantityField& field, float value, const NumberStyle& style) {
  SetRevert zeroAsNumber(Formats.ShowZeroAsText, false);
  SetRevert inchesAlone(Formats.ImperialLengthStyle, style.length == Scale::Inch ? 1 : Formats.ImperialLengthStyle);
  return Trim(field.kind ? FormatQuantity(*field.kind, value, style)
                         : FormatNumber(value, *style.precision, style.truncation.value_or(Formats.TruncationStyle)));
}

ParsedNumber ReadInStyle(const QuantityField& field, std::string_view text, const NumberStyle& style) {
  SetRevert zeroAsNumber(Formats.ShowZeroAsText, false);
  if (!field.kind) return ParsePlainNumber(text);
  if (IsLength(field)) return ParseLength(text, *style.length, field.compact);
  if (field.kind == Quantity::Force) return ParseForce(text, *style.force);
  return ParseQuantity(*field.kind, text, *style.force, *style.length);
}

// But for what a change of units rounds away.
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
  tried.fractions = FRACTION_FORMAT::Decimal;
  tried.denominator = 1;
  for (const int most = *tried.precision + MoreDecimals; *tried.precision <= most; ++*tried.precision) {
    const std::string text = WriteInStyle(*this, value, tried);
    if (IsSame(ReadInStyle(*this, text, tried).value, value)) return text;
  }
  return usual;
}

std::string QuantityField::GetUnit() const {
  if (!kind) return {};
  const NumberStyle complete = CompleteStyle(*this);
  return GetUnitLabel(*kind, DisplayUnitSystem, *complete.force, *complete.length);
}

ParsedNumber QuantityField::Read(std::string_view text) const {
  ParsedNumber typed = ReadInStyle(*this, text, CompleteStyle(*this));
  if (!typed) return {0, DescribeWhatItTakes(*this) + " " + typed.reason, typed.empty};
  // A limit is taken as it is shown, though that may be rounded to its far side.
  for (const std::optional<float>& limit : {atLeast, atMost})
    if (limit && (IsSame(typed.value, *limit) || Trim(text) == Write(*limit)) &&
        (typed.value < atLeast.value_or(typed.value) || typed.value > atMost.value_or(typed.value)))
      typed.value = *limit;
  const bool inRange =
      (!above || typed.value > *above) && (!atLeast || typed.value >= *atLeast) && (!atMost || typed.value <= *atMost);
  const bool countable = typed.value == std::floor(typed.value) && std::fabs(typed.value) < 1e9f;
  if (!inRange || (whole && !countable)) return {0, DescribeWhatItTakes(*this)};
  return typed;
}
