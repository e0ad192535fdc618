#pragma once
// The base class of all input forms in views.
#include "platform/core/AskUser.h"
#include "platform/ui/View.h"

class WLInputView : public CFormView {
 public:
  static constexpr int NextControlCommand = 40792;

  explicit WLInputView(int form);

 protected:
  // Called after every edit. Forms for members override it to notify other views too.
  virtual void SetModified();

  // Shows a message: information with just an OK button, or else a question.
  static Answer ShowMessage(std::string text, Buttons buttons = Buttons::Ok);
  // Tells the user that a typed length was changed to an allowed one, and returns true. If the two
  // lengths look the same, only returns false.
  static bool ReportAdjustedLength(float typed, float adjusted, int fieldNameText);

 private:
  void OnNextControl();
};
