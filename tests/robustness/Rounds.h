#pragma once
// Seeded rounds of bad input. They run in a child process that is confined to a folder of its own; after a crash or a
// hang the next child goes on with the next round, so that one long run finds every fault.
//
//   ROBUSTNESS_SEED     1 unless it is set
//   ROBUSTNESS_ROUNDS   of each test, in place of the few that ./test runs
//   ROBUSTNESS_SECONDS  for each test, which ends sooner then
//   ROBUSTNESS_REPLAY   that round alone: it tells what it does and leaves its folder
//   ROBUSTNESS_EDITION  the number of a firm's edition, for the test Entered.Members
//
//   ROBUSTNESS_ROUNDS=2000 build/check/bin/test_robustness_membrix --gtest_filter='*Files*'
#include <gtest/gtest.h>

#include <functional>
#include <random>
#include <string>
#include <vector>

#include "common/edition/SuiteBuild.h"

class CWnd;

// The same seed and number give the same round, whatever came before it.
class Round {
 public:
  Round(uint32_t seed, int number, std::string folder);

  const int number;
  const std::string folder;  // empty when the round begins
  std::mt19937 random;

  size_t Below(size_t count) { return random() % count; }
  template <class List>
  const auto& Pick(const List& list) {
    return list[Below(std::size(list))];
  }
  // Writes a file into the folder and gives its path.
  std::string Write(const std::string& name, const std::vector<uint8_t>& content) const;
  // In the windows that are open. `rest` is called between two events, while no dialog is open.
  void WorkAtRandom(int events, const std::function<void()>& rest = {});
  int answers = 0;  // that he has given to message boxes and in file dialogs
};

// `prepare` runs once in each child, with SUITE_DATA set, and gives what a round does. The test's own process must not
// have opened a window.
using RoundWork = std::function<void(Round&)>;
// Apart: each round in a process of its own that finds all as `prepare` left it. So a program starts only once.
enum class RoundOrder { InTurn, Apart };
void RunRounds(int shortRun, const std::function<RoundWork()>& prepare, RoundOrder order = RoundOrder::InTurn);

// --- within a round ---
void TellStep(const std::string& step);  // named with a fault, and winds up the watchdog
void CountOutcome(const char* outcome);  // "accepted": the sums are printed when the test ends
void ReportFault(const std::string& fault);
void ExpectNumbers(const std::string& text);  // no "nan" and no "inf"
void ExpectNumbers(const CWnd& window);
// A comparison with no number is false, and a maximum leaves it out, so that no report need show it. But the processor
// remembers that it has met one.
void ExpectPassToRestOnNumbers(const std::function<bool()>& passes);
void EmptyDataFolders();  // as before the first start

// Each in a process of its own, all at once. The codes they end with, -1 for one that crashed.
std::vector<int> RunTogether(int count, const std::function<int(int number)>& work);

// Runs `save` in a process that is killed at its first call that changes a file, then at its second, and so on until it
// gets through. Each time every one of the files is as it was, or as it is after the whole save.
struct SavedFile {
  std::string path;
  bool mayBeGone = false;  // an old result, which must not pass for the new one
  // For a file that holds the time: whether this is as whole as the one of a save that got through.
  std::function<bool(const std::string& left, const std::string& saved)> isWhole = {};
};
void KillAtEveryPoint(const std::string& name, const std::vector<SavedFile>& files, const std::function<void()>& save);
// The same with a disk that is full from some write on. `save` answers whether it says that all is saved: then it is.
void FillDiskAtEveryPoint(const std::string& name, const std::vector<SavedFile>& files,
                          const std::function<bool()>& save);

// One of the two. A save that throws a SuiteError does not say that all is saved.
enum class Trouble { Kills, FullDisk };
void SaveInTrouble(Trouble trouble, const std::string& name, const std::vector<SavedFile>& files,
                   const std::function<bool()>& save);

// The rounds that ./test runs. A start is slow, so that most tests leave one country to the long run.
struct ShortRun {
  int usa = 0, canada = 0;
};

inline const auto EachCountry = testing::Values(REGION::USA, REGION::Canada);
inline std::string NameCountry(const testing::TestParamInfo<REGION>& country) {
  return country.param == REGION::USA ? "USA" : "Canada";
}
