#include "memberapp/ui/app/WSDocument.h"

#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/report/summary/SummaryPanels.h"
#include "memberapp/ui/app/AppTexts.h"
#include "memberapp/ui/app/FileFilters.h"
#include "memberapp/ui/app/MembrixCommands.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSTextFrame.h"
#include "platform/core/DerivedFile.h"
#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/Menu.h"

UntitledNumber::UntitledNumber(DocumentKind kind) : kind_(kind) {
  while (!Taken().insert({kind_, number_}).second) ++number_;
}
UntitledNumber::~UntitledNumber() {
  Taken().erase({kind_, number_});
}

std::set<std::pair<DocumentKind, int>>& UntitledNumber::Taken() {
  static std::set<std::pair<DocumentKind, int>> taken;
  return taken;
}

WSDocument::WSDocument() {
  const auto addMode = [this](int command, DocumentKind kind) {
    OnCommand(
        command, [this, kind] { SwitchToMode(kind); },
        [this, kind](CCmdUI& ui) {
          ui.Enable(WSApp::Get().FindTemplate(kind) != nullptr);
          ui.SetRadio(GetDocumentKind() == kind);
        });
  };
  addMode(MembrixCommand::BeamMode, DocumentKind::Beam);
  addMode(MembrixCommand::ColumnMode, DocumentKind::Column);
  addMode(MembrixCommand::ConceptMode, DocumentKind::Concept);
  OnCommand(MembrixCommand::NextMode, &WSDocument::NextMode);
}

WSSettings WSDocument::GetSettings() const {
  return SettingsFor(WSApp::Get().GetSettings(), const_cast<WSDocument*>(this)->GetDocumentSettings());
}

std::string WSDocument::GetFileName() const {
  if (!GetPathName().empty()) return GetPathName();
  if (!untitled_) untitled_.emplace(GetDocumentKind());
  return WSApp::Get().GetWorkspace().GetUntitledPath(GetDocumentKind(), untitled_->Get());
}

void WSDocument::OnCloseDocument() {
  WSApp::Get().typedProject.reset();
  CDocument::OnCloseDocument();
}

void WSDocument::ActivateDocument() {
  GetSettings().Apply();
  WSApp::Get().SetCurrentKind(GetDocumentKind());
}

bool WSDocument::DiffersFromOwn(const WSSavedSettings& settings) const {
  WSSettings now = GetSettings();
  now.format = SettingsFor(WSApp::Get().GetSettings(), settings).format;
  return SettingsFor(WSApp::Get().GetSettings(), settings) != now;
}

void WSDocument::TakeSettings(const WSSavedSettings& settings) {
  if (DiffersFromOwn(settings)) SetModifiedFlag();
  GetDocumentSettings() = settings;
  const AppliedSettings applied(GetSettings());
  UpdateAllViews(nullptr, MemberHint::SettingsChanged);
}

bool WSDocument::CommitActivePane() {
  return CommitInput();
}

std::string WSDocument::GetOutdatedNotice() const {
  if (!AreResultsCurrent()) return LoadText(DocumentText::ResultsOutdated);
  return HasFormerMaterials() ? LoadText(DocumentText::MaterialsOutdated) : "";
}

bool WSDocument::HasFormerMaterials() const {
  const MemberWorkspace& workspace = WSApp::Get().GetWorkspace();
  return HasChanged(GetMaterialFiles(), workspace.GetMaterialsRead(), workspace.GetMaterialsNow());
}

std::string WSDocument::GetNotedText(ResultFile file) const {
  constexpr int NoVerdictText = 7914;
  const std::string notice = GetOutdatedNotice(), text = GetResultText(file);
  if (notice.empty() || text.starts_with(notice)) return text;
  const std::string verdict = Trim(LoadText(SummaryText::SectionPasses));
  return notice + "\n\n" + ReplaceAll(text, verdict, LoadText(NoVerdictText));
}

