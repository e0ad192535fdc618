#include "common/ui/BoundField.h"

#include "common/base/SetRevert.h"
#include "common/ui/ChoiceControls.h"
#include "common/ui/FieldRefusal.h"
#include "platform/core/AskUser.h"
#include "platform/core/Text.h"
#include "platform/ui/DataExchange.h"

namespace {

constexpr int MixedCheck = 2;

bool TakesText(const CWnd& control) {
  return dynamic_cast<const CEdit*>(&control) || dynamic_cast<const CComboBox*>(&control);
}

void ShowInCombo(CComboBox& combo, const FieldState& field, const FieldState& before) {
  if (field.editable) combo.SetEditable(*field.editable);
  if (field.choices && (!before.choices || before.choices->texts != field.choices->texts))
    SetChoices(combo, *field.choices);
  const int selected = field.choices ? field.choices->selected : -1;
  if (field.choices && selected != combo.GetCurSel()) combo.SetCurSel(selected);
  if (selected < 0 && (field.text || field.choices) && combo.GetWindowText() != field.GetText())
    combo.SetWindowText(field.GetText());
}

void ShowInList(CListCtrl& list, const ChoiceList& rows, const FieldState& before) {
  if (!before.choices || before.choices->texts != rows.texts) {
    list.ResetContent();
    for (const std::string& row : rows.texts) list.AddRow(Split(row, '\t'));
  }
  if (list.GetCurSel() == rows.selected) return;
  list.SetCurSel(rows.selected);
  if (rows.selected >= 0) list.EnsureVisible(rows.selected);
}

void ShowValue(CWnd& control, const FieldState& field, const FieldState& before) {
  if (auto* combo = dynamic_cast<CComboBox*>(&control)) {
    ShowInCombo(*combo, field, before);
  } else if (auto* list = dynamic_cast<CListCtrl*>(&control); list && field.choices) {
    ShowInList(*list, *field.choices, before);
  } else if (auto* button = dynamic_cast<CButton*>(&control); button && field.checked) {
    button->SetCheck(!field.mixed ? *field.checked : button->IsRadio() ? 0 : MixedCheck);
  } else if (field.text) {
    control.SetWindowText(*field.text);
  }
}

}  // namespace

void BoundFields::Show() {
  SetRevert showing(busy_, true);
  std::vector<FieldStates> states;
  for (const BoundField& subject : subjects_) states.push_back(subject.describe());
  // Hide controls first: a window grows if it shows too many at any moment, and doesn't shrink again.
  for (const FieldStates& fields : states)
    for (const FieldState& field : fields)
      if (CWnd* control = form_.GetDlgItem(field.control); control && !field.shown && control->IsWindowVisible())
        control->ShowWindow(false);
  for (size_t subject = 0; subject < states.size(); ++subject)
    for (const FieldState& field : states[subject]) ShowField(subject, field);
}

void BoundFields::ShowField(size_t subject, const FieldState& field) {
  if (!field.shown && !form_.GetDlgItem(field.control)) return;
  CWnd& control = form_.Control<CWnd>(field.control);
  const auto [place, isNew] = bound_.try_emplace(field.control);
  if (isNew) Listen(control);
  Bound& bound = place->second;
  const FieldState before = std::exchange(bound.shown, field);
  bound.subject = subject;
  // A fast user may already have typed in the next control, or ticked it, before the last entry was
  // processed. Such input must not be overwritten.
  const bool entersOther = entered_ && entered_ != field.control && field == before;
  const auto* button = dynamic_cast<CButton*>(&control);
  const bool typedAhead =
      entersOther && (TakesText(control) ? control.GetWindowText() != bound.text
                                         : button && field.checked && TakesText(form_.Control<CWnd>(entered_)) &&
                                               (button->GetCheck() != 0) != *field.checked);
  if (!typedAhead) {
    ShowValue(control, field, before);
    bound.text = control.GetWindowText();
  }
  if (field.caption && field.caption != before.caption) control.SetCaption(*field.caption);
  if (field.unit && field.unit != before.unit) control.SetUnit(*field.unit);
  if (isNew || field.enabled != before.enabled) control.EnableWindow(field.enabled);
  if (field.shown != control.IsWindowVisible()) control.ShowWindow(field.shown);
}

