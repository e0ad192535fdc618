#pragma once
// Shows all message boxes of the suite. The program installs a UserPort that answers: windows, or a script in tests.
// Without a UserPort the run is hidden: the text is written to the error stream, the safe answer is used, and after an
// error the program ends with an exit code other than 0.
#include <deque>
#include <functional>
#include <initializer_list>
#include <optional>
#include <string>
#include <vector>

enum class Buttons { Ok, OkCancel, YesNo, YesNoCancel, RetryCancel, AbortRetryIgnore };
enum class Answer { Ok, Cancel, Yes, No, Retry, Abort, Ignore };
enum class Severity { Information, Question, Warning, Error };

struct UserQuestion {
  std::string text;
  Severity severity = Severity::Warning;
  Buttons buttons = Buttons::Ok;
  std::string caption = {};  // empty: the program's name
  bool losesInput = false;   // true: Enter alone must not agree, as with a warning
  // The answer that Enter gives. Empty: it follows from the buttons and the severity.
  std::optional<Answer> preset = {};
  Answer SafeAnswer() const;    // the one that changes and loses nothing: Cancel, else No, Abort or Ok
  Answer PresetAnswer() const;  // the one that Enter gives
};

class UserPort {
 public:
  virtual ~UserPort() = default;
  virtual Answer Ask(const UserQuestion& question) = 0;
};

// Installs a UserPort until this object is destroyed.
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

// Returns the first ten lines, each beginning on a new line, and the number of further ones. Files
// can cause messages with thousands of lines.
std::string ListFirst(const std::vector<std::string>& lines);

// While this object exists, it collects the messages that have only an OK button, to show them
// together. Questions are still asked at once.
class CollectedMessages : public UserPort {
 public:
  CollectedMessages();
  ~CollectedMessages() override;
  Answer Ask(const UserQuestion& question) override;
  void Show();  // also stops collecting; shows nothing if there was no message

 private:
  UserPort* previous_;
  bool collects_ = true;
  std::vector<std::string> texts_;
  Severity severity_ = Severity::Information;  // the highest severity of the collected messages
};

// Runs a command of the user. If it throws an exception, shows the message to the user, and the program continues. In a
// hidden run the exception reaches the caller.
void TellFailures(const std::function<void()>& work);

// True if no user can answer, so that no window may be opened.
bool IsHiddenRun();
// Records a failure for the exit code of a hidden run.
void RecordFailure();
bool HasRecordedFailure();

// For tests: answers questions with `answers`, one after the other, and keeps the
// questions. Further questions get the safe answer.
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
