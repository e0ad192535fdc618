#include "layoutapp/ui/app/WLDocument.h"

#include <algorithm>

#include "building/lines/LineQueries.h"
#include "building/structure/FramingEdits.h"
#include "common/edition/ProgramVersion.h"
#include "common/ui/TextView.h"
#include "layoutapp/choices/framing/FramingGroups.h"
#include "layoutapp/choices/generation/GenerationInput.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/files/LevelPictures.h"
#include "layoutapp/files/OpenBuilding.h"
#include "layoutapp/logs/RunLogs.h"
#include "layoutapp/run/FramingDesign.h"
#include "layoutapp/run/OldWindLoads.h"
#include "layoutapp/run/OwnProducts.h"
#include "layoutapp/ui/app/LayoutProgressDialog.h"
#include "layoutapp/ui/app/LayoutViews.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLFrames.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "layoutapp/ui/report/WLEnhancedResultsView.h"
#include "platform/core/AskUser.h"
#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

WLDocument& WLDocument::Of(const CView& view) {
  return static_cast<WLDocument&>(*view.GetDocument());
}

WLDocument::WLDocument() {
  editor_.onChanged = [this](LayoutHint hint) { ContentChanged(hint); };
  editor_.onNotice = [](const std::string& notice) { TellUser(notice, Severity::Information); };
  editor_.getWallModels = [this] { return WLApp::Get().GetWorkspace().MakeWallModels(content_); };
  editor_.getFramingModels = [] { return WLApp::Get().GetWorkspace().MakeFramingModels(); };
  AddCommands();
}

LayoutSettings WLDocument::GetSettings() const {
  return SettingsFor(WLApp::Get().GetWorkspace().settings, content_.settings);
}

// --- changes ---

void WLDocument::KeepSaved(bool changedBeside) {
  saved_ = {editor_.GetDrawingState(), content_.generationPreferences, content_.settings.buildingDefaults,
            content_.confirmedEntries, editor_.GetResults()};
  changedBeside_ = changedBeside;
  SetModifiedFlag(changedBeside);
}

bool WLDocument::DiffersFromSaved() const {
  WLoadGenerationPreferences generation = saved_.generation;
  // Loads may be generated for other levels next time: this choice alone doesn't count as a change of the building.
  generation.levels = content_.generationPreferences.levels;
  return changedBeside_ || saved_.drawing != editor_.GetDrawingState() ||
         generation != content_.generationPreferences || saved_.defaults != content_.settings.buildingDefaults ||
         saved_.confirmed != content_.confirmedEntries;
}

void WLDocument::ContentChanged(LayoutHint hint) {
  changedBeside_ |= hint == LayoutHint::SettingsChanged || hint == LayoutHint::PictureChanged;
  SetModifiedFlag(DiffersFromSaved());
  if (hint == LayoutHint::SettingsChanged) WLApp::Get().ApplySettings();
  LayoutWorkspace& workspace = WLApp::Get().GetWorkspace();
  if (hint == LayoutHint::Everything) {
    if (groupsBefore_ && FollowDesignGroups(workspace.standardWalls, content_.structure.walls, *groupsBefore_))
      workspace.standardWallsChanged = true;
    if (FollowFramingGroups(workspace.standardWalls, content_.structure)) workspace.standardWallsChanged = true;
  }
  FollowSelection(hint);
  UpdateAllViews(nullptr, static_cast<int>(hint));
  if (WLPlanFrame* plan = WLPlanFrame::Find(*this)) plan->FollowAction();
  WLApp::Get().GetMainFrame().ShowState();
}

// Makes the elevation follow the plan: it shows the same level, and the line of the last selected wall.
void WLDocument::FollowSelection(LayoutHint hint) {
  const LayoutView::Levels shown = view_.elevationLevels;
  const bool isHidden = content_.level < shown.first || content_.level > shown.last;
  if (hint == LayoutHint::LevelChanged || (hint == LayoutHint::Everything && isHidden))
    view_.elevationLevels = {content_.level, content_.level};
  const int wall = editor_.GetSelection().GetReferenceWall();
  if (const int line = FindLineOfWall(content_.structure.lines, wall); line >= 0) view_.line = line;
}

void WLDocument::ChangeView(const std::function<void(LayoutView&)>& change, LayoutHint hint) {
  change(view_);
  UpdateAllViews(nullptr, static_cast<int>(hint));
  if (WLPlanFrame* plan = WLPlanFrame::Find(*this)) plan->FollowAction();
  WLApp::Get().GetMainFrame().ShowState();
}

