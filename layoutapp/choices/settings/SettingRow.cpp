#include "layoutapp/choices/settings/SettingRow.h"

#include <algorithm>

#include "common/settings/layout/LaterSettings.h"
#include "common/text/UnknownControl.h"
#include "platform/core/Archive.h"
#include "platform/core/Text.h"

namespace {

bool AllHold(const std::vector<SettingRow::Condition>& conditions, const LayoutSettingsDraft& draft) {
  return std::ranges::all_of(conditions, [&](const auto& condition) { return condition(draft); });
}

// True if a file can hold the settings: reading refuses values beyond their limits.
bool CanBeStored(LayoutSavedSettings settings) {
  std::vector<uint8_t> file;
  CArchive written(file);
  settings.Serialize(written);
  SerializeLaterSettings(written, settings);
  try {
    CArchive read{std::span<const uint8_t>(file)};
    settings.Serialize(read);
    SerializeLaterSettings(read, settings);
    return true;
  } catch (const ArchiveError&) {
    return false;
  }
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
  if (row == rows.end()) return ReportUnknownControl(entry.control);
  if (!row->apply) return {};
  LayoutSettings before = draft.settings;
  Refusal refusal = row->apply(draft, entry);
  if (!refusal && !CanBeStored(draft.settings.GetSaved()))
    refusal = Format("%s is too large for any building.", FieldNameMark);
  if (refusal) {
    draft.settings = std::move(before);
    return refusal;
  }
  draft.settings.design.MakeConsistent();
  return {};
}
