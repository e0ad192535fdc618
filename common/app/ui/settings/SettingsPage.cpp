#include "common/app/ui/settings/SettingsPage.h"

WSSettingsPage::WSSettingsPage(int form, unsigned bit, EditedSettings edited, bool savesAtFirst)
    : CPropertyPage(form),
      edited_(std::move(edited)),
      settings_(edited_.settings),
      bit_(bit),
      saveAsDefault_(savesAtFirst || !edited_.hasDocument) {
  On(SettingsForm::Reset, Notify::Clicked, [this] {
    CDataExchange reading(*this, true);
    reading.Check(SettingsForm::SaveAsDefault, saveAsDefault_);
    Reset();
    ShowDraft();
  });
}

void WSSettingsPage::OnChoice(int control, Notify what, std::function<void()> follow) {
  On(control, what, [this, follow = std::move(follow)] {
    if (!UpdateData(true)) return;
    if (follow) follow();
    ShowDraft();
  });
}

void WSSettingsPage::ShowDraft() {
  const AppliedSettings units(settings_);
  ShowRules();
  UpdateData(false);
}

void WSSettingsPage::ShowDlgItems(std::initializer_list<int> controls, bool show) {
  for (const int control : controls) ShowDlgItem(control, show);
}

void WSSettingsPage::DoDataExchange(CDataExchange& exchange) {
  const AppliedSettings units(settings_);
  Exchange(exchange);
  exchange.Check(SettingsForm::SaveAsDefault, saveAsDefault_);
}

void WSSettingsPage::OnSetActive() {
  EnableDlgItem(SettingsForm::SaveAsDefault, edited_.hasDocument);
  ShowDraft();
}

void WSSettingsPage::OnOK() {
  if (saveAsDefault_) edited_.savedAsDefault |= bit_;
}
