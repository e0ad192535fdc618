#include "common/report/TableColumns.h"

#include <algorithm>
#include <numeric>

#include "platform/core/Text.h"

namespace {

bool IsFigure(const TableRow& row, const TableCell& cell) {
  return row.kind == TableRow::Kind::Body && cell.align == CellAlign::Right && cell.span == 1;
}

}  // namespace

bool HasHeadings(const ReportTable& table) {
  return std::ranges::find(table.rows, TableRow::Kind::Heading, &TableRow::kind) != table.rows.end();
}

TableColumns::TableColumns(const ReportTable& table, double width, double padding, WidthOf widthOf)
    : table_(table), width_(width), padding_(padding), widthOf_(std::move(widthOf)), insets_(table.widths.size()) {
  edges_.push_back(0);
  const int all = std::max(std::accumulate(table.widths.begin(), table.widths.end(), 0), 100);
  int percent = 0;
  for (const int column : table.widths) edges_.push_back(width * (percent += column) / all);
  if (!HasHeadings(table)) return;
  MeasureColumns();
  if (needed_ <= width) GiveColumnsRoom();
  CentreFigures();
}

double TableColumns::GetEdge(size_t column) const {
  return edges_.at(std::min(column, edges_.size() - 1));
}

double TableColumns::GetRoom(const TableCell& cell) const {
  return std::max(GetEdge(cell.column + cell.span) - GetEdge(cell.column) - 2 * padding_, 1.0);
}

double TableColumns::GetInset(const TableRow& row, const TableCell& cell) const {
  return IsFigure(row, cell) ? insets_[cell.column] : 0;
}

double TableColumns::GetFittingScale() const {
  constexpr double LeastForOneLine = 0.8;
  if (needed_ > width_ && width_ >= LeastForOneLine * needed_) return width_ / needed_;
  double scale = 1;
  for (const TableRow& row : table_.rows)
    for (const TableCell& cell : row.cells) {
      const double room = GetRoom(cell);
      if (widthOf_(cell.face, cell.text) <= room * scale) continue;
      for (const std::string& line : Split(cell.text, '\n'))
        for (const std::string& word : Split(line, ' '))
          if (const double needed = widthOf_(cell.face, word); needed * scale > room) scale = room / needed;
    }
  return scale;
}

double TableColumns::GetWidest(const TableCell& cell) const {
  double width = 0;
  for (const std::string& line : Split(cell.text, '\n')) width = std::max(width, widthOf_(cell.face, line));
  return width;
}

void TableColumns::MeasureColumns() {
  needs_.assign(table_.widths.size(), 0);
  const auto measure = [&](bool ofSeveral) {
    for (const TableRow& row : table_.rows)
      for (const TableCell& cell : row.cells) {
        if (row.kind == TableRow::Kind::Title || (cell.span > 1) != ofSeveral) continue;
        const auto first = needs_.begin() + cell.column, end = first + cell.span;
        const double lacking = GetWidest(cell) + 2 * padding_ - std::accumulate(first, end, 0.0);
        for (auto need = first; need != end && lacking > 0; ++need) *need += lacking / cell.span;
      }
  };
  measure(false);
  measure(true);
  needed_ = std::accumulate(needs_.begin(), needs_.end(), 0.0);
}

// Widens columns whose texts need more than their share, and narrows the others. If there is enough room, all
// columns keep some distance between their texts.
void TableColumns::GiveColumnsRoom() {
  const auto columns = static_cast<double>(needs_.size());
  const double distance = std::min(2 * padding_, (width_ - needed_) / columns), wanted = needed_ + columns * distance;
  std::vector<double> spare(needs_.size());
  for (size_t i = 0; i < spare.size(); ++i) spare[i] = std::max(edges_[i + 1] - edges_[i] - needs_[i] - distance, 0.0);
  const double all = std::accumulate(spare.begin(), spare.end(), 0.0), rest = std::max(edges_.back() - wanted, 0.0);
  for (size_t i = 0; i < spare.size(); ++i)
    edges_[i + 1] = edges_[i] + needs_[i] + distance + (all > 0 ? rest * spare[i] / all : 0);
}

void TableColumns::CentreFigures() {
  std::vector<double> widest(insets_.size());
  for (const TableRow& row : table_.rows)
    for (const TableCell& cell : row.cells)
      if (IsFigure(row, cell))
        widest[cell.column] = std::max(widest[cell.column], widthOf_(cell.face, cell.text) + 2 * padding_);
  for (size_t i = 0; i < insets_.size(); ++i) insets_[i] = std::max((edges_[i + 1] - edges_[i] - widest[i]) / 2, 0.0);
}
