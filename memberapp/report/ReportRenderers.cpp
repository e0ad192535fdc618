#include "memberapp/report/ReportRenderers.h"

#include <algorithm>

#include "common/documents/ResultsCsv.h"
#include "platform/core/Path.h"

namespace {

constexpr size_t LongestParagraphLine = 90;
constexpr size_t WrappedLine = 83;

void AddLine(std::string& text, std::string_view line) {
  text += line.substr(0, line.find_last_not_of(' ') + 1);
  text += '\n';
}

// Adds a line to the text. If the line is too long, breaks it between words and indents the parts after the first.
void AddWrapped(std::string& text, std::string line) {
  const std::string indent(std::clamp<size_t>(line.find_first_not_of(' '), 4, WrappedLine / 2), ' ');
  while (CharacterCount(line) > WrappedLine) {
    const size_t blank = LeftCharacters(line, WrappedLine + 1).rfind(' ');
    if (blank == std::string::npos || blank <= indent.size()) break;
    AddLine(text, std::string_view(line).substr(0, blank));
    line = indent + Trim(std::string_view(line).substr(blank));
  }
  AddLine(text, line);
}

// Adds a paragraph to the text, with its own line breaks. If one of its lines is too
// long, the whole paragraph is wrapped again.
void AddParagraph(std::string& text, const std::string& paragraph) {
  const std::vector<std::string> lines = Split(paragraph, '\n');
  if (std::ranges::all_of(lines,
                          [](const std::string& line) { return CharacterCount(line) <= LongestParagraphLine; })) {
    for (const std::string& line : lines) AddLine(text, line);
    return;
  }
  std::string joined;
  for (const std::string& line : lines)
    joined = joined.empty() ? line : joined.substr(0, joined.find_last_not_of(' ') + 1) + " " + Trim(line);
  AddWrapped(text, joined);
}

}  // namespace

std::string RenderText(const ReportSection& section) {
  std::string text;
  for (const ReportRow& row : section.rows) {
    if (row.kind == ReportRow::Kind::Cells || row.kind == ReportRow::Kind::Rule) AddLine(text, row.GetText());
    if (row.kind == ReportRow::Kind::Paragraph) AddParagraph(text, row.GetText());
  }
  return text;
}

std::string RenderText(const Report& report) {
  std::string text;
  for (const ReportSection& section : report.sections) text += RenderText(section);
  return text;
}

std::string RenderCsv(const Report& report) {
  std::string text;
  int line = 0;
  for (const ReportSection& section : report.sections)
    for (const ReportRow& row : section.rows)
      for (const CsvRecord& record : row.records)
        text += Format("%s,%d%s\n", CsvField(record.label), line++, record.value ? "," + CsvField(*record.value) : "");
  return text;
}

std::string GetResultsCsvPath(std::string_view documentPath, ResultsCsv file) {
  constexpr const char* endings[] = {" Design Check.csv", " Design Results.csv", " Analysis Results.csv"};
  return WithExtension(documentPath, "") + GetVersionTag() + endings[static_cast<int>(file)];
}
