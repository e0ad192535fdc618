#include "tests/robustness/Rounds.h"

#include <malloc.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/time.h>
#include <sys/wait.h>

#include <cfenv>
#include <csignal>
#include <ctime>
#include <filesystem>
#include <optional>

#include "platform/core/Defects.h"
#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/core/Text.h"
#include "platform/ui/driver/RandomUser.h"
#include "tests/platform/core/TestFolder.h"
#include "tests/robustness/FileCalls.h"

extern "C" [[gnu::weak]] void __sanitizer_print_stack_trace();

namespace {

// The longest time for one step of a round, in seconds: of processor time, and by the clock. A step that hangs uses
// processor time, but on a busy machine a step may only have to wait.
constexpr int BusySeconds = 240, WaitingSeconds = 900;
constexpr int HangCode = 99;

// Data that the child process leaves for the test, however it ends.
struct Progress {
  uint32_t seed;
  int round, faults;
  std::time_t end;  // no round begins at this time or later; 0: no time limit
  int faultyRound;  // last round with a fault, counted from 1; 0: none
  bool prepared, replay;
  char step[300];
  struct {
    char name[40];
    int count;
  } outcomes[12];
};
Progress* progress = nullptr;

int ReadSetting(const char* name, int otherwise) {
  const char* value = getenv(name);
  return value ? atoi(value) : otherwise;
}

bool IsTimeOver() {
  return progress->end != 0 && std::time(nullptr) >= progress->end;
}

void PrintStack() {
  if (__sanitizer_print_stack_trace) __sanitizer_print_stack_trace();
}

void OnHang(int) {
  PrintStack();
  _exit(HangCode);
}

void WindWatchdog() {
  const itimerval busy{{}, {BusySeconds, 0}};
  setitimer(ITIMER_PROF, &busy, nullptr);
  alarm(WaitingSeconds);
}

void MakeEmpty(const std::string& folder) {
  std::filesystem::remove_all(folder);
  CreateFolders(folder);
}

void Confine(const TestFolder& home) {
  mallopt(M_PERTURB, 0xA5);  // without sanitizers, too, freed memory is overwritten
  ConfineTo(home.path, ReportFault);
  std::filesystem::current_path(home.path);
  setenv("SUITE_DATA", (home / "data").c_str(), 1);
  setenv("XDG_CONFIG_HOME", (home / "desktop").c_str(), 1);
  setenv("QT_QPA_PLATFORM", "offscreen", 1);
  setenv("QT_LOGGING_RULES", "*.warning=false", 0);
  EmptyDataFolders();
  SetDefectHandler([](const std::string& defect) {
    // Reports only one fault in each round, because painting may repeat the same fault endlessly.
    if (progress->faultyRound == progress->round + 1) return;
    PrintStack();
    ReportFault(defect);
  });
  for (const int timer : {SIGPROF, SIGALRM}) signal(timer, OnHang);
}

pid_t Begin(const std::function<void()>& child) {
  fflush(nullptr);
  const pid_t process = fork();
  if (process == 0) {
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    child();
  }
  return process;
}

int WaitFor(pid_t process) {
  int status = -1;
  while (process > 0 && waitpid(process, &status, 0) < 0 && errno == EINTR) {
  }
  return status;
}

int Fork(const std::function<void()>& child) {
  return WaitFor(Begin(child));
}

// Reports a fault and returns false if the process crashed or hung.
bool CheckEnd(int status) {
  if (status != 0) ReportFault(WIFEXITED(status) && WEXITSTATUS(status) == HangCode ? "hang" : "crash");
  return status == 0;
}

[[noreturn]] void RunChild(const TestFolder& home, int end, const std::function<RoundWork()>& prepare,
                           RoundOrder order) noexcept {
  Confine(home);
  TellStep("prepare");
  const RoundWork work = prepare();
  progress->prepared = true;
  const std::string data = getenv("SUITE_DATA"), kept = home / "kept";
  if (order == RoundOrder::Apart) CopyAfresh(data, kept);
  for (; progress->round < end && !IsTimeOver(); ++progress->round) {
    TellStep("begin");
    MakeEmpty(home / "round");
    const auto run = [&] {
      Round round(progress->seed, progress->round, home / "round");
      work(round);
    };
    if (order == RoundOrder::InTurn) {
      run();
      continue;
    }
    CopyAfresh(kept, data);
    EndHelperThreads();
    CheckEnd(Fork([&]() noexcept {
      run();
      fflush(nullptr);
      _exit(0);
    }));
  }
  fflush(nullptr);
  _exit(0);
}

std::optional<std::string> ReadIfThere(const std::string& path) {
  if (!FileExists(path)) return {};
  const std::vector<uint8_t> content = ReadFile(path);
  return std::string(content.begin(), content.end());
}

}  // namespace

