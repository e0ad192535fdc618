#pragma once
#include "platform/ui/Dialog.h"

namespace ShowOnceForm {
enum : int { Form = 20891, Text = 21851, DontShowAgain = 21850 };
}

// A message that the user may have done with: unless he unticks the box, it is not shown again.
class WShowOnceMessageBox : public CDialog {
 public:
  explicit WShowOnceMessageBox(std::string text, CWnd* parent = nullptr);

  // `show`: whether the message is still to come. Nothing is shown where it is not; the answer is then -1.
  int ShowOnce(bool& show);

 protected:
  bool OnInitDialog() override;
  void OnOK() override;

 private:
  std::string text_;
  bool showAgain_ = false;
};
