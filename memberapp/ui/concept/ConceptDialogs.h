#pragma once
// The dialog with the progress of a Run, and the one that asks which joist of an area to open as a document of its own.
#include "memberapp/concept/run/ConceptRun.h"
#include "platform/ui/Progress.h"

namespace ProgressForm {
enum : int { Form = 161, Bar = 1146, Cancel = 1148, Text = 1149 };
}
namespace JoistSelectionForm {
enum : int { Form = 152, Side = 1141 };
}

// Shows the progress of a Run in concept mode. The dialog opens when the first member is designed,
// and names the stages, such as finding the sections and checking the members. If the user cancels
// one stage, the later ones are left out too.
class WSProgressDlg : public CProgressDialog {
 public:
  WSProgressDlg();
  ConceptProgress AsCallback();  // returns a function that shows the progress in this dialog

 private:
  std::string stage_;
};

class WSJoistSelectionDlg : public CDialog {
 public:
  WSJoistSelectionDlg(const ConceptPlan& plan, const JOISTAREA& area);
  // Returns the side of the joist area on which the joist is that the user wants. The longer side is selected at first.
  JoistSide GetSide() const { return side_; }

 protected:
  bool OnInitDialog() override;
  void OnOK() override;

 private:
  const ConceptPlan& plan_;
  const JOISTAREA& area_;
  JoistSide side_;
};
