#include "common/units/QuantityText.h"

#include <cfloat>
#include <cmath>

#include "common/units/DecimalComma.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Text.h"

namespace {

// The current formats for one kind of quantity.
struct KindFormat {
  UnitScales scales;  // scale of the force unit and of the length unit
  int precision;
};
KindFormat GetFormat(Quantity kind) {
  switch (kind) {
    case Quantity::Force: return {{Formats.ForceScale, 1}, Formats.ForcePrecision};
    case Quantity::Stress: return {Formats.StressScales, Formats.StressPrecision};
    case Quantity::Moment: return {Formats.MomentScales, Formats.MomentPrecision};
    case Quantity::LineLoad: return {Formats.LineLoadScales, Formats.LineLoadPrecision};
    case Quantity::AreaLoad: return {Formats.AreaLoadScales, Formats.AreaLoadPrecision};
    default: return {{1, Formats.LengthScale}, Formats.LengthPrecision};
  }
}

struct Written {
  bool fractions;
  int denominator, precision;
  TRUNCATION_STYLE truncation;
  bool label;

  double Round(double magnitude) const { return RoundToDisplay(magnitude, fractions, denominator, precision); }
  std::string Write(double rounded) const {
    return WriteRounded(rounded, fractions, denominator, precision, truncation);
  }
  std::string WriteSigned(double x) const {
    const double rounded = Round(std::fabs(x));
    return (x < 0 && rounded > 0 ? "-" : "") + Write(rounded);
  }
};
Written Resolve(const NumberStyle& style, int precision) {
  const bool fractions = style.fractions.value_or(Formats.FractionFormat) == FRACTION_FORMAT::Fractions;
  // Only fractions have a denominator: decimals aren't rounded to fractions of an inch.
  return {fractions, style.denominator.value_or(fractions ? Formats.FractionDenominator : 1),
          style.precision.value_or(precision), style.truncation.value_or(Formats.TruncationStyle), style.label};
}
Written Decimal(const NumberStyle& style, int precision) {
  Written written = Resolve(style, precision);
  written.fractions = false;
  written.denominator = 1;
  return written;
}

// Writes a length as in 5'-6.5" or 5' 6-1/2". A length in feet always shows its feet, and leaves out 0 inches.
std::string WriteFeetAndInches(double inches, bool inFeet, const Written& written) {
  const double magnitude = written.Round(std::fabs(inches));  // round before splitting: 59.98" may become 5'
  const double feet = std::floor(magnitude / 12);
  const double rest = magnitude - 12 * feet;
  const bool showFeet = inFeet || feet != 0;
  const bool showInches = !inFeet || Formats.ForceInchPart || rest > 0.000001;

  std::string text = inches < 0 && magnitude > 0 ? "-" : "";
  if (showFeet) text += Format("%.0f", feet);
  if (showFeet && showInches)
    text += written.fractions ? "' " : "'-";
  else if (showFeet && written.label)
    text += "'";
  if (showInches) text += written.Write(rest) + (written.label ? "\"" : "");
  return text;
}

std::string WriteImperialLength(double inches, bool inFeet, const Written& written) {
  if ((Formats.ImperialLengthStyle == 12) != inFeet) return WriteFeetAndInches(inches, inFeet, written);
  const std::string mark = !written.label ? "" : inFeet ? "'" : "\"";
  return written.WriteSigned(inFeet ? inches / 12 : inches) + mark;
}

struct UnitName {
  std::string_view name;
  UNITS scale;
};
constexpr UnitName metricLengths[] = {{"mm", 1}, {"cm", 10}, {"dm", 100}, {"m", 1000}, {"km", Scale::Kilometre}};
constexpr UnitName metricForces[] = {{"N", 1}, {"kN", 1000}};
constexpr UnitName imperialForces[] = {{"lbs", 1}, {"lb", 1}, {"kips", 1000}, {"kip", 1000}};

class Reader {
 public:
  explicit Reader(std::string_view text) : text_(text) { SkipBlanks(); }
  bool AtEnd() { return SkipBlanks(), text_.empty(); }
  bool Take(std::string_view word) {
    SkipBlanks();
    if (!StartsWithNoCase(text_, word)) return false;
    text_.remove_prefix(word.size());
    return true;
  }
  bool TakeSign() { return Take("-") || (Take("+"), false); }
  std::string_view TakeRest() { return SkipBlanks(), std::exchange(text_, {}); }

