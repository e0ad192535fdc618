#pragma once
// Every message box of the suite. Who answers is set once: windows in a program, a script in a test. Without either
// the run is hidden: the text goes to the error stream, the safe answer is taken, and an error makes the program end
// with a code other than 0.
#include <deque>
#include <functional>
#include <initializer_list>
#include <string>
#include <vector>

enum class Buttons { Ok, OkCancel, YesNo, YesNoCancel, RetryCancel, AbortRetryIgnore };
enum class Answer { Ok, Cancel, Yes, No, Retry, Abort, Ignore };
enum class Severity { Information, Question, Warning, Error };

struct UserQuestion {
  std::string text;
  Severity severity = Severity::Warning;
  Buttons buttons = Buttons::Ok;
  std::string caption = {};   // empty: the program's name
  Answer SafeAnswer() const;  // changes and loses nothing: Cancel, else No, Abort or Ok
};

class UserPort {
 public:
  virtual ~UserPort() = default;
  virtual Answer Ask(const UserQuestion& question) = 0;
};

// Installs who answers, until the object ends.
class UserPortScope {
 public:
  explicit UserPortScope(UserPort& port);
  ~UserPortScope();
  UserPortScope(const UserPortScope&) = delete;
  UserPortScope& operator=(const UserPortScope&) = delete;

 private:
  UserPort* previous_;
};

Answer AskUser(const UserQuestion& question);
inline void TellUser(std::string text, Severity severity = Severity::Warning, std::string caption = {}) {
  AskUser({std::move(text), severity, Buttons::Ok, std::move(caption)});
}

// The first ten lines, each on a line of its own, and how many more there are: a file can make a message list
// thousands.
std::string ListFirst(const std::vector<std::string>& lines);

// While it lives, it collects the messages that only have an OK button, so that many can be shown as one. Questions are
// still asked at once.
class CollectedMessages : public UserPort {
 public:
  CollectedMessages();
  ~CollectedMessages() override;
  Answer Ask(const UserQuestion& question) override;
  void Show();  // and collects no more; shows nothing if there was no message

 private:
  UserPort* previous_;
  bool collects_ = true;
  std::vector<std::string> texts_;
  Severity severity_ = Severity::Information;  // the highest
};

// Runs what a user has asked for. An exception that nobody caught is told to him, and the program goes on; without a
// user it reaches the caller.
void TellFailures(const std::function<void()>& work);

// True when nobody can answer: no window may be opened.
bool IsHiddenRun();
// For a run's exit code: something failed that a user of a hidden run must learn of.
void RecordFailure();
bool HasRecordedFailure();

// For tests: answers in turn and keeps what was asked. Questions beyond the script get the safe answer.
class ScriptedUser : public UserPort {
 public:
  ScriptedUser(std::initializer_list<Answer> answers = {}) : answers_(answers), scope_(*this) {}
  Answer Ask(const UserQuestion& question) override;
  std::vector<UserQuestion> asked;
  size_t GetAnswersLeft() const { return answers_.size(); }

 private:
  std::deque<Answer> answers_;
  UserPortScope scope_;
};
