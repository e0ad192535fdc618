#include "memberapp/report/Report.h"

#include <algorithm>
#include <cstdlib>

#include "memberapp/report/CsvLabels.h"

namespace {

std::string CsvValue(const FormatArgument& value) {
  switch (value.kind) {
    case FormatArgument::Kind::Text: return Trim(ReplaceAll(std::string(value.text), "\n", ""));
    case FormatArgument::Kind::Real: return Format("%g", value.real);
    default: return Format("%d", value.integer);
  }
}

}  // namespace

std::string ReportCell::Padded() const {
  const std::string blanks(std::max(std::abs(width) - static_cast<int>(CharacterCount(text)), 0), ' ');
  return width < 0 ? text + blanks : blanks + text;
}

std::string ReportRow::GetText() const {
  if (kind == Kind::Rule) return std::string(ruleWidth, ruleCharacter);
  std::string text;
  for (const ReportCell& cell : cells) text += cell.Padded();
  return text;
}

ReportRow& ReportSection::AddRow(ReportRow::Kind kind) {
  open_ = false;
  return rows.emplace_back(ReportRow{kind});
}

ReportRow& ReportSection::OpenRow() {
  if (!open_) AddRow(ReportRow::Kind::Cells);
  open_ = true;
  return rows.back();
}

void ReportSection::Write(std::string_view text) {
  while (!text.empty()) {
    const size_t end = std::min(text.find('\n'), text.size());
    ReportRow& row = OpenRow();
    if (end > 0) row.cells.push_back({std::string(text.substr(0, end)), style});
    if (end < text.size()) EndRow();
    text.remove_prefix(std::min(end + 1, text.size()));
  }
}

void ReportSection::AddCell(std::string text, int width) {
  OpenRow().cells.push_back({std::move(text), style, width});
}

void ReportSection::AddLine(std::string text) {
  AddRow(ReportRow::Kind::Cells).cells.push_back({std::move(text), style});
}

void ReportSection::AddRule(char character, int width) {
  ReportRow& row = AddRow(ReportRow::Kind::Rule);
  row.ruleCharacter = character;
  row.ruleWidth = std::max(width, 0);
}

void ReportSection::AddParagraph(std::string_view text, ReportColour colour) {
  text = text.substr(0, text.find_last_not_of(" \n") + 1);
  if (!text.empty()) AddRow(ReportRow::Kind::Paragraph).cells = {{std::string(text), {ReportFont::Body, colour}}};
}

void ReportSection::AddHeading(std::string_view text, ReportFont font) {
  AddRow(ReportRow::Kind::Cells).cells = {{std::string(text), {font}}};
}

void ReportSection::AddPicture() {
  AddRow(ReportRow::Kind::Picture);
}

void ReportSection::Append(ReportSection other) {
  EndRow();
  for (ReportRow& row : other.rows) rows.push_back(std::move(row));
}

void ReportSection::AppendAsParagraph(const ReportSection& lines) {
  std::string text;
  for (const ReportRow& row : lines.rows)
    for (const std::string& word : Split(ReplaceAll(row.GetText(), "\n", " "), ' '))
      if (!word.empty()) text += word + " ";
  AddParagraph(text);
  if (!text.empty()) rows.back().centred = true;
  for (const ReportRow& row : lines.rows)
    for (const CsvRecord& record : row.records) Keep(record);
}

void ReportSection::Keep(CsvRecord record) {
  if (rows.empty()) AddRow(ReportRow::Kind::Records);
  rows.back().records.push_back(std::move(record));
}

void ReportSection::AddRecord(std::string label, const FormatArgument& value) {
  Keep({std::move(label), CsvValue(value)});
}

void ReportSection::AddRecords(const std::vector<CsvRecord>& records) {
  for (const CsvRecord& record : records) Keep(record);
}

void ReportSection::DropRecords() {
  for (ReportRow& row : rows) row.records.clear();
}

void ReportSection::RecordHeading(std::string label) {
  Keep({std::move(label)});
}

void ReportSection::RecordHeading(CsvLabel label) {
  RecordHeading(std::string(GetCsvLabel(label)));
}

void ReportSection::Record(CsvLabel first, std::initializer_list<FormatArgument> values) {
  int following = 0;
  for (const FormatArgument& value : values) AddRecord(std::string(GetCsvLabel(first, following++)), value);
}

void ReportSection::RecordFailed(CsvLabel first, int count) {
  for (int i = 0; i < count; ++i) AddRecord(std::string(GetCsvLabel(first, i)), "Failed");
}

void ReportSection::RecordItem(CsvLabel label, int number, std::string_view text) {
  AddRecord(Format("%s %d", GetCsvLabel(label), number), Trim(text).empty() ? "0" : text);
}

void ReportSection::RecordFactors(CsvLabel row, CsvLabel firstName, std::span<const std::string> factors) {
  RecordHeading(row);
  int following = 0;
  for (const std::string& factor : factors)
    AddRecord(Format("%s %s", GetCsvLabel(row), GetCsvLabel(firstName, following++)), factor);
}

void Report::Add(const ReportInput& input, std::initializer_list<SectionBuilder> builders) {
  for (const SectionBuilder build : builders) build(input, sections.emplace_back());
}
