#include "cleanup/CScrubbelDlg.h"

#include "platform/core/AskUser.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "platform/ui/Controls.h"

namespace {
constexpr int kForm = 102, kAboutForm = 100, kCurrentUserOnly = 1000, kVersions = 1002, kDone = 1003, kAbout = 16;
}

CScrubbelDlg::CScrubbelDlg() : CDialog(kForm) {
  On(kAbout, Notify::Clicked, &CScrubbelDlg::OnAbout);
}

bool CScrubbelDlg::OnInitDialog() {
  ShowFolders();
  return CDialog::OnInitDialog();
}

void CScrubbelDlg::DoDataExchange(CDataExchange& exchange) {
  exchange.Check(kCurrentUserOnly, currentUserOnly_);
  exchange.Index(kVersions, selected_);
}

void CScrubbelDlg::ShowFolders() {
  auto& versions = Control<CComboBox>(kVersions);
  versions.ResetContent();
  for (size_t i = 0; i < folders_.GetCount(); ++i) versions.AddString(folders_.GetName(i));
  selected_ = folders_.GetCount() > 0 ? 0 : -1;
  EnableDlgItem(IDOK, selected_ >= 0);
}

void CScrubbelDlg::OnRemoveDataFiles() {
  if (!UpdateData() || selected_ < 0) return;
  const auto entry = static_cast<size_t>(selected_);
  const std::string name = folders_.GetName(entry), shared = folders_.GetAllUsersFolder(entry);
  SetDlgItemText(kDone, "");
  if (currentUserOnly_ && !FolderExists(folders_.GetUserFolder(entry)))
    return TellUser(Format("You have no files of %s. The files for all users are in this folder:\n\t%s", name, shared));
  const std::string question = folders_.GetConfirmation(entry, currentUserOnly_);
  if (AskUser({question, Severity::Warning, Buttons::OkCancel, ""}) != Answer::Ok) return;
  if (const auto failure = folders_.RemoveDataFiles(entry, currentUserOnly_)) {
    TellUser(failure->text, Severity::Error, "Error");
    exitCode_ = failure->error;
    EndDialog(IDABORT);
    return;
  }
  // If there are also files for all users, the version stays in the list. Without a message, it
  // would then seem that nothing was deleted.
  if (currentUserOnly_ && FolderExists(shared))
    TellUser(
        Format("Your own files have been deleted. The files for all users are still in this folder:\n\t%s", shared));
  ShowFolders();
  UpdateData(false);
  SetDlgItemText(kDone, "Deleted: " + name);
}

void CScrubbelDlg::OnAbout() {
  CDialog(kAboutForm, this).DoModal();
}
