#include "layoutapp/ui/input/TiedownDetailsDlg.h"

#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "platform/core/AskUser.h"

TiedownDetailsDlg::TiedownDetailsDlg(CWnd* parent, const WStructure& structure, const TiedownEdit& edit)
    : CDialog(TiedownDetailsForm::Form, parent), details_(structure, edit) {
  fields_.Add({.describe = [this] { return details_.Describe(); },
               .apply = [this](const FieldEntry& entry) { return details_.Apply(entry); }});
}

bool TiedownDetailsDlg::OnInitDialog() {
  SetDlgItemText(TiedownDetailsForm::Adjust, std::string("Ad&just to remain within 1-degree limit (") +
                                                 (IsMetric() ? "50 mm" : "2\u201D") + " max)");
  fields_.Show();
  return CDialog::OnInitDialog();
}

void TiedownDetailsDlg::OnOK() {
  if (fields_.Commit()) CDialog::OnOK();
}

void EditTiedownOf(WLDocument& document, const TiedownEdit& edit, std::optional<size_t> wallEnd) {
  const AppliedSettings units(document.GetSettings());
  TiedownDetailsDlg dialog(&WLApp::Get().GetMainFrame(), document.GetEditor().GetStructure(), edit);
  if (dialog.DoModal() != IDOK) return;
  std::vector<std::string> messages;
  document.Change(LayoutHint::Everything, [&](LayoutContent& content) -> Refusal {
    messages =
        EditTiedown(content.structure, dialog.GetEdit(), content.settings.design, content.settings.holddowns.alignment);
    if (!wallEnd) return {};
    const LayoutSelection& selection = document.GetEditor().GetSelection();
    for (const int wall : selection.walls)
      if (wall != selection.GetReferenceWall())
        TakeOverTiedown(content.structure.walls.GetAt(wall)->ends[*wallEnd].tiedown, dialog.GetEdit().configuration);
    return {};
  });
  for (const std::string& message : messages)
    AskUser({.text = message, .caption = IsCanada() ? "CSA O86 11.4.1.2" : "LTRP 4.3.3"});
}
