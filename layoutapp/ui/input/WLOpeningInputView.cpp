#include "layoutapp/ui/input/WLOpeningInputView.h"

#include "layoutapp/ui/app/LayoutViews.h"
#include "layoutapp/ui/app/WLApp.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"

namespace {
constexpr int Form = 20146, NotAdded = 62140;
}  // namespace

WLOpeningInputView::WLOpeningInputView() : LayoutInputView(Form) {}

void WLOpeningInputView::BindSubjects() {
  choices_.products = &WLApp::Get().GetWorkspace().GetProducts();
  Bind([this](const LayoutInput& input) { return DescribeOpenings(input, choices_); },
       [this](LayoutInput& input, const FieldEntry& entry) { return ApplyOpenings(input, choices_, entry); });
  AddDialogButton(OpeningForm::Products, LayoutDialog::Products);
  AddDialogButton(OpeningForm::Settings, LayoutDialog::DefaultSettings);
  AddTiedownButtons(OpeningForm::RodDetails, /*ofOpening=*/true);
  AddPrompt(OpeningForm::Opening, 20278);
  AddPrompt(OpeningForm::Width, 20279);
  AddPrompt(OpeningForm::Height, 20280);
  AddPrompt(OpeningForm::Start, 20281);
  AddPrompt(OpeningForm::Bottom, 20282);
  AddPrompt(OpeningForm::EndStuds, 29074);
}

bool WLOpeningInputView::MayDesign() {
  bool untaken = false;
  WithInput([&](LayoutInput& input) -> Refusal {
    untaken = IsOpeningUntaken(input, choices_);
    return {};
  });
  if (!untaken) return true;
  if (AskUser({LoadText(NotAdded), Severity::Warning, Buttons::OkCancel}) != Answer::Ok) return false;
  choices_.typed = false;
  return true;
}
