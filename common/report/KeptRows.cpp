#include "common/report/KeptRows.h"

#include <algorithm>

#include "common/report/TableColumns.h"

namespace {

constexpr size_t RowsOfWholeBlock = 8, RowsAtStart = 4, RowsAtEnd = 3, MostContinued = 6;

bool IsHeading(const TableRow& row) {
  return row.kind == TableRow::Kind::Heading;
}

// True if the row continues the one above, and therefore has nothing in the first column: for
// example the second direction of a force.
bool Continues(const TableRow& row, const TableRow& above) {
  const auto isFigures = [](const TableRow& each) { return each.kind == TableRow::Kind::Body && !each.cells.empty(); };
  return isFigures(row) && isFigures(above) && std::ranges::min(row.cells, {}, &TableCell::column).column > 0;
}

// True if a new box of a form begins with the row: the row has a rule above it that crosses the whole form.
bool BeginsBox(const TableRow& row) {
  return std::ranges::all_of(row.cells, [](const TableCell& cell) { return (cell.rules & CellRule::Above) != 0; });
}

// Marks in `kept` the places in a block where no page may end. A block is headings with all rows down to
// the next headings. A small block stays whole. In a larger one, the first rows stay together with the
// headings, and the last rows stay together.
void KeepBlock(const ReportTable& table, size_t first, size_t end, KeptRows& kept) {
  size_t body = first;
  while (body < end && IsHeading(table.rows[body])) ++body;
  while (end > body && table.rows[end - 1].cells.empty()) --end;  // leaves out blank rows before the next headings
  const bool whole = end - body <= RowsOfWholeBlock;
  size_t continued = 0;
  for (size_t i = first; i < end; ++i) {
    const TableRow& row = table.rows[i];
    const bool last = i + 1 == end;
    continued = !last && Continues(table.rows[i + 1], row) ? continued + 1 : 0;
    kept.inWhole[i] = whole;
    const bool stands = row.kind != TableRow::Kind::Body || row.cells.empty() || whole || i + 1 < body + RowsAtStart ||
                        i + RowsAtEnd >= end || (continued > 0 && continued <= MostContinued);
    kept.withNext[i] = stands && !last;
  }
}

}  // namespace

KeptRows FindKeptRows(const ReportTable& table) {
  const std::vector<TableRow>& rows = table.rows;
  KeptRows kept{std::vector<bool>(rows.size()), std::vector<bool>(rows.size())};
  if (rows.empty()) return kept;
  if (!HasHeadings(table)) {  // a form has no headings: a page may end above a rule that crosses the whole form
    for (size_t i = 0; i + 1 < rows.size(); ++i)
      kept.withNext[i] = !BeginsBox(rows[i + 1]) || i + 1 < RowsAtStart || i + RowsAtEnd >= rows.size();
    kept.inWhole.assign(rows.size(), true);
    return kept;
  }
  size_t first = 0;
  for (size_t i = 1; i <= rows.size(); ++i) {
    if (i < rows.size() && !(IsHeading(rows[i]) && !IsHeading(rows[i - 1]))) continue;
    KeepBlock(table, first, i, kept);
    first = i;
  }
  return kept;
}
