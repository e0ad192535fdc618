#pragma once
// A page of Tolvane's settings sheet: a form, and the rows that say what stands in it.
#include "common/app/ui/settings/SettingsPage.h"
#include "common/ui/BoundField.h"
#include "layoutapp/choices/settings/SettingRow.h"

// What the pages that all programs have take of the draft.
EditedSettings ShareDraft(LayoutSettingsDraft& draft);

class WLSettingsPage : public WSSettingsPage {
 public:
  using FindFault = std::optional<SettingFault> (*)(const LayoutSettingsDraft&);
  // `findFault`: what is wrong with the page as a whole when it is left.
  WLSettingsPage(int form, unsigned part, LayoutSettingsDraft& draft, SettingRows rows, FindFault findFault = nullptr);

 protected:
  bool OnInitDialog() override;
  void ShowOffered() override { fields_.Show(); }
  void ShowRules() override { fields_.Show(); }
  void Reset() override;
  bool OnKillActive() override;
  void Exchange(CDataExchange&) override {}  // the rows do

 private:
  const int form_;
  const unsigned part_;
  LayoutSettingsDraft& draft_;
  const SettingRows rows_;
  const FindFault findFault_;
  BoundFields fields_{*this};
};
