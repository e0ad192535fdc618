// The Run command of a beam or column document, and the frames with its results.
#include <algorithm>

#include "common/base/SetRevert.h"
#include "common/edition/CustomerOptions.h"
#include "common/errors/MError.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/document/SuggestedSections.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/ui/app/AppTexts.h"
#include "memberapp/ui/app/MemberViews.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "memberapp/ui/app/WSMemberFrame.h"
#include "memberapp/ui/app/WSTextFrame.h"
#include "platform/core/StringTable.h"
#include "platform/ui/Progress.h"

namespace {

int GetTableTitle(const MemberContent& content, const WSSettings& settings) {
  const bool isIJoist = content.GetMember().GetMaterialType() == MaterialType::IJoist;
  if (isIJoist && settings.preferences.WebHoleTableMaximumSpan) return AppText::FindingMaximumSpans;
  return GetRunKind(content) == RunKind::WebHoleTable ? AppText::MakingWebHoleTable : AppText::MakingTable;
}

RunResults RunWithProgress(MemberContent& content, const RunPlace& place, MErrorArray& log) {
  WSApp& app = WSApp::Get();
  const CWaitCursor wait;
  CProgressDialog dialog(app.GetName(), app.GetMainWnd());
  const int title = GetTableTitle(content, SettingsFor(app.GetSettings(), content.settings));
  bool open = false;
  return RunMember(content, app.GetSettings(), place, log, [&](int done, int total) {
    if (!std::exchange(open, true)) dialog.Open(total, LoadText(title));
    return dialog.SetPosition(done);
  });
}

}  // namespace

void WSMemberDoc::OnRun() {
  Run(false);
}
void WSMemberDoc::RunQuietly() {
  Run(true);
}

bool WSMemberDoc::SaveBeforeRunning() {
  switch (WSApp::Get().GetSettings().preferences.SaveMode) {
    case SaveBeforeRun::Prompt: return SaveModified();
    case SaveBeforeRun::Always: DoFileSave(); break;
    case SaveBeforeRun::Never: break;
  }
  return true;
}

// Returns where a Run writes its results. A member that was taken from a plan is
// named as in the plan until it has a file.
RunPlace WSMemberDoc::GetRunPlace(const std::string& path) const {
  const bool isNamed = GetPathName().empty() && path == GetFileName() && !conceptMember.empty();
  return {.documentPath = path, .title = isNamed ? GetTitle() : ""};
}

bool WSMemberDoc::Run(bool quiet) {
  if (!CommitActivePane() || (!quiet && !SaveBeforeRunning())) return false;
  WSApp::Get().FollowMaterials();
  if (!checksSuggestion_ && !AreResultsCurrent()) suggestions_.clear();
  MErrorArray log;
  results_ = RunWithProgress(content_, GetRunPlace(GetFileName()), log);
  NoteFormerMaterials();
  WriteTransferOutput();
  KeepSuggestions();
  ShowResults();
  WSApp::Get().GetWorkspace().DropToldNotices(log);
  TellOfRun(log, results_.outcome == RunOutcome::NoSection && !quiet);
  return true;
}

// Shows all findings of a Run in a single message.
void WSMemberDoc::TellOfRun(const MErrorArray& log, bool nothingFound) const {
  std::string text;
  Severity severity = Severity::Information;
  const auto add = [&](const std::string& more) { text += (text.empty() ? "" : "\n\n") + more; };
  if (nothingFound) {
    const std::string reason = results_.member ? DescribeStrongestSection(*results_.member, results_.settings) : "";
    add(LoadText(DocumentText::NoSectionFound) + (reason.empty() ? "" : ".\n\n" + reason));
  }
  for (const MError* error : log) {
    add(error->GetErrorText());
    severity = std::max(severity, error->IsError() ? Severity::Error : Severity::Warning);
  }
  if (!text.empty()) TellUser(text, severity);
}

void WSMemberDoc::ShowResults() {
  for (const ResultFile file : AllResultFiles)
    if (WSTextFrame* frame = FindResultFrame(file); frame && !results_.IsAvailable(file)) frame->CloseWindow();
  ShowRightCheckView();
  {
    const AppliedSettings applied(GetSettings());
    UpdateAllViews(nullptr, MemberHint::Designed);
  }
  if (results_.IsAvailable(results_.GetMainReport()))
    ShowResultFrame(results_.GetMainReport());
  else
    ActivateInputFrame();
  RefreshSectionsBar();
}