Round::Round(uint32_t seed, int number, std::string folder) : number(number), folder(std::move(folder)) {
  const std::string test = testing::UnitTest::GetInstance()->current_test_info()->name();
  std::vector<uint32_t> words{seed, uint32_t(number)};
  words.insert(words.end(), test.begin(), test.end());
  std::seed_seq sequence(words.begin(), words.end());
  random.seed(sequence);
}

std::string Round::Write(const std::string& name, const std::vector<uint8_t>& content) const {
  const std::string path = JoinPath(folder, name);
  SaveFile(path, content);
  return path;
}

void Round::WorkAtRandom(int events, const std::function<void()>& rest) {
  const auto hear = [this](const std::string& event) {
    TellStep(event);
    ExpectNumbers(event);  // the event contains texts of controls and messages
    for (const char* answer : {"answer", "choose the file", "cancel"}) answers += event.starts_with(answer);
  };
  const RandomUser user{uint32_t(random()), folder, hear, rest};
  for (int done = user.Work(events); done > 0; --done) CountOutcome("events");
}

void RunRounds(int shortRun, const std::function<RoundWork()>& prepare, RoundOrder order) {
  TestFolder home;
  progress = static_cast<Progress*>(
      mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
  const int replay = ReadSetting("ROBUSTNESS_REPLAY", -1);
  progress->seed = ReadSetting("ROBUSTNESS_SEED", 1);
  progress->replay = replay >= 0;
  progress->round = std::max(replay, 0);
  const int end = progress->replay ? replay + 1 : ReadSetting("ROBUSTNESS_ROUNDS", shortRun);
  if (end == 0) return;
  if (const int seconds = ReadSetting("ROBUSTNESS_SECONDS", 0)) progress->end = std::time(nullptr) + seconds;
  while (progress->round < end && !IsTimeOver()) {
    progress->prepared = false;
    if (CheckEnd(Fork([&] { RunChild(home, end, prepare, order); }))) break;
    ASSERT_TRUE(progress->prepared);
    ++progress->round;
  }
  std::string sums = Format("seed %d: %d rounds", progress->seed, progress->replay ? 1 : progress->round);
  for (const auto& outcome : progress->outcomes)
    if (outcome.count > 0) sums += Format(", %d %s", outcome.count, std::string(outcome.name));
  printf("%s, %s, %d with a fault\n", testing::UnitTest::GetInstance()->current_test_info()->name(), sums.c_str(),
         progress->faults);
  EXPECT_EQ(progress->faults, 0);
  if (progress->replay) printf("The files are in %s\n", std::exchange(home.path, {}).c_str());
}

void TellStep(const std::string& step) {
  WindWatchdog();
  snprintf(progress->step, sizeof progress->step, "%s", step.c_str());
  if (progress->replay) fprintf(stderr, "%s\n", step.c_str());
}

void CountOutcome(const char* outcome) {
  for (auto& sum : progress->outcomes) {
    if (sum.count == 0) snprintf(sum.name, sizeof sum.name, "%s", outcome);
    if (std::string_view(sum.name) == outcome) return void(++sum.count);
  }
}

void ReportFault(const std::string& fault) {
  if (std::exchange(progress->faultyRound, progress->round + 1) != progress->round + 1) ++progress->faults;
  const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
  fprintf(stderr, "FAULT: %s\n  at: %s\n  ROBUSTNESS_SEED=%u ROBUSTNESS_REPLAY=%d --gtest_filter=%s.%s\n",
          fault.c_str(), progress->step, progress->seed, progress->round, test.test_suite_name(), test.name());
}

// Reports a fault if the text contains "nan" or "inf" instead of a number. "NaN" and "INF" are allowed,
// because the rounds themselves type and write them. So is "inf.", which reports show as the ratio of a member
// that has practically no resistance, and fails.
void ExpectNumbers(const std::string& text) {
  const auto isLetter = [&](size_t place) { return place < text.size() && std::isalpha(uint8_t(text[place])); };
  for (const char* word : {"nan", "inf"})
    for (size_t place = 0; (place = text.find(word, place)) != text.npos; ++place) {
      if (isLetter(place - 1) || isLetter(place + 3) || text.compare(place, 4, "inf.") == 0) continue;
      const size_t line = text.rfind('\n', place) + 1;
      return ReportFault("a number that is none: " + text.substr(line, text.find('\n', place) - line));
    }
}

void ExpectNumbers(const CWnd& window) {
  ExpectNumbers(ReadPaintedText(window));
}

void ExpectPassToRestOnNumbers(const std::function<bool()>& passes) {
  TellStep("design");
  std::feclearexcept(FE_INVALID);
  if (!passes() || !std::fetestexcept(FE_INVALID)) return;
  ReportFault("the design passes, and has met a number that is none");
  // Now an invalid operation ends the process, which shows its place in the code.
  feenableexcept(FE_INVALID);
  passes();
  fedisableexcept(FE_INVALID);
}

void CopyAfresh(const std::string& from, const std::string& to) {
  namespace fs = std::filesystem;
  CreateFolders(to);
  std::vector<fs::path> strays;
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(to))
    if (!fs::exists(from / fs::relative(entry.path(), to))) strays.push_back(entry.path());
  for (const fs::path& stray : strays) fs::remove_all(stray);
  fs::copy(from, to, fs::copy_options::recursive | fs::copy_options::overwrite_existing);
  // With other times, a program would take its databases for changed ones.
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(from))
    if (entry.is_regular_file()) fs::last_write_time(to / fs::relative(entry.path(), from), entry.last_write_time());
}

