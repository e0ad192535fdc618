#include "layoutapp/report/sections/FormRows.h"

#include <algorithm>

#include "common/units/NumberText.h"
#include "platform/core/Text.h"

namespace {

constexpr int PageWidth = 100, HalfWidth = 50;

int GetWidth(const FormCells& cells) {
  int width = 0;
  for (const FormCell& cell : cells) width += cell.width;
  return width;
}

void FillTo(int width, FormCells& cells) {
  if (const int spare = width - GetWidth(cells); spare > 0) cells.push_back({.width = spare});
}

}  // namespace

std::string DashIfEmpty(std::string text) {
  return text.empty() ? " - " : text;
}

std::string WriteShort(float value, int places) {
  return Trim(FormatNumber(value, places, TRUNCATION_STYLE::RemoveZeros));
}

void AddForm(DocumentSection& section, const std::vector<FormRow>& rows) {
  ReportTable form = MakeForm();
  for (const FormRow& row : rows) {
    FormCells cells = row.cells;
    FillTo(PageWidth, cells);
    TableRow written{.tall = true};
    int column = 0;
    for (const FormCell& cell : cells) {
      int rules = cell.barAtLeft || column == 0 ? CellRule::Left : CellRule::None;
      if (column + cell.width >= PageWidth) rules |= CellRule::Right;
      if (row.ruleAbove || cell.ruleAbove || &row == &rows.front()) rules |= CellRule::Above;
      written.cells.push_back({.column = column,
                               .span = cell.width,
                               .text = cell.text,
                               .align = cell.align,
                               .face = cell.label ? CellFace::Bold : CellFace::Plain,
                               .rules = rules});
      column += cell.width;
    }
    form.rows.push_back(std::move(written));
  }
  section.blocks.emplace_back(std::move(form));
}

std::vector<FormRow> SetSideBySide(std::vector<FormRow> left, std::vector<FormRow> right) {
  std::vector<FormRow> rows(std::max(left.size(), right.size()));
  left.resize(rows.size());
  right.resize(rows.size());
  for (size_t i = 0; i < rows.size(); ++i) {
    for (FormRow* half : {&left[i], &right[i]}) {
      FillTo(HalfWidth, half->cells);
      if (half == &right[i]) half->cells.front().barAtLeft = true;
      for (FormCell& cell : half->cells) {
        cell.ruleAbove = half->ruleAbove;
        rows[i].cells.push_back(std::move(cell));
      }
    }
  }
  return rows;
}
