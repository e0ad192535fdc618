#include "common/ui/pages/TextPages.h"

#include <algorithm>
#include <sstream>

#include "platform/core/Text.h"

namespace {

using Lines = std::vector<std::string>;

// Most tables of reports look like this. Others lack the title, or a rule above or below the heads, or have "----" as
// rules.
//   TITLE
//   ======================
//    Load  |  Shear | Bending
//   -------|--------|-----
//      1   |   1834 |   2100
//   ======================
bool IsRule(const std::string& line, char character) {
  constexpr size_t ShortestRule = 20;
  return line.size() >= ShortestRule && line.starts_with(character) &&
         Trim(line).find_first_not_of(std::string{character, '|'}) == line.npos;
}
bool IsText(const Lines& lines, int line) {
  return line >= 0 && line < std::ssize(lines) && !Trim(lines[line]).empty() && !IsRule(lines[line], '=') &&
         !IsRule(lines[line], '-');
}
int SkipText(const Lines& lines, int line) {
  while (IsText(lines, line)) ++line;
  return line;
}
bool HasRule(const Lines& lines, int line, char character) {
  return line < std::ssize(lines) && IsRule(lines[line], character);
}

constexpr int MostHeadLines = 5;

// The lines from `first` to before `end`.
struct LineRange {
  int first = 0, end = 0;
  int GetCount() const { return end - first; }
};

// True if the text above the rule `top`, which begins with line `first`, is a title. It may also be the last rows of
// the table above, or a sum, which stands below its column.
bool IsTitle(const Lines& lines, int first, int top) {
  constexpr size_t MostIndent = 10;
  return first < top && lines[first].find_first_not_of(' ') <= MostIndent &&
         (first == 0 || Trim(lines[first - 1]).empty());
}

struct TableHead {
  LineRange title, columns;
  int GetCount() const { return title.GetCount() + columns.GetCount(); }
};

// Returns the title and the heads of the columns of the table that begins with the rule `top`. It is only this rule if
// there are none, for example between two rows.
TableHead FindHead(const Lines& lines, int top) {
  constexpr int MostTitleLines = 4, MostTitleLinesBetweenRules = 2;
  LineRange head{top, top + 1};
  while (top - head.first < MostTitleLines && IsText(lines, head.first - 1)) --head.first;
  if (!IsTitle(lines, head.first, top)) head.first = top;
  const auto takeUntil = [&](char rule, int most) {
    const int below = SkipText(lines, head.end);
    if (below > head.end && below - head.end <= most && HasRule(lines, below, rule)) head.end = below + 1;
  };
  if (IsRule(lines[top], '-')) {
    takeUntil('-', 1);
    return {head, {head.end, head.end}};
  }
  takeUntil('=', MostTitleLinesBetweenRules);
  const int titleEnd = head.end;
  takeUntil('-', MostHeadLines);
  return {{head.first, titleEnd}, {titleEnd, head.end}};
}

bool HasColumns(const std::string& rule) {
  return rule.find('|') != rule.npos;
}

// Returns the heads below a rule in a table whose further rows have other columns; empty if rows are below the rule.
LineRange FindNextColumns(const Lines& lines, int rule) {
  const int below = SkipText(lines, rule + 1);
  const bool found = below - rule - 1 <= MostHeadLines && HasRule(lines, below, '-') && HasColumns(lines[below]);
  return found ? LineRange{rule + 1, below + 1} : LineRange();
}

// Returns the heads of the columns above `rule`, if their table has no other rule above them. Otherwise, `rule` stands
// between two rows, and the range is empty.
LineRange FindHeadAbove(const Lines& lines, int rule) {
  LineRange head{rule, rule + 1};
  while (rule - head.first < MostHeadLines && IsText(lines, head.first - 1)) --head.first;
  return IsTitle(lines, head.first, rule) ? head : LineRange();
}

bool IsBlank(const Lines& lines, int line) {
  return line < 0 || line >= std::ssize(lines) || Trim(lines[line]).empty();
}

// True for lines such as "Forces:" and "LEVEL 2 ____", and for a line alone above a paragraph.
bool IsHeading(const Lines& lines, int line) {
  const std::string text = Trim(lines[line]);
  if (text.ends_with(':') || text.ends_with("____")) return true;
  return IsText(lines, line) && IsBlank(lines, line - 1) && IsBlank(lines, line + 1) && IsText(lines, line + 2) &&
         IsText(lines, line + 3);
}

struct Breaks {
  std::vector<TableHead> heads;  // for each line, the head lines of its table; empty outside of tables
  std::vector<bool> isJoined;    // true for lines that stay on the page of the line above
};

// True for lines such as "14: 0.9D + 1.5L".
bool IsCombination(const std::string& line) {
  const std::string text = Trim(line);
  const size_t digits = text.find_first_not_of("0123456789");
  return digits != text.npos && digits > 0 && text[digits] == ':';
}

// Finds the heads of the list of load combinations. It has no rule below them, and blank lines between its rows.
void FindHeadsOfCombinations(const Lines& lines, Breaks& breaks) {
  const int count = static_cast<int>(lines.size());
  for (int line = 1; line < count; ++line) {
    if (!Trim(lines[line]).starts_with("LC#")) continue;
    TableHead head{{line, line}, {line, line + 1}};
    while (IsText(lines, head.columns.end) && !IsCombination(lines[head.columns.end])) ++head.columns.end;
    int rule = line - 1;
    while (rule > 0 && IsBlank(lines, rule)) --rule;
    if (rule > 0 && IsRule(lines[rule], '=')) head.title = {rule - 1, rule + 1};
    for (int below = head.title.first + 1; below <= head.columns.end && below < count; ++below)
      breaks.isJoined[below] = true;
    for (int row = head.columns.end, first = row; row < count && !IsRule(lines[row], '='); ++row)
      if (IsCombination(lines[row]))
        for (; first <= row; ++first) breaks.heads[first] = head;
  }
}

// True for a row of numbers, such as "2  N-S  1657  1584  0.054". At least half of its words are numbers or "-".
bool IsRowOfNumbers(const std::string& line) {
  constexpr int Fewest = 3;
  int words = 0, numbers = 0;
  std::istringstream rest(line);
  for (std::string word; rest >> word; ++words)
    numbers += word == "-" || word.find_first_not_of("+-.,0123456789") == word.npos;
  return numbers >= Fewest && 2 * numbers >= words;
}

// Finds the heads of tables without any rule: the lines between a blank line and the first row of numbers.
void FindHeadsWithoutRule(const Lines& lines, Breaks& breaks) {
  const int count = static_cast<int>(lines.size());
  for (int first = 0; first < count; ++first) {
    if (!IsText(lines, first) || !IsBlank(lines, first - 1)) continue;
    int row = first;
    while (IsText(lines, row) && !IsRowOfNumbers(lines[row])) ++row;
    if (row == first || row - first > MostHeadLines) continue;
    for (int line = row; IsText(lines, line) && IsRowOfNumbers(lines[line]); ++line) {
      breaks.heads[line] = {{first, row}, {}};
      if (line == row) std::fill_n(breaks.isJoined.begin() + first + 1, row - first, true);
    }
  }
}

Breaks FindBreaks(const Lines& lines) {
  const int count = static_cast<int>(lines.size());
  Breaks breaks{std::vector<TableHead>(count), std::vector<bool>(count)};
  TableHead head;
  const auto join = [&](int first, int end) {  // with each other, and with the line below them
    for (int below = first + 1; below <= end && below < count; ++below) breaks.isJoined[below] = true;
  };
  for (int line = 0; line < count; ++line)
    if (!IsBlank(lines, line) && IsHeading(lines, line))
      for (int below = line + 1; below < count && (below == line + 1 || IsBlank(lines, below - 1)); ++below)
        breaks.isJoined[below] = true;
  for (int line = 0; line < count; ++line) {
    if (Trim(lines[line]).empty()) head = {};
    breaks.heads[line] = head;
    const bool isDouble = IsRule(lines[line], '=');
    if (!isDouble && !IsRule(lines[line], '-')) continue;
    if (!isDouble && HasColumns(lines[line])) {
      if (head.GetCount() > 0) {  // a rule between two rows
        breaks.isJoined[line] = true;
        continue;
      }
      head.columns = FindHeadAbove(lines, line);
      if (head.GetCount() > 0) join(head.columns.first, head.columns.end);
      continue;
    }
    const LineRange columns = isDouble || head.GetCount() == 0 ? LineRange() : FindNextColumns(lines, line);
    if (columns.GetCount() > 0) {
      breaks.isJoined[line] = true;
      breaks.heads[columns.first] = {head.title, {}};
      join(columns.first, columns.end);
      head.columns = columns;
      line = columns.end - 1;
      continue;
    }
    if (!IsText(lines, line + 1)) {  // the end of a table
      breaks.isJoined[line] = line > 0;
      head = {};
      continue;
    }
    const TableHead next = FindHead(lines, line);
    if (!isDouble && next.GetCount() == 1) continue;  // a rule between two rows
    breaks.heads[line] = {};
    head = next;
    join(head.title.first, head.columns.end);
    line = head.columns.end - 1;
    if (head.GetCount() == 1) head = {};  // a rule alone doesn't say what is below
  }
  FindHeadsOfCombinations(lines, breaks);
  FindHeadsWithoutRule(lines, breaks);
  return breaks;
}

}  // namespace