  // Reads digits with an optional decimal point and exponent, as in 1.5e3.
  std::optional<double> Number() {
    constexpr std::string_view digits = "0123456789";
    SkipBlanks();
    size_t length = std::min(text_.find_first_not_of("0123456789."), text_.size());
    if (length == 0) return {};
    if (StartsWithNoCase(text_.substr(length), "e")) {
      const size_t sign = text_.find_first_of("+-", length + 1) == length + 1 ? 1 : 0, from = length + 1 + sign;
      if (text_.find_first_of(digits, from) == from)
        length = std::min(text_.find_first_not_of(digits, from), text_.size());
    }
    double value = 0;
    if (!ParseNumber(text_.substr(0, length), value)) return {};
    text_.remove_prefix(length);
    return value;
  }
  // Reads a number as in 6, 6.5, 3/8, 6 1/2 or 6-1/2.
  std::optional<double> Mixed() {
    const std::optional<double> first = Number();
    if (!first) return {};
    if (Take("/")) return Divided(*first);
    if (*first != std::floor(*first)) return first;  // 3.5 1/2 is a typing error
    const std::string_view behind = text_;
    Take("-");
    if (const std::optional<double> numerator = Number(); numerator && Take("/"))
      if (const std::optional<double> fraction = Divided(*numerator)) return *first + *fraction;
    text_ = behind;
    return first;
  }

 private:
  std::string_view text_;

  void SkipBlanks() { text_.remove_prefix(std::min(text_.find_first_not_of(" \t"), text_.size())); }
  std::optional<double> Divided(double numerator) {
    const std::optional<double> denominator = Number();
    if (!denominator || *denominator == 0) return {};
    return numerator / *denominator;
  }
};

// Reads feet, inches and sixteenths, as in 5 6 8 or 050608.
std::optional<double> ReadCompact(std::string_view text) {
  const std::string trimmed = Trim(text);
  std::string digits = trimmed;
  if (digits.size() == 6 && digits.find_first_not_of("0123456789") == std::string::npos)
    digits.insert(4, " ").insert(2, " ");
  Reader reader(digits);
  const auto feet = reader.Number(), inches = reader.Number(), sixteenths = reader.Number();
  if (!sixteenths || !reader.AtEnd() || digits.find('.') != std::string::npos) return {};
  return 12 * *feet + *inches + *sixteenths / 16;
}

std::optional<double> ReadInches(std::string_view text, UNITS scale, bool compact) {
  Reader reader(text);
  const double sign = reader.TakeSign() ? -1 : 1;
  if (compact && scale == Scale::Foot)
    if (const auto inches = ReadCompact(reader.TakeRest())) return sign * *inches;
  reader = Reader(text);
  reader.TakeSign();

  const std::optional<double> first = reader.Mixed();
  if (!first) return {};
  double inches = *first;
  if (reader.Take("'") || reader.Take("ft")) {
    inches *= 12;
    reader.Take("-");
    if (!reader.AtEnd()) {
      const std::optional<double> rest = reader.Mixed();
      if (!rest) return {};
      inches += *rest;
      reader.Take("\"") || reader.Take("in");
    }
  } else if (reader.Take("mi")) {
    inches *= Scale::Mile;
  } else if (!reader.Take("\"") && !reader.Take("in") && (scale == Scale::Foot || scale == Scale::Mile)) {
    inches *= scale;
  }
  if (!reader.AtEnd()) return {};
  return sign * inches;
}

// Reads a number, which may be followed by one of these units. Without a unit, `scale` applies.
std::optional<double> ReadWithUnit(std::string_view text, std::span<const UnitName> units, UNITS scale) {
  Reader reader(text);
  const double sign = reader.TakeSign() ? -1 : 1;
  const std::optional<double> number = reader.Number();
  if (!number) return {};
  const std::string_view name = reader.TakeRest();
  if (name.empty()) return sign * *number * scale;
  for (const UnitName& unit : units)
    if (EqualNoCase(Trim(name), unit.name)) return sign * *number * unit.scale;
  return {};
}

// Converts a number to stored units. Infinite values are not converted, because that would turn them into 0.
template <class Convert>
std::optional<float> ToStored(std::optional<double> shown, Convert convert) {
  if (!shown) return {};
  const auto number = static_cast<float>(*shown);
  return std::isfinite(number) ? convert(number) : number;
}

ParsedNumber Result(std::string_view text, std::optional<float> value, const std::string& what,
                    const std::string& example) {
  if (Formats.ShowZeroAsText && !ZeroText().empty() && EqualNoCase(Trim(text), ZeroText())) return {};
  if (Trim(text).empty()) return {0, Format("Type %s, for example %s.", what, example), true};
  if (!value) {
    const std::string comma = DescribeUnclearComma(text);
    return {0, comma.empty() ? Format("\"%s\" is not %s. Type it like %s.", text, what, example) : comma};
  }
  if (!std::isfinite(*value)) return {0, Format("\"%s\" is too large.", text)};
  return {std::fabs(*value) < FLT_MIN ? 0 : *value, {}};  // smaller numbers become 0: files can't store them
}

bool IsShort(UNITS length) {
  return length == 1;
}

}  // namespace

