#include "layoutapp/ui/settings/WLSettingsPage.h"

#include "layoutapp/document/SettingsParts.h"
#include "layoutapp/ui/settings/SettingPrompts.h"

EditedSettings ShareDraft(LayoutSettingsDraft& draft) {
  return {
      .settings = draft.settings, .savedAsDefault = draft.savedAsDefault, .hasDocument = draft.structure != nullptr};
}

WLSettingsPage::WLSettingsPage(int form, unsigned part, LayoutSettingsDraft& draft, SettingRows rows)
    : WSSettingsPage(form, part, ShareDraft(draft)), form_(form), part_(part), draft_(draft), rows_(std::move(rows)) {
  fields_.Add({.describe = [this] { return Describe(rows_, draft_); },
               .apply = [this](const FieldEntry& entry) { return Apply(rows_, draft_, entry); }});
}

bool WLSettingsPage::OnInitDialog() {
  ShowSettingPrompts(*this, form_);
  return WSSettingsPage::OnInitDialog();
}

void WLSettingsPage::Reset() {
  const AppliedSettings units(draft_.settings);
  CopyParts(part_, LayoutSettings(), draft_.settings);
}
