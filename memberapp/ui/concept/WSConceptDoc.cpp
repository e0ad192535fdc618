#include "memberapp/ui/concept/WSConceptDoc.h"

#include "common/errors/MError.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/editor/PlanTexts.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/files/ConceptFiles.h"
#include "memberapp/report/sections/ReportHeader.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "memberapp/ui/app/WSTextFrame.h"
#include "memberapp/ui/concept/ConceptCommands.h"
#include "memberapp/ui/concept/ConceptDialogs.h"
#include "memberapp/ui/concept/WSConceptBar.h"
#include "memberapp/ui/concept/WSConceptView.h"
#include "memberapp/ui/concept/WSElevationView.h"
#include "memberapp/ui/summary/WSResultsView.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int LevelPaneWidth = 18;  // width of the status pane with the level, in characters

template <class View>
View* FindView(const CDocument& document) {
  for (CView* view : document.GetViews())
    if (auto* found = dynamic_cast<View*>(view)) return found;
  return nullptr;
}

}  // namespace

WSConceptDoc::WSConceptDoc()
    : editor_(content_, WSApp::Get().GetSettings().preferences, [this] { PlanChanged(); }), number_([] {
        static int opened = 0;
        return ++opened;
      }()) {
  AddCommands();
}

WSConceptDoc& WSConceptDoc::Of(const CView& view) {
  return dynamic_cast<WSConceptDoc&>(*view.GetDocument());
}

WSConceptDoc* WSConceptDoc::Find() {
  const std::vector<WSDocument*> open = WSApp::Get().GetDocuments(DocumentKind::Concept);
  return open.empty() ? nullptr : static_cast<WSConceptDoc*>(open.front());
}

WSConceptView* WSConceptDoc::GetPlanView() const {
  return FindView<WSConceptView>(*this);
}
WSElevationView* WSConceptDoc::GetElevationView() const {
  return FindView<WSElevationView>(*this);
}

// --- Creating, opening and saving the document ---

bool WSConceptDoc::OnNewDocument() {
  const MemberWorkspace& workspace = WSApp::Get().GetWorkspace();
  const AppliedSettings applied(workspace.settings);
  content_ = MakeNewConcept(workspace.settings, workspace.defaultMembers, workspace.viewOptions);
  return true;
}

bool WSConceptDoc::OnOpenDocument(const std::string& path) {
  MErrorArray log;
  std::optional<ConceptContent> opened = OpenConceptDocument(path, WSApp::Get().GetSettings(), log);
  if (!opened) return false;
  log.ShowAndEmpty();
  content_ = std::move(*opened);
  // Members can only be drawn if there is a design group for their kind, so missing groups are created.
  const bool completed =
      CreateDefaultDesignGroups(content_.plan, GetSettings(), WSApp::Get().GetWorkspace().defaultMembers);
  results_ = ReadConceptResults(content_, WSApp::Get().GetSettings(), path);
  DropReactions();
  editor_.SetLevel(editor_.GetLevel());
  SetModifiedFlag(completed || content_.fileVersion < ConceptContent::CurrentFileVersion);
  return true;
}

void WSConceptDoc::WriteTo(const std::string& path) {
  SaveConceptDocument(content_, path);
}

std::string WSConceptDoc::MarkDesign() const {
  return GetConceptMark(content_, WSApp::Get().GetSettings());
}

std::vector<std::string> WSConceptDoc::GetMaterialFiles() const {
  std::vector<std::string> files;
  for (const int group : content_.plan.groups.Slots()) files.push_back(content_.plan.groups[group].databaseFile);
  return files;
}

bool WSConceptDoc::OnSaveDocument(const std::string& path) {
  carried_.reset();
  if (!WSDocument::OnSaveDocument(path)) return false;
  if (path == GetFileName()) return true;
  MErrorArray log;
  carried_ = results_;
  for (std::string& report : carried_->texts) RenameListing(report, GetFileName(), path);
  SaveConceptResults(content_, WSApp::Get().GetSettings(), path, *carried_, log);
  log.ShowAndEmpty();
  return true;
}

void WSConceptDoc::SetPathName(const std::string& path, bool addToRecent) {
  WSDocument::SetPathName(path, addToRecent);
  if (!carried_) return;
  results_ = *std::exchange(carried_, {});
  NoteFormerMaterials();
  UpdateAllViews(nullptr, MemberHint::Designed);
}

