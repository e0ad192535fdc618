#include "common/app/ui/OXRWinApp.h"

#include "common/app/InstalledDocuments.h"
#include "common/app/ui/OXRAboutDlg.h"
#include "common/app/ui/OXRWelcomeDlg.h"
#include "common/edition/CustomerOptions.h"
#include "platform/core/AskUser.h"
#include "platform/core/Folders.h"
#include "platform/ui/Form.h"

namespace {

void TellFailure(const std::string& reason) {
  if (!reason.empty()) TellUser(reason);
}

}  // namespace

OXRWinApp::OXRWinApp(std::string name) : CWinApp(std::move(name)) {
  OnCommand(ID_APP_ABOUT, [this] { OnAppAbout(); });
  OnCommand(Welcome, [this] { ShowWelcome(); });
  const auto guide = [](int CustomerOptions::*option) {
    return [option](CCmdUI& ui) { ui.Enable(GetCustomer().*option != 0); };
  };
  for (const int command : {UserGuide, UserGuideOfLayout})
    OnCommand(
        command, [] { TellFailure(OpenUserGuide()); }, guide(&CustomerOptions::familyMenuEnabled));
  OnCommand(
      FrenchUserGuide, [this] { TellFailure(OpenFrenchUserGuide(GetInstallation())); },
      guide(&CustomerOptions::frenchUserGuide));
}

bool OXRWinApp::StartProgram(const SuiteBuild& build) {
  if (!OXRApp::InitInstance(build)) return false;
  CResources::Program().LoadFolder(FindResource("common"));
  if (startOptions.findsProfile) LoadRecentFiles(GetProfile(), 8);
  return true;
}

void OXRWinApp::OnAppAbout() {
  OXRAboutDlg(*this).DoModal();
}
void OXRWinApp::ShowWelcome() {
  OXRWelcomeDlg(*this).DoModal();
}

// --- open documents ---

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
