#include "common/report/ReportTables.h"

#include <algorithm>

#include "common/units/QuantityText.h"
#include "platform/core/Text.h"

namespace {

std::string GetLabel(char letter) {
  const bool metric = IsMetric();
  switch (letter) {
    case 'F': return GetForceUnitLabel();
    case 'L': return GetLengthUnitLabel(DisplayUnitSystem, metric ? Scale::Metre : Scale::Foot);
    case 'S': return GetLengthUnitLabel(DisplayUnitSystem, 1);
    case 'Q': return GetForcePerLengthUnitLabel();
    case 'P': return GetAreaLoadUnitLabel();
    case 'W': return IsCanada() ? "Storey" : "Story";
    default: return {};
  }
}

struct HeadingCell {
  std::vector<std::string> lines;
  bool ruleBehind = false;
};
HeadingCell ReadHeading(std::string heading) {
  HeadingCell cell;
  if (heading.ends_with('|')) {
    cell.ruleBehind = true;
    heading.pop_back();
  }
  cell.lines = Split(heading, '\n');
  return cell;
}

}  // namespace

std::string FillUnitLabels(const std::string& heading, const std::string& group) {
  std::string text;
  for (size_t i = 0; i < heading.size(); ++i) {
    const char next = heading[i] == '%' && i + 1 < heading.size() ? heading[i + 1] : '\0';
    if (next == '1' || (next && std::string_view("FLSQPW").find(next) != std::string_view::npos)) {
      text += next == '1' ? group : GetLabel(next);
      ++i;
    } else {
      text += heading[i];
    }
  }
  return text;
}

TableWriter::TableWriter(DocumentSection& section, std::vector<Column> columns, bool headingsAtOnce)
    : columns_(std::move(columns)),
      table_(std::get<ReportTable>(section.blocks.emplace_back(std::in_place_type<ReportTable>))) {
  for (size_t i = 0; i < columns_.size(); ++i) {
    table_.widths.push_back(columns_[i].width);
    if (ReadHeading(columns_[i].heading).ruleBehind) table_.rulesBehind.push_back(static_cast<int>(i));
  }
  if (headingsAtOnce) AddHeadings("");
}

TableRow& TableWriter::AddRow(TableRow row) {
  if (!row.cells.empty()) row.leastRoom = std::exchange(leastRoom_, 0);
  return table_.rows.emplace_back(std::move(row));
}

void TableWriter::AddHeadings(const std::string& group) {
  std::vector<HeadingCell> headings;
  size_t lines = 0;
  for (const Column& column : columns_) {
    headings.push_back(ReadHeading(FillUnitLabels(column.heading, group)));
    lines = std::max(lines, headings.back().lines.size());
  }
  for (size_t line = 0; line < lines; ++line) {
    TableRow row{.kind = TableRow::Kind::Heading, .ruleBelow = line + 1 == lines};
    for (size_t i = 0; i < headings.size(); ++i) {
      const std::string text = line < headings[i].lines.size() ? headings[i].lines[line] : "";
      if (text == "<") {
        if (!row.cells.empty()) row.cells.back().span = static_cast<int>(i) + 1 - row.cells.back().column;
      } else if (!text.empty()) {
        row.cells.push_back({.column = static_cast<int>(i),
                             .text = text,
                             .align = columns_[i].align == CellAlign::Left ? CellAlign::Left : CellAlign::Centre,
                             .face = CellFace::Bold});
      }
    }
    AddRow(std::move(row));
  }
}

void TableWriter::OpenGroup(GroupOpens opens, const std::string& name, int leastRoom) {
  leastRoom_ = std::max(leastRoom_, leastRoom);
  const bool afterRow =
      !table_.rows.empty() && table_.rows.back().kind == TableRow::Kind::Body && !table_.rows.back().cells.empty();
  if (opens != GroupOpens::Title && afterRow) AddRow(TableRow{});
  if (opens == GroupOpens::Headings) AddHeadings(name);
  if (opens != GroupOpens::Title || name.empty()) return;
  TableRow title{.kind = TableRow::Kind::Title};
  title.cells.push_back({.span = static_cast<int>(columns_.size()), .text = name, .face = CellFace::Bold});
  AddRow(std::move(title));
}

void TableWriter::AddRow(const std::vector<std::string>& texts, const std::vector<bool>& warnings) {
  TableRow row;
  for (size_t i = 0; i < columns_.size(); ++i)
    if (!texts[i].empty())
      row.cells.push_back({.column = static_cast<int>(i),
                           .text = texts[i],
                           .align = columns_[i].align,
                           .face = columns_[i].face,
                           .warning = warnings[i]});
  AddRow(std::move(row));
}

// A line of headings that stood above columns which are gone.
void TableWriter::DropEmptyHeadings() {
  std::vector<TableRow>& rows = table_.rows;
  for (size_t i = rows.size(); i-- > 0;) {
    if (rows[i].kind != TableRow::Kind::Heading || !rows[i].cells.empty()) continue;
    if (rows[i].ruleBelow && i > 0) rows[i - 1].ruleBelow = true;
    if (i + 1 < rows.size()) rows[i + 1].leastRoom = std::max(rows[i + 1].leastRoom, rows[i].leastRoom);
    rows.erase(rows.begin() + static_cast<std::ptrdiff_t>(i));
  }
}

void TableWriter::DropEmptyColumns() {
  std::vector<bool> filled(columns_.size());
  for (const TableRow& row : table_.rows)
    for (const TableCell& cell : row.cells)
      if (row.kind == TableRow::Kind::Body && Trim(cell.text) != "-") filled[cell.column] = true;
  if (std::ranges::find(filled, true) == filled.end()) return;

  std::vector<int> places{0};  // where each column's left edge goes
  for (const bool stays : filled) places.push_back(places.back() + (stays ? 1 : 0));
  for (TableRow& row : table_.rows) {
    for (TableCell& cell : row.cells) {
      const int first = places[cell.column];
      cell.span = places[cell.column + cell.span] - first;
      cell.column = first;
    }
    std::erase_if(row.cells, [](const TableCell& cell) { return cell.span == 0; });
  }
  DropEmptyHeadings();
  std::vector<int> widths, rules;
  for (size_t i = 0; i < filled.size(); ++i)
    if (filled[i]) widths.push_back(table_.widths[i]);
  for (const int column : table_.rulesBehind)  // one behind a column that goes moves to the column before it
    if (const int before = places[column + 1] - 1; before >= 0 && (rules.empty() || rules.back() != before))
      rules.push_back(before);
  table_.widths = std::move(widths);
  table_.rulesBehind = std::move(rules);
}

std::string GetSigns(unsigned marks, const std::vector<MarkNote>& notes) {
  std::string signs;
  for (const MarkNote& note : notes)
    if (marks & note.mark) signs += note.sign;
  return signs;
}

void AddMarkNotes(DocumentSection& section, unsigned marks, const std::vector<MarkNote>& notes) {
  for (const MarkNote& note : notes)
    if (marks & note.mark)
      section.Add(ReportParagraph::Style::Text, std::string(note.sign) + " " + note.note, note.warning);
}