// --- Changes of the plan and of what is selected in it ---

void WSConceptDoc::DropReactions() {
  results_.baseReactions.clear();
  if (editor_.GetMode() == PlanEditMode::Reactions) editor_.SetMode(PlanEditMode::Grid);
}

void WSConceptDoc::PlanChanged() {
  SetModifiedFlag();
  DropReactions();
  UpdateAllViews(nullptr, ConceptHint::PlanChanged);
  ShowStatus();
  TellTakenMembers();
}

bool WSConceptDoc::IsSamePlan(const std::string& markThen) const {
  const std::string now = MarkDesign();
  return markThen == now || (results_.marks.contains(markThen) && results_.marks.contains(now));
}

void WSConceptDoc::TellTakenMembers() const {
  for (const DocumentKind kind : {DocumentKind::Beam, DocumentKind::Column})
    for (WSDocument* open : WSApp::Get().GetDocuments(kind))
      if (auto& member = static_cast<WSMemberDoc&>(*open); member.conceptPlan == number_)
        member.SetPlanChanged(!IsSamePlan(member.planMark));
}

void WSConceptDoc::SelectionChanged() {
  UpdateAllViews(nullptr, ConceptHint::SelectionChanged);
  ShowStatus();
}

void WSConceptDoc::ReplacePlan(ConceptPlan plan, int currentLevel) {
  editor_.ClearSelection();
  content_.plan = std::move(plan);
  editor_.SetLevel(currentLevel);
  PlanChanged();
}

void WSConceptDoc::SetEditMode(PlanEditMode mode) {
  if (!CommitInput()) return;
  GetPlanView()->GetParentFrame()->ActivateFrame();
  GetPlanView()->SetFocus();
  if (mode == editor_.GetMode()) return;
  editor_.SetMode(mode);
  SelectionChanged();
  if (mode == PlanEditMode::Load) WSConceptBar::Get().FocusMagnitude();
}

void WSConceptDoc::ActivateDocument() {
  WSDocument::ActivateDocument();
  ShowStatus();
}

void WSConceptDoc::ShowStatus() const {
  if (WSApp::Get().GetActiveDocument() != this) return;
  WSMainFrame& main = WSApp::Get().GetMainFrame();
  const WSConceptView* plan = GetPlanView();
  const WSElevationView* elevation = GetElevationView();
  const bool planActive = plan && plan->IsInFront();
  WSConceptBar::Get().RefreshFromSelection(planActive);
  if (plan) plan->GetParentFrame()->UpdateFrameTitle();
  if (planActive) main.SetMessageText(editor_.GetPrompt());
  if (elevation && elevation->IsInFront()) main.SetMessageText(LoadText(PlanText::TileElevation));
  const int ground = IsMetric() ? PlanText::GroundMetric : PlanText::GroundImperial;
  main.SetPaneText(
      WSMainFrame::LevelPane,
      editor_.GetMode() == PlanEditMode::Reactions ? LoadText(ground) : LevelHeading(content_.plan, editor_.GetLevel()),
      LevelPaneWidth);
}

// --- Settings and floors that the document uses ---

void WSConceptDoc::TakeSettings(const WSSavedSettings& settings) {
  const bool otherUnits = settings.format.UnitSystem != content_.settings.format.UnitSystem;
  const auto isSnow = [](const LOAD& load) { return load.loadType == LoadCode::Snow; };
  if (content_.plan.loads.Find(isSnow) != NoSlot)
    TellOfOtherSnow(content_.settings.gravity.ASCEEdition, settings.gravity.ASCEEdition);
  if (settings.gravity != content_.settings.gravity || settings.analysis != content_.settings.analysis) DropReactions();
  WSDocument::TakeSettings(settings);
  const AppliedSettings applied(GetSettings());
  if (otherUnits) {  // the snap distance and the typed load are numbers in display units
    content_.view.options.SnapX = content_.view.options.SnapY = ConceptViewOptions().SnapX;
    editor_.loadInput.magnitude.clear();
    const std::string before = MarkDesign();
    SnapGroupSpacings(content_.plan, settings.format.UnitSystem);
    if (MarkDesign() != before) SetModifiedFlag();
    if (IsCanada()) DropReactions();
  }
  if (GetReportSettings(results_.settings, GetSettings()) != results_.settings && AreResultsCurrent()) {
    MErrorArray known, failures;
    Design(known, failures);
    failures.ShowAndEmpty();
  }
  ShowStatus();
  TellTakenMembers();
}

