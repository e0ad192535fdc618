#pragma once
// One setting: its control, how it is shown, and how an entry is taken. A settings
// page is a list of such rows, for example:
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

// Settings that contradict each other. The user can't leave their page until one of them is changed.
struct SettingFault {
  int control = 0;  // the control whose value has to change
  std::string reason;
};

FieldStates Describe(const SettingRows& rows, const LayoutSettingsDraft& draft);
// Takes an entry, and changes the other settings that depend on it.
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

// Makes the row for one of several radio buttons. Each of them stands for one value of the setting.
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

// A line of a list, and the value that it stands for. If the setting has a value that isn't in the
// list, no line is chosen and the value stays.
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
