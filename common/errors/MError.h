#pragma once
// Errors and warnings that are kept, passed upwards and shown later.
//   errors.LogError(ErrorCode::SpanVeryShort, length, member.name);
#include <source_location>
#include <string>

#include "common/base/Arrays.h"
#include "common/errors/ErrorCodes.h"
#include "platform/core/Text.h"

enum class ErrorCategory : int {
  None = -1,
  Note = 0,
  Warning = 1,
  DatabaseWarning = 2,
  ProgramError = 4,
  DesignFailure = 5,
  SupportSearch = 6,
  MaterialLookup = 7,
};

// A code with the place in the source that raised it.
struct RaisedCode {
  RaisedCode(int code, std::source_location place = std::source_location::current()) : code(code), place(place) {}
  int code;
  std::source_location place;
};

class MError {
 public:
  MError() = default;  // no error
  explicit MError(RaisedCode raised, std::string text = {});
  virtual ~MError() = default;
  virtual bool IsSupportError() const { return false; }

  int code = ErrorCode::None;
  int messageId = 0;  // in the string table
  std::string text;   // the message itself, if it has one of its own
  ErrorCategory category = ErrorCategory::None;
  std::string sourceFile;
  int line = -1;

  std::string GetErrorText() const;
  bool IsWarning() const { return category >= ErrorCategory::Note && static_cast<int>(category) < 4; }
  bool IsError() const { return category >= ErrorCategory::ProgramError; }
  bool operator==(const MError& other) const;  // texts without regard to case
};

// The text of a code, a pattern where it names a thing or a number; empty for a code without one.
const std::string& GetErrorPattern(int code);

// A list never holds two equal errors that were logged.
class MErrorArray : public MPtrArray<MError> {
 public:
  // The logged error: the given one, or the equal one that was there already.
  MError* AddErrorOnce(std::unique_ptr<MError> error);
  MError* LogErrorText(RaisedCode raised, std::string text) {
    return AddErrorOnce(std::make_unique<MError>(raised, std::move(text)));
  }
  // Fills the code's own text with the arguments.
  template <class... A>
  MError* LogError(RaisedCode raised, const A&... arguments) {
    return LogErrorText(raised, Format(GetErrorPattern(raised.code), arguments...));
  }

  int CollectErrors(MErrorArray& found) const;
  int CollectWarnings(MErrorArray& found) const;
  int CollectSupportErrors(MErrorArray& found) const;
  int CountErrors() const;
  int CountWarnings() const;

  // What the last design changed in a member is told with the member: these warnings move to `list`, and back.
  void TakeMemberWarnings(MErrorArray& list);
  void ReturnErrorsToLog(MErrorArray& list);

  // Shows each text in a message box of its own and empties the list.
  void ShowAndEmpty();
};