bool WLDocument::Change(LayoutHint hint, const LayoutEditor::Edit& edit) {
  const Refusal refusal = editor_.Change(hint, edit);
  if (refusal) TellUser(*refusal);
  return !refusal;
}

// Returns whether the import of pictures may end. A picture without a scale is then removed, so the user is asked.
static bool MayLeavePictures(const LayoutContent& content) {
  constexpr int PictureGoes = 62192;
  const auto unplaced = std::ranges::find(content.pictures, false, &WLLevelPicture::hasScale);
  if (content.action != LayoutAction::Import || unplaced == content.pictures.end()) return true;
  const int level = static_cast<int>(unplaced - content.pictures.begin()) + 1;
  return AskUser({Format(LoadText(PictureGoes), level), Severity::Warning, Buttons::OkCancel}) == Answer::Ok;
}

void WLDocument::SetAction(LayoutAction action) {
  if (action != LayoutAction::Import && !MayLeavePictures(content_)) return;
  if (const Refusal refusal = editor_.SetAction(action)) TellUser(*refusal);
  ShowTab(LayoutTab::Plan);
}

// --- frames ---

CFrameWnd* WLDocument::FindFrame(LayoutTab tab) const {
  for (const CView* view : GetViews())
    if (const auto* frame = dynamic_cast<WLFrame*>(view->GetParentFrame()); frame && frame->GetTab() == tab)
      return view->GetParentFrame();
  return nullptr;
}

void WLDocument::ShowTab(LayoutTab tab) {
  if (CFrameWnd* frame = FindFrame(tab)) return frame->ActivateFrame();
  WLFrame::Open(*this, tab);
}

void WLDocument::TabActivated(LayoutTab tab) {
  if (std::exchange(view_.tab, tab) != tab) WLApp::Get().GetMainFrame().ShowState();
}

void WLDocument::FindWrittenTabs() {
  view_.written.clear();
  // A program without a design shows its report as soon as loads were generated.
  const LayoutResults& results = editor_.GetResults();
  if (results.design || (results.generation && !GetLayoutFeatures().design)) view_.written.insert(LayoutTab::Results);
  if (!results.framing.empty()) view_.written.insert(LayoutTab::Framing);
  for (const RunLog& log : GetRunLogs())
    if (!GetLogText(log.tab).empty()) view_.written.insert(log.tab);
}

std::string WLDocument::GetLogText(LayoutTab tab) const {
  if (tab == LayoutTab::Framing) {
    const LayoutResults& found = editor_.GetResults();
    const bool old = !found.framing.empty() && found.framingState != editor_.GetDrawingState();
    return (old ? "THE DRAWING HAS CHANGED SINCE THIS DESIGN.\n\n" : "") + found.framing;
  }
  const RunLog* log = FindRunLog(tab);
  const std::string text = log ? WriteRunLog(*log, editor_.GetResults(), GetPathName()) : std::string();
  const std::string notice = !text.empty() && log->ofDesign ? GetOutdatedNotice() : "";
  return notice + (notice.empty() ? "" : "\n\n") + text;
}

std::string WLDocument::GetOutdatedNotice() const {
  constexpr int OfFormerMaterials = 20203;
  if (!editor_.GetResults().design) return {};
  if (!editor_.AreResultsCurrent()) return LoadText(LayoutText::OutdatedReport);
  std::vector<std::string> files;
  for (const WShearWall* wall : content_.structure.walls)
    if (const MaterialEntry* studs = wall->studModel.GetMaterial()) files.push_back(studs->fileName);
  return WLApp::Get().GetWorkspace().HaveFilesChanged(files) ? LoadText(OfFormerMaterials) : "";
}

void WLDocument::UpdateNotices() {
  std::string notice = GetOutdatedNotice();
  if (std::exchange(notice_, notice) == notice) return;
  for (CView* view : std::vector<CView*>(GetViews()))
    if (dynamic_cast<TextView*>(view)) view->OnUpdate(nullptr, static_cast<int>(LayoutHint::SelectionChanged), nullptr);
}

PageHeader WLDocument::MakePageHeader(const std::string& caption) const {
  constexpr double LargestPoints = 9;
  const LayoutSettings settings = GetSettings();
  const double points = settings.format.GetFontSize(WFormatSettings::Results, WFormatSettings::Printer);
  return {.document = GetTitle(),
          .points = std::min(points, LargestPoints),
          .company = settings.company.Name,
          .project = settings.project.Lines.front(),
          .caption = caption};
}

