#include "memberapp/ui/concept/WSLevelsDlg.h"

#include "memberapp/concept/groups/GroupTexts.h"
#include "memberapp/ui/concept/WSConceptDoc.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/ui/Controls.h"

WSLevelsDlg::WSLevelsDlg(WSConceptDoc& document)
    : CDialog(LevelsForm::Form),
      document_(document),
      draft_(document.GetContent().plan, document.GetEditor().GetLevel()) {
  fields_.Add({.describe = [this] { return draft_.Describe(); },
               .apply = [this](const FieldEntry& entry) { return draft_.Apply(entry); }});
  On(LevelsForm::Elevation, Notify::Changed, [this] {  // updates the other controls while the user types
    const std::string typed = GetDlgItemText(LevelsForm::Elevation);
    if (LevelsDraft::IsElevation(typed)) fields_.Enter({LevelsForm::Elevation, typed});
  });
  for (const int button : {LevelsForm::Add, LevelsForm::Modify, LevelsForm::Delete})
    On(button, Notify::Clicked, [this, button] {
      fields_.Enter({button});
      FocusElevation();
    });
}

void WSLevelsDlg::FocusElevation() {
  Control<CWnd>(LevelsForm::Elevation).SetFocus();
}

bool WSLevelsDlg::OnInitDialog() {
  fields_.Show();
  FocusElevation();
  return true;
}

void WSLevelsDlg::OnOK() {
  if (!fields_.Commit()) return;
  if (draft_.HasNewElevation()) {
    // If an elevation was typed, the Enter key adds a level there instead of closing the dialog.
    if (Control<CEdit>(LevelsForm::Elevation).HasFocus() && Control<CButton>(LevelsForm::Add).IsWindowEnabled()) {
      fields_.Enter({LevelsForm::Add});
      return FocusElevation();
    }
    if (AskUser({LoadText(GroupText::LevelNotTaken), Severity::Warning, Buttons::OkCancel}) != Answer::Ok)
      return FocusElevation();
  }
  if (draft_.changed) {
    document_.ReplacePlan(draft_.plan, draft_.selected);
  } else if (draft_.selected != document_.GetEditor().GetLevel()) {
    document_.GetEditor().SetLevel(draft_.selected);
    document_.SelectionChanged();
  }
  EndDialog(IDOK);
}
