#pragma once
// The progress of a Run, and the question which joist of an area goes into beam mode.
#include "memberapp/concept/run/ConceptRun.h"
#include "platform/ui/Progress.h"

namespace ProgressForm {
enum : int { Form = 161, Bar = 1146, Cancel = 1148, Text = 1149 };
}
namespace JoistSelectionForm {
enum : int { Form = 152, Side = 1141 };
}

// Opens with the first member. A Cancel holds for the stages that follow.
class WSProgressDlg : public CProgressDialog {
 public:
  WSProgressDlg();
  ConceptProgress AsCallback();  // good while the dialog lives

 private:
  std::string stage_;
};

class WSJoistSelectionDlg : public CDialog {
 public:
  WSJoistSelectionDlg(const ConceptPlan& plan, const JOISTAREA& area);
  JoistSide GetSide() const { return side_; }  // the longer one, unless the user chose

 protected:
  bool OnInitDialog() override;
  void OnOK() override;

 private:
  const ConceptPlan& plan_;
  const JOISTAREA& area_;
  JoistSide side_;
};