std::optional<ConceptViewDraft> WSConceptDoc::GetViewDraft() const {
  ConceptViewDraft draft{.options = content_.view.options};
  CRect window = GetPlanView()->GetWindow().visible;
  if (const WSElevationView* elevation = GetElevationView(); elevation && elevation->IsInFront()) {
    window = elevation->GetWindow().visible;
    const bool eastWest = elevation->GetAxis() == GridAxis::EastWest;
    draft.window =
        eastWest ? ConceptViewDraft::Window::EastWestElevation : ConceptViewDraft::Window::NorthSouthElevation;
    draft.options.WorkAreaX = elevation->GetViewingArea().x;
    draft.options.WorkAreaY = elevation->GetViewingArea().y;
  }
  if (window.Height() > 0) draft.proportion = static_cast<float>(window.Width() / window.Height());
  return draft;
}

void WSConceptDoc::TakeViewDraft(const ConceptViewDraft& draft) {
  ConceptViewOptions options = draft.options;
  if (WSElevationView* elevation = GetElevationView(); elevation && draft.window != ConceptViewDraft::Window::Plan) {
    elevation->SetViewingArea({std::exchange(options.WorkAreaX, content_.view.options.WorkAreaX),
                               std::exchange(options.WorkAreaY, content_.view.options.WorkAreaY)});
  }
  if (std::exchange(content_.view.options, options) != options) SetModifiedFlag();
  UpdateAllViews(nullptr, MemberHint::SettingsChanged);
}

bool WSConceptDoc::UsesFloor(const std::string& name) const {
  return HasGroupOnFloor(content_.plan, name) || (groupsOnScreen && groupsOnScreen->UsesFloor(name));
}

// Marks the document as modified if one of its floors has changed, since its file contains a copy of each floor.
void WSConceptDoc::FollowFloors(const WFloorArray& before, const std::map<std::string, std::string>& newNames) {
  for (const int slot : content_.plan.groups.Slots()) {
    std::string& name = content_.plan.groups[slot].floorName;
    const WFloor* old = content_.plan.groups[slot].iJoist ? before.Find(name) : nullptr;
    if (const auto renamed = newNames.find(name); renamed != newNames.end() && renamed->second != name) {
      name = renamed->second;
      SetModifiedFlag();
    }
    const WFloor* now = GetFloorAssemblies().Find(name);
    if (old && now && !now->IsEqual(*old)) SetModifiedFlag();
  }
  if (groupsOnScreen) groupsOnScreen->FollowFloors(before, newNames);
  TellTakenMembers();
}

// --- The Run command and its results ---

bool WSConceptDoc::Design(MErrorArray& findings, MErrorArray& failures) {
  ConceptResults results;
  const std::string met = MarkDesign();
  {
    WSProgressDlg progress;
    results = RunConcept(content_, WSApp::Get().GetSettings(), GetFileName(), findings, progress.AsCallback());
  }
  if (!results.IsAvailable(ResultFile::DesignReport)) return false;
  results_ = std::move(results);
  results_.marks = {met, MarkDesign()};
  editor_.NoteRun();
  SaveConceptResults(content_, WSApp::Get().GetSettings(), GetFileName(), results_, failures);
  NoteFormerMaterials();
  for (const ResultFile file : {ResultFile::CheckReport, ResultFile::Listing})
    if (WSTextFrame* frame = FindResultFrame(file); frame && !results_.IsAvailable(file)) frame->CloseWindow();
  UpdateAllViews(nullptr, MemberHint::Designed);
  TellTakenMembers();
  return true;
}

void WSConceptDoc::OnRun() {
  if (!CommitInput()) return;
  editor_.AbortPendingCreation();
  WSApp::Get().FollowMaterials();
  MErrorArray log;
  if (Design(log, log)) ShowResultFrame(ResultFile::DesignReport);
  WSApp::Get().GetWorkspace().DropToldNotices(log);
  log.ShowAndEmpty();
}

void WSConceptDoc::ShowResultFrame(ResultFile file) {
  if (file > ResultFile::Listing || !results_.IsAvailable(file)) return;
  if (WSTextFrame* frame = FindResultFrame(file)) return frame->ActivateFrame();
  WSTextFrame::LoadTextFrame(*this, file, [] { return std::make_unique<WSResultsView>(); });
}
