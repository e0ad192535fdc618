#pragma once
// Runs one of the suite's programs in a round.
#include <optional>

#include "common/units/RegionScope.h"
#include "platform/core/AskUser.h"
#include "platform/core/Errors.h"
#include "platform/ui/Document.h"
#include "platform/ui/FileDialog.h"
#include "platform/ui/driver/Driver.h"
#include "tests/robustness/Rounds.h"

// Agrees to everything, so that a damaged file is used as far as possible.
class AgreeingUser : public UserPort {
 public:
  Answer Ask(const UserQuestion& question) override {
    TellStep("told: " + question.text);
    ExpectNumbers(question.text);
    ++messages;
    return question.buttons == Buttons::YesNo || question.buttons == Buttons::YesNoCancel ? Answer::Yes
           : question.buttons == Buttons::OkCancel                                        ? Answer::Ok
                                                                                          : question.SafeAnswer();
  }
  int messages = 0;

 private:
  UserPortScope scope_{*this};
  ScriptedFiles noFileChosen_;
};

enum class MessageBoxes { Agreed, Shown };

template <class App>
class ProgramInRounds {
 public:
  ProgramInRounds(REGION region, MessageBoxes boxes) : region_(region) {
    if (boxes == MessageBoxes::Agreed) user.emplace();
  }

  bool Start() {
    TellStep("start");
    app.reset();
    app = std::make_unique<App>(SuiteBuild{region_});
    app->startOptions.interactive = false;
    if (!app->Start({})) return false;
    app->GetMainWnd()->MoveWindow(CRect(0, 0, 1200, 800));
    Window().Settle();
    return true;
  }
  void StartAfresh() {
    app.reset();
    EmptyDataFolders();
    if (!Start()) throw SuiteError("The program did not start");
  }

  Driver Window() const { return Driver(*app->GetMainWnd()); }
  void Look() const { ExpectNumbers(Window().Settle().GetWindow()); }
  bool ChooseIfOffered(int command) const {
    if (!Window().IsOffered(command)) return false;
    TellStep(Window().Caption(command));
    Window().Choose(command);
    return true;
  }

  // Opens a file. If that fails, there must be a message.
  CDocument* Open(const std::string& path) {
    const int before = user ? user->messages : 0;
    CDocument* document = nullptr;
    Window().Run([&] { document = app->OpenDocumentFile(path); });
    if (!document && user && user->messages == before) ReportFault("refused without a word");
    return document;
  }
  void CloseAll() const {
    TellStep("close");
    Window().Run([&] { app->CloseAllDocuments(); });
  }

  // Uses the windows at random: 50 events, then `between`, then the next 50 events, and so on.
  void WorkAtRandom(
      Round& round, const std::function<void()>& between = [] {}) {
    constexpr int EventsInAStretch = 50;
    // The number of series, each of 50 events. The usual test run has only the first round, so this round is shorter.
    const int stretches = round.number == 0 ? 2 : 6;
    for (int stretch = 0; stretch < stretches && app->GetMainWnd(); ++stretch) {
      round.WorkAtRandom(EventsInAStretch, [&] { WatchDocuments(round); });
      if (!app->GetMainWnd()) break;
      ExpectNumbers(*app->GetMainWnd());
      const AgreeingUser meanwhile;
      between();
      seen_.clear();
    }
    TellStep("exit");
  }

 private:
  struct SeenDocument {
    const CDocument* document;
    std::string path, title;
    bool modified;
    bool operator==(const SeenDocument& other) const { return document == other.document && path == other.path; }
  };

  // Reports documents with unsaved changes that were closed without a question.
  void WatchDocuments(const Round& round) {
    std::vector<SeenDocument> open;
    if (app->GetMainWnd())
      for (const CDocument* document : app->CollectDocuments())
        open.push_back({document, document->GetPathName(), document->GetTitle(), document->IsModified()});
    for (const SeenDocument& seen : seen_)
      if (seen.modified && round.answers == answers_ && !std::ranges::count(open, seen))
        ReportFault("closed without a question, though it was changed: " + seen.title);
    seen_ = std::move(open);
    answers_ = round.answers;
  }

  std::vector<SeenDocument> seen_;
  int answers_ = 0;
  const REGION region_;
  const RegionScope scope_{region_};

 public:
  std::optional<AgreeingUser> user;
  std::unique_ptr<App> app;
};

// Runs `work`, a function of `Fixture`, in each round. All rounds of a child process use the same Fixture. `boxes`:
// whether message boxes are agreed to at once, or shown to the random user.
template <class Fixture>
void RunRoundsOf(void (Fixture::*work)(Round&), REGION region, ShortRun rounds,
                 MessageBoxes boxes = MessageBoxes::Agreed) {
  RunRounds(
      region == REGION::USA ? rounds.usa : rounds.canada,
      [=] { return std::bind_front(work, std::make_shared<Fixture>(region, boxes)); },
      boxes == MessageBoxes::Shown ? RoundOrder::Apart : RoundOrder::InTurn);
}
