#include "common/text/ChoiceList.h"

#include <algorithm>

#include "common/units/UnitConversion.h"
#include "platform/core/Text.h"

ChoiceList IntegerChoices(std::span<const int> values, int selected) {
  return MakeChoices(
      values, [](int value) { return Format("%d", value); }, [&](int value) { return value == selected; });
}

ChoiceList LengthChoices(std::span<const float> lengths, float selected, const NumberStyle& style) {
  const bool fractions = style.fractions.value_or(Formats.FractionFormat) == FRACTION_FORMAT::Fractions;
  const float half = HalfDisplayStep(style.precision.value_or(Formats.LengthPrecision),
                                     style.denominator.value_or(Formats.FractionDenominator), fractions,
                                     style.length.value_or(Formats.LengthScale), 1, Formats.ImperialLengthStyle,
                                     DisplayUnitSystem, StoredUnitSystem);
  ChoiceList list = MakeChoices(
      lengths, [&](float length) { return FormatLength(length, style); },
      [&](float length) { return AreEqual(length, selected, half); });
  list.selected = std::max(list.selected, 0);
  return list;
}

ChoiceList FillMergedLengthCombo(std::span<const float> millimetres, std::span<const float> inches, NumberStyle style) {
  std::vector<float> lengths;
  for (const float length : inches) lengths.push_back(ToInternalLength(length, Imperial, Scale::Inch));
  style.length = Scale::Inch;
  if (DisplayUnitSystem == Metric) {
    for (const float length : millimetres) lengths.push_back(ToInternalLength(length, Metric, Scale::Millimetre));
    std::ranges::sort(lengths);
    // `millimetres` and `inches` may both begin with 0: only one of the two stays in the list.
    if (lengths.size() > 1 && lengths[1] == 0) lengths.erase(lengths.begin());
    style.length = Scale::Millimetre;
    if (style.precision == 0) style.precision = 2;
  }
  ChoiceList list = LengthChoices(lengths, 0, style);
  list.selected = -1;
  return list;
}

ChoiceList FillIndexedLengthCombo(std::span<const float> lengths, std::span<const int> places, int selectedPlace,
                                  const NumberStyle& style,
                                  const std::function<void(std::string& text, int place)>& decorate) {
  ChoiceList list;
  for (const int place : places) {
    const bool none = list.texts.empty() && place == 0 && !lengths.empty() && lengths[0] == 0;
    if (!none && (place < 1 || place >= std::ssize(lengths))) break;
    std::string text = none ? ZeroText() : FormatLength(lengths[place], style);
    if (decorate && !none) decorate(text, place);
    list.Add(std::move(text), place == selectedPlace);
  }
  return list;
}

namespace {

template <class Value>
std::vector<Value> ListRange(Value start, Value step, Value end, bool withNone) {
  std::vector<Value> values;
  if (withNone && start != 0) values.push_back(0);
  const int count = step > 0 && end >= start ? static_cast<int>((end - start) / step + Value(1e-4)) + 1 : 0;
  for (int i = 0; i < count; ++i) values.push_back(start + i * step);
  return values;
}

}  // namespace

ChoiceList IntegerRangeChoices(int start, int step, int end, int selected, bool withNone) {
  return IntegerChoices(ListRange(start, step, end, withNone), selected);
}

ChoiceList NumberRangeChoices(float start, float step, float end, float selected, bool withNone) {
  return MakeChoices(
      std::span<const float>(ListRange(start, step, end, withNone)), [](float value) { return Format("%.1f", value); },
      [&](float value) { return AreEqual(value, selected); });
}

ChoiceList NamedChoices(std::span<const std::string> names, std::span<const float> values, float selected) {
  ChoiceList list;
  for (size_t i = 0; i < std::min(names.size(), values.size()); ++i)
    list.Add(i == 0 && values[0] == 0 ? ZeroText() : names[i], AreEqual(values[i], selected));
  return list;
}
