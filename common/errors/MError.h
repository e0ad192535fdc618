#pragma once
// Errors and warnings. They are collected in a list, which functions hand to their caller, and shown later.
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

// An error code, and the place in the source that raised it.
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
  int messageId = 0;  // number of the text in the string table
  std::string text;   // the complete message; empty: the text with the number `messageId` is shown
  ErrorCategory category = ErrorCategory::None;
  std::string sourceFile;
  int line = -1;

  std::string GetErrorText() const;
  bool IsWarning() const { return category >= ErrorCategory::Note && static_cast<int>(category) < 4; }
  bool IsError() const { return category >= ErrorCategory::ProgramError; }
  bool operator==(const MError& other) const;  // ignores upper and lower case in texts
};

// Returns the text of a code, with placeholders for names and numbers; empty if the code has no text.
const std::string& GetErrorPattern(int code);

// A list of errors. An error that is logged twice is kept only once.
class MErrorArray : public MPtrArray<MError> {
 public:
  // Returns the error that the list now holds: the new one, or the equal one that was logged before.
  MError* AddErrorOnce(std::unique_ptr<MError> error);
  MError* LogErrorText(RaisedCode raised, std::string text) {
    return AddErrorOnce(std::make_unique<MError>(raised, std::move(text)));
  }
  // Logs an error with the usual text of its code, and fills in the arguments.
  template <class... A>
  MError* LogError(RaisedCode raised, const A&... arguments) {
    return LogErrorText(raised, Format(GetErrorPattern(raised.code), arguments...));
  }

  int CollectErrors(MErrorArray& found) const;
  int CollectWarnings(MErrorArray& found) const;
  int CollectSupportErrors(MErrorArray& found) const;
  int CountErrors() const;
  int CountWarnings() const;

  // Moves some warnings to `list`: those about what the last design changed in the member. They are reported with the
  // member. ReturnErrorsToLog moves them back.
  void TakeMemberWarnings(MErrorArray& list);
  void ReturnErrorsToLog(MErrorArray& list);

  // Shows the errors in message boxes, and empties the list.
  void ShowAndEmpty();
};