std::vector<std::vector<int>> BreakIntoPages(const Lines& lines, int first, int linesPerPage) {
  const int count = static_cast<int>(lines.size());
  const Breaks breaks = FindBreaks(lines);
  std::vector<std::vector<int>> pages;
  for (int next = first; next < count;) {
    std::vector<int>& page = pages.emplace_back();
    const TableHead head = pages.size() > 1 ? breaks.heads[next] : TableHead();
    if (2 * head.GetCount() <= linesPerPage)
      for (const LineRange& part : {head.title, head.columns})
        for (int line = part.first; line < part.end; ++line) page.push_back(line);
    const int full = std::min(next + linesPerPage - static_cast<int>(page.size()), count);
    int end = full;
    while (end < count && end > next && breaks.isJoined[end]) --end;
    if (end == next) end = full;  // the page is too small for the heading and the text below it
    for (; next < end; ++next) page.push_back(next);
  }
  return pages;
}

std::vector<std::string> BreakLongLines(const Lines& lines, size_t most) {
  Lines broken;
  for (std::string line : lines) {
    line.erase(line.find_last_not_of(' ') + 1);
    size_t indent = std::min(line.find_first_not_of(' '), line.size());
    if (const size_t label = line.find(":  "); label != line.npos && label < most / 2)
      indent = std::min(line.find_first_not_of(' ', label + 1), line.size());
    while (CharacterCount(line) > most) {
      const size_t space = line.rfind(' ', LeftCharacters(line, most + 1).size() - 1);
      if (space == line.npos || space <= indent) break;  // a single long word
      broken.push_back(line.substr(0, space));
      line = std::string(indent, ' ') + line.substr(line.find_first_not_of(' ', space));
    }
    broken.push_back(std::move(line));
  }
  return broken;
}
