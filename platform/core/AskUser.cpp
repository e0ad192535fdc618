#include "platform/core/AskUser.h"

#include <cstdio>
#include <utility>

#include "platform/core/Defects.h"
#include "platform/core/Errors.h"

namespace {

UserPort* currentPort = nullptr;
bool failed = false;

void TellUnexpected(const std::string& cause) {
  ReportDefect(cause);
  TellUser(
      "The program could not finish this (" + cause + ").\n\nYour documents are still open. Check them and save them.",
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
