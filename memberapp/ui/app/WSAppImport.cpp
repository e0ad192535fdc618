// Opens files that become documents with another name: requests of other programs, and files of version 1.0.
#include <algorithm>
#include <filesystem>

#include "common/errors/MError.h"
#include "common/text/NameList.h"
#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/files/FileKinds.h"
#include "memberapp/files/HiddenRun.h"
#include "memberapp/files/RawMemberFiles.h"
#include "memberapp/transfer/TransferFields.h"
#include "memberapp/transfer/TransferFile.h"
#include "memberapp/ui/app/AppTexts.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSDocTemplate.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"

namespace {

// Returns the command line if it names this request after -x.
std::optional<MembrixCommandLine> FindTransferCommand(const std::vector<std::string>& arguments,
                                                      const std::string& request) {
  std::optional<MembrixCommandLine> command = ParseCommandLine(arguments);
  const bool named = command && command->mode == MembrixCommandLine::Switch::Transfer &&
                     AbsolutePath(command->file) == AbsolutePath(request);
  return named ? command : std::nullopt;
}

bool AreInOneFolder(const std::string& file, const std::string& other) {
  std::error_code missing;
  return std::filesystem::equivalent(GetFolder(file), GetFolder(other), missing) && !missing;
}

// Returns true if a document may be saved at `target`, the path that is named in the file of a request. Asks the user
// first if the document would replace a file, or if the path is in another folder than the request, which may come from
// a stranger. `byTransfer`: a program has started Membrix with -x, and knows where it wants the document.
bool MaySaveRequested(const std::string& target, const std::string& request, bool byTransfer) {
  if (FileExists(target))
    return AskUser({Format(LoadText(AppText::ReplaceFile), target), Severity::Warning, Buttons::YesNo}) == Answer::Yes;
  if (byTransfer || AreInOneFolder(target, request)) return true;
  const std::string question = Format(LoadText(AppText::SaveElsewhere), GetFileName(request), target);
  return AskUser({question, Severity::Question, Buttons::YesNo}) == Answer::Yes;
}

bool ConfirmConversion(const std::string& name, const std::vector<DocumentKind>& parts) {
  std::string newNames;
  for (const DocumentKind kind : parts) AppendToList(newNames, GetConvertedPath(name, kind));
  const int question = parts.size() == 1 ? AppText::ConvertToOneFile : AppText::ConvertToFiles;
  return AskUser({Format(LoadText(question), name, newNames, name), Severity::Question, Buttons::OkCancel}) ==
         Answer::Ok;
}

}  // namespace

CDocument* WSApp::OpenTransferFile(const std::string& path) {
  auto request = std::make_unique<TransferFile>(path);
  const TransferFile& kept = *request;
  const DocumentKind kind = request->GetCommand().kind;
  MErrorArray log;
  if (kind == DocumentKind::Concept) {
    if (!FindTemplate(kind)) return nullptr;
    WSDocument* document = FindTemplate(kind)->NewDocument([&](WSDocument& made) {
      TransferLog found{log, {}};
      made.GetDocumentSettings() = request->ReadProjectSetup(GetSettings(), found);
      return CloseDocumentsOfKind(kind, &made);
    });
    log.ShowAndEmpty();
    return document;
  }
  const std::optional<MembrixCommandLine> command = FindTransferCommand(GetArguments(), path);
  const std::string output =
      command && !command->transferOutput.empty() ? AbsolutePath(command->transferOutput) : std::string();
  auto* document = static_cast<WSMemberDoc*>(FindTemplate(kind)->NewDocument([&](WSDocument& made) {
    static_cast<WSMemberDoc&>(made).LoadTransferFile(std::move(request), output, log);
    return true;
  }));
  log.ShowAndEmpty();
  if (!document || kept.GetCommand().silent) return document;
  const std::string target = AbsolutePath(kept.GetSavePath(document->GetMember().data.description));
  if (!FindDocumentByPath(target) && MaySaveRequested(target, AbsolutePath(path), command.has_value()))
    document->DoSave(target);
  return document;
}

// Converts a file of version 1.0. The file may contain a concept, a beam and a column, and
// each becomes a document with its own file.
CDocument* WSApp::ConvertFirstVersionFile(const std::string& path) {
  std::vector<DocumentKind> parts = ListFirstVersionParts(path);
  std::erase_if(parts, [this](DocumentKind kind) { return !FindTemplate(kind); });
  if (parts.empty()) throw SuiteError(Format(LoadText(AppText::FirstVersionEmpty), GetFileName(path)));
  if (!CloseDocumentsOfKind(DocumentKind::None)) throw SuiteError(LoadText(AppText::CloseBeforeFirstVersion));
  if (!ConfirmConversion(GetFileName(path), parts)) return nullptr;
  // The kind of document that the user works with comes last, so that it stays in front.
  std::stable_partition(parts.begin(), parts.end(), [this](DocumentKind kind) { return kind != currentKind_; });
  CDocument* last = nullptr;
  for (const DocumentKind kind : parts) {
    const std::string converted = GetConvertedPath(path, kind);
    CDocument* document = FindTemplate(kind)->NewDocument([&](WSDocument& made) {
      made.SetTitle(GetFileName(converted));
      return made.OnOpenDocument(path) && made.DoSave(FileExists(converted) ? "" : converted);
    });
    if (document) last = document;
  }
  return last;
}
