#pragma once
#include "common/app/ui/settings/SettingsPage.h"
#include "memberapp/ui/settings/SettingsDraft.h"

namespace NoteForm {
enum : int { Form = 171, FirstNote = 1214, FirstSwitch = 1222 };  // eight notes, eight switches
}

// "Design Notes": texts that the user adds to reports.
class WSNotePage : public WSSettingsPage {
 public:
  explicit WSNotePage(SettingsDraft& draft) : WSSettingsPage(NoteForm::Form, SettingsPage::Notes, draft) {}

 protected:
  void Exchange(CDataExchange& exchange) override;
  void Reset() override { settings_.notes = {}; }
};
