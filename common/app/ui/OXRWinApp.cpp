#include "common/app/ui/OXRWinApp.h"

#include <optional>

#include "common/app/InstalledDocuments.h"
#include "common/app/VersionChecker.h"
#include "common/app/ui/CodesInForce.h"
#include "common/app/ui/OXRAboutDlg.h"
#include "common/app/ui/OXRWelcomeDlg.h"
#include "common/app/ui/OtherCountry.h"
#include "common/edition/EditionTable.h"
#include "common/edition/ProgramVersion.h"
#include "common/text/Spelling.h"
#include "common/units/Units.h"
#include "platform/core/AskUser.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/data/Desktop.h"
#include "platform/ui/Form.h"
#include "platform/ui/Help.h"
#include "platform/ui/Print.h"

namespace {

namespace StartText {
enum : int { CannotOpen = 11048, Newest = 64140, NoCheck = 64141, Standalone = 64142 };
}

InstalledVersion DescribeInstalledVersion() {
  const ProgramVersion& version = GetProgramVersion();
  const bool standalone = IsStandardEdition() && !GetEdition().suiteFolders;
  return {GetEditionRow(GetEdition().edition).key, standalone ? LoadText(StartText::Standalone) : version.productName,
          version.versionText, IsUSA() ? "USA" : "Canada", version.fileVersion};
}

// True if the host has a name that is reserved for examples, so that the page can't exist.
bool IsExampleAddress(const std::string& address) {
  const size_t host = address.find("://");
  return host != address.npos && address.substr(0, address.find('/', host + 3)).ends_with(".example");
}

void TellFailure(const std::string& reason) {
  if (!reason.empty()) TellUser(reason);
}

}  // namespace

OXRWinApp::OXRWinApp(std::string name) : CWinApp(std::move(name)) {
  OnCommand(ID_APP_ABOUT, [this] { OnAppAbout(); });
  OnCommand(Welcome, [this] { ShowWelcome(); });
  OnCommand(Update, [this] { CheckForUpdate(false); });
  OnCommand(ID_FILE_PRINT_SETUP, [] { ChoosePageSetup(!IsMetric()); });
  OnCommand(BeforeYouSign, ShowBeforeYouSign);
  const auto guide = [](bool CustomerOptions::*option) {
    return [option](CCmdUI& ui) {
      ui.Enable(GetEdition().*option);
      ui.Show(ui.enabled);
    };
  };
  for (const int command : {UserGuide, UserGuideOfLayout})
    OnCommand(
        command, [] { OpenGuide(GetUserGuideAddress()); }, guide(&CustomerOptions::englishUserGuide));
  OnCommand(
      FrenchUserGuide, [this] { TellFailure(OpenFrenchUserGuide(GetInstallation())); },
      guide(&CustomerOptions::frenchUserGuide));
}

bool OXRWinApp::StartProgram(const SuiteBuild& build) {
  if (!OXRApp::InitInstance(build)) return false;
  CResources::Program().LoadFolder(FindResource("common"));
  SetHelpSpelling(SpellForCountry);
  if (startOptions.findsProfile) LoadRecentFiles(GetProfile(), 8);
  if (!GetIconPath().empty()) SetIcon(GetIconPath());
  return true;
}

std::vector<std::string> OXRWinApp::GetFilesToOpen() const {
  std::vector<std::string> files = GetArguments();
  std::erase_if(files, [](const std::string& word) { return word.starts_with('-'); });
  return files;
}

bool OXRWinApp::StartupDocuments(bool automated) {
  const std::vector<std::string> files = GetFilesToOpen();
  for (const std::string& file : files) {
    if (OpenDocumentFile(AbsolutePath(file)) || IsProjectOpen()) continue;
    if (WasOpenedThere()) return false;
    const std::string question = FormatNumbered(LoadText(StartText::CannotOpen), file, GetProgramVersion().productName);
    if (AskUser({question, Severity::Question, Buttons::YesNo}) != Answer::Yes) return false;
  }
  if (files.empty() && automated) OnFileNew();
  if (CheckForUpdate(true)) return true;  // the program closes, so there is no welcome box
  if (startOptions.interactive && !automated) ShowWelcome();
  return true;
}

