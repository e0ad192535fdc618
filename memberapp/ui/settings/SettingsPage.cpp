#include "memberapp/ui/settings/SettingsPage.h"

#include "member/model/wmember/WMember.h"

void SettingsDraft::TakeFromMember(const WMember& member) {
  settings.gravity.BendRatio = member.data.kbThreshold;
  singlePlyWidthOnly = member.IsColumnLike() && member.data.builtUpFastener == BuiltUpFastener::NotConnected;
}

void CopyDefaultPageValues(const WGravityDesignSettings& from, WGravityDesignSettings& to) {
  to.MinBearingLengthExterior = from.MinBearingLengthExterior;
  to.MinBearingLengthInterior = from.MinBearingLengthInterior;
  to.MinBearingLengthInDesignSpan = from.MinBearingLengthInDesignSpan;
  to.DefaultEccentricity = from.DefaultEccentricity;
}

WSSettingsPage::WSSettingsPage(int form, unsigned bit, SettingsDraft& draft, bool savesAtFirst)
    : CPropertyPage(form),
      draft_(draft),
      settings_(draft.settings),
      bit_(bit),
      saveAsDefault_(savesAtFirst || (!draft.hasDocument && !draft.newProject)) {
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

void WSSettingsPage::DoDataExchange(CDataExchange& exchange) {
  const AppliedSettings units(settings_);
  Exchange(exchange);
  exchange.Check(SettingsForm::SaveAsDefault, saveAsDefault_);
}

void WSSettingsPage::OnSetActive() {
  EnableDlgItem(SettingsForm::SaveAsDefault, draft_.hasDocument || draft_.newProject);
  ShowDraft();
}

void WSSettingsPage::OnOK() {
  if (saveAsDefault_) draft_.savedAsDefault |= bit_;
}