void WSDocument::NoteFormerMaterials() const {
  if (!HasFormerMaterials()) return;
  for (const ResultFile file : {ResultFile::DesignReport, ResultFile::CheckReport, ResultFile::Listing})
    if (const std::string path = GetResultPath(file); !path.empty() && !GetResultText(file).empty())
      TellFailures([&] { SaveDerivedFile(path, GetNotedText(file)); });
}

// --- Frames of the document ---

WSTextFrame* WSDocument::FindResultFrame(ResultFile file) const {
  for (const CView* view : GetViews())
    if (auto* frame = dynamic_cast<WSTextFrame*>(view->GetParentFrame()); frame && frame->GetResultFile() == file)
      return frame;
  return nullptr;
}

void WSDocument::CloseResultFrames() {
  for (const ResultFile file : AllResultFiles)
    if (WSTextFrame* frame = FindResultFrame(file)) frame->CloseWindow();
}

void WSDocument::ActivateInputFrame() {
  for (const CView* view : GetViews())
    if (CFrameWnd* frame = view->GetParentFrame(); frame && !dynamic_cast<WSTextFrame*>(frame))
      return frame->ActivateFrame();
}

void WSDocument::ShowContextMenu(CPoint screenPoint, bool withTextOption) {
  WSMainFrame& main = WSApp::Get().GetMainFrame();
  const auto entry = [&](int command, int text) {
    return MenuEntry{command, LoadText(text), main.QueryCommand(command).enabled};
  };
  std::vector entries{entry(ID_FILE_SAVE, AppText::Save), entry(ID_FILE_PRINT, AppText::Print),
                      entry(ID_FILE_PRINT_PREVIEW, AppText::PrintPreview)};
  if (withTextOption) entries.push_back(entry(MembrixCommand::OpenAsTextFile, AppText::OpenAsTextFile));
  if (const int command = TrackPopupMenu(entries, screenPoint)) main.SendCommand(command);
}

void WSDocument::SwitchToMode(DocumentKind kind) {
  if (kind == GetDocumentKind()) return;
  const std::vector<WSDocument*> open = WSApp::Get().GetDocuments(kind);
  if (open.empty())
    WSApp::Get().NewDocumentOfKind(kind);
  else
    open.front()->ActivateInputFrame();
}

void WSDocument::NextMode() {
  if (GetDocumentKind() == DocumentKind::Beam) return SwitchToMode(DocumentKind::Column);
  const bool toConcept = GetDocumentKind() == DocumentKind::Column && WSApp::Get().FindTemplate(DocumentKind::Concept);
  SwitchToMode(toConcept ? DocumentKind::Concept : DocumentKind::Beam);
}

// --- Saving the document ---

bool WSDocument::SaveModified() {
  return CommitActivePane() && CDocument::SaveModified();
}

bool WSDocument::DoSave(const std::string& path, bool replace) {
  if (!CommitActivePane()) return false;
  std::string target = path;
  if (target.empty()) {
    FileChoice choice = ChooseDocumentName(GetDocumentKind(), GetPathName().empty() ? GetTitle() : GetPathName());
    if (choice.folder.empty()) choice.folder = GetFolder(WSApp::Get().GetProject().GetPath());
    choice.caption = LoadText(replace ? AppText::SaveAs : AppText::SaveCopyAs);
    target = ChooseFileToSave(choice, WSApp::Get().GetMainWnd());
  }
  const std::string former = GetPathName();
  if (target.empty() || !CDocument::DoSave(target, replace)) return false;
  if (replace) WSApp::Get().GetProject().NoteSaved(former, target);
  return true;
}

bool WSDocument::OnSaveDocument(const std::string& path) {
  try {
    const CWaitCursor wait;
    WriteTo(path);
  } catch (const SuiteError& error) {
    TellUser(error.what(), Severity::Error);
    return false;
  }
  SetModifiedFlag(false);
  WSApp::Get().OnDocumentSaved(path);
  return true;
}