// --- runs ---

LayoutRunPlace WLDocument::GetRunPlace() const {
  return {WLApp::Get().GetWorkspace(), GetBaseName(),
          [](const std::string& title) { return std::make_unique<LayoutProgressDialog>(title); }, GetPathName()};
}

// Undoes or redoes a step. The logs of generated loads appear and disappear with the loads.
void WLDocument::UndoOrRedo(void (LayoutEditor::*step)()) {
  const auto former = editor_.GetResults().generation;
  const int state = editor_.GetDrawingState();
  LayoutWorkspace& workspace = WLApp::Get().GetWorkspace();
  const bool hadChanges = std::exchange(workspace.standardWallsChanged, false);
  groupsBefore_ = FindGroupsInUse(workspace.standardWalls, content_.structure.walls);
  (editor_.*step)();
  groupsBefore_.reset();
  // The later one of the two states has the higher number.
  const bool wasSaved = statesOfSavedWalls_.contains(std::max(state, editor_.GetDrawingState()));
  if (workspace.standardWallsChanged && wasSaved)
    TellFailures([&] { workspace.SaveStandardWalls(); });
  else
    workspace.standardWallsChanged |= hadChanges;
  if (editor_.GetResults().generation == former) return;
  WriteRunLogs(editor_.GetResults(), GetRunPlace(), GetBaseName());
  FindWrittenTabs();
  WLApp::Get().GetMainFrame().ShowState();
}

void WLDocument::GenerateLoads(bool anew) {
  if (!CommitInput()) return;
  if (const Refusal refusal = CheckGeneration(content_.generationPreferences)) return TellUser(*refusal);
  const auto run = anew ? GenerateLayoutLoadsAnew : GenerateLayoutLoads;
  ShowRun(run(editor_, GetRunPlace()), GetLayoutFeatures().design ? LayoutTab::Plan : LayoutTab::Results);
}
void WLDocument::Design() {
  if (!CommitInput()) return;
  if (WLPlanFrame* plan = WLPlanFrame::Find(*this); plan && !plan->MayDesign()) return;
  WLApp::Get().GetWorkspace().FollowProducts();
  WLApp::Get().GetWorkspace().TellOfFormerMaterials();
  ShowRun(RunLayoutDesign(editor_, GetRunPlace()), LayoutTab::Results);
}

// Runs a design of framing with a progress dialog, in which the user may cancel it.
static FramingDesign RunFraming(const WStructure& structure, size_t parts,
                                const std::function<FramingDesign(const FramingProgress&)>& run) {
  const CWaitCursor wait;
  CProgressDialog dialog("Gravity Design...", &WLApp::Get().GetMainFrame());
  const std::string step = LoadText(LayoutText::RunSteps + static_cast<int>(RunStage::GravityLoads));
  const int above = structure.beams.GetSize() + structure.columns.GetSize() + structure.joistAreas.GetSize();
  dialog.Open(above + static_cast<int>(parts), step);
  return run([&](const std::string& member) {
    dialog.SetText(step + "\n" + member);
    return dialog.Step();
  });
}

// Designs the selected framing, and brings the report to the front.
void WLDocument::DesignFraming() {
  if (!CommitInput()) return;
  WLApp::Get().GetWorkspace().TellOfFormerMaterials();
  const std::vector<FramingPart> parts = GetPartsToDesign(content_, editor_.GetSelection());
  const FramingDesign design = RunFraming(content_.structure, parts.size(), [&](const FramingProgress& progress) {
    return ::DesignFraming(content_, GetSettings(), parts,
                           {GetBaseName(), progress, FindWallDesign(editor_), editor_.GetSelection().framed});
  });
  if (!KeepLoadsFromAbove(design)) return;
  LayoutResults results = editor_.GetResults();
  results.framing = WriteFramingReport(design);
  results.framingState = editor_.GetDrawingState();
  editor_.SetResults(std::move(results), LayoutHint::Designed);
  FindWrittenTabs();
  ShowTab(LayoutTab::Framing);
  if (!design.Passed()) TellUser(design.Describe(/*faultsOnly=*/true), Severity::Warning);
}

void WLDocument::TakeLoadsDown() {
  if (!CommitInput()) return;
  const FramingDesign design = RunFraming(content_.structure, 0, [&](const FramingProgress& progress) {
    return TakeFramingLoadsDown(content_, GetSettings(), {.progress = progress, .walls = FindWallDesign(editor_)});
  });
  if (!KeepLoadsFromAbove(design)) return;
  ShowTab(LayoutTab::Plan);
  if (!design.Passed()) TellUser(design.Describe(/*faultsOnly=*/true), Severity::Warning);
}

