#pragma once
#include "platform/ui/Dialog.h"

namespace ShowOnceForm {
enum : int { Form = 20891, Text = 21851, DontShowAgain = 21850 };
}

// A message that isn't shown again, unless the user clears its check box.
class WShowOnceMessageBox : public CDialog {
 public:
  explicit WShowOnceMessageBox(std::string text, CWnd* parent = nullptr);

  // `show`: true if the message is still to be shown. Otherwise nothing appears, and the result is -1.
  int ShowOnce(bool& show);

 protected:
  bool OnInitDialog() override;
  void OnOK() override;

 private:
  std::string text_;
  bool showAgain_ = false;
};
