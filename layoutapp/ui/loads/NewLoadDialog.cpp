#include "layoutapp/ui/loads/NewLoadDialog.h"

#include "layoutapp/ui/app/Prompts.h"
#include "platform/core/AskUser.h"

namespace {
constexpr int Form = 20863;

constexpr Prompt Prompts[] = {
    {LoadForm::Start, 21651},          {LoadForm::End, 21652},          {LoadForm::Side, 21653},
    {LoadForm::StartMagnitude, 21654}, {LoadForm::EndMagnitude, 21655}, {LoadForm::TributaryWidth, 21656},
    {LoadForm::Diaphragm, 21657},      {NewLoadForm::Source, 21658},    {NewLoadForm::SourceItem, 21658}};
}  // namespace

NewLoadDialog::NewLoadDialog(CWnd* parent, const LayoutInput& input, const WLoad* last, ShownLevels listed)
    : CDialog(Form, parent), input_(input), load_(input, last, listed) {}

bool NewLoadDialog::OnInitDialog() {
  fields_.Add({.describe = [this] { return load_.Describe(input_); },
               .apply = [this](const FieldEntry& entry) { return load_.Apply(input_, entry); }});
  fields_.Show();
  AddPrompts(*this, Prompts);
  for (const int type : NewLoadForm::Type) AddPrompt(*this, {type, 21659});
  for (const int distribution : NewLoadForm::Distribution) AddPrompt(*this, {distribution, 21660});
  CDialog::OnInitDialog();
  Control<CWnd>(LoadForm::StartMagnitude).SetFocus();
  return false;
}

void NewLoadDialog::OnOK() {
  if (!fields_.Commit()) return;
  if (const Refusal refusal = load_.Add(input_)) return TellUser(*refusal);
  EndDialog(IDOK);
}
