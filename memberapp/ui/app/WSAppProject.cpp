// The commands that create, open, save and close projects.
#include <set>

#include "memberapp/document/MemberContent.h"
#include "memberapp/ui/app/AppTexts.h"
#include "memberapp/ui/app/FileFilters.h"
#include "memberapp/ui/app/MembrixCommands.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSDocument.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/settings/WSSettingsSheet.h"
#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

void WSApp::AddProjectCommands() {
  const auto withProject = [this](CCmdUI& ui) { ui.Enable(IsProjectOpen()); };
  // Without a project, the commands to save and to close it apply to all open documents.
  const auto projectOrAll = [this](int projectText, int allText) {
    return [=, this](CCmdUI& ui) {
      ui.Enable(GetDocumentState() != DocumentState::None);
      ui.SetText(LoadText(GetDocumentState() == DocumentState::Documents ? allText : projectText));
    };
  };
  OnCommand(MembrixCommand::NewProject, &WSApp::OnNewProject);
  OnCommand(MembrixCommand::OpenProject, &WSApp::OnOpenProject);
  OnCommand(
      MembrixCommand::SaveProject, [this] { SaveProject(project_.GetPath()); },
      projectOrAll(AppText::SaveProject, AppText::SaveAll));
  OnCommand(
      MembrixCommand::SaveProjectAs, [this] { OnSaveProjectAs(); }, withProject);
  OnCommand(
      MembrixCommand::CloseProject, [this] { SaveProjectIfModified(false); },
      projectOrAll(AppText::CloseProject, AppText::CloseAll));
  OnCommand(
      MembrixCommand::ManageProject, [this] { EditSettings(SettingsPage::Project); }, withProject);
  OnCommand(MembrixCommand::CreateOrManageProject,
            [this] { SendCommand(IsProjectOpen() ? MembrixCommand::ManageProject : MembrixCommand::NewProject); });
}

// Prepares for another project by closing what is open. Returns Yes if the open documents are to join the new project,
// and Cancel if the user keeps everything as it is.
Answer WSApp::MakeRoomForProject(bool askClose) {
  switch (GetDocumentState()) {
    case DocumentState::Project: return SaveProjectIfModified(askClose) ? Answer::No : Answer::Cancel;
    case DocumentState::Documents: return AskAddOpenFiles();
    case DocumentState::None: break;
  }
  return Answer::No;
}

Answer WSApp::AskAddOpenFiles() {
  const Answer answer = AskUser({LoadText(AppText::AddOpenFiles), Severity::Question, Buttons::YesNoCancel});
  if (answer != Answer::No) return answer;
  if (!SaveAllDocuments()) return Answer::Cancel;
  CloseAllDocuments();
  return Answer::No;
}

void WSApp::AddOpenFilesToProject() {
  ApplyProjectDescription();
  for (const CDocument* document : CollectDocuments()) project_.AddFile(document->GetPathName());
}

void WSApp::OnNewProject() {
  const Answer join = MakeRoomForProject(true);
  if (join == Answer::Cancel) return;
  WSSettingsSheet sheet(GetMainWnd(), SettingsPage::Project, 0, {.settings = GetActiveSettings(), .newProject = true});
  if (sheet.DoModal() != IDOK) return;
  const SettingsDraft& draft = sheet.GetDraft();
  ProjectFile project;
  project.SetDescription(draft.settings.project);
  project.SetMaxOpenFiles(draft.maxOpenFiles);
  project.WriteAs(draft.projectPath);  // replaces the project file if there is one with this name
  project_ = std::move(project);
  AddToRecentFileList(project_.GetPath());
  TellFailures([&] { SaveAsDefault(draft); });
  if (join == Answer::Yes)
    AddOpenFilesToProject();
  else
    NewDocumentOfKind(GetSettings().preferences.StartMode);
  GetMainFrame().UpdateFrameTitle();
}

void WSApp::OnOpenProject() {
  FileChoice choice{.caption = LoadText(AppText::Open), .filters = {GetProjectFilter()}};
  if (const std::string path = ChooseFileToOpen(choice, GetMainWnd()); !path.empty()) OpenProject(path);
}

void WSApp::OpenProject(const std::string& path) {
  try {
    ProjectFile::Read(path);  // throws an error here, before anything is closed, if the file can't be read
    const Answer join = MakeRoomForProject(false);
    if (join == Answer::Cancel) return;
    project_ = ProjectFile::Read(path);  // read again, since the project may have just been saved
    if (join == Answer::Yes) AddOpenFilesToProject();
  } catch (const FileError& error) {
    return TellUser(error.what(), Severity::Error);
  }
  OpenProjectFiles();
  AddToRecentFileList(path);
  GetMainFrame().UpdateFrameTitle();
}

