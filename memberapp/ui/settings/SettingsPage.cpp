#include "memberapp/ui/settings/SettingsPage.h"

#include <cmath>

#include "common/units/UnitConversion.h"
#include "member/model/wmember/WMember.h"

void SettingsDraft::TakeFromMember(const WMember& member) {
  settings.gravity.BendRatio = member.data.kbThreshold;
  settings.gravity.TemperatureFactor = static_cast<int>(member.data.temperature);
  if (!member.IsColumnLike()) {
    settings.gravity.SpanType = static_cast<int>(member.data.spanType);
    settings.gravity.UnknownBearingType = static_cast<int>(member.data.unknownBearingRule);
  }
  singlePlyWidthOnly = member.IsColumnLike() && member.data.builtUpFastener == BuiltUpFastener::NotConnected;
}

void SettingsDraft::FollowUnitSystem(UNIT_SYSTEM former) {
  if (view) view->options = ConvertViewOptions(view->options, former, settings.format.UnitSystem);
}

ConceptViewOptions ConvertViewOptions(ConceptViewOptions options, UNIT_SYSTEM former, UNIT_SYSTEM now) {
  if (now == former) return options;
  const auto longUnit = [](UNIT_SYSTEM system) { return system == Metric ? Scale::Metre : Scale::Foot; };
  const auto rounded = [&](float stored, float steps) {
    return std::max(std::round(FromInternalLength(stored, now, longUnit(now)) * steps), 1.0f) / steps;
  };
  for (float* area : {&options.WorkAreaX, &options.WorkAreaY})
    *area = ToInternalLength(rounded(*area, 1), now, longUnit(now));
  for (float* snap : {&options.SnapX, &options.SnapY})  // to centimetres or inches
    *snap = rounded(ToInternalLength(*snap, former, longUnit(former)), now == Metric ? 100 : 12);
  return options;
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

void WSSettingsPage::ShowDlgItems(std::initializer_list<int> controls, bool show) {
  for (const int control : controls) ShowDlgItem(control, show);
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
