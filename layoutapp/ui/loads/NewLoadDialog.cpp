#include "layoutapp/ui/loads/NewLoadDialog.h"

#include "platform/core/AskUser.h"

namespace {
constexpr int Form = 20863;
}  // namespace

NewLoadDialog::NewLoadDialog(CWnd* parent, const LayoutInput& input, const WLoad* last)
    : CDialog(Form, parent), input_(input), load_(input, last) {}

bool NewLoadDialog::OnInitDialog() {
  fields_.Add({.describe = [this] { return load_.Describe(input_); },
               .apply = [this](const FieldEntry& entry) { return load_.Apply(input_, entry); }});
  fields_.Show();
  CDialog::OnInitDialog();
  Control<CWnd>(LoadForm::StartMagnitude).SetFocus();
  return false;
}

void NewLoadDialog::OnOK() {
  if (!fields_.Commit()) return;
  if (const Refusal refusal = load_.Add(input_)) return TellUser(*refusal);
  EndDialog(IDOK);
}
