#include "memberapp/ui/app/WSNewTypeDlg.h"

#include "memberapp/ui/app/AppTexts.h"
#include "memberapp/ui/app/WSDocTemplate.h"
#include "platform/core/StringTable.h"
#include "platform/ui/Controls.h"

WSNewTypeDlg::WSNewTypeDlg(std::vector<WSDocTemplate*> templates, DocumentKind proposed, CWnd* parent)
    : CDialog(NewTypeForm::Form, parent), templates_(std::move(templates)), chosen_(proposed) {
  On(NewTypeForm::List, Notify::DoubleClicked, &WSNewTypeDlg::OnOK);
}

bool WSNewTypeDlg::OnInitDialog() {
  auto& list = Control<CListBox>(NewTypeForm::List);
  list.SetCurSel(list.AddString(LoadText(AppText::Project), static_cast<int>(DocumentKind::None)));
  for (const WSDocTemplate* each : templates_) {
    const int row = list.AddString(each->kind.name, static_cast<int>(each->GetDocumentKind()));
    if (each->GetDocumentKind() == chosen_) list.SetCurSel(row);
  }
  return CDialog::OnInitDialog();
}

void WSNewTypeDlg::OnOK() {
  const auto& list = Control<CListBox>(NewTypeForm::List);
  if (list.GetCurSel() < 0) return;
  chosen_ = static_cast<DocumentKind>(list.GetItemData(list.GetCurSel()));
  CDialog::OnOK();
}