// If project files were copied to another folder, asks whether to use the copies. Users copy the folder of a job to
// begin another one: they would otherwise change the files of the first job.
void WSApp::AskForCopiedFiles() {
  const std::string copied = ListFirst(project_.FindCopiedFiles());
  if (copied.empty()) return;
  const std::string question = Format(LoadText(AppText::ProjectCopied), copied);
  if (AskUser({question, Severity::Question, Buttons::YesNo}) == Answer::Yes) project_.TakeCopiedFiles();
}

void WSApp::OpenProjectFiles() {
  const std::vector<std::string> missing = project_.RelocateMissingFiles();
  const std::set<std::string> isMissing(missing.begin(), missing.end());
  if (!missing.empty()) TellUser(Format(LoadText(AppText::FilesMissing), ListFirst(missing)));
  AskForCopiedFiles();
  CDocument* first = nullptr;
  CollectedMessages messages;
  for (const std::string& file : std::vector(project_.GetFiles())) {
    if (std::ssize(CollectDocuments()) >= project_.GetMaxOpenFiles()) break;
    CDocument* opened = isMissing.contains(file) ? nullptr : OpenProjectMember(file);
    if (!first) first = opened;
  }
  messages.Show();
  if (first) static_cast<WSDocument*>(first)->ActivateInputFrame();
}

CDocument* WSApp::OpenProjectMember(const std::string& path) {
  if (ResultIndexFromExtension(path) == ResultFile::Document) return OpenDocumentFile(path);
  TellUser(Format("%s: %s", path, LoadText(DocumentText::InvalidExtension)));
  return nullptr;
}

bool WSApp::SaveAllDocuments() {
  for (WSDocument* document : GetDocuments()) {
    document->CommitActivePane();
    if (!document->IsModified() && !document->GetPathName().empty()) continue;
    if (!document->DoFileSave()) return false;
  }
  return true;
}

bool WSApp::SaveProject(const std::string& path) {
  if (!SaveAllDocuments()) return false;
  if (!IsProjectOpen()) return true;
  if (path == project_.GetPath() && !project_.MayWrite()) return false;
  try {
    project_.WriteAs(path);
  } catch (const FileError& error) {
    TellUser(error.what(), Severity::Error);
    return false;
  }
  AddToRecentFileList(path);
  GetMainFrame().UpdateFrameTitle();
  return true;
}

void WSApp::OnSaveProjectAs() {
  FileChoice choice = ChooseProjectName(project_.GetPath());
  choice.caption = LoadText(AppText::SaveAs);
  if (const std::string path = ChooseFileToSave(choice, GetMainWnd()); !path.empty()) SaveProject(path);
}

bool WSApp::SaveProjectIfModified(bool askClose) {
  for (WSDocument* document : GetDocuments()) document->CommitActivePane();
  const auto ask = [&](int text, Buttons buttons) {
    return AskUser({FormatNumbered(LoadText(text), project_.GetFileName()), Severity::Question, buttons});
  };
  Answer save = Answer::No;
  if (project_.IsModified() || IsAnyDocumentModified())
    save = ask(IsProjectOpen() ? AppText::SaveProjectAndFiles : AppText::SaveAllFiles, Buttons::YesNoCancel);
  else if (askClose && IsProjectOpen())
    save = ask(AppText::AskCloseProject, Buttons::OkCancel);
  if (save == Answer::Cancel || (save == Answer::Yes && !SaveProject(project_.GetPath()))) return false;
  project_ = {};
  CloseAllDocuments();
  GetMainFrame().UpdateFrameTitle();
  return true;
}

void WSApp::ApplyProjectDescription() {
  for (WSDocument* document : GetDocuments())
    // The file of a document contains the description, so the document counts as modified.
    if (ApplyProjectDescription(*document)) document->SetModifiedFlag();
}

bool WSApp::ApplyProjectDescription(WSDocument& document) {
  WLProjectSettings& lines = document.GetDocumentSettings().project;
  if (!IsProjectOpen() || lines == project_.GetDescription()) return false;
  lines = project_.GetDescription();
  const AppliedSettings applied(document.GetSettings());
  document.UpdateAllViews(nullptr, MemberHint::SettingsChanged);
  return true;
}
