#pragma once
// What a list control offers: its lines and the chosen one. Forms hand it to the control as it is.
#include <functional>
#include <span>
#include <string>
#include <vector>

#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"

struct ChoiceList {
  std::vector<std::string> texts;
  int selected = -1;

  void Add(std::string text, bool isSelected = false) {
    if (isSelected && selected < 0) selected = static_cast<int>(texts.size());
    texts.push_back(std::move(text));
  }
  bool operator==(const ChoiceList&) const = default;
};

// A zero at the head of the values is written as the text that stands for none.
template <class Value, class Write, class IsSame>
ChoiceList MakeChoices(std::span<const Value> values, Write&& write, IsSame&& isSelected) {
  ChoiceList list;
  for (const Value& value : values)
    list.Add(list.texts.empty() && value == 0 ? ZeroText() : write(value), isSelected(value));
  return list;
}

ChoiceList IntegerChoices(std::span<const int> values, int selected);
// Stored lengths. The chosen one may differ by half of what the display shows; without any the first is chosen.
ChoiceList LengthChoices(std::span<const float> lengths, float selected, const NumberStyle& style);
// Sizes that are made in millimetres and in inches: under metric display all of them, in ascending order, else the
// second ones. None is chosen.
ChoiceList FillMergedLengthCombo(std::span<const float> millimetres, std::span<const float> inches, NumberStyle style);
// The stored lengths at those places, up to the first place that is none. `decorate` may change the text of each.
ChoiceList FillIndexedLengthCombo(std::span<const float> lengths, std::span<const int> places, int selectedPlace,
                                  const NumberStyle& style,
                                  const std::function<void(std::string& text, int place)>& decorate = {});
// Numbers from `start` to `end`, with the text for none before them if asked or if they begin with 0.
ChoiceList IntegerRangeChoices(int start, int step, int end, int selected, bool withNone);
ChoiceList NumberRangeChoices(float start, float step, float end, float selected, bool withNone);  // one decimal
// Names for values.
ChoiceList NamedChoices(std::span<const std::string> names, std::span<const float> values, float selected);
