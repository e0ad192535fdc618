#include "memberapp/ui/concept/ConceptDialogs.h"

#include "common/ui/ChoiceControls.h"
#include "memberapp/concept/edit/Gridlines.h"
#include "memberapp/ui/app/WSApp.h"

WSProgressDlg::WSProgressDlg()
    : CProgressDialog(Layout{ProgressForm::Form, ProgressForm::Text, ProgressForm::Bar, ProgressForm::Cancel},
                      WSApp::Get().GetMainWnd()) {}

ConceptProgress WSProgressDlg::AsCallback() {
  return [this](const std::string& stage, int done, int total) {
    if (IsCancelled()) return false;
    if (std::exchange(stage_, stage) != stage) Open(total, stage);
    return SetPosition(done);
  };
}

WSJoistSelectionDlg::WSJoistSelectionDlg(const ConceptPlan& plan, const JOISTAREA& area)
    : CDialog(JoistSelectionForm::Form, WSApp::Get().GetMainWnd()),
      plan_(plan),
      area_(area),
      side_(GetLongerJoistSide(plan, area)) {}

bool WSJoistSelectionDlg::OnInitDialog() {
  ChoiceList sides;
  for (const JoistSide side : {JoistSide::First, JoistSide::Second}) {
    const auto [from, to] = GetJoistSideCorners(area_, side);
    sides.Add(GetGridpointName(plan_, area_.corners[from]) + " - " + GetGridpointName(plan_, area_.corners[to]),
              side == side_);
  }
  SetChoices(Control<CComboBox>(JoistSelectionForm::Side), sides);
  return CDialog::OnInitDialog();
}

void WSJoistSelectionDlg::OnOK() {
  side_ = Control<CComboBox>(JoistSelectionForm::Side).GetCurSel() == 1 ? JoistSide::Second : JoistSide::First;
  CDialog::OnOK();
}