void BoundFields::Listen(CWnd& control) {
  const int id = control.GetDlgCtrlID();
  auto* combo = dynamic_cast<CComboBox*>(&control);
  if (TakesText(control))
    for (const Notify leaving : {Notify::Return, Notify::FocusLost})
      form_.Listen(id, leaving, [this, id] { EnterTyped(id); });
  const auto pick = [this, id, combo] {
    const int index = combo ? combo->GetCurSel() : form_.Control<CListCtrl>(id).GetCurSel();
    const std::optional<ChoiceList>& shown = bound_.at(id).shown.choices;
    if (index < 0 || (shown && index == shown->selected)) return;
    if (combo || shown)
      Enter({.control = id, .text = combo ? combo->GetLBText(index) : shown->texts[index], .index = index});
  };
  if (combo || dynamic_cast<CListCtrl*>(&control)) form_.Listen(id, Notify::Selected, pick);
  // Notify::Selected alone isn't enough: somebody may type a text and then choose the entry that was selected before.
  if (combo) form_.Listen(id, Notify::Chosen, pick);
  if (auto* button = dynamic_cast<CButton*>(&control); button && !form_.Handles(id, Notify::Clicked))
    form_.Listen(id, Notify::Clicked, [this, id, button] {
      const bool checked = button->GetCheck() != 0;  // a click never sets the mixed state
      const FieldState& shown = bound_.at(id).shown;
      if (shown.mixed || shown.checked != checked) Enter({.control = id, .checked = checked});
    });
}

bool BoundFields::Commit() {
  if (!CommitInput()) return false;
  for (const auto& [control, bound] : bound_)
    if (!EnterTyped(control)) return false;
  return true;
}

bool BoundFields::EnterTyped(int control) {
  const FieldState& shown = bound_.at(control).shown;
  if (!TakesText(form_.Control<CWnd>(control)) || !shown.IsOffered() || (!shown.text && !shown.choices)) return true;
  const std::string typed = form_.GetDlgItemText(control);
  return typed == bound_.at(control).text || Enter(MakeEntry(shown, typed));
}

bool BoundFields::Enter(const FieldEntry& entry) {
  const BoundField& subject = subjects_[bound_.at(entry.control).subject];
  if (busy_ || !subject.apply) return true;
  SetRevert entering(busy_, true);
  SetRevert which(entered_, entry.control);
  if (const Refusal refusal = subject.apply(entry)) {
    Refuse(entry.control, *refusal);
    return false;
  }
  if (subject.changesContent && changed_) changed_();
  Show();
  return true;
}

// Shows the reason for a refusal. The reason is empty if the user was asked a
// question and declined: then nothing is shown.
void BoundFields::Refuse(int control, const std::string& reason) {
  CWnd& refused = form_.Control<CWnd>(control);
  if (!reason.empty()) TellUser(NameField(reason, refused));
  Show();
  refused.SetFocus();
  RefuseInput();
}

void ExchangeQuantity(CDataExchange& exchange, int control, const QuantityField& field, float& value) {
  CWnd* edit = exchange.GetControl(control);
  if (!edit) return;
  if (!exchange.saving) {
    edit->SetWindowText(field.Write(value));
    if (field.kind) edit->SetUnit(field.GetUnit());
    return;
  }
  const ParsedNumber typed = field.Read(edit->GetWindowText());
  if (!typed) exchange.Fail(control, NameField(typed.reason, *edit));
  if (edit->GetWindowText() != field.Write(value)) value = typed.value;
}
