#include "platform/core/AskUser.h"

#include <algorithm>
#include <cstdio>
#include <utility>

#include "platform/core/Defects.h"
#include "platform/core/Errors.h"
#include "platform/core/Text.h"

namespace {

UserPort* currentPort = nullptr;
bool failed = false;

void TellUnexpected(const std::string& cause) {
  ReportDefect(cause);
  TellUser("The program could not finish the last command (" + cause +
               ").\n\nYour documents are still open. Check them and save them.",
           Severity::Error);
}

}  // namespace

Answer UserQuestion::SafeAnswer() const {
  switch (buttons) {
    case Buttons::Ok: return Answer::Ok;
    case Buttons::YesNo: return Answer::No;
    case Buttons::AbortRetryIgnore: return Answer::Abort;
    case Buttons::OkCancel:
    case Buttons::YesNoCancel:
    case Buttons::RetryCancel: break;
  }
  return Answer::Cancel;
}

// A warning, and anything that is asked below a longer message, needs more than Enter.
Answer UserQuestion::PresetAnswer() const {
  if (preset) return *preset;
  if (losesInput || severity == Severity::Warning || severity == Severity::Information) return SafeAnswer();
  switch (buttons) {
    case Buttons::YesNo:
    case Buttons::YesNoCancel: return Answer::Yes;
    case Buttons::RetryCancel:
    case Buttons::AbortRetryIgnore: return Answer::Retry;
    default: return Answer::Ok;
  }
}

UserPortScope::UserPortScope(UserPort& port) : previous_(std::exchange(currentPort, &port)) {}
UserPortScope::~UserPortScope() {
  currentPort = previous_;
}

Answer AskUser(const UserQuestion& question) {
  if (currentPort) return currentPort->Ask(question);
  fprintf(stderr, "%s\n", question.text.c_str());
  if (question.severity == Severity::Error) RecordFailure();
  return question.SafeAnswer();
}

std::string ListFirst(const std::vector<std::string>& lines) {
  constexpr size_t most = 10, longest = 300;
  std::string text;
  for (size_t i = 0; i < std::min(most, lines.size()); ++i) {
    const std::string& line = lines[i];
    size_t end = std::min(longest, line.size());
    while (end < line.size() && end > 0 && (line[end] & 0xC0) == 0x80) --end;  // doesn't cut a character
    text += "\n" + line.substr(0, end) + (end < line.size() ? "..." : "");
  }
  return lines.size() <= most ? text : text + Format("\n... and %d more", lines.size() - most);
}

CollectedMessages::CollectedMessages() : previous_(currentPort) {
  if (previous_) currentPort = this;  // without a previous port the run is hidden, and prints each message at once
}
CollectedMessages::~CollectedMessages() {
  if (collects_) currentPort = previous_;
}

Answer CollectedMessages::Ask(const UserQuestion& question) {
  if (question.buttons != Buttons::Ok) {
    const UserPortScope scope(*previous_);
    return AskUser(question);
  }
  if (texts_.empty() || texts_.back() != question.text) texts_.push_back(question.text);
  severity_ = std::max(severity_, question.severity);
  return Answer::Ok;
}

void CollectedMessages::Show() {
  collects_ = false;
  currentPort = previous_;
  if (!texts_.empty()) TellUser(texts_.size() == 1 ? texts_[0] : Trim(ListFirst(texts_)), severity_);
}

void TellFailures(const std::function<void()>& work) {
  try {
    work();
  } catch (const SuiteError& error) {
    if (IsHiddenRun()) throw;
    TellUser(error.what(), Severity::Error);
  } catch (const std::exception& error) {
    if (IsHiddenRun()) throw;
    TellUnexpected(error.what());
  } catch (...) {
    if (IsHiddenRun()) throw;
    TellUnexpected("unknown cause");
  }
}

bool IsHiddenRun() {
  return currentPort == nullptr;
}
void RecordFailure() {
  failed = true;
}
bool HasRecordedFailure() {
  return failed;
}

Answer ScriptedUser::Ask(const UserQuestion& question) {
  asked.push_back(question);
  if (answers_.empty()) return question.SafeAnswer();
  const Answer answer = answers_.front();
  answers_.pop_front();
  return answer;
}
