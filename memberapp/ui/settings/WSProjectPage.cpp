#include "memberapp/ui/settings/WSProjectPage.h"

#include <algorithm>

#include "memberapp/ui/app/FileFilters.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSDocument.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/ui/Controls.h"

namespace {

namespace ProjectText {
enum : int { CreateProject = 692, LinesOfProject = 1438, LinesOfFile = 1439 };
}

}  // namespace

WSProjectPage::WSProjectPage(SettingsDraft& draft) : WSProjectLinesPage(draft), draft_(draft) {
  On(ProjectForm::Files, Notify::Selected, &WSProjectPage::EnableButtons);
  On(ProjectForm::Remove, Notify::Clicked, &WSProjectPage::OnRemove);
  On(ProjectForm::Open, Notify::Clicked, &WSProjectPage::OnOpen);
  On(ProjectForm::Close, Notify::Clicked, &WSProjectPage::OnClose);
}

void WSProjectPage::Exchange(CDataExchange& exchange) {
  WSProjectLinesPage::Exchange(exchange);
  draft_.maxOpenFiles = std::min(draft_.maxOpenFiles, ProjectFile::MostOpenFiles);
  exchange.Number(ProjectForm::MaxOpenFiles, draft_.maxOpenFiles, {1, ProjectFile::MostOpenFiles});
}

void WSProjectPage::ShowRules() {
  const bool open = WSApp::Get().IsProjectOpen(), ofProject = open || draft_.newProject;
  SetDlgItemText(ProjectForm::Help, LoadText(ofProject ? ProjectText::LinesOfProject : ProjectText::LinesOfFile));
  ShowDlgItem(ProjectForm::MaxOpenFiles, ofProject);
  ShowDlgItem(ProjectForm::FileGroup, open);
  if (open) FillList();
  if (draft_.newProject) GetSheet()->SetWindowText(LoadText(ProjectText::CreateProject));
}

bool WSProjectPage::OnKillActive() {
  if (!WSProjectLinesPage::OnKillActive()) return false;
  if (!draft_.newProject) return true;
  FileChoice choice = ChooseProjectName("");
  choice.caption = LoadText(ProjectText::CreateProject);
  draft_.projectPath = ChooseFileToSave(choice, this);
  return !draft_.projectPath.empty();
}

// --- the files of the open project ---

void WSProjectPage::FillList() {
  WSApp& app = WSApp::Get();
  ProjectFile& project = app.GetProject();
  project.RelocateMissingFiles();
  auto& list = Control<CListBox>(ProjectForm::Files);
  const std::vector<int> selected = list.GetSelItems();
  const int formerCount = list.GetCount();
  list.ResetContent();
  entries_.clear();
  for (const std::string& path : project.GetFiles()) {
    entries_.push_back({path, app.FindDocumentByPath(path)});
    const bool beside = GetFolder(path) == GetFolder(project.GetPath());
    list.AddString((beside ? GetFileName(path) : path) + (entries_.back().document ? "*" : ""));
  }
  for (const std::string& title : app.CollectUntitledTitles()) {
    entries_.push_back({"", app.FindUntitledDocument(title)});
    list.AddString("[" + title + "]");
  }
  if (list.GetCount() == formerCount)
    for (const int row : selected) list.SetSel(row);
  EnableButtons();
}

std::vector<WSProjectPage::Entry> WSProjectPage::GetSelected() const {
  std::vector<Entry> selected;
  for (const int row : Control<CListBox>(ProjectForm::Files).GetSelItems()) selected.push_back(entries_[row]);
  return selected;
}

void WSProjectPage::EnableButtons() {
  const std::vector<Entry> selected = GetSelected();
  EnableDlgItem(ProjectForm::Open, !selected.empty());
  EnableDlgItem(ProjectForm::Remove, !selected.empty());
  EnableDlgItem(ProjectForm::Close,
                std::any_of(selected.begin(), selected.end(), [](const Entry& entry) { return entry.document; }));
}

void WSProjectPage::OnRemove() {
  WSApp& app = WSApp::Get();
  for (const Entry& entry : GetSelected()) {
    if (entry.document && !app.CloseProjectDocument(entry.document)) break;
    app.GetProject().RemoveFile(entry.path);
  }
  FillList();
}

void WSProjectPage::OnOpen() {
  CDocument* first = nullptr;
  for (const Entry& entry : GetSelected()) {
    CDocument* document = entry.document ? entry.document : WSApp::Get().OpenProjectMember(entry.path);
    if (!first) first = document;
  }
  if (first) static_cast<WSDocument*>(first)->ActivateInputFrame();
  FillList();
}

void WSProjectPage::OnClose() {
  for (const Entry& entry : GetSelected())
    if (entry.document && !WSApp::Get().CloseDocument(entry.document)) break;
  FillList();
}
