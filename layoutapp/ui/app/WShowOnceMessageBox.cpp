#include "layoutapp/ui/app/WShowOnceMessageBox.h"

#include "platform/core/AskUser.h"
#include "platform/ui/Controls.h"

WShowOnceMessageBox::WShowOnceMessageBox(std::string text, CWnd* parent)
    : CDialog(ShowOnceForm::Form, parent), text_(std::move(text)) {}

int WShowOnceMessageBox::ShowOnce(bool& show) {
  if (!show || IsHiddenRun()) return -1;
  show = false;  // no second message while this one is open
  const int result = DoModal();
  show = showAgain_;
  return result;
}

bool WShowOnceMessageBox::OnInitDialog() {
  SetDlgItemText(ShowOnceForm::Text, text_);
  Control<CButton>(ShowOnceForm::DontShowAgain).SetCheck(1);
  CDialog::OnInitDialog();
  Control<CButton>(IDOK).SetFocus();  // the space bar closes the message, too, and doesn't change the check box
  return false;
}

void WShowOnceMessageBox::OnOK() {
  showAgain_ = Control<CButton>(ShowOnceForm::DontShowAgain).GetCheck() == 0;
  CDialog::OnOK();
}
