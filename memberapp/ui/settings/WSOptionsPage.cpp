#include "memberapp/ui/settings/WSOptionsPage.h"

#include "common/edition/CustomerOptions.h"
#include "platform/core/Text.h"

namespace {

using Preferences = WPreferencesSettings;
constexpr struct {
  int control;
  bool Preferences::*value;
} Checks[] = {
    {OptionsForm::DoubleClick, &Preferences::DoubleClick},
    {OptionsForm::DeleteSupports, &Preferences::DeleteSupports},
    {OptionsForm::MaterialsList, &Preferences::MaterialsList},
    {OptionsForm::MemberResults, &Preferences::MemberResults},
    {OptionsForm::DesignByMember, &Preferences::DesignByMember},
    {OptionsForm::FilesInProjectFolder, &Preferences::SaveFilesInProjectFolder},
    {OptionsForm::ModalLoads, &Preferences::UseModalLoadView},
    {OptionsForm::Pitch, &Preferences::Pitch},
    {OptionsForm::Percentages, &Preferences::ResultPercentage},
    {OptionsForm::AdditionalData, &Preferences::AdditionalData},
    {OptionsForm::DetailedBearing, &Preferences::DetailedBearing},
    {OptionsForm::StockLength, &Preferences::StockLengthWarning},
    {OptionsForm::ScreenTextures, &Preferences::BitmapBeam},
    {OptionsForm::PrintedTextures, &Preferences::BitmapBeamPrint},
    {OptionsForm::ProjectedSpans, &Preferences::HorizontalDimensionLine},
    {OptionsForm::SpanTables, &Preferences::SpanTableMode},
    {OptionsForm::WholeInch, &Preferences::SpanTableWholeInch},
    {OptionsForm::WebHoleTables, &Preferences::WebholeTableMode},
    {OptionsForm::MaximumSpan, &Preferences::WebHoleTableMaximumSpan},
    {OptionsForm::RoundHoles, &Preferences::RoundWebholeTable},
    {OptionsForm::DuctHoles, &Preferences::DuctWebholeTable},
};

}  // namespace

WSOptionsPage::WSOptionsPage(SettingsDraft& draft)
    : WSSettingsPage(OptionsForm::Form, SettingsPage::Preferences, draft, /*savesAtFirst=*/true) {
  Preferences& preferences = settings_.preferences;
  OnChoice(OptionsForm::MemberResults, Notify::Clicked);
  // A run makes only one kind of table, so choosing one kind switches the other one off.
  OnChoice(OptionsForm::SpanTables, Notify::Clicked,
           [&] { preferences.WebholeTableMode &= !preferences.SpanTableMode; });
  OnChoice(OptionsForm::WebHoleTables, Notify::Clicked,
           [&] { preferences.SpanTableMode &= !preferences.WebholeTableMode; });
}

void WSOptionsPage::Exchange(CDataExchange& exchange) {
  Preferences& preferences = settings_.preferences;
  ExchangeRadio(exchange, OptionsForm::StartConcept, preferences.StartMode,
                {DocumentKind::Concept, DocumentKind::Beam, DocumentKind::Column});
  ExchangeRadio(exchange, OptionsForm::PromptToSave, preferences.SaveMode,
                {SaveBeforeRun::Prompt, SaveBeforeRun::Always, SaveBeforeRun::Never});
  for (const auto& check : Checks) exchange.Check(check.control, preferences.*check.value);
  exchange.Check(OptionsForm::ReactionUDL, preferences.ReactionUDL);
}

void WSOptionsPage::ShowRules() {
  const CustomerOptions& edition = GetEdition();
  const Preferences& preferences = settings_.preferences;
  ShowDlgItems({OptionsForm::StartConcept, OptionsForm::ConceptOptions}, !edition.noConceptMode);
  ShowDlgItems({OptionsForm::SpanTables, OptionsForm::WholeInch}, edition.spanTables);
  ShowDlgItem(OptionsForm::WebHoleOptions, edition.webHoleTables);
  ShowDlgItem(OptionsForm::Pitch, edition.offersPitch);
  ShowDlgItem(OptionsForm::AdditionalData, edition.logoAndDesignNotes);
  ShowDlgItem(OptionsForm::ReactionUDL, edition.reactionsPerLength);
  if (!edition.spanTablesInBeta)
    SetDlgItemText(OptionsForm::SpanTables, ReplaceAll(GetDlgItemText(OptionsForm::SpanTables), " (Beta feature)", ""));

  EnableDlgItem(OptionsForm::DesignByMember, preferences.MemberResults);
  EnableDlgItem(OptionsForm::WholeInch, preferences.SpanTableMode && !IsMetric());
  for (const int control : {OptionsForm::MaximumSpan, OptionsForm::RoundHoles, OptionsForm::DuctHoles})
    EnableDlgItem(control, preferences.WebholeTableMode);
}

void WSOptionsPage::Reset() {
  Preferences original;
  original.ResultPercentage = settings_.preferences.ResultPercentage;
  original.GlulamGradeType = settings_.preferences.GlulamGradeType;  // chosen with the member's grade, not on this page
  settings_.preferences = original;
}