bool OXRWinApp::CheckForUpdate(bool atStartup) {
  const int stored = GetUpdateCheckSetting();
  std::optional<UpdateAnswer> answer;
  try {
    if (versionChecker_ && GetEdition().checkForUpdates && GetProgramId() != ProgramId::Tabwright)
      answer = versionChecker_->NeedUpdate(DescribeInstalledVersion(), atStartup && stored != 1 ? stored : 0);
  } catch (const std::exception&) {
    // A check that fails has the same effect as a program without a checker.
  }
  if (!answer) {
    if (!atStartup) TellUser(LoadText(StartText::NoCheck), Severity::Information);
    return false;
  }
  if (answer->setting != stored) SetUpdateCheckSetting(answer->setting);
  if (answer->mustEnd) {
    if (GetMainWnd()) GetMainWnd()->PostCommand(ID_APP_EXIT);  // asks about unsaved changes
    return true;
  }
  if (!atStartup && !answer->userWasTold) TellUser(LoadText(StartText::Newest), Severity::Information);
  return false;
}

void OXRWinApp::RunProgram(const std::string& addressOrPath) {
  if (IsExampleAddress(addressOrPath))
    ShowHelp("online");
  else
    TellFailure(addressOrPath.starts_with('/') ? OpenDocument(addressOrPath) : OpenAddress(addressOrPath));
}

void OXRWinApp::OpenGuide(const std::string& address) {
  if (IsExampleAddress(address))
    ShowFirstHelpPage();
  else
    RunProgram(address);
}

CodesInForce OXRWinApp::GetCodesInForce() const {
  return CodesInForce(GetDesignSettings());
}

void OXRWinApp::OnAppAbout() {
  OXRAboutDlg(*this).DoModal();
}
void OXRWinApp::ShowWelcome() {
  OXRWelcomeDlg(*this).DoModal();
}

// --- functions for the open documents ---

std::vector<CDocument*> OXRWinApp::CollectDocuments() const {
  std::vector<CDocument*> documents;
  for (const auto& kind : GetDocTemplates())
    for (const auto& document : kind->GetDocuments()) documents.push_back(document.get());
  return documents;
}

OXRWinApp::DocumentState OXRWinApp::GetDocumentState() const {
  if (IsProjectOpen()) return DocumentState::Project;
  return CollectDocuments().empty() ? DocumentState::None : DocumentState::Documents;
}

bool OXRWinApp::CloseDocument(CDocument* document) {
  if (!document || !document->SaveModified()) return false;
  document->OnCloseDocument();
  return true;
}

bool OXRWinApp::CloseProjectDocument(CDocument* document) {
  if (!document || !document->SaveModified()) return false;
  const std::string path = document->GetPathName();  // saving may have changed the path
  document->OnCloseDocument();
  RemoveFromProject(path);
  return true;
}

bool OXRWinApp::IsAnyDocumentModified() const {
  for (const CDocument* document : CollectDocuments())
    if (document->IsModified()) return true;
  return false;
}

CDocument* OXRWinApp::FindDocumentByPath(const std::string& path) const {
  for (CDocument* document : CollectDocuments())
    if (document->GetPathName() == path) return document;
  return nullptr;
}

std::vector<std::string> OXRWinApp::CollectUntitledTitles() const {
  std::vector<std::string> titles;
  for (const CDocument* document : CollectDocuments())
    if (document->GetPathName().empty()) titles.push_back(document->GetTitle());
  return titles;
}

CDocument* OXRWinApp::FindUntitledDocument(const std::string& title) const {
  for (CDocument* document : CollectDocuments())
    if (document->GetPathName().empty() && document->GetTitle() == title) return document;
  return nullptr;
}