// --- Frames that show results ---

bool WSMemberDoc::IsEnhancedCheckAvailable() const {
  return results_.member && results_.kind == RunKind::Check && results_.IsAvailable(ResultFile::CheckReport) &&
         GetEdition().summaryPageTitle && HasMemberView(MemberViewRole::Summary, GetDocumentKind());
}

void WSMemberDoc::ShowResultFrame(ResultFile file) {
  if (!results_.IsAvailable(file)) return;
  if (WSTextFrame* frame = FindResultFrame(file)) return frame->ActivateFrame();
  const bool diagrams = file == ResultFile::DiagramData;
  const bool summary = file == ResultFile::CheckReport && IsEnhancedCheckShown();
  const MemberViewRole role = diagrams  ? MemberViewRole::Diagrams
                              : summary ? MemberViewRole::Summary
                                        : MemberViewRole::TextResult;
  if (!HasMemberView(role, GetDocumentKind())) return;
  if (file == ResultFile::CheckReport) summaryInFrame_ = summary;
  GetSettings().Apply();
  WSTextFrame::LoadTextFrame(
      *this, file, [&] { return MakeMemberView(role, GetDocumentKind()); }, diagrams ? MakeDiagramBar() : nullptr);
}

void WSMemberDoc::ToggleEnhancedCheck() {
  enhancedCheckOn_ = !enhancedCheckOn_;
  ShowRightCheckView();
  if (WSTextFrame* frame = FindResultFrame(ResultFile::CheckReport)) frame->ActivateFrame();
}

void WSMemberDoc::ShowRightCheckView() {
  WSTextFrame* frame = FindResultFrame(ResultFile::CheckReport);
  if (!frame || summaryInFrame_ == IsEnhancedCheckShown()) return;
  summaryInFrame_ = !summaryInFrame_;
  const MemberViewRole role = summaryInFrame_ ? MemberViewRole::Summary : MemberViewRole::TextResult;
  frame->SetClientView(MakeMemberView(role, GetDocumentKind()), this);
  frame->InitialUpdateFrame(false);
}

// --- The list of suggested sections ---

// Keeps the list of suggested sections while the user checks one of them. Any other Run replaces or clears the list.
void WSMemberDoc::KeepSuggestions() {
  const auto isChecked = [&](const WProduct& product) { return product.IsSameSelection(GetMember().data.product); };
  if (results_.kind == RunKind::Search && results_.HasResults())
    suggestions_ = CollectSuggestedSections(*results_.member);
  else if (results_.kind != RunKind::Check || std::none_of(suggestions_.begin(), suggestions_.end(), isChecked))
    suggestions_.clear();
}

const std::vector<WProduct>& WSMemberDoc::GetSuggestedSections() const {
  static const std::vector<WProduct> none;
  const bool fits = !suggestions_.empty() && suggestions_.front().GetMaterial() == GetMember().GetMaterial();
  return fits && AreResultsCurrent() ? suggestions_ : none;
}

void WSMemberDoc::ChooseSuggestedSection(int index) {
  if (!CommitActivePane() || index >= static_cast<int>(GetSuggestedSections().size())) return RefreshSectionsBar();
  const MemberContent before = content_;
  const bool wasModified = IsModified();
  if (index < 0)
    ReopenSection(GetMember());
  else
    TakeSuggestedSection(GetMember(), suggestions_[index]);
  MatchTributaryWidthsAndTell(GetMember());
  PlaceReinforcedOpening(GetMember(), WindowPlacement::Move);
  ContentChanged(nullptr, MemberHint::SectionChosen);
  GetFrame()->ReturnToInputView();
  if (index < 0) return ActivateInputFrame();
  const bool designed = [&] {
    const SetRevert checks(checksSuggestion_, true);
    return Run(false);
  }();
  if (!designed) {  // the user has cancelled, so the former section comes back
    content_ = before;
    UpdateAllViews(nullptr, MemberHint::SectionChosen);
    return SetModifiedFlag(wasModified);
  }
  if (results_.kind == RunKind::Check && results_.HasResults())
    WSApp::Get().GetMainFrame().SetMessageText(LoadText(AppText::SectionSelected));
}
