#include "matedit/records/RecordDialog.h"

#include <algorithm>

#include "common/text/FieldState.h"
#include "common/ui/BoundField.h"
#include "common/ui/FieldRefusal.h"
#include "common/units/QuantityField.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int lastControl = 999;

}  // namespace

RecordDialog::RecordDialog(int form, CTabwrightView& view, bool isNew, Prompts prompts)
    : CDialog(form, &view), view_(view), isNew_(isNew), prompts_(prompts) {
  OnRange(1, lastControl, Notify::FocusGained, &RecordDialog::OnFocus);
}

void RecordDialog::OnFocus(int control) {
  const auto prompt = std::ranges::find(fieldPrompts_, control, &FieldPrompt::control);
  ShowPrompt(prompt == fieldPrompts_.end() ? 0 : prompt->text);
}

void RecordDialog::ShowPrompt(int text) {
  if (text == 0) text = isNew_ ? prompts_.add : IsEditable() ? prompts_.modify : prompts_.show;
  view_.GetFrame().ShowPrompt(text);
}

void RecordDialog::PrepareWindow(Titles titles, int firstChildButton) {
  SetWindowText(LoadText(isNew_ ? titles.add : IsEditable() ? titles.modify : titles.show));
  if (!isNew_) ShowDlgItem(firstChildButton, false);
  if (!IsEditable()) LockFields();
  ShowPrompt(0);
}

void RecordDialog::LockFields() {
  for (CWnd* control : GetControls()) {
    const int id = control->GetDlgCtrlID();
    if (id == IDCANCEL) continue;
    if (auto* edit = dynamic_cast<CEdit*>(control)) edit->SetReadOnly();
    if (dynamic_cast<CComboBox*>(control) || dynamic_cast<CButton*>(control)) control->EnableWindow(false);
  }
  ShowDlgItem(IDOK, false);
  SetDlgItemText(IDCANCEL, LoadText(65));
  auto& close = Control<CButton>(IDCANCEL);
  close.SetDefault();
  close.SetFocus();
}

void RecordDialog::ShowSizeClass(SizeClass sizeClass) {
  Control<CButton>(beamsRadio).SetCheck(sizeClass == SizeClass::BeamsAndStringers);
  Control<CButton>(postsRadio).SetCheck(sizeClass == SizeClass::PostsAndTimbers);
}

void RecordDialog::HideEmptyGroups(std::initializer_list<std::pair<int, std::vector<int>>> groups) {
  for (const auto& [group, members] : groups)
    if (GetDlgItem(group))
      ShowDlgItem(group, std::ranges::any_of(members, [this](int id) {
                    const CWnd* control = GetDlgItem(id);
                    return control && control->IsWindowVisible();
                  }));
}

bool RecordDialog::Refuse(int control, const std::string& text) {
  TellUser(text);
  if (CWnd* field = GetDlgItem(control)) field->SetFocus();
  return false;
}

bool RecordDialog::CheckName(int control, const std::vector<std::string>& others, int duplicateText, int initialName,
                             int initialNameText) {
  const std::string name = Trim(GetDlgItemText(control));
  if (name.empty()) return Refuse(control, LoadText(32777));
  if (std::ranges::find(others, name) != others.end()) return Refuse(control, LoadText(duplicateText));
  if (name == LoadText(initialName)) return Refuse(control, LoadText(initialNameText));
  return true;
}

// Refuses characters that the file can't store, since saving would fail.
bool RecordDialog::CheckLetters() {
  for (const CWnd* control : GetControls()) {
    std::string text;
    const bool typed = dynamic_cast<const CEdit*>(control) || dynamic_cast<const CComboBox*>(control);
    const Refusal refusal = typed ? TakeText({.text = control->GetWindowText()}, text) : Refusal();
    if (refusal) return Refuse(control->GetDlgCtrlID(), NameField(*refusal, *control));
  }
  return true;
}

void RecordDialog::ExchangeNumber(CDataExchange& exchange, int control, float& value, CDataExchange::Range range,
                                  int decimals) {
  const QuantityField field{.style = {.precision = std::max(decimals, 0), .truncation = TRUNCATION_STYLE::RemoveZeros},
                            .atLeast = static_cast<float>(range.lowest),
                            .atMost = static_cast<float>(range.highest)};
  ExchangeQuantity(exchange, control, field, value);
}

void RecordDialog::CloseWith(int result) {
  if (!CheckLetters() || !Validate()) return;
  view_.GetFrame().ShowPrompt(0);
  EndDialog(result);
}

void RecordDialog::OnCancel() {
  view_.GetFrame().ShowPrompt(0);
  CDialog::OnCancel();
}
