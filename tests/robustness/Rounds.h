#pragma once
// Rounds of bad input, which depend on a seed. They run in a child process that can only change its own folder. After a
// crash or a hang, the next child process continues with the next round, so that one long run finds every fault.
//
//   ROBUSTNESS_SEED     the seed; 1 if not set
//   ROBUSTNESS_ROUNDS   number of rounds of each test; ./test runs only a few
//   ROBUSTNESS_SECONDS  time limit for each test
//   ROBUSTNESS_REPLAY   runs only the round with this number, prints its steps and keeps its folder
//   ROBUSTNESS_EDITION  the number of a firm's edition, for the test Entered.Members
//
//   ROBUSTNESS_ROUNDS=2000 build/check/bin/test_robustness_membrix --gtest_filter='*Files*'
//
// Names of tests say what a round does. ...Files: opens damaged files of this kind. ...Events: uses the windows at
// random. Kills, FullDisk: saves in a process that is killed, or on a disk that is full. Numbers: changes one number in
// the file of a design that fails. Pairs: types into a field and then uses another control, with and without the Tab
// key in between.
#include <gtest/gtest.h>

#include <functional>
#include <optional>
#include <random>
#include <string>
#include <vector>

#include "common/edition/SuiteBuild.h"

class CWnd;

// A round of a test: its number, its folder and its random numbers. The same seed, number and name of the test give the
// same round, whatever ran before. So a test gets other rounds when it is renamed.
class Round {
 public:
  Round(uint32_t seed, int number, std::string folder);

  const int number;
  const std::string folder;  // of this round; it has no files in it at first
  std::mt19937 random;

  size_t Below(size_t count) { return random() % count; }
  template <class List>
  const auto& Pick(const List& list) {
    return list[Below(std::size(list))];
  }
  // Writes a file into the folder and returns its path.
  std::string Write(const std::string& name, const std::vector<uint8_t>& content) const;
  // Uses the open windows at random. `rest` is called between two events, while no dialog is open.
  void WorkAtRandom(int events, const std::function<void()>& rest = {});
  int answers = 0;  // the number of answers to message boxes and file dialogs
};

// The function that does the work of a round.
using RoundWork = std::function<void(Round&)>;
// InTurn: one process does a round after the other. Apart: each round runs in a separate process that begins in the
// state after `prepare`, so the tested program starts only once.
enum class RoundOrder { InTurn, Apart };
// Runs the rounds of a test: `shortRun` rounds in the usual test run. Calls `prepare` once in each child process, with
// SUITE_DATA set, to get the function for its rounds. The calling process must not have opened a window before.
void RunRounds(int shortRun, const std::function<RoundWork()>& prepare, RoundOrder order = RoundOrder::InTurn);

// --- Functions that tests call during a round ---
void TellStep(const std::string& step);  // names the present step for reports of faults; restarts the watchdog
void CountOutcome(const char* outcome);  // counts outcomes such as "accepted"; the test prints the sums
void ReportFault(const std::string& fault);
void ExpectNumbers(const std::string& text);  // reports a fault if the text contains "nan" or "inf"
void ExpectNumbers(const CWnd& window);
// Reports a fault if `passes` returns true although a value was NaN. The texts of the design may not reveal this,
// because comparisons with NaN are false, and a maximum ignores it. But the processor remembers that it has occurred.
void ExpectPassToRestOnNumbers(const std::function<bool()>& passes);
// Deletes what programs have stored in the data folders, so that the next program starts as if for the first time.
void EmptyDataFolders();
// Restores the folders that a program fills when it starts. Files that may be open are overwritten, not replaced.
void CopyAfresh(const std::string& from, const std::string& to);

// Runs separate processes at the same time. Returns their exit codes, -1 for one that crashed.
std::vector<int> RunTogether(int count, const std::function<int(int number)>& work);

// Copies the process, with its open windows. Returns nothing in the copy, which has to end with _exit. The original
// waits for that, and gets the exit code of the copy, or -1 if it crashed.
std::optional<int> GoOnInCopy();

// A file that a save writes, and the state in which an interrupted save may leave it.
struct SavedFile {
  std::string path;
  bool mayBeGone = false;  // true: may be deleted, so that an old result isn't taken for the new one
  // For files that contain the time: true if the file is as complete as that of a save without interruption.
  std::function<bool(const std::string& left, const std::string& saved)> isWhole = {};
};
// Runs `save` in a process that is killed at its first call that changes a file, then at its second, and so on until
// the save is complete. After each run, every file must be unchanged or completely saved.
void KillAtEveryPoint(const std::string& name, const std::vector<SavedFile>& files, const std::function<void()>& save);
// Runs `save` with a disk that becomes full at its first write, then at its second, and so on. If
// `save` returns true, everything must be saved.
void FillDiskAtEveryPoint(const std::string& name, const std::vector<SavedFile>& files,
                          const std::function<bool()>& save);

// What interrupts a save: the process is killed, or the disk becomes full.
enum class Trouble { Kills, FullDisk };
// Runs KillAtEveryPoint or FillDiskAtEveryPoint. A save that throws a SuiteError doesn't count as complete.
void SaveInTrouble(Trouble trouble, const std::string& name, const std::vector<SavedFile>& files,
                   const std::function<bool()>& save);

// The number of rounds in the usual test run. Starting a program is slow, so most
// tests leave one country to the long run.
struct ShortRun {
  int usa = 0, canada = 0;
};

inline const auto EachCountry = testing::Values(REGION::USA, REGION::Canada);
inline std::string NameCountry(const testing::TestParamInfo<REGION>& country) {
  return country.param == REGION::USA ? "USA" : "Canada";
}
