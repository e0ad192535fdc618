#include "connection/app/views/CMaterialDialog.h"

#include "connection/app/input/MemberInputTexts.h"
#include "connection/app/views/BinderoCommands.h"
#include "connection/app/views/CKrovelDoc.h"
#include "platform/core/StringTable.h"
#include "platform/ui/Controls.h"
#include "platform/ui/Frame.h"

namespace Form = MemberInputForm;

CMaterialDialog::CMaterialDialog(CKrovelDoc& document, std::function<void()> memberSelected)
    : CDialog(Form::Form),
      document_(document),
      memberSelected_(std::move(memberSelected)),
      input_(document.GetDesign()) {
  fields_.Add({.describe = [this] { return input_.Describe(); },
               .apply = [this](const FieldEntry& entry) { return input_.Apply(entry); }});
  On(Form::Tabs, Notify::Selected, &CMaterialDialog::OnSelchangeTab);
  On(Form::RunDesign, Notify::Clicked, [this] { PostCommand(BinderoCommand::InputChanged); });
  for (const FieldState& field : input_.Describe())
    On(field.control, Notify::FocusGained,
       [this, control = field.control] { ShowStatusText(input_.GetPrompt(control)); });
}

bool CMaterialDialog::OnInitDialog() {
  const size_t members = document_.GetDesign().GetLayout().shapes.size();
  Control<CTabCtrl>(Form::Tabs).ShowItem(1, members > 1);
  EnableWindow(members > 0);
  fields_.Show();
  return true;
}

void CMaterialDialog::ShowStatusText(int text) {
  if (CFrameWnd* frame = GetParentFrame()) frame->SetMessageText(text ? LoadText(text) : "");
}

void CMaterialDialog::OnEntered() {
  document_.OnInputChanged();
  const std::optional<MissingInput> missing = input_.FindMissingInput();
  if (missing && missing->statusText && missing->member == GetSelectedMember()) ShowStatusText(missing->statusText);
}

void CMaterialDialog::ShowTab() {
  Control<CTabCtrl>(Form::Tabs).SetCurSel(std::min(GetSelectedMember(), 1));
}

void CMaterialDialog::OnSelchangeTab() {
  SelectMember(Control<CTabCtrl>(Form::Tabs).GetCurSel());
}

void CMaterialDialog::SelectMember(int member) {
  if (fields_.Commit()) {
    input_.SelectMember(member);
    fields_.Show();
    Control<CWnd>(Control<CWnd>(Form::Material).IsWindowEnabled() ? Form::Material : Form::Name).SetFocus();
    memberSelected_();
  }
  ShowTab();
}

void CMaterialDialog::ConvertUnits() {
  fields_.Show();
}

bool CMaterialDialog::HasTypedEntry() const {
  const CWnd* control = GetFocus();
  if (!control) return false;
  const FieldStates fields = input_.Describe();
  const FieldState* field = FindField(fields, control->GetDlgCtrlID());
  return field && field->text && field->GetText() != control->GetWindowText();
}

void CMaterialDialog::PointToMissingInput() {
  const std::optional<MissingInput> missing = input_.FindMissingInput();
  if (!missing) return;
  SelectMember(missing->member);
  Control<CWnd>(missing->control).SetFocus();
}