void EmptyDataFolders() {
  MakeEmpty(getenv("SUITE_DATA"));
}

std::vector<int> RunTogether(int count, const std::function<int(int)>& work) {
  std::vector<pid_t> processes;
  for (int number = 0; number < count; ++number)
    processes.push_back(Begin([&]() noexcept {
      WindWatchdog();
      const int code = work(number);
      fflush(nullptr);
      _exit(code);
    }));
  std::vector<int> codes;
  for (const pid_t process : processes) {
    const int status = WaitFor(process);
    codes.push_back(WIFEXITED(status) ? WEXITSTATUS(status) : -1);
  }
  return codes;
}

std::optional<int> GoOnInCopy() {
  EndHelperThreads();
  fflush(nullptr);
  const pid_t process = fork();
  if (process == 0) {
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    WindWatchdog();
    return {};
  }
  const int status = WaitFor(process);
  return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
}

namespace {

// Checks the files after a save that was interrupted.
class SavesInTrouble {
 public:
  explicit SavesInTrouble(const std::vector<SavedFile>& files) : files_(files), old_(Read()) {}

  // Runs the save in a separate process, with the old files. Returns how it ended.
  int Save(const std::string& step, const std::function<void()>& save) const {
    TellStep(step);
    for (size_t i = 0; i < files_.size(); ++i)
      if (old_[i]) SaveTextFile(files_[i].path, *old_[i]);
    return Fork([&]() noexcept {
      WindWatchdog();
      save();
      _exit(0);
    });
  }

