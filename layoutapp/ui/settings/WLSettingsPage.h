#pragma once
// A page of Tolvane's settings: a form, and rows that define its contents.
#include "common/app/ui/settings/SettingsPage.h"
#include "common/ui/BoundField.h"
#include "layoutapp/choices/settings/SettingRow.h"

// Returns the part of the draft that the pages of all programs use.
EditedSettings ShareDraft(LayoutSettingsDraft& draft);

class WLSettingsPage : public WSSettingsPage {
 public:
  using FindFault = std::optional<SettingFault> (*)(const LayoutSettingsDraft&);
  // `findFault`: finds an error in the page as a whole when the user leaves it.
  WLSettingsPage(int form, unsigned part, LayoutSettingsDraft& draft, SettingRows rows, FindFault findFault = nullptr);

 protected:
  bool OnInitDialog() override;
  void ShowOffered() override { fields_.Show(); }
  void ShowRules() override { fields_.Show(); }
  void Reset() override;
  bool OnKillActive() override;
  void Exchange(CDataExchange&) override {}  // does nothing: the rows of the page transfer the values

 private:
  const int form_;
  const unsigned part_;
  LayoutSettingsDraft& draft_;
  const SettingRows rows_;
  const FindFault findFault_;
  BoundFields fields_{*this};
};
