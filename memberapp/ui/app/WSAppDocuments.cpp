// Creating, opening and closing documents.
#include <algorithm>

#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/files/FileKinds.h"
#include "memberapp/ui/app/AppTexts.h"
#include "memberapp/ui/app/FileFilters.h"
#include "memberapp/ui/app/MembrixCommands.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSDocTemplate.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "memberapp/ui/app/WSNewTypeDlg.h"
#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

void WSApp::AddDocumentCommands() {
  OnCommand(ID_FILE_NEW, [this] { OnFileNew(); });
  OnCommand(ID_FILE_OPEN, [this] { OnFileOpen(); });
  const auto addNew = [this](int command, DocumentKind kind) {
    OnCommand(
        command, [this, kind] { NewDocumentOfKind(kind); },
        [this, kind](CCmdUI& ui) { ui.Enable(FindTemplate(kind)); });
  };
  addNew(MembrixCommand::NewConcept, DocumentKind::Concept);
  addNew(MembrixCommand::NewBeam, DocumentKind::Beam);
  addNew(MembrixCommand::NewColumn, DocumentKind::Column);
}

std::vector<WSDocTemplate*> WSApp::GetTemplates() const {
  std::vector<WSDocTemplate*> templates;
  for (const auto& each : GetDocTemplates()) templates.push_back(static_cast<WSDocTemplate*>(each.get()));
  return templates;
}

WSDocTemplate* WSApp::FindTemplate(DocumentKind kind) const {
  for (WSDocTemplate* each : GetTemplates())
    if (each->GetDocumentKind() == kind) return each;
  return nullptr;
}

std::vector<WSDocument*> WSApp::GetDocuments(DocumentKind kind) const {
  std::vector<WSDocument*> documents;
  for (CDocument* each : CollectDocuments())
    if (auto* document = static_cast<WSDocument*>(each);
        kind == DocumentKind::None || document->GetDocumentKind() == kind)
      documents.push_back(document);
  return documents;
}

WSDocument* WSApp::GetActiveDocument() const {
  return GetMainWnd() ? static_cast<WSDocument*>(GetMainWnd()->GetActiveDocument()) : nullptr;
}

WSMemberDoc* WSApp::GetCurrentMemberDocument() const {
  return dynamic_cast<WSMemberDoc*>(GetActiveDocument());
}

// --- Creating documents ---

WSDocument* WSApp::NewDocumentOfKind(DocumentKind kind) {
  // The program has at most one concept open, so the old one is closed first. If the
  // user cancels this, there is no new document.
  if (kind == DocumentKind::Concept && !CloseDocumentsOfKind(kind)) return nullptr;
  WSDocTemplate* found = FindTemplate(kind);
  return (found ? found : FindTemplate(DocumentKind::Beam))->NewDocument();
}

void WSApp::OnFileNew() {
  WSNewTypeDlg dialog(GetTemplates(), GetSettings().preferences.StartMode, GetMainWnd());
  if (dialog.DoModal() != IDOK) return;
  if (dialog.GetChosenKind() == DocumentKind::None)
    OnNewProject();
  else
    NewDocumentOfKind(dialog.GetChosenKind());
}

// --- Opening files ---

void WSApp::OnFileOpen() {
  FileChoice choice{.caption = LoadText(AppText::Open)};
  for (const WSDocTemplate* each : GetTemplates()) choice.filters.push_back(each->kind.filter);
  choice.filters.insert(choice.filters.end(), {"MEMBRIX 1.0 (*.qz)", GetProjectFilter()});
  choice.filters.insert(choice.filters.begin(), JoinFilters("All that Membrix opens", choice.filters));
  choice.filters.push_back("All Files (*)");
  std::vector<std::string> paths = ChooseFilesToOpen(choice, GetMainWnd());
  if (paths.empty()) return;
  if (ClassifyFile(paths.front()).type == FileClass::Project) return OpenProject(paths.front());
  if (DocumentKindFromExtension(paths.front()) == DocumentKind::Concept) paths.resize(1);
  if (!AskToAddToProject(paths)) return;
  for (auto path = paths.rbegin(); path != paths.rend(); ++path)  // so that the first file ends up in front
    if (const CDocument* opened = OpenDocumentFile(*path); opened && IsProjectOpen())
      project_.AddOpenedFile(opened->GetPathName());
}

bool WSApp::AskToAddToProject(const std::vector<std::string>& paths) {
  const auto isListed = [this](const std::string& path) { return project_.ContainsFile(path); };
  if (!IsProjectOpen() || std::all_of(paths.begin(), paths.end(), isListed)) return true;
  const std::string& question = LoadText(paths.size() == 1 ? AppText::AddFile : AppText::AddFiles);
  return AskUser({question, Severity::Question, Buttons::OkCancel}) == Answer::Ok;
}

CDocument* WSApp::OpenDocumentFile(const std::string& path) {
  CDocument* opened = nullptr;
  TellFailures([&] { opened = OpenClassifiedFile(ClassifyFile(path)); });
  return opened;
}

// Reads an open document again if the user wants to discard changes. If the file cannot
// be read any more, the open document stays.
WSDocument* WSApp::ReadAgain(WSDocument& open) {
  open.ActivateInputFrame();
  CDocument* again = open.GivesWayToFile() ? open.GetDocTemplate()->OpenDocumentFile(open.GetPathName()) : nullptr;
  if (!again) return &open;
  open.OnCloseDocument();
  return static_cast<WSDocument*>(again);
}

CDocument* WSApp::OpenClassifiedFile(const FileToOpen& file) {
  if (file.type == FileClass::Transfer) return OpenTransferFile(file.path);
  if (file.type == FileClass::FirstVersion) return ConvertFirstVersionFile(file.path);
  if (file.type == FileClass::Project) {
    OpenProject(file.path);
    return project_.GetPath() == file.path ? GetActiveDocument() : nullptr;
  }
  if (!FindTemplate(file.kind)) throw SuiteError(LoadText(DocumentText::InvalidExtension));
  if (!file.resultPath.empty() && !FileExists(file.path))
    throw SuiteError(Format(LoadText(DocumentText::NoDocumentOfResult), file.path, file.resultPath));
  auto* document = static_cast<WSDocument*>(FindDocumentByPath(file.path));
  if (document)
    document = ReadAgain(*document);
  else
    document = FindTemplate(file.kind)->OpenInPlace(file.path, [&](const WSDocument& made) {
      return file.kind != DocumentKind::Concept || CloseDocumentsOfKind(file.kind, &made);
    });
  if (document && file.output != ResultFile::Document) document->ShowResultFrame(file.output);
  return document;
}

// --- Closing and saving documents ---

bool WSApp::CloseDocumentsOfKind(DocumentKind kind, const WSDocument* made) {
  for (WSDocument* document : GetDocuments(kind)) {
    if (document == made) continue;
    document->CommitActivePane();
    const bool modified = document->IsModified();
    const std::string question =
        FormatNumbered(LoadText(modified ? AppText::SaveBeforeClosing : AppText::CloseFile), document->GetTitle());
    const Answer answer = AskUser({question, Severity::Question, modified ? Buttons::YesNoCancel : Buttons::OkCancel});
    if (answer == Answer::Cancel || (answer == Answer::Yes && !document->DoFileSave())) return false;
    document->OnCloseDocument();
  }
  return true;
}

void WSApp::OnDocumentSaved(const std::string& path) {
  if (IsProjectOpen()) project_.AddFile(path);
  TellFailures([this] { workspace_->SaveFloorLibrary(); });
}
