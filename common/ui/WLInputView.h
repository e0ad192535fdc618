#pragma once
// The base of all input forms that stand in a view.
#include "platform/core/AskUser.h"
#include "platform/ui/View.h"

class WLInputView : public CFormView {
 public:
  static constexpr int NextControlCommand = 40792;

  explicit WLInputView(int form);

 protected:
  // After every edit. Forms of members also tell the other views.
  virtual void SetModified();

  // Information where there is nothing to answer, else a question.
  static Answer ShowMessage(std::string text, Buttons buttons = Buttons::Ok);
  // Tells the user that a typed length was moved to one that is allowed, unless the two look the same.
  static bool ReportAdjustedLength(float typed, float adjusted, int fieldNameText);

 private:
  void OnNextControl();
};
