// Tests Tolvane without a window. If its exit code reports a success, it must have designed
// the saved building and written all results.
#include "common/app/ExitCode.h"
#include "common/edition/Program.h"
#include "common/units/RegionScope.h"
#include "layoutapp/files/LayoutFile.h"
#include "layoutapp/files/ProductDatabase.h"
#include "layoutapp/run/HiddenLayoutRun.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "tests/Folders.h"
#include "tests/robustness/FileCalls.h"
#include "tests/robustness/Mutator.h"
#include "tests/robustness/Rounds.h"

namespace {

class HiddenRounds {
 public:
  explicit HiddenRounds(REGION region) : region_(region), scope_(region) {
    RunningProgram = ProgramId::Tolvane;  // each test has its own process, so others aren't affected
    SetProgramStrings("tolvane");
    const std::string example = SourcePath("examples/tolvane/") + (IsUSA() ? "house-usa.qswu" : "house-canada.qswc");
    WriteLayoutFile(Name(), ReadLayoutFile(example, LayoutSettings()).content);
    example_ = ReadFile(Name());
  }

  void DamageFile(Round& round) {
    const FileBytes damaged = MutateBinary(example_, round);
    const int code = Run(round.Write(Name(), damaged));
    if (damaged == example_) return;
    CountOutcome(code == ExitCode::NoResult ? "refused" : "accepted");
    if (code != ExitCode::NoResult) ReportFault(Format("a damaged building ends with %d", code));
  }

  // Runs the program where it can't write its results. The exit code must not be that of a success.
  void WriteNowhere(Round& round) {
    const std::string path = round.Write(Name(), example_);
    const auto end = [&](const char* where, const std::function<void()>& prepare) {
      TellStep(where);
      const int code = RunTogether(1, [&](int) {
        prepare();
        return Run(path);
      })[0];
      if (code != ExitCode::NoResult) ReportFault(Format("%s: ends with %d", where, code));
      CountOutcome("refused");
    };
    end("a folder that can't be changed", [&] { MakeReadOnly(round.folder); });
    end("a full disk", [] { FillDiskAtFileCall(1); });
  }

  // Starts ten programs at the same time with an empty user folder, which each of them fills.
  void RunTen(Round& round) {
    EmptyDataFolders();
    constexpr int Programs = 10;
    std::vector<std::string> paths;
    for (int number = 0; number < Programs; ++number)
      paths.push_back(round.Write(Format("%d ", number) + Name(), example_));
    for (const int code : RunTogether(Programs, [&](int number) { return Run(paths[size_t(number)]); }))
      if (code != ExitCode::Passes) ReportFault(Format("one of ten programs ends with %d", code));
    std::vector<std::string> results;
    for (const std::string& path : ListFiles(round.folder, "*Results*.csv")) results.push_back(ReadTextFile(path));
    if (results.size() != Programs) ReportFault(Format("ten programs have written %d results", int(results.size())));
    for (const std::string& result : results)
      if (std::ranges::count(result, '\n') != std::ranges::count(results[0], '\n')) ReportFault("results differ");
    CountOutcome("ten programs");
  }

  // Kills the program while it replaces the results and logs of an earlier run.
  // Afterwards, each file must be complete or removed.
  void KillWhileReporting(Round& round) {
    const std::string path = round.Write(Name(), example_);
    Run(path);
    std::vector<SavedFile> files;
    // True if a file has as many lines as after a complete run. The texts can't be
    // compared, because they contain the time.
    const auto isWhole = [](const std::string& left, const std::string& saved) {
      return std::ranges::count(left, '\n') == std::ranges::count(saved, '\n');
    };
    for (const std::string& file : ListFiles(round.folder))
      if (file != path) files.push_back({file, true, isWhole});
    KillAtEveryPoint("results", files, [&] { Run(path); });
  }

 private:
  static std::string Name() { return IsUSA() ? "House.qswu" : "House.qswc"; }
  int Run(const std::string& path) const {
    TellStep("run " + path);
    return RunHiddenLayout({"-r", path}, SuiteBuild{region_}).value();
  }

  const REGION region_;
  const RegionScope scope_;
  FileBytes example_;
};

void RunHidden(REGION region, ShortRun rounds, void (HiddenRounds::*work)(Round&)) {
  RunRounds(region == REGION::USA ? rounds.usa : rounds.canada,
            [=] { return std::bind_front(work, std::make_shared<HiddenRounds>(region)); });
}

using Hidden = testing::TestWithParam<REGION>;
INSTANTIATE_TEST_SUITE_P(, Hidden, EachCountry, NameCountry);

TEST_P(Hidden, DamagedFiles) {
  RunHidden(GetParam(), {.usa = 5, .canada = 5}, &HiddenRounds::DamageFile);
}
TEST_P(Hidden, NowhereToWrite) {
  RunHidden(GetParam(), {.usa = 1}, &HiddenRounds::WriteNowhere);
}
TEST_P(Hidden, KilledWhileReporting) {
  RunHidden(GetParam(), {}, &HiddenRounds::KillWhileReporting);  // slow, so not in the usual test run
}
TEST_P(Hidden, TenPrograms) {
  RunHidden(GetParam(), {.canada = 1}, &HiddenRounds::RunTen);
}

}  // namespace
