#pragma once
// The lines of a list control, and the selected one. Forms pass this to the control unchanged.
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

// Makes a list of values. If the first value is 0, its line shows the text that stands for none.
template <class Value, class Write, class IsSame>
ChoiceList MakeChoices(std::span<const Value> values, Write&& write, IsSame&& isSelected) {
  ChoiceList list;
  for (const Value& value : values)
    list.Add(list.texts.empty() && value == 0 ? ZeroText() : write(value), isSelected(value));
  return list;
}

ChoiceList IntegerChoices(std::span<const int> values, int selected);
// Returns a list of stored lengths. The length closest to `selected` is selected if they differ by no more than half
// a displayed step, or else the first one.
ChoiceList LengthChoices(std::span<const float> lengths, float selected, const NumberStyle& style);
// Returns a list of sizes that are made both in millimetres and in inches. With metric units it contains all of them in
// ascending order, otherwise only those in inches. Nothing is selected.
ChoiceList FillMergedLengthCombo(std::span<const float> millimetres, std::span<const float> inches, NumberStyle style);
// Returns a list of the stored lengths with these indices. The list ends before the first invalid index.
// `decorate`: may change the text of each length.
ChoiceList FillIndexedLengthCombo(std::span<const float> lengths, std::span<const int> places, int selectedPlace,
                                  const NumberStyle& style,
                                  const std::function<void(std::string& text, int place)>& decorate = {});
// Returns numbers from `start` to `end`. The text for none comes first if `withNone` is set, or if they begin with 0.
ChoiceList IntegerRangeChoices(int start, int step, int end, int selected, bool withNone);
// Returns numbers with one decimal from `start` to `end`; otherwise like IntegerRangeChoices.
ChoiceList NumberRangeChoices(float start, float step, float end, float selected, bool withNone);
// Returns a list of names, each of which stands for the value with the same index.
ChoiceList NamedChoices(std::span<const std::string> names, std::span<const float> values, float selected);
