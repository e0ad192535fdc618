#include "common/ui/WLInputView.h"

#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/Document.h"

namespace {

constexpr int LengthAdjustedText = 20050;

}  // namespace

WLInputView::WLInputView(int form) : CFormView(form) {
  OnCommand(NextControlCommand, &WLInputView::OnNextControl);
}

void WLInputView::SetModified() {
  if (CDocument* document = GetDocument()) document->SetModifiedFlag();
}

Answer WLInputView::ShowMessage(std::string text, Buttons buttons) {
  return AskUser({std::move(text), buttons == Buttons::Ok ? Severity::Information : Severity::Question, buttons});
}

bool WLInputView::ReportAdjustedLength(float typed, float adjusted, int fieldNameText) {
  const float tolerance = ToInternalLength(IsMetric() ? 5 : 0.125f, DisplayUnitSystem, 1);
  if (AreEqual(typed, adjusted, tolerance)) return false;
  ShowMessage(
      FormatNumbered(LoadText(LengthAdjustedText), FormatLength(typed, {.label = true}), LoadText(fieldNameText)));
  return true;
}

void WLInputView::OnNextControl() {
  const CWnd* focused = GetFocus();
  if (CWnd* next = focused ? GetNextDlgTabItem(*focused) : nullptr) next->SetFocus();
}
