#pragma once
// Forms in the report, with labels and values in boxes. All widths are percentages of the page width.
#include <string>
#include <vector>

#include "common/report/ReportDocument.h"

struct FormCell {
  int width = 0;
  std::string text = {};
  bool label = false;
  CellAlign align = CellAlign::Left;
  bool barAtLeft = false, ruleAbove = false;
};
inline FormCell Label(int width, std::string text, CellAlign align = CellAlign::Left) {
  return {.width = width, .text = std::move(text), .label = true, .align = align};
}
inline FormCell Value(int width, std::string text, CellAlign align = CellAlign::Left) {
  return {.width = width, .text = std::move(text), .align = align};
}
inline FormCell Heading(int width, std::string text) {
  return Label(width, std::move(text), CellAlign::Centre);
}
inline FormCell Centred(int width, std::string text) {
  return Value(width, std::move(text), CellAlign::Centre);
}
inline FormCell Behind(FormCell cell) {  // draws a vertical rule at the left edge of the cell
  cell.barAtLeft = true;
  return cell;
}
std::string DashIfEmpty(std::string text);        // returns a dash in place of an empty text
std::string WriteShort(float value, int places);  // writes a number without trailing zeros

// The cells of a row, from the left edge. The rest of the row stays empty.
using FormCells = std::vector<FormCell>;
struct FormRow {
  FormCells cells;
  bool ruleAbove = false;
};
// Adds the rows in a box of their own.
void AddForm(DocumentSection& section, const std::vector<FormRow>& rows);
// Combines two columns of rows in one box. Each is half the page wide.
std::vector<FormRow> SetSideBySide(std::vector<FormRow> left, std::vector<FormRow> right);
