#pragma once
// A setting as one row: its control, how it is shown and how an entry is taken. Pages are lists of these.
//
//   CheckSetting(SameMaterials, [](auto& s) -> auto& { return s.design.sameMaterials; }).EnabledIf(HasLines)
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "common/text/FieldState.h"
#include "layoutapp/choices/settings/LayoutSettingsDraft.h"

struct SettingRow {
  using Condition = std::function<bool(const LayoutSettingsDraft&)>;

  int control = 0;
  std::function<FieldState(const LayoutSettingsDraft&)> describe;
  std::function<Refusal(LayoutSettingsDraft&, const FieldEntry&)> apply = {};
  std::vector<Condition> shown = {}, enabled = {};

  SettingRow ShownIf(Condition condition) &&;
  SettingRow EnabledIf(Condition condition) &&;
  SettingRow In(bool (*country)()) && {
    return std::move(*this).ShownIf([country](const LayoutSettingsDraft&) { return country(); });
  }
};
using SettingRows = std::vector<SettingRow>;

// Settings that don't go together: the user stays on their page.
struct SettingFault {
  int control = 0;  // which has to be changed
  std::string reason;
};

FieldStates Describe(const SettingRows& rows, const LayoutSettingsDraft& draft);
// Takes an entry, and all that follows from it among the settings.
Refusal Apply(const SettingRows& rows, LayoutSettingsDraft& draft, const FieldEntry& entry);

template <class Get>
SettingRow CheckSetting(int control, Get get) {
  return {.control = control,
          .describe = [=](const LayoutSettingsDraft& draft) { return ShowCheck(control, get(draft.settings)); },
          .apply = [=](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
            get(draft.settings) = entry.checked;
            return {};
          }};
}

template <class Get>
SettingRow NumberSetting(int control, QuantityField field, Get get) {
  return {
      .control = control,
      .describe = [=](const LayoutSettingsDraft& draft) { return ShowQuantity(control, field, get(draft.settings)); },
      .apply = [=](LayoutSettingsDraft& draft,
                   const FieldEntry& entry) { return TakeQuantity(entry, field, get(draft.settings)); }};
}

// One button of several that stand for the values of one setting.
template <class Value, class Get>
SettingRow RadioSetting(int control, Value value, Get get) {
  return {
      .control = control,
      .describe = [=](const LayoutSettingsDraft& draft) { return ShowCheck(control, get(draft.settings) == value); },
      .apply = [=](LayoutSettingsDraft& draft, const FieldEntry&) -> Refusal {
        get(draft.settings) = value;
        return {};
      }};
}

// The lines of a list stand for values in this order. Another value shows none, and stays.
template <class Value>
struct NamedValue {
  const char* name;
  Value value;
};
template <class Value, class Get>
SettingRow ChoiceSetting(int control, std::vector<NamedValue<Value>> lines, Get get) {
  return {.control = control,
          .describe =
              [=](const LayoutSettingsDraft& draft) {
                ChoiceList list;
                for (const auto& [name, value] : lines) list.Add(name, value == get(draft.settings));
                return ShowChoices(control, std::move(list));
              },
          .apply = [=](LayoutSettingsDraft& draft, const FieldEntry& entry) -> Refusal {
            if (entry.index >= 0 && entry.index < std::ssize(lines)) get(draft.settings) = lines[entry.index].value;
            return {};
          }};
}
