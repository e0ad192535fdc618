#pragma once
// Tables of a report, written from a list of columns and a list of rows:
//
//   const std::vector<ReportColumn<Piece>> columns{
//       {"%1\nWall|", 19, Left, [](const Piece& piece) { return piece.name; }, "Wall"},
//       {"Extent [%L]\nStart", 9, Right, [](const Piece& piece) { return FormatLength(piece.start); }},
//       {"<\nEnd|", 9, Right, [](const Piece& piece) { return FormatLength(piece.end); }},
//   };
//   AddTable(section, columns, pieces, {{GroupOpens::Headings, &Piece::direction},
//                                       {GroupOpens::Title, &Piece::line}});
//
// Each line of a heading is a row of its own. "<" joins the cell to the one on its left; a bar at the very end draws a
// rule after the column. %F is the unit of forces, %L of long lengths, %S of short ones, %Q of a force per length, %P
// of a pressure, %W is "Storey" or "Story", %1 the name of the group that the heading opens.
#include <string>
#include <vector>

#include "common/report/ReportDocument.h"

// Returns "Force [%F]" as "Force [lbs]", with the current formats.
std::string FillUnitLabels(const std::string& heading, const std::string& group = {});

// Returns the column, marked for joining: rows that differ only in this column become one row, which lists
// the texts of the column, as in "1,2". If several columns have the same `number`, rows may differ in all of
// them. Columns with number 1 are joined first.
template <class Row>
ReportColumn<Row> Joining(ReportColumn<Row> column, int number = 1) {
  column.joined = number;
  return column;
}

// What is written where a new group of rows begins. Groups may contain smaller groups, such as the levels of a shear
// line: the titles of the levels are then written again below the title of each shear line.
enum class GroupOpens {
  Headings,  // the heading rows, below a gap; without such a group, only the top of the table has headings
  Title,     // the name of the group, in bold; nothing if the name is empty
  Gap,       // a blank row, except below a title or a heading
  Rule       // a thin line, except below a title or a heading; for rows that need no title
};
template <class Row>
struct RowGroup {
  GroupOpens opens;
  std::function<std::string(const Row&)> name;  // returns the name of the group that a row belongs to
  int leastRoom = 0;  // percent of the page height: if less is left, the group begins a new page
};

// Writes the rows of a table, whatever data they come from.
class TableWriter {
 public:
  struct Column {
    std::string heading;
    int width;
    CellAlign align;
    CellFace face;
    int joined;
  };
  TableWriter(DocumentSection& section, std::vector<Column> columns, bool headingsAtOnce);

  void OpenGroup(GroupOpens opens, const std::string& name, int leastRoom);
  // Adds a row, with a text for each column.
  void AddRow(const std::vector<std::string>& texts, const std::vector<bool>& warnings);
  // Joins rows that differ only in columns with `joined` above 0. Call this after adding all rows.
  void JoinAlikeRows();
  // Removes columns that are empty in all rows. Call this after adding all rows.
  void DropEmptyColumns();

 private:
  void AddHeadings(const std::string& group);
  void JoinAlikeRows(int number);
  void DropEmptyHeadings();
  TableRow& AddRow(TableRow row);

  std::vector<Column> columns_;
  ReportTable& table_;
  int leastRoom_ = 0;  // percent of the page height that the next row needs
};

enum class EmptyColumns { Leave, Stay };
template <class Row>
void AddTable(DocumentSection& section, const std::vector<ReportColumn<Row>>& columns, const std::vector<Row>& rows,
              const std::vector<RowGroup<Row>>& groups = {}, EmptyColumns emptyColumns = EmptyColumns::Leave) {
  std::vector<TableWriter::Column> drawn;
  for (const ReportColumn<Row>& column : columns)
    drawn.push_back({column.heading, column.width, column.align, column.face, column.joined});
  bool headingsAtOnce = true;
  for (const RowGroup<Row>& group : groups) headingsAtOnce = headingsAtOnce && group.opens != GroupOpens::Headings;

  TableWriter table(section, std::move(drawn), headingsAtOnce);
  std::vector<std::string> names(groups.size());
  for (size_t row = 0; row < rows.size(); ++row) {
    bool isNew = row == 0;
    for (size_t i = 0; i < groups.size(); ++i) {
      std::string name = groups[i].name(rows[row]);
      isNew = isNew || name != names[i];
      if (isNew) table.OpenGroup(groups[i].opens, name, groups[i].leastRoom);
      names[i] = std::move(name);
    }
    std::vector<std::string> texts;
    std::vector<bool> warnings;
    for (const ReportColumn<Row>& column : columns) {
      texts.push_back(column.text(rows[row]));
      if (texts.back().empty()) texts.back() = column.whenEmpty;
      warnings.push_back(column.warning && column.warning(rows[row]));
    }
    table.AddRow(texts, warnings);
  }
  table.JoinAlikeRows();
  if (emptyColumns == EmptyColumns::Leave) table.DropEmptyColumns();
}

// --- marks next to figures, and the notes that explain them ---

// A mark next to the figures of a table, and the note that explains it. Each mark is
// one bit, so that a row can store several.
struct MarkNote {
  unsigned mark;
  const char* sign;  // printed next to the figure and before the note, like "*"
  std::string note;
  bool warning = false;
};
std::string GetSigns(unsigned marks, const std::vector<MarkNote>& notes);
// Adds a line for each mark in the table: the sign and the note, as in "* ...".
// `marks`: the marks of all rows together.
void AddMarkNotes(DocumentSection& section, unsigned marks, const std::vector<MarkNote>& notes);
