#include "common/report/ReportTables.h"

#include <algorithm>
#include <map>
#include <set>

#include "common/text/NameList.h"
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

// Returns all texts as one list. Words that all of them begin or end with are written
// once: "L,R End", "Wall 1-1,2-1, level 2".
std::string ListTexts(const std::vector<std::string>& texts) {
  const std::string& first = texts.front();
  const auto all = [&](auto test) { return std::ranges::all_of(texts, test); };
  size_t before = 0, behind = 0;  // number of letters that all texts have in common at their start and end
  for (size_t i = 0; i + 1 < first.size(); ++i)
    if (first[i] == ' ' && all([&](const std::string& text) { return text.starts_with(first.substr(0, i + 1)); }))
      before = i + 1;
  for (size_t i = first.size(); i-- > before + 1;)
    if ((first[i] == ' ' || first[i] == ',') && all([&](const std::string& text) {
          return text.size() > before + first.size() - i && text.ends_with(first.substr(i));
        }))
      behind = first.size() - i;
  std::string list;
  for (const std::string& text : texts) AppendToList(list, text.substr(before, text.size() - before - behind), ",");
  return first.substr(0, before) + list + first.substr(first.size() - behind);
}

// A group of rows that differ only in the texts of some columns, and can therefore become one row.
class AlikeRows {
 public:
  AlikeRows(size_t row, const std::vector<std::string>& texts) : row_(row) {
    for (const std::string& text : texts) lists_.push_back({text});
  }
  size_t GetRow() const { return row_; }
  // Returns the texts of each column. If only one column has several, they are sorted: "1,2".
  std::vector<std::vector<std::string>> GetLists() const {
    std::vector<std::vector<std::string>> lists = lists_;
    const auto varies = [](const std::vector<std::string>& list) { return list.size() > 1; };
    if (std::ranges::count_if(lists, varies) == 1)
      std::ranges::sort(*std::ranges::find_if(lists, varies), {},
                        [](const std::string& text) { return std::pair(text.size(), text); });
    return lists;
  }

  // Adds a row to the group and returns true, if the row can be joined with the others. In each column, either all rows
  // must have the same text, or each row a different one: so the lists of two columns match item by item. At least one
  // column must differ, and no list may have more letters than `mostLetters` of its column.
  bool Add(const std::vector<std::string>& texts, const std::vector<size_t>& mostLetters) {
    std::vector<std::vector<std::string>> lists = lists_;
    bool differs = false;
    for (size_t i = 0; i < texts.size(); ++i) {
      const bool same = texts[i] == lists_[i].front(), isConstant = lists_[i].size() == 1;
      if (same && isConstant) continue;
      if (same || (isConstant && rows_ > 1) || std::ranges::find(lists_[i], texts[i]) != lists_[i].end()) return false;
      lists[i].push_back(texts[i]);
      if (ListTexts(lists[i]).size() > mostLetters[i]) return false;
      differs = true;
    }
    if (!differs) return false;
    lists_ = std::move(lists);
    ++rows_;
    return true;
  }

 private:
  size_t row_;
  std::vector<std::vector<std::string>> lists_;  // the different texts of each column
  int rows_ = 1;
};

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
  if (opens == GroupOpens::Rule) {
    if (afterRow) table_.rows.back().ruleBelow = true;
    return;
  }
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

void TableWriter::JoinAlikeRows(int number) {
  const auto varies = [&](const TableCell& cell) { return cell.span == 1 && columns_[cell.column].joined == number; };
  std::map<std::string, std::vector<AlikeRows>> known;  // the key consists of the texts that all rows of a group share
  std::vector<TableRow>& rows = table_.rows;
  std::vector<bool> gone(rows.size());
  const auto write = [&](const AlikeRows& alike) {
    const std::vector<std::vector<std::string>> lists = alike.GetLists();
    size_t list = 0;
    for (TableCell& cell : rows[alike.GetRow()].cells)
      if (varies(cell)) {
        const std::vector<std::string>& texts = lists[list++];
        if (texts.size() == 1) continue;
        cell.text = ListTexts(texts);
        table_.listsPlaces = true;
      }
  };
  const auto writeAll = [&] {
    for (const auto& [text, groups] : known) std::ranges::for_each(groups, write);
    known.clear();
  };
  for (size_t i = 0; i < rows.size(); ++i) {
    if (rows[i].kind != TableRow::Kind::Body) writeAll();
    if (rows[i].kind != TableRow::Kind::Body || rows[i].cells.empty()) continue;
    constexpr size_t mostInFigures = 12, mostInWords = 28;  // most letters of a list, so that the column stays narrow
    std::string rest;
    std::vector<std::string> texts;
    std::vector<size_t> most;
    for (const TableCell& cell : rows[i].cells) {
      rest += std::to_string(cell.column) + (cell.warning ? "!" : " ") + (varies(cell) ? "" : cell.text) + '\n';
      if (!varies(cell)) continue;
      texts.push_back(cell.text);
      most.push_back(cell.face == CellFace::Figures ? mostInFigures : mostInWords);
    }
    std::vector<AlikeRows>& alike = known[rest];
    gone[i] = std::ranges::any_of(alike, [&](AlikeRows& each) { return each.Add(texts, most); });
    if (!gone[i]) alike.emplace_back(i, texts);
  }
  writeAll();
  std::vector<TableRow> left;
  for (size_t i = 0; i < rows.size(); ++i) {
    const bool isGap = rows[i].cells.empty() && rows[i].kind == TableRow::Kind::Body;
    const bool afterRow = !left.empty() && left.back().kind == TableRow::Kind::Body && !left.back().cells.empty();
    if (gone[i] && rows[i].ruleBelow && afterRow) left.back().ruleBelow = true;
    if (!gone[i] && (!isGap || afterRow)) left.push_back(std::move(rows[i]));
  }
  while (!left.empty() && left.back().cells.empty()) left.pop_back();
  rows = std::move(left);
}

void TableWriter::JoinAlikeRows() {
  std::set<int> numbers;
  for (const Column& column : columns_)
    if (column.joined > 0) numbers.insert(column.joined);
  for (const int number : numbers) JoinAlikeRows(number);
}

// Removes lines of headings whose columns were all removed.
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

  std::vector<int> places{0};  // new position of each column's left edge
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
  for (const int column : table_.rulesBehind)  // the rule of a removed column moves to the column before it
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
