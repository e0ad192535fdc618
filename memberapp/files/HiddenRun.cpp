#include "memberapp/files/HiddenRun.h"

#include <algorithm>
#include <cstdio>

#include "common/app/OXRApp.h"
#include "common/errors/MError.h"
#include "memberapp/document/DocumentTexts.h"
#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/document/ResultStore.h"
#include "memberapp/document/Run.h"
#include "memberapp/files/FileKinds.h"
#include "memberapp/files/MemberFiles.h"
#include "memberapp/report/ReportRenderers.h"
#include "memberapp/transfer/AnswerFile.h"
#include "memberapp/transfer/TransferFile.h"
#include "platform/core/AskUser.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"

namespace {

using Switch = MembrixCommandLine::Switch;

class HiddenApp : public OXRApp {
 public:
  ProgramId GetProgramId() const override { return ProgramId::Membrix; }
  int GetMainMenuId() const override { return ProgramTitleText; }

 private:
  static constexpr int ProgramTitleText = 2;
};

Switch ReadSwitch(const std::string& argument) {
  const std::string word = ToLower(argument);
  return word == "-d"   ? Switch::Design
         : word == "-r" ? Switch::DesignWithCsv
         : word == "-x" ? Switch::Transfer
                        : Switch::None;
}

[[noreturn]] void RefuseKind(const std::string& path) {
  throw SuiteError(Format(LoadText(DocumentText::NotABeamOrColumn), GetFileName(path)));
}

// True if sections were tried and none passed. False if the member couldn't be analysed.
bool SearchedInVain(const RunResults& results) {
  return results.outcome == RunOutcome::NoSection && (IsTable(results.kind) || results.member->results.closest);
}

int ReportOutcome(const RunResults& results) {
  const bool printed =
      std::fputs(results.GetText(results.GetMainReport()).c_str(), stdout) >= 0 && std::fflush(stdout) == 0;
  if (!printed) TellUser(LoadText(DocumentText::ReportNotPrinted), Severity::Error);
  if (results.outcome == RunOutcome::NoSection) TellUser(LoadText(DocumentText::NoSectionFound));
  if (results.HasResults() && !results.Passed()) TellUser(LoadText(DocumentText::SectionFails));
  if (!printed || !results.filesWritten || !(results.HasResults() || SearchedInVain(results)))
    return ExitCode::NoResult;
  return results.Passed() ? ExitCode::Passes : ExitCode::Fails;
}

// Counts the loads, without openings and points of interest. A run removes loads that the member can't have. If fewer
// loads are left after the run, its results are refused.
int CountLoads(const MemberContent& content) {
  const WLoadArray loads = content.GetMember().GetAllLoads();
  return static_cast<int>(std::ranges::count_if(
      loads, [](const WLoad* load) { return load->GetMemberLoadType() < WMemberLoadType::PointOfInterest; }));
}

class HiddenDesign {
 public:
  HiddenDesign(const MembrixCommandLine& command, MemberWorkspace& workspace)
      : command_(command), workspace_(workspace) {}

  int DesignRequest(TransferFile& request) {
    const DocumentKind kind = request.GetCommand().kind;
    if (kind == DocumentKind::Concept) RefuseKind(command_.file);
    if (!MemberWorkspace::CheckDatabase(kind)) return ExitCode::NoResult;
    MemberContent content = request.ReadMember(workspace_.settings, workspace_.defaultMembers, log_);
    // A report next to the request could replace that of a document with the same name.
    const RunPlace place = GetPlace(command_.file, /*withReports=*/false);
    if (!log_.IsEmpty()) return Refuse(content, place);
    const int loads = CountLoads(content);
    const RunResults results = Run(content, place);
    if (CountLoads(content) < loads) return Refuse(content, place);
    if (!command_.transferOutput.empty() && results.HasResults())
      request.WriteTransferOutput(command_.transferOutput, content, results);
    return ReportOutcome(results);
  }