// Stores the loads from above, which the plan shows. Returns false if there are none.
bool WLDocument::KeepLoadsFromAbove(const FramingDesign& design) {
  if (!design.refusal.empty()) TellUser(design.refusal, Severity::Warning);
  if (design.cancelled || !design.refusal.empty()) return false;
  LayoutResults results = editor_.GetResults();
  results.framingLoads = std::make_shared<const FramingLoads>(design.loads);
  results.framingLoadsState = editor_.GetDrawingState();
  editor_.SetResults(std::move(results), LayoutHint::Designed);
  return true;
}

// Brings the results of a run to the front, and opens its logs behind them.
void WLDocument::ShowRun(const RunReport& report, LayoutTab first) {
  const bool judges = first == LayoutTab::Results && GetLayoutFeatures().design;
  if (report.outcome == LateralOutcome::Done) {
    FindWrittenTabs();
    for (const RunLog& log : GetRunLogs())
      if (view_.written.contains(log.tab) && !FindFrame(log.tab)) WLFrame::Open(*this, log.tab);
    if (first == LayoutTab::Plan || HasLayoutView(first)) ShowTab(first);
    if (judges) WLEnhancedResultsView::ShowVerdict(*this, report.passed);
    WLApp::Get().GetMainFrame().ShowState();
  }
  if (report.message.empty()) return;
  const Severity severity = report.passed || !judges ? Severity::Information : Severity::Warning;
  if (report.asNew.empty()) return TellUser(report.message, severity);
  const UserQuestion question{.text = report.message + "\n\n" + LoadText(LayoutText::ConfirmEntries),
                              .severity = severity,
                              .buttons = Buttons::YesNo};
  if (AskUser(question) == Answer::Yes) ConfirmEntries(editor_, report.asNew);
}

// --- files ---

std::string WLDocument::GetBaseName() const {
  return GetPathName().empty() ? WLApp::Get().GetWorkspace().GetUntitledPath() : WithExtension(GetPathName(), "");
}

bool WLDocument::OnNewDocument() {
  content_ = WLApp::Get().GetWorkspace().MakeNewContent();
  editor_.Reset();
  KeepSaved();
  return true;
}

bool WLDocument::OnOpenDocument(const std::string& path) {
  const CWaitCursor wait;
  OpenedLayout opened = OpenBuilding(path, WLApp::Get().GetWorkspace());
  content_ = std::move(opened.content);
  const StandardWalls& library = WLApp::Get().GetWorkspace().standardWalls;
  opened.hasFramingGroups ? LeaveFramingGroups(content_.structure, library)
                          : JoinFramingGroups(content_.structure, library);
  notes_ = std::move(opened.notes);
  hasOldWindLoads_ = opened.hasOldWindLoads;
  view_.elevationLevels = {content_.level, content_.level};
  const bool hasLoads = content_.progress.loadsGenerated;
  editor_.Reset(hasLoads ? ReadRunLogs(path) : std::map<std::string, std::string>());
  KeepSaved(/*changedBeside=*/opened.converted);
  return true;
}

void WLDocument::DropFormerStandardWalls() {
  WLApp::Get().GetWorkspace().DropFormerStandardWalls(content_.structure.walls);
  KeepSaved(changedBeside_);
}

void WLDocument::SetPathName(const std::string& path, bool addToRecent) {
  CDocument::SetPathName(path, addToRecent);
  FindWrittenTabs();
}

std::string WLDocument::AskForPicture(int level, const std::string& fileName) {
  const std::string question = FormatNumbered(LoadText(LayoutText::PictureMissing), level, fileName);
  if (AskUser({question, Severity::Question, Buttons::YesNo}) != Answer::Yes) return {};
  FileChoice choice{
      .caption = LoadText(LayoutText::Open), .folder = GetFolder(GetPathName()), .filters = PictureFilters()};
  return ChooseFileToOpen(choice, WLApp::Get().GetMainWnd());
}

void WLDocument::TellNotes() {
  editor_.ChangeBeside(LayoutHint::PictureChanged, [this](LayoutContent& content) -> Refusal {
    const auto ask = [this](int level, const std::string& fileName) { return AskForPicture(level, fileName); };
    return FindPictures(content, GetPathName(), ask) ? Refusal() : "";
  });
  std::string text;
  for (const std::string& note : std::exchange(notes_, {})) text += (text.empty() ? "" : "\n\n") + note;
  if (!text.empty()) TellUser(text, Severity::Information);
  AskAboutOwnProducts(editor_, WLApp::Get().GetWorkspace());
  if (std::exchange(hasOldWindLoads_, false)) AskAboutOldWindLoads(editor_, GetRunPlace());
}

