#pragma once
#include "common/app/ui/settings/SettingsPage.h"
#include "memberapp/ui/settings/SettingsDraft.h"

namespace NoteForm {
// Numbers of the controls. There are eight notes, each with a check box.
enum : int { Form = 171, FirstNote = 1214, FirstSwitch = 1222 };
}  // namespace NoteForm

// "Design Notes": texts that the user adds to reports.
class WSNotePage : public WSSettingsPage {
 public:
  explicit WSNotePage(SettingsDraft& draft)
      : WSSettingsPage(NoteForm::Form, SettingsPage::Notes, draft, /*savesAtFirst=*/true) {}

 protected:
  void Exchange(CDataExchange& exchange) override;
  void Reset() override { settings_.notes = {}; }
};
