#include "layoutapp/choices/settings/SettingRow.h"

#include <algorithm>

namespace {

bool AllHold(const std::vector<SettingRow::Condition>& conditions, const LayoutSettingsDraft& draft) {
  return std::ranges::all_of(conditions, [&](const auto& condition) { return condition(draft); });
}

}  // namespace

SettingRow SettingRow::ShownIf(Condition condition) && {
  shown.push_back(std::move(condition));
  return std::move(*this);
}
SettingRow SettingRow::EnabledIf(Condition condition) && {
  enabled.push_back(std::move(condition));
  return std::move(*this);
}

FieldStates Describe(const SettingRows& rows, const LayoutSettingsDraft& draft) {
  const AppliedSettings units(draft.settings);
  FieldStates fields;
  for (const SettingRow& row : rows)
    fields.push_back(row.describe(draft).ShownIf(AllHold(row.shown, draft)).EnabledIf(AllHold(row.enabled, draft)));
  return fields;
}

Refusal Apply(const SettingRows& rows, LayoutSettingsDraft& draft, const FieldEntry& entry) {
  const AppliedSettings units(draft.settings);
  const auto row = std::ranges::find(rows, entry.control, &SettingRow::control);
  if (row == rows.end() || !row->apply) return {};
  LayoutSettings before = draft.settings;
  if (Refusal refusal = row->apply(draft, entry)) {
    draft.settings = std::move(before);
    return refusal;
  }
  draft.settings.design.MakeConsistent();
  return {};
}
