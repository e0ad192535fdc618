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
// In a heading each line is a row of its own. "<" joins the cell to the one at its left; a bar at the very end draws a
// rule behind the column. %F stands for the unit of forces, %L of long lengths, %S of short ones, %Q of a force per
// length, %P of a pressure, %W for "Storey" or "Story", %1 for the name of the group that the heading opens.
#include <string>
#include <vector>

#include "common/report/ReportDocument.h"

// "Force [%F]" as "Force [lbs]", in the formats of the moment.
std::string FillUnitLabels(const std::string& heading, const std::string& group = {});

// Rows of a page that print alike but for such a column are one row, which lists its texts: "1,2". Columns of the same
// number may differ together; those of 1 are joined first.
template <class Row>
ReportColumn<Row> Joining(ReportColumn<Row> column, int number = 1) {
  column.joined = number;
  return column;
}

// What a new group of rows begins with. One that ends ends those that stand behind it in the list too, so that a
// level's title comes again below the next line.
enum class GroupOpens {
  Headings,  // the heading rows, set off from the rows above; without such a group they stand once at the top
  Title,     // its name, in bold; nothing where the name is empty
  Gap,       // a blank row, but not below a title or a heading
  Rule       // likewise a thin line, where the rows themselves say what they are of
};
template <class Row>
struct RowGroup {
  GroupOpens opens;
  std::function<std::string(const Row&)> name;  // rows with the same name belong together
  int leastRoom = 0;                            // percent of a page
};

// The rows of a table, whatever they are made from.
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
  // One text for each column.
  void AddRow(const std::vector<std::string>& texts, const std::vector<bool>& warnings);
  // Once all rows are there.
  void JoinAlikeRows();
  // Likewise: a column that has nothing to say in any of them leaves the table.
  void DropEmptyColumns();

 private:
  void AddHeadings(const std::string& group);
  void JoinAlikeRows(int number);
  void DropEmptyHeadings();
  TableRow& AddRow(TableRow row);

  std::vector<Column> columns_;
  ReportTable& table_;
  int leastRoom_ = 0;  // of the next row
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

// --- marks beside figures, and the notes that explain them ---

// A section lists its marks in one table; rows keep which they have as bits of an enum.
struct MarkNote {
  unsigned mark;
  const char* sign;  // "*"
  std::string note;
  bool warning = false;
};
std::string GetSigns(unsigned marks, const std::vector<MarkNote>& notes);
// The notes of those that the table has, "* ...". `marks`: of all its rows together.
void AddMarkNotes(DocumentSection& section, unsigned marks, const std::vector<MarkNote>& notes);
