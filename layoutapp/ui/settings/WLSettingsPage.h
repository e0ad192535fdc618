#pragma once
// A page of Tolvane's settings sheet: a form, and the rows that say what stands in it.
#include "common/app/ui/settings/SettingsPage.h"
#include "common/ui/BoundField.h"
#include "layoutapp/choices/settings/SettingRow.h"

// What the pages that all programs have take of the draft.
EditedSettings ShareDraft(LayoutSettingsDraft& draft);

class WLSettingsPage : public WSSettingsPage {
 public:
  WLSettingsPage(int form, unsigned part, LayoutSettingsDraft& draft, SettingRows rows);

 protected:
  bool OnInitDialog() override;
  void ShowOffered() override { fields_.Show(); }
  void ShowRules() override { fields_.Show(); }
  void Reset() override;
  bool OnKillActive() override { return fields_.Commit() && WSSettingsPage::OnKillActive(); }
  void Exchange(CDataExchange&) override {}  // the rows do

 private:
  const int form_;
  const unsigned part_;
  LayoutSettingsDraft& draft_;
  const SettingRows rows_;
  BoundFields fields_{*this};
};
