#include "common/errors/MError.h"

#include "platform/core/AskUser.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"

namespace {

struct ErrorRow {
  int messageId;
  ErrorCategory category;
};
constexpr auto None = ErrorCategory::None;
constexpr auto Note = ErrorCategory::Note;
constexpr auto Warning = ErrorCategory::Warning;
constexpr auto Program = ErrorCategory::ProgramError;
constexpr auto Failure = ErrorCategory::DesignFailure;

constexpr ErrorRow rows[] = {  // index = code
    {7162, None},     {7161, Warning},  {776, ErrorCategory::DatabaseWarning}, {571, Warning},
    {570, Warning},   {593, Warning},   {2365, Warning},  {2367, Warning},     // 4 to 7
    {7138, Warning},  {181, Warning},   {11017, Program}, {11002, Program},    // 8 to 11
    {11019, Program}, {489, Note},      {35, Program},    {143, Program},      // 12 to 15
    {140, Program},   {438, Program},   {11059, Program}, {11058, Note},       // 16 to 19
    {11062, Note},    {11063, Note},    {11064, Note},    {11065, Note},       // 20 to 23
    {11066, Note},    {11067, Note},    {7163, Warning},  {7164, Program},     // 24 to 27
    {7165, Program},  {7166, Warning},  {186, Warning},   {185, Warning},      // 28 to 31
    {4188, Warning},  {4189, Note},     {430, Warning},   {431, Warning},      // 32 to 35
    {484, Warning},   {179, Failure},   {172, Failure},   {174, Failure},      // 36 to 39
    {171, Failure},   {173, Failure},   {130, Failure},   {183, Failure},      // 40 to 43
    {182, Failure},   {601, Program},   {600, Program},   {603, Program},      // 44 to 47
    {7167, Failure},  {7168, Failure},  {7169, Failure},  {7170, Failure},     // 48 to 51
    {7171, Failure},  {7172, Failure},  {7173, Failure},  {2366, Failure},     // 52 to 55
    {164, Warning},   {11, Warning},    {1246, Warning},  {21016, Warning},    // 56 to 59
    {21017, Warning}, {21034, Warning}, {21037, Warning}, {29136, Warning},    // 60 to 63
};
static_assert(std::size(rows) == 64);
constexpr int defaultMessageId = 7160;

const ErrorRow* FindRow(int code) { return code >= 0 && code < std::ssize(rows) ? &rows[code] : nullptr; }

}  // namespace

const std::string& GetErrorPattern(int code) {
  const ErrorRow* row = FindRow(code);
  return LoadText(row ? row->messageId : 0);
}

MError::MError(RaisedCode raised, std::string text)
    : code(ErrorCode::Unlisted), text(std::move(text)), sourceFile(GetFileTitle(raised.place.file_name())),
      line(static_cast<int>(raised.place.line())) {
  if (const ErrorRow* row = FindRow(raised.code)) {
    code = raised.code;
    messageId = row->messageId;
    category = row->category;
  }
}

std::string MError::GetErrorText() const {
  if (!text.empty() || code == ErrorCode::None) return text;
  if (const std::string* message = ProgramStrings().Find(messageId)) return *message;
  return LoadText(defaultMessageId);
}

bool MError::operator==(const MError& other) const {
  return code == other.code && messageId == other.messageId && category == other.category && line == other.line &&
         EqualNoCase(sourceFile, other.sourceFile) && EqualNoCase(text, other.text);
}

MError* MErrorArray::AddErrorOnce(std::unique_ptr<MError> error) {
  if (MError* known = FindMatch([&](const MError& other) { return other == *error; })) return known;
  return Add(std::move(error));
}

void MErrorArray::TakeMemberWarnings(MErrorArray& list) {
  const auto isOfMember = [](const MError& error) {
    return error.code == ErrorCode::UnsupportedLengthReset || error.code == ErrorCode::WebOpeningsRemoved ||
           error.code == ErrorCode::WebHolesRemoved;
  };
  while (MError* error = FindMatch(isOfMember)) list.Add(RemoveObject(error));
}

void MErrorArray::ReturnErrorsToLog(MErrorArray& list) {
  while (!list.IsEmpty()) Add(list.RemoveObject(list[0]));
}

void MErrorArray::ShowAndEmpty() {
  const MErrorArray shown = std::move(*this);  // a message box may log again
  RemoveAll();
  for (const MError* error : shown) TellUser(error->GetErrorText(), error->IsError() ? Severity::Error : Severity::Warning);
}
