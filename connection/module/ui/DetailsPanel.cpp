#include "connection/module/ui/DetailsPanel.h"

#include "common/base/SetRevert.h"
#include "common/connections/IjtvObj.h"
#include "platform/core/Folders.h"
#include "platform/ui/Controls.h"
#include "platform/ui/Form.h"

namespace {

constexpr struct {
  DetailsField field;
  int control;
} FormLines[] = {
    {DetailsField::Size, DetailsForm::Size},
    {DetailsField::Length, DetailsForm::Length},
    {DetailsField::Rows, DetailsForm::Rows},
    {DetailsField::PerRow, DetailsForm::PerRow},
    {DetailsField::SpacingPerp, DetailsForm::SpacingPerp},
    {DetailsField::SpacingPar, DetailsForm::SpacingPar},
    {DetailsField::Thickness, DetailsForm::Thickness},
    {DetailsField::Grade, DetailsForm::Grade},
    {DetailsField::MaxPlateLength, DetailsForm::MaxPlateLength},
    {DetailsField::EndDistance, DetailsForm::EndDistance},
    {DetailsField::EdgeDistance, DetailsForm::EdgeDistance},
};

const DetailsLine* FindLine(const std::vector<DetailsLine>& lines, DetailsField field) {
  const auto found = std::ranges::find(lines, field, &DetailsLine::field);
  return found == lines.end() ? nullptr : &*found;
}

// Returns the caption of a line. Both columns share it unless their fasteners differ, such as lag screws and bolts.
std::string JoinCaptions(const DetailsLine* face, const DetailsLine* side) {
  if (face && side && face->caption != side->caption) return face->caption + " /\n" + side->caption;
  return (face ? face : side)->caption;
}

void ShowChoices(CComboBox& combo, const DetailsLine& line) {
  const bool editable = line.typing != DetailsLine::Typing::None;
  combo.SetEditable(editable);
  combo.ResetContent();
  for (const DetailsChoice& choice : line.choices) combo.AddString(choice.text);
  int selected = combo.FindStringExact(line.shown);
  // The design uses the stored value, so it is shown even if it isn't one of the choices.
  if (selected < 0 && !editable) selected = combo.AddString(line.shown);
  combo.SetCurSel(selected);
  if (editable) combo.SetWindowText(line.shown);
}

}  // namespace

const CResources& GetModuleResources() {
  static CResources resources;
  resources.LoadFolder(FindResource("jtv"));
  return resources;
}

DetailsPanel::DetailsPanel(IConnector& connector, CWnd* hints)
    : CDialog(DetailsForm::Number), editor_(connector), hints_(hints) {
  for (const auto& [field, control] : FormLines) {
    Watch(control, PlateRole::Face, field);
    Watch(control + DetailsForm::Side, PlateRole::Side, field);
  }
}

void DetailsPanel::Watch(int control, PlateRole role, DetailsField field) {
  On(control, Notify::Selected, [=, this] {
    if (showing_) return;
    ShowRefitted(false);
    editor_.Choose(role, field, Control<CComboBox>(control).GetCurSel());
    ShowDetails();
    PostCommand(DetailsChangedCommand);
  });
  On(control, Notify::Changed, [=, this] {
    if (showing_) return;
    // Each key gives a new text. Only the last one counts: the 1 of 12 must not change the other details.
    if (std::exchange(typingIn_, control) == control) {
      editor_.SetValues(before_);
    } else {
      before_ = editor_.GetValues();
      wasRefitted_ = GetDlgItem(DetailsForm::Refitted) && GetDlgItem(DetailsForm::Refitted)->IsWindowVisible();
    }
    editor_.Type(role, field, GetDlgItemText(control));
    ShowRefitted(wasRefitted_ && editor_.GetValues() == before_);
    ShowLines();
    PostCommand(DetailsChangedCommand);
  });
  for (const Notify done : {Notify::FocusLost, Notify::Return})
    On(control, done, [=, this] {
      if (typingIn_ != control) return;
      typingIn_ = 0;
      Refresh();
    });
  On(control, Notify::FocusGained, [=, this] { ShowHint(role, field); });
}

bool DetailsPanel::OnInitDialog() {
  Refresh();
  return false;
}

void DetailsPanel::Refresh() {
  // While the user is typing, the number may be incomplete, so it isn't checked.
  if (typingIn_ == 0 && editor_.FitToJoint()) ShowRefitted(true);
  ShowLines();
}

// Shows or hides the note that details were cleared. It stays until the user changes a detail.
void DetailsPanel::ShowRefitted(bool show) {
  if (GetDlgItem(DetailsForm::Refitted)) ShowDlgItem(DetailsForm::Refitted, show);
}

void DetailsPanel::ShowDetails() {
  typingIn_ = 0;
  ShowLines();
}

void DetailsPanel::ShowLines() {
  if (!GetDlgItem(DetailsForm::Size)) return;  // the panel was closed
  const SetRevert showing(showing_, true);
  const std::vector<DetailsLine> faceLines = editor_.Describe(PlateRole::Face);
  const std::vector<DetailsLine> sideLines = editor_.Describe(PlateRole::Side);
  for (const auto& [field, control] : FormLines) {
    const DetailsLine *face = FindLine(faceLines, field), *side = FindLine(sideLines, field);
    ShowLine(control, face);
    ShowLine(control + DetailsForm::Side, side);
    ShowDlgItem(control + DetailsForm::Caption, face || side);
    ShowDlgItem(control + DetailsForm::Unit, face || side);
    if (!face && !side) continue;
    SetDlgItemText(control + DetailsForm::Caption, JoinCaptions(face, side));
    SetDlgItemText(control + DetailsForm::Unit, (face ? face : side)->unit);
  }
}

void DetailsPanel::ShowLine(int control, const DetailsLine* line) {
  ShowDlgItem(control, line != nullptr);
  if (!line || control == typingIn_) return;
  EnableDlgItem(control, line->enabled);
  if (CComboBox* combo = GetDlgItem<CComboBox>(control))
    ShowChoices(*combo, *line);
  else
    SetDlgItemText(control, line->shown);
}

void DetailsPanel::ShowHint(PlateRole role, DetailsField field) {
  const std::vector<DetailsLine> lines = editor_.Describe(role);
  if (const DetailsLine* line = FindLine(lines, field); line && hints_) hints_->SetWindowText(line->hint);
}