std::string FormatLength(float value, const NumberStyle& style) {
  const UNITS scale = style.length.value_or(Formats.LengthScale);
  const double shown = FromInternalLength(value, DisplayUnitSystem, 1);
  if (scale == Scale::Kilometre || scale == Scale::Mile) {
    const std::string number = FormatNumber(shown / scale, style.precision.value_or(Formats.LengthPrecision),
                                            style.truncation.value_or(Formats.TruncationStyle));
    return style.label ? number + GetLengthUnitLabel(DisplayUnitSystem, scale) : number;
  }
  if (value == 0 && Formats.ShowZeroAsText) return ZeroText();
  if (!IsMetric()) {
    Written written = Resolve(style, Formats.LengthPrecision);
    // Distances may be written in half inches, but short lengths need smaller fractions.
    if (IsShort(scale) && !IsShort(Formats.LengthScale) && written.fractions && !style.denominator)
      written.denominator = UnitFormatTable[Imperial][static_cast<int>(Quantity::ShortLength)].fractionDenominator;
    return WriteImperialLength(shown, !IsShort(scale), written);
  }

  const UnitName* unit = &metricLengths[3];
  for (const UnitName& candidate : metricLengths)
    if (candidate.scale == scale) unit = &candidate;
  const std::string number = Decimal(style, Formats.LengthPrecision).WriteSigned(shown / unit->scale);
  return style.label ? Format("%s %s", number, unit->name) : number;
}

std::string FormatForce(float value, const NumberStyle& style) {
  if (value == 0 && Formats.ShowZeroAsText) return ZeroText();
  const UNITS scale = style.force.value_or(Formats.ForceScale) == 1 ? 1 : 1000;
  const std::string number =
      Decimal(style, Formats.ForcePrecision).WriteSigned(FromInternalForce(value, DisplayUnitSystem, scale));
  return style.label ? number + " " + GetForceUnitLabel(DisplayUnitSystem, scale) : number;
}

std::string FormatQuantity(Quantity kind, float value, const NumberStyle& style) {
  if (kind == Quantity::Force) return FormatForce(value, style);
  if (kind == Quantity::Length || kind == Quantity::ShortLength) return FormatLength(value, style);
  const KindFormat format = GetFormat(kind);
  const UNITS force = style.force.value_or(format.scales.first), length = style.length.value_or(format.scales.second);
  const std::string number =
      FormatNumber(FromInternal(kind, value, DisplayUnitSystem, force, length),
                   style.precision.value_or(format.precision), style.truncation.value_or(Formats.TruncationStyle));
  return style.label ? number + " " + GetUnitLabel(kind, DisplayUnitSystem, force, length) : number;
}

std::string FormatSpeed(float value, UNITS length, int seconds, int precision, bool label) {
  const std::string number = FormatNumber(FromInternalLength(value, DisplayUnitSystem, length) * seconds, precision);
  return label ? number + " " + GetSpeedUnitLabel(length, seconds) : number;
}

std::string FormatMillimetres(int millimetres, const NumberStyle& style) {
  if (millimetres == 0 && Formats.ShowZeroAsText) return ZeroText();
  if (IsMetric()) return Format("%d", millimetres);
  return Resolve(style, Formats.LengthPrecision).WriteSigned(millimetres / 25.4);
}

ParsedNumber ParseLength(std::string_view text, UNITS scale, bool compact) {
  const std::optional<double> shown = IsMetric()
                                          ? ReadWithUnit(WithDecimalPoint(text), metricLengths, std::max(scale, 1))
                                          : ReadInches(WithDecimalPoint(text), scale, compact);
  const auto stored = ToStored(shown, [](float number) { return ToInternalLength(number, DisplayUnitSystem, 1); });
  // The second example has the unit that the field assumes: someone who copies its form may leave out the unit.
  const bool inFeet = scale == Scale::Foot || scale == Scale::Mile;
  const char* imperial = inFeet ? "12'-6 1/2\" or 12.5" : "12'-6 1/2\" or 5.5\"";
  return Result(text, stored, "a length", IsMetric() ? "3.81 m or 89 mm" : imperial);
}