  int DesignDocument() {
    const FileToOpen file = ClassifyFile(command_.file);
    if (file.kind != DocumentKind::Beam && file.kind != DocumentKind::Column) RefuseKind(command_.file);
    if (!MemberWorkspace::CheckDatabase(file.kind)) return ExitCode::NoResult;
    std::optional<OpenedMember> opened = OpenMemberDocument(file.path, file.kind, workspace_, log_);
    if (!opened) return ExitCode::NoResult;
    // Refuses a file if the catalogue lacks its species or grade: the design would choose other ones.
    const RunPlace place = GetPlace(file.path, /*withReports=*/true);
    if (!log_.IsEmpty()) return Refuse(opened->content, place);
    const int loads = CountLoads(opened->content);
    const RunResults results = Run(opened->content, place);
    return CountLoads(opened->content) < loads ? Refuse(opened->content, place) : ReportOutcome(results);
  }

 private:
  RunPlace GetPlace(const std::string& path, bool withReports) const {
    return {.documentPath = path, .withCsv = command_.mode == Switch::DesignWithCsv, .withReports = withReports};
  }

  // Ends a run that can't design the member: deletes the results of earlier runs, shows
  // the messages, and returns the exit code.
  int Refuse(const MemberContent& content, const RunPlace& place) {
    RunResults none;
    ResultStore(content, workspace_.settings.preferences, place).Replace(none, log_);
    log_.ShowAndEmpty();
    return ExitCode::NoResult;
  }

  RunResults Run(MemberContent& content, const RunPlace& place) {
    RunResults results = RunMember(content, workspace_.settings, place, log_);
    log_.ShowAndEmpty();
    // The names of tables contain the version of the program, so the user is told where they are.
    for (const ResultsCsv file : {ResultsCsv::DesignCheck, ResultsCsv::DesignResults, ResultsCsv::AnalysisResults})
      if (results.filesWritten && !results.csvTexts[static_cast<size_t>(file)].empty())
        TellUser(Format(LoadText(DocumentText::TableSaved), GetResultsCsvPath(place.documentPath, file)),
                 Severity::Information);
    return results;
  }

  const MembrixCommandLine& command_;
  MemberWorkspace& workspace_;
  MErrorArray log_;
};

std::optional<int> RunCommand(const MembrixCommandLine& command, const SuiteBuild& build) {
  // Removes the answer of an earlier run. If this run fails, that answer must not be mistaken for its own.
  if (!command.transferOutput.empty()) RemoveAnswer(command.transferOutput, command.file);
  std::optional<TransferFile> request;
  if (command.mode == Switch::Transfer || ClassifyFile(command.file).type == FileClass::Transfer)
    request.emplace(command.file);
  if (command.mode == Switch::Transfer && !request->GetCommand().silent) return std::nullopt;

  HiddenApp app;
  if (!app.InitInstance(build)) return ExitCode::NoResult;
  const std::unique_ptr<MemberWorkspace> workspace = MemberWorkspace::Start(app);
  if (!workspace) return ExitCode::NoResult;
  HiddenDesign design(command, *workspace);
  return request ? design.DesignRequest(*request) : design.DesignDocument();
}

}  // namespace

bool IsDesignSwitch(const std::string& argument) {
  return ReadSwitch(argument) != Switch::None;
}

std::optional<MembrixCommandLine> ParseCommandLine(const std::vector<std::string>& arguments) {
  if (arguments.empty()) return MembrixCommandLine();
  const size_t count = arguments.size();
  switch (const Switch mode = ReadSwitch(arguments[0])) {
    case Switch::None:
      if (arguments[0].starts_with('-')) return std::nullopt;
      return MembrixCommandLine{.file = arguments[0]};
    case Switch::DesignWithCsv:
      if (count == 1) return MembrixCommandLine();
      [[fallthrough]];
    case Switch::Design:
      if (count == 2) return MembrixCommandLine{mode, arguments[1]};
      break;
    case Switch::Transfer:
      if (count == 2 || count == 3) return MembrixCommandLine{mode, arguments[1], count == 3 ? arguments[2] : ""};
  }
  return std::nullopt;
}

std::optional<int> RunHidden(const std::vector<std::string>& arguments, const SuiteBuild& build) {
  const std::optional<MembrixCommandLine> command = ParseCommandLine(arguments);
  if (command && command->mode == Switch::None) return std::nullopt;
  try {
    if (!command) {
      TellUser(LoadText(DocumentText::CommandLine), Severity::Error);
      return ExitCode::WrongCommandLine;
    }
    return RunCommand(*command, build);
  } catch (const SuiteError& error) {
    TellUser(error.what(), Severity::Error);
    return ExitCode::NoResult;
  }
}
