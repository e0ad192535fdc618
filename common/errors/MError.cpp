#include "common/errors/MError.h"

#include <algorithm>

#include "platform/core/AskUser.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"

namespace {

struct ErrorRow {
  int code;
  int messageId;
  ErrorCategory category;
};
constexpr auto None = ErrorCategory::None;
constexpr auto Note = ErrorCategory::Note;
constexpr auto Warning = ErrorCategory::Warning;
constexpr auto Database = ErrorCategory::DatabaseWarning;
constexpr auto Program = ErrorCategory::ProgramError;
constexpr auto Failure = ErrorCategory::DesignFailure;

constexpr ErrorRow rows[] = {
    {0, 7162, None},      {1, 7161, Warning},   {2, 776, Database},   {3, 571, Warning},    {4, 570, Warning},
    {5, 593, Warning},    {6, 2365, Warning},   {7, 2367, Warning},   {8, 7138, Warning},   {9, 181, Warning},
    {10, 11017, Program}, {11, 11002, Program}, {12, 11019, Program}, {13, 489, Note},      {14, 35, Program},
    {15, 143, Program},   {16, 140, Program},   {17, 438, Program},   {18, 11059, Program}, {19, 11058, Note},
    {20, 11062, Note},    {21, 11063, Note},    {22, 11064, Note},    {23, 11065, Note},    {24, 11066, Note},
    {25, 11067, Note},    {26, 7163, Warning},  {27, 7164, Program},  {28, 7165, Program},  {29, 7166, Warning},
    {30, 186, Warning},   {31, 185, Warning},   {32, 4188, Warning},  {33, 4189, Note},     {34, 430, Warning},
    {35, 431, Warning},   {36, 484, Warning},   {37, 179, Failure},   {38, 172, Failure},   {39, 174, Failure},
    {40, 171, Failure},   {41, 173, Failure},   {42, 130, Failure},   {43, 183, Failure},   {44, 182, Failure},
    {45, 601, Program},   {46, 600, Program},   {47, 603, Program},   {48, 7167, Failure},  {49, 7168, Failure},
    {50, 7169, Failure},  {51, 7170, Failure},  {52, 7171, Failure},  {53, 7172, Failure},  {54, 7173, Failure},
    {55, 2366, Failure},  {56, 164, Warning},   {57, 11, Warning},    {58, 1246, Warning},  {59, 21016, Warning},
    {60, 21017, Warning}, {61, 21034, Warning}, {62, 21037, Warning}, {63, 29136, Warning}, {64, 64852, Note},
    {65, 7600, None},     {66, 7613, None}};
constexpr int defaultMessageId = 7160;

const ErrorRow* FindRow(int code) {
  const auto* found =
      std::find_if(std::begin(rows), std::end(rows), [&](const ErrorRow& row) { return row.code == code; });
  return found == std::end(rows) ? nullptr : found;
}

}  // namespace

const std::string& GetErrorPattern(int code) {
  const ErrorRow* row = FindRow(code);
  return LoadText(row ? row->messageId : 0);
}

MError::MError(RaisedCode raised, std::string text)
    : code(ErrorCode::Unlisted),
      text(std::move(text)),
      sourceFile(GetFileTitle(raised.place.file_name())),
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

int MErrorArray::CollectErrors(MErrorArray& found) const {
  return FindAllMatches([](const MError& error) { return error.IsError(); }, found);
}
int MErrorArray::CollectWarnings(MErrorArray& found) const {
  return FindAllMatches([](const MError& error) { return error.IsWarning(); }, found);
}
int MErrorArray::CollectSupportErrors(MErrorArray& found) const {
  return FindAllMatches([](const MError& error) { return error.IsSupportError(); }, found);
}
int MErrorArray::CountErrors() const {
  return static_cast<int>(MatchIndices([](const MError& error) { return error.IsError(); }).size());
}
int MErrorArray::CountWarnings() const {
  return static_cast<int>(MatchIndices([](const MError& error) { return error.IsWarning(); }).size());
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
  // The list is emptied before its errors are shown, since new ones may be logged while a message box is open.
  const MErrorArray shown = std::move(*this);
  RemoveAll();
  constexpr int most = 5;  // more messages than this share one box: a file can cause thousands
  if (shown.GetSize() > most && !IsHiddenRun()) {
    std::vector<std::string> texts;
    for (const MError* error : shown) texts.push_back(error->GetErrorText());
    return TellUser(Trim(ListFirst(texts)), shown.CountErrors() > 0 ? Severity::Error : Severity::Warning);
  }
  for (const MError* error : shown)
    TellUser(error->GetErrorText(), error->IsError() ? Severity::Error : Severity::Warning);
}
