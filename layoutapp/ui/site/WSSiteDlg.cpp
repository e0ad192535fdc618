#include "layoutapp/ui/site/WSSiteDlg.h"

#include "layoutapp/choices/loads/LoadList.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/ui/app/Prompts.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/ui/Controls.h"

namespace {

bool IsGenerated(const WLoad& load) {
  return load.GetOrigin() == WLoadOrigin::Generated;
}

constexpr Prompt Prompts[] = {
    {SiteForm::Speed, 21625},      {SiteForm::ServiceSpeed, 35502},  {SiteForm::Exposure, 21626},
    {SiteForm::Openings, 21627},   {SiteForm::Topography, 21628},    {SiteForm::HillHeight, 21629},
    {SiteForm::HillLength, 21630}, {SiteForm::CrestDistance, 21631}, {SiteForm::GustFactor, 21632},
    {SiteForm::PeriodNS, 21633},   {SiteForm::PeriodEW, 21633},      {SiteForm::RNS, 21634},
    {SiteForm::REW, 21634},        {SiteForm::SiteClass, 21635},     {SiteForm::Sa10, 21636},
    {SiteForm::Sa02, 21637},       {SiteForm::CdNS, 20498},          {SiteForm::CdEW, 20498}};

}  // namespace

WSSiteDlg::WSSiteDlg(CWnd* parent, const WStructure& structure, const LayoutSettings& settings, bool hasGeneratedLoads)
    : CDialog(IsUSA() ? SiteForm::US : SiteForm::Canada, parent),
      draft_(structure, settings),
      hasGeneratedLoads_(hasGeneratedLoads) {}

bool WSSiteDlg::OnInitDialog() {
  for (const SiteRows* rows : {&wind_, &seismic_})
    fields_.Add({.describe = [=, this] { return DescribeSite(*rows, draft_); },
                 .apply = [=, this](const FieldEntry& entry) { return ApplySite(*rows, draft_, entry); }});
  fields_.Show();
  const int country = IsUSA() ? 0 : 1;
  Control<CLinkCtrl>(SiteForm::HazardLink)
      .SetLink(LoadText(LayoutText::HazardLink + country), LoadText(LayoutText::HazardAddress + country));
  AddPrompts(*this, Prompts);
  return CDialog::OnInitDialog();
}

// Asks all questions before anything is changed. If the user cancels one, the dialog stays open.
void WSSiteDlg::OnOK() {
  if (!fields_.Commit()) return;
  const SiteQuestions questions = FindSiteQuestions(draft_);
  const auto ask = [](int text, Buttons buttons) { return AskUser({LoadText(text), Severity::Question, buttons}); };
  if (questions.longPeriods) {
    if (AskUser({AskForShorterPeriods(draft_), Severity::Question, Buttons::OkCancel}) != Answer::Ok) return;
    CapPeriods(draft_.site.seismic, draft_.GetFacts());
    fields_.Show();
  }
  if (questions.missingCoefficients && ask(LayoutText::MissingCoefficients, Buttons::YesNo) == Answer::Yes)
    return Control<CEdit>(SiteForm::Sa02).SetFocus();
  if (questions.changed && hasGeneratedLoads_) {
    const Answer answer = ask(LayoutText::LoadsAreOld, Buttons::YesNoCancel);
    if (answer == Answer::Cancel) return;
    renewsLoads_ = answer == Answer::Yes;
  }
  EndDialog(IDOK);
}

void EditSite(WLDocument& document) {
  const WStructure& structure = document.GetContent().structure;
  const LayoutSettings settings = document.GetSettings();
  const bool hasGeneratedLoads = structure.loads.FindMatch(IsGenerated) != nullptr;
  WSSiteDlg dialog(&WLApp::Get().GetMainFrame(), structure, settings, hasGeneratedLoads);
  const int answer = dialog.DoModal();
  WLApp::Get().GetMainFrame().ShowState();  // removes the dialog's prompts from the status bar
  if (answer != IDOK || !dialog.HasChanged()) return;
  document.Change(LayoutHint::ModelChanged, [&](LayoutContent& content) -> Refusal {
    ChangePartialShare(content, dialog.GetSite().wind.case2Share);
    content.structure.site = dialog.GetSite();
    content.structure.generation.enclosureClassified = true;  // the user has seen the enclosure, and left or changed it
    return {};
  });
  if (dialog.RenewsLoads()) document.GenerateLoads();
}
