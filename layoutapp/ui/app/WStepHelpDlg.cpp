#include "layoutapp/ui/app/WStepHelpDlg.h"

#include "common/edition/Program.h"
#include "common/units/Units.h"
#include "layoutapp/files/LayoutWorkspace.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/ui/Controls.h"

namespace {

struct StepList {
  int title;  // number of the title's text; 0: the dialog keeps its title
  std::vector<int> texts;
};

StepList GetSteps() {
  switch (GetProgramId()) {
    case ProgramId::Pavrel: return {21235, {21002, 21007, 21008, 21009, 21010, 21011, 21012, 21013, 21014, 21015}};
    case ProgramId::Strutwell:
      return {21038, {62060, 62061, 62062, 62063, 62064, 62065, 62066, 62067, 62068, 62069, 62070}};
    default: break;
  }
  const bool us = IsUSA();
  return {0,
          {20814, 20801, 20802, 20803, 20804, 20805, 20806, 20811, 20807, 20808, 20809, 20810, 20072,
           us ? 20812 : 20191, 20192, 20813, us ? 21117 : 20956}};
}

// Appends a step. The heading before the colon is bold.
void Append(CRichEditCtrl& list, const std::string& step) {
  const size_t colon = std::min(step.find(':'), step.size());
  if (colon < step.size()) list.Append(step.substr(0, colon), {.bold = true});
  list.Append(step.substr(colon < step.size() ? colon : 0) + "\n");
}

}  // namespace

WStepHelpDlg::WStepHelpDlg(CWnd& owner, LayoutWorkspace& workspace)
    : CDialog(StepHelpForm::Form, &owner), workspace_(workspace) {}

bool WStepHelpDlg::OnInitDialog() {
  auto& list = Control<CRichEditCtrl>(StepHelpForm::Steps);
  const StepList steps = GetSteps();
  for (const int text : steps.texts) Append(list, LoadText(text));
  if (steps.title != 0) SetWindowText(LoadText(steps.title));
  On(StepHelpForm::AtStart, Notify::Clicked, [this] {
    workspace_.settings.options.stepHelp = Control<CButton>(StepHelpForm::AtStart).GetCheck() == 1;
    TellFailures([this] { workspace_.SaveOptions(); });
  });
  return CDialog::OnInitDialog();
}

void WStepHelpDlg::ShowInFront() {
  Control<CButton>(StepHelpForm::AtStart).SetCheck(workspace_.settings.options.stepHelp);
  ShowWindow();
  SetFocus();
}

void WStepHelpDlg::PlaceIn(const CRect& plan) {
  constexpr double Gap = 8, Title = 24;
  const CSize size = GetWindowRect().Size();
  // On a small screen the window is placed higher, so that its button stays visible.
  const double lowest = GetParent()->GetWindowRect().bottom - size.cy - Title - Gap;
  MoveWindow(
      {CPoint(std::max(plan.right - size.cx - Gap, plan.left), std::max(Title, std::min(plan.top + Gap, lowest))),
       size});
}
