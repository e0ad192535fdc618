#include "common/ChoiceList.h"

#include <algorithm>

#include "platform/core/Text.h"

ChoiceList IntegerChoices(std::span<const int> values, int selected) {
  return MakeChoices(
      values, [](int value) { return Format("%d", value); }, [&](int value) { return value == selected; });
}

ChoiceList NumberChoices(std::span<const float> values, float selected, int precision) {
  return MakeChoices(
      values, [&](float value) { return FormatNumber(value, precision); },
      [&](float value) { return AreEqual(value, selected); });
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

ChoiceList IntegerRangeChoices(int start, int step, int end, int selected, bool withNone) {
  std::vector<int> values;
  if (withNone && start != 0) values.push_back(0);
  for (int value = start; value <= end && step > 0; value += step) values.push_back(value);
  return IntegerChoices(values, selected);
}
