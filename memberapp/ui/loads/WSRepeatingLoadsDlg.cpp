#include "memberapp/ui/loads/WSRepeatingLoadsDlg.h"

#include "common/loads/LoadTexts.h"
#include "common/ui/BoundField.h"
#include "memberapp/choices/InputRules.h"
#include "platform/core/AskUser.h"

namespace {

constexpr int RepeatingLoadsForm = 20;

}  // namespace

WSRepeatingLoadsDlg::WSRepeatingLoadsDlg(LoadInput& input, CWnd* owner)
    : CDialog(RepeatingLoadsForm, owner), input_(input) {}

bool WSRepeatingLoadsDlg::OnInitDialog() {
  if (input_.page == LoadPage::PointsOfInterest) {
    SetWindowText(LoadText(LoadInputText::RepeatPointTitle));
    Control<CWnd>(RepeatForm::Magnitude).EnableWindow(false);
  } else {
    // The type was chosen in the row for single loads, which is behind this dialog.
    SetWindowText(GetWindowText() + ": " + GetLoadTypeName(input_.draft.entry.type));
  }
  return CDialog::OnInitDialog();
}

void WSRepeatingLoadsDlg::DoDataExchange(CDataExchange& exchange) {
  const NumberStyle brief{.truncation = TRUNCATION_STYLE::RemoveZeros};
  const QuantityField place{.kind = Quantity::Length, .style = brief, .compact = GetSpanField(input_).compact};
  ExchangeQuantity(exchange, RepeatForm::Magnitude, {.kind = Quantity::Force, .style = brief}, row_.magnitude);
  ExchangeQuantity(exchange, RepeatForm::Start, place, row_.start);
  ExchangeQuantity(exchange, RepeatForm::End, place, row_.end);
  ExchangeQuantity(exchange, RepeatForm::Spacing, {.kind = Quantity::ShortLength, .style = brief}, row_.spacing);
}

void WSRepeatingLoadsDlg::OnOK() {
  if (!UpdateData(true)) return;
  if (const Refusal refusal = AddRepeatingLoads(input_, row_)) return TellUser(*refusal);
  EndDialog(IDOK);
}