// Writes the logs next to a file again, so that they belong to the loads and the design in this file. Runs after the
// file was saved may have written other logs there. `fileChanged`: somebody else has saved the file since. The logs of
// this window then don't belong to it, and are removed.
void WLDocument::PutLogsBack(const Saved& ofFile, const LayoutRunPlace& file, bool fileChanged) const {
  const LayoutResults &now = editor_.GetResults(), &then = ofFile.results;
  const bool generated = now.generation != then.generation,
             designed = now.design != then.design && now.designState != ofFile.drawing;
  if (file.path.empty() || (!generated && !designed)) return;
  if (!fileChanged) return WriteLogsOfFile(then, file, designed ? std::string() : file.baseName);
  RemoveRunLogs(now, file, generated, designed);
}

void WLDocument::OnCloseDocument() {
  PutLogsBack();
  CDocument::OnCloseDocument();
}

void WLDocument::BecomeUntitled() {
  SetPathName({}, false);
  SetTitle(GetDocTemplate()->kind.title);
  SetModifiedFlag(changedBeside_ = true);
}

bool WLDocument::SaveModified() {
  constexpr int GiveUpStandards = 20197;
  if (!CommitInput()) return false;
  const WLPlanFrame* plan = WLPlanFrame::Find(*this);
  if (plan && plan->HasUnsavedStandards() &&
      AskUser({LoadText(GiveUpStandards), Severity::Warning, Buttons::YesNo}) != Answer::Yes)
    return false;
  return MayLeavePictures(content_) && CDocument::SaveModified();
}

bool WLDocument::DoSave(const std::string& path, bool replace) {
  if (!CommitInput()) return false;
  std::string target = path;
  if (target.empty()) {
    const std::string& extension = GetDocTemplate()->kind.extensions.front();
    const bool old = EqualNoCase(GetExtension(GetPathName()), ".qsw");
    FileChoice choice{.caption = LoadText(replace ? LayoutText::SaveAs : LayoutText::SaveCopyAs),
                      .folder = WLApp::Get().GetWorkingFolder(),
                      .name = GetPathName().empty() ? GetTitle() : GetFileName(GetPathName())};
    if (old) choice.filters.push_back("Tolvane 97-2023 (*.qsw)");
    choice.filters.push_back(
        FormatNumbered(old ? "Tolvane - %1 (*%2)" : "Tolvane (*%2)", IsCanada() ? "Canada" : "USA", extension));
    choice.filters.push_back("All Files (*)");
    target = ChooseFileToSave(choice, WLApp::Get().GetMainWnd());
  }
  const LayoutRunPlace former = GetRunPlace();
  const Saved ofFormer = saved_;
  const bool changedBeside = changedBeside_, fileChanged = HasFileChanged();
  if (target.empty() || !CDocument::DoSave(target, replace)) return false;
  if (!replace) {  // a copy was saved: the building's own file still lacks the changes
    saved_ = ofFormer;
    changedBeside_ = changedBeside;
  }
  if (GetPathName() != former.path) {  // the file has another path, which printed pages and logs contain
    PutLogsBack(ofFormer, former, fileChanged);
    WriteLogsOfFile(editor_.GetResults(), GetRunPlace(), former.baseName);
    UpdateAllViews(nullptr, static_cast<int>(LayoutHint::SelectionChanged));
  } else if (fileChanged && replace) {  // the logs next to the file may be those of somebody else's building
    WriteLogsOfFile(editor_.GetResults(), former, {});
  }
  return true;
}

bool WLDocument::OnSaveDocument(const std::string& path) {
  constexpr int NameOfLog = 20199;
  const std::string extension = GetExtension(path);
  try {
    const CWaitCursor wait;
    // A log with this extension would overwrite the building.
    if (std::ranges::any_of(GetRunLogs(), [&](const RunLog& log) { return EqualNoCase(extension, log.extension); }))
      throw SuiteError(Format(LoadText(NameOfLog), GetFileName(path), extension));
    WriteLayoutFile(path, content_);
  } catch (const SuiteError& error) {
    TellUser(error.what(), Severity::Error);
    return false;
  }
  content_.savedByVersion = GetProgramVersion().versionText;
  KeepSaved();
  return true;
}
