// Creating, opening and saving beam and column documents.
#include "common/errors/MError.h"
#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/document/SuggestedSections.h"
#include "memberapp/files/MemberFiles.h"
#include "memberapp/transfer/AnswerFile.h"
#include "memberapp/transfer/TransferFile.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMemberDoc.h"

bool WSMemberDoc::OnNewDocument() {
  if (!MemberWorkspace::CheckDatabase(GetDocumentKind())) return false;
  content_ = WSApp::Get().GetWorkspace().MakeNewContent(GetDocumentKind());
  if (WSApp::Get().typedProject) content_.settings.project = *WSApp::Get().typedProject;
  return true;
}

bool WSMemberDoc::OnOpenDocument(const std::string& path) {
  if (!MemberWorkspace::CheckDatabase(GetDocumentKind())) return false;
  MErrorArray log;
  const std::optional<OpenedMember> opened =
      OpenMemberDocument(path, GetDocumentKind(), WSApp::Get().GetWorkspace(), log);
  if (!opened) return false;
  log.ShowAndEmpty();
  content_ = opened->content;
  results_ = ReadRunResults(content_, WSApp::Get().GetSettings(), {.documentPath = path});
  if (results_.IsAvailable(ResultFile::DesignReport) && results_.marks.contains(MarkDesign()))
    suggestions_ = FindSuggestedSectionsAgain(content_, WSApp::Get().GetSettings());
  SetModifiedFlag(opened->modified);
  return true;
}

std::string WSMemberDoc::MarkDesign() const {
  return GetDesignMark(content_, WSApp::Get().GetSettings());
}

std::vector<std::string> WSMemberDoc::GetMaterialFiles() const {
  std::vector<std::string> files;
  if (const MaterialEntry* own = GetMember().GetMaterial()) files.push_back(own->fileName);
  for (const auto& support : GetMember().data.supportingMembers)
    if (const MaterialEntry* material = support->GetMaterial();
        material && support->data.databaseType != DatabaseType::NoWood)
      files.push_back(material->fileName);
  return files;
}

void WSMemberDoc::RenewReportsOf(RunResults& results, const std::string& path) {
  MErrorArray log;
  RenewReports(results, content_, WSApp::Get().GetSettings(), GetRunPlace(path), log);
  log.ShowAndEmpty();
}

// Saves the document. If it gets a new name, its results are saved with that name
// too, so that a copy has its own results.
bool WSMemberDoc::OnSaveDocument(const std::string& path) {
  carried_.reset();
  if (!WSDocument::OnSaveDocument(path)) return false;
  if (path == GetFileName()) return true;
  carried_ = results_;
  RenewReportsOf(*carried_, path);
  return true;
}

void WSMemberDoc::SetPathName(const std::string& path, bool addToRecent) {
  WSDocument::SetPathName(path, addToRecent);
  if (!carried_) return;
  results_ = *std::exchange(carried_, {});
  NoteFormerMaterials();
  UpdateAllViews(nullptr, MemberHint::Designed);
}

void WSMemberDoc::WriteTo(const std::string& path) {
  SaveMemberDocument(content_, path);
}

void WSMemberDoc::LoadTransferFile(std::unique_ptr<TransferFile> request, std::string outputPath, MErrorArray& log) {
  MemberWorkspace& workspace = WSApp::Get().GetWorkspace();
  content_ = request->ReadMember(workspace.settings, workspace.defaultMembers, log);
  transfer_ = std::move(request);
  transferOutputPath_ = std::move(outputPath);
  SetModifiedFlag();
}

// Writes the answer to another program's request. If a Run has no results, it removes the answer of
// an earlier Run, which no longer applies.
void WSMemberDoc::WriteTransferOutput() {
  if (!transfer_ || transferOutputPath_.empty()) return;
  TellFailures([this] {
    if (results_.HasResults())
      transfer_->WriteTransferOutput(transferOutputPath_, content_, results_, GetOutdatedNotice());
    else if (transferAnswered_)
      RemoveAnswer(transferOutputPath_);
    transferAnswered_ = results_.HasResults();
  });
}