  bool LearnWhole() {
    saved_ = Read();
    for (size_t i = 0; i < files_.size(); ++i)
      if (!old_[i] || !saved_[i]) return Fail("the save does not write " + files_[i].path);
    return old_ != saved_ || files_.at(0).isWhole || Fail("the save changes nothing");
  }

  // Reports files that are neither the old nor the new ones. `saysSaved`: the save reported
  // success, so all files must be the new ones.
  void CheckFiles(bool saysSaved) const {
    const Contents left = Read();
    for (size_t i = 0; i < files_.size(); ++i) {
      const SavedFile& file = files_[i];
      const bool whole = (left[i] == old_[i] && !saysSaved) || left[i] == saved_[i] ||
                         (left[i] && file.isWhole && file.isWhole(*left[i], *saved_[i]));
      if (left[i] ? !whole : !file.mayBeGone) Fail(file.path + (left[i] ? " is damaged" : " is gone"));
    }
  }

  void CheckNothingBeside() const {
    for (const SavedFile& file : files_)
      for (const std::string& beside : ListFiles(GetFolder(file.path), GetFileName(file.path) + ".*"))
        Fail("a whole save has not removed " + beside);
  }

 private:
  using Contents = std::vector<std::optional<std::string>>;
  static bool Fail(const std::string& fault) {
    ReportFault(fault);
    return false;
  }
  Contents Read() const {
    Contents contents;
    for (const SavedFile& file : files_) contents.push_back(ReadIfThere(file.path));
    return contents;
  }

  const std::vector<SavedFile>& files_;
  const Contents old_;
  Contents saved_;
};

}  // namespace

void KillAtEveryPoint(const std::string& name, const std::vector<SavedFile>& files, const std::function<void()>& save) {
  SavesInTrouble saves(files);
  const auto saveUntil = [&](int point) {
    return saves.Save(Format("save %s, killed at point %d", name, point), [&] {
      KillAtFileCall(point);
      save();
    });
  };
  if (saveUntil(0) != 0) return ReportFault("the save fails");
  if (!saves.LearnWhole()) return;
  for (int point = 1;; ++point) {
    const int status = saveUntil(point);
    if (status == 0 && point > 1) break;
    if (!WIFSIGNALED(status) || WTERMSIG(status) != SIGKILL) return ReportFault("the save was not killed");
    CountOutcome("kills");
    saves.CheckFiles(false);
  }
  saves.CheckNothingBeside();
  CountOutcome("kinds of save");
}

void FillDiskAtEveryPoint(const std::string& name, const std::vector<SavedFile>& files,
                          const std::function<bool()>& save) {
  enum : int { Saved, Refused, DiskHadRoom };
  SavesInTrouble saves(files);
  const auto saveUntil = [&](int point) {
    const int status = saves.Save(Format("save %s, disk full at write %d", name, point), [&] {
      if (point > 0) FillDiskAtFileCall(point);
      const bool saysSaved = save();
      _exit(point > 0 && !HasDiskRefused() ? DiskHadRoom : saysSaved ? Saved : Refused);
    });
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
  };
  if (saveUntil(0) != Saved) return ReportFault("the save fails");
  if (!saves.LearnWhole()) return;
  for (int point = 1;; ++point) {
    const int end = saveUntil(point);
    if (end == DiskHadRoom && point > 1) break;
    if (end != Saved && end != Refused) return ReportFault("the save ends with neither a result nor a message");
    CountOutcome("full disks");
    saves.CheckFiles(end == Saved);
    saves.CheckNothingBeside();
  }
}

void SaveInTrouble(Trouble trouble, const std::string& name, const std::vector<SavedFile>& files,
                   const std::function<bool()>& save) {
  const auto isSaved = [&] {
    try {
      return save();
    } catch (const SuiteError&) {
      return false;
    }
  };
  trouble == Trouble::Kills ? KillAtEveryPoint(name, files, isSaved) : FillDiskAtEveryPoint(name, files, isSaved);
}
