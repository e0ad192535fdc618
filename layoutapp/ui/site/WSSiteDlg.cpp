#include "layoutapp/ui/site/WSSiteDlg.h"

#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/editor/DeleteGeneratedLoads.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"

namespace {

bool IsGenerated(const WLoad& load) {
  return load.GetOrigin() == WLoadOrigin::Generated;
}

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
  return CDialog::OnInitDialog();
}

// All questions come before anything is changed; Cancel leads back to the entries.
void WSSiteDlg::OnOK() {
  if (!fields_.Commit()) return;
  const SiteQuestions questions = FindSiteQuestions(draft_);
  const auto ask = [](int text, Buttons buttons) { return AskUser({LoadText(text), Severity::Question, buttons}); };
  if (questions.longPeriods) {
    if (ask(LayoutText::LongPeriods, Buttons::OkCancel) != Answer::Ok) return;
    CapPeriods(draft_.site.seismic, draft_.GetFacts());
    fields_.Show();
  }
  if (questions.missingCoefficients && ask(LayoutText::MissingCoefficients, Buttons::YesNo) == Answer::Yes) return;
  if (questions.changed && hasGeneratedLoads_) {
    const Answer answer = ask(LayoutText::SiteChanged, Buttons::YesNoCancel);
    if (answer == Answer::Cancel) return;
    deletesLoads_ = answer == Answer::Yes;
  }
  EndDialog(IDOK);
}

void EditSite(WLDocument& document) {
  const WStructure& structure = document.GetContent().structure;
  const LayoutSettings settings = document.GetSettings();
  const bool hasGeneratedLoads = structure.loads.FindMatch(IsGenerated) != nullptr;
  WSSiteDlg dialog(&WLApp::Get().GetMainFrame(), structure, settings, hasGeneratedLoads);
  if (dialog.DoModal() != IDOK || !dialog.HasChanged()) return;
  document.Change(dialog.DeletesLoads() ? LayoutHint::LoadsChanged : LayoutHint::ModelChanged,
                  [&](LayoutContent& content) -> Refusal {
                    content.structure.site = dialog.GetSite();
                    if (!dialog.DeletesLoads()) return {};
                    ClearGeneratedLoads(content);
                    return {};
                  });
}