ParsedNumber ParseForce(std::string_view text, UNITS scale) {
  const std::span<const UnitName> units = IsMetric() ? std::span<const UnitName>(metricForces) : imperialForces;
  const auto stored = ToStored(ReadWithUnit(WithDecimalPoint(text), units, scale == 1 ? 1 : 1000),
                               [](float number) { return ToInternalForce(number, DisplayUnitSystem, 1); });
  return Result(text, stored, "a force", IsMetric() ? "2.5 kN or 2500 N" : "500 lbs or 0.5 kips");
}

ParsedNumber ParseScaledLength(std::string_view text, UNITS numerator, int divisor) {
  const auto stored = ToStored(ReadWithUnit(WithDecimalPoint(text), {}, 1), [&](float number) {
    return ScaleToInternalLength(number, DisplayUnitSystem, numerator, divisor);
  });
  return Result(text, stored, "a number", "2.5");
}

ParsedNumber ParsePlainNumber(std::string_view text) {
  const std::string typed = WithDecimalPoint(text);
  Reader reader(typed);
  const double sign = reader.TakeSign() ? -1 : 1;
  double number = 0;
  std::optional<float> value;
  if (const std::optional<double> mixed = reader.Mixed(); mixed && reader.AtEnd())
    value = static_cast<float>(sign * *mixed);
  else if (ParseNumber(typed, number))  // numbers with an exponent
    value = static_cast<float>(number);
  return Result(text, value, "a number", "2.5");
}

ParsedNumber ParseQuantity(Quantity kind, std::string_view text, UNITS force, UNITS length) {
  const std::string label = GetUnitLabel(kind, DisplayUnitSystem, force, length);
  const UnitName own[] = {{label, 1}};
  std::optional<float> stored;
  if (const auto number = ReadWithUnit(WithDecimalPoint(text), own, 1))
    stored = ToInternal(kind, static_cast<float>(*number), DisplayUnitSystem, force, length);
  return Result(text, stored, "a number" + (label.empty() ? "" : " of " + label), "2.5");
}

std::string GetLengthUnitLabel(UNIT_SYSTEM system, UNITS scale) {
  switch (scale) {
    case 1: return system == Metric ? "mm" : "in";
    case Scale::Foot:
    case Scale::Metre: return system == Metric ? "m" : "ft";
    case Scale::Kilometre:
    case Scale::Mile: return system == Metric ? "km" : "mi";
    default: return {};
  }
}

std::string GetForceUnitLabel(UNIT_SYSTEM system, UNITS scale) {
  if (system == Metric) return scale == 1 ? "N" : "kN";
  return scale == 1 ? "lbs" : "kips";
}

std::string GetUnitLabel(Quantity kind, UNIT_SYSTEM system, UNITS force, UNITS length) {
  const std::string forceLabel = GetForceUnitLabel(system, force), lengthLabel = GetLengthUnitLabel(system, length);
  const bool pounds = system == Imperial && force == 1, feet = system == Imperial && lengthLabel == "ft";
  switch (kind) {
    case Quantity::Force: return forceLabel;
    case Quantity::Area: return lengthLabel + "^2";
    case Quantity::LineLoad: return pounds && feet ? "plf" : forceLabel + "/" + lengthLabel;
    case Quantity::AreaLoad:
      if (pounds) return feet ? "psf" : "psi";
      return forceLabel + "/" + lengthLabel + "^2";
    case Quantity::Moment: return (forceLabel == "kips" ? "kip" : forceLabel) + "-" + lengthLabel;
    case Quantity::Stress:
      if (system == Imperial) return pounds ? (feet ? "psf" : "psi") : (feet ? "ksf" : "ksi");
      if (force == 1) return IsShort(length) ? "MPa" : "Pa";
      return IsShort(length) ? "GPa" : "kPa";
    default: return lengthLabel;
  }
}

std::string GetSpeedUnitLabel(UNITS length, int seconds, UNIT_SYSTEM system) {
  const std::string lengthLabel = GetLengthUnitLabel(system, length);
  if (lengthLabel.empty() || (seconds != 1 && seconds != 3600)) return {};
  if (lengthLabel == "mi" && seconds == 3600) return "mph";
  if (system == Metric) return lengthLabel + (seconds == 1 ? "/s" : "/h");
  return lengthLabel + (seconds == 1 ? "/sec" : "/hr");
}
