#pragma once
// Forms of the report: labels with their values in boxes, a hundredth of the page being the unit of all widths.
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
inline FormCell Behind(FormCell cell) {  // a vertical rule
  cell.barAtLeft = true;
  return cell;
}
std::string DashIfEmpty(std::string text);        // " - "
std::string WriteShort(float value, int places);  // without zeros at its end

// Cells from the left edge on; what is left of the row stays empty.
using FormCells = std::vector<FormCell>;
struct FormRow {
  FormCells cells;
  bool ruleAbove = false;
};
// A new box.
void AddForm(DocumentSection& section, const std::vector<FormRow>& rows);
// Two columns of rows, each half the page wide, in one box.
std::vector<FormRow> SetSideBySide(std::vector<FormRow> left, std::vector<FormRow> right);
