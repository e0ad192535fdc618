#include "memberapp/ui/summary/TableLayout.h"

#include <algorithm>

#include "memberapp/ui/summary/SummaryFonts.h"

namespace {

constexpr double Padding = 0.6;         // characters on each side of a cell
constexpr double SupportColumn = 9;     // width of the column for a support, in characters
constexpr double HeadingPoints = 0.85;  // share of the font size of the page

}  // namespace

TableLayout::TableLayout(CDC& dc, const SummaryTable& table, double left, double right, double points)
    : dc_(dc), table_(table), left_(left), right_(right) {
  if (const double needed = Measure(points); needed > right - left) Measure(points * (right - left) / needed);
  table.places.empty() ? SpreadColumns() : PlaceUnderSupports();
}

double TableLayout::Measure(double points) {
  cellFont_ = GetSummaryFont(ReportFont::Table, points);
  headingFont_ = GetSummaryFont(ReportFont::Caption, HeadingPoints * points);
  dc_.SetFont(cellFont_);
  character_ = dc_.GetTextExtent("0").cx;
  line_ = dc_.GetTextMetrics().height;
  columns_.assign(table_.columns.size(), {});
  for (const SummaryTable::Row& row : table_.rows)
    for (size_t i = 0; i < row.cells.size() - (row.cells.size() < columns_.size()); ++i)
      columns_[i].textWidth = std::max(columns_[i].textWidth, WidthOf(row.cells[i]));

  dc_.SetFont(headingFont_);
  double total = 0;
  for (size_t i = 0; i < columns_.size(); ++i) {
    double width = columns_[i].textWidth;
    for (const std::string& line : Split(table_.columns[i].heading, '\n'))
      width = std::max(width, dc_.GetTextExtent(line).cx);
    if (i > 0 && !table_.places.empty()) width = std::max(width, (SupportColumn - 2 * Padding) * character_);
    total += columns_[i].width = width + 2 * Padding * character_;
  }
  for (const SummaryTable::Row& row : table_.rows) {
    double width = WidthOf(row.cells.back()) + 3 * Padding * character_;
    for (size_t i = 0; i + 1 < row.cells.size(); ++i) width += columns_[i].width;
    if (row.cells.size() < columns_.size()) total = std::max(total, width);
  }
  return total;
}

void TableLayout::SpreadColumns() {
  double spare = right_ - left_, x = left_;
  for (const Column& column : columns_) spare -= column.width;
  for (Column& column : columns_) {
    column.left = x;
    column.right = x += column.width + spare / static_cast<double>(columns_.size());
  }
}

double TableLayout::GetMemberStart() const {
  return left_ + columns_[0].width + columns_[1].width / 2;
}
double TableLayout::GetMemberEnd() const {
  return right_ - columns_.back().width / 2;
}

// Places each column below its support. Columns that would overlap move to the
// right, and then back from the right edge.
void TableLayout::PlaceUnderSupports() {
  columns_[0].left = left_;
  columns_[0].right = left_ + columns_[0].width;
  for (size_t i = 1; i < columns_.size(); ++i) {
    const double centre = GetMemberStart() + table_.places[i - 1] * (GetMemberEnd() - GetMemberStart());
    const double left = centre - columns_[i].width / 2;
    columns_[i].left = left < columns_[i - 1].right + 2 * character_ ? columns_[i - 1].right : left;
    columns_[i].right = columns_[i].left + columns_[i].width;
  }
  double limit = right_;
  for (size_t i = columns_.size() - 1; i > 0; limit = columns_[i--].left) {
    if (columns_[i].right > limit - 2 * character_) columns_[i].right = limit;
    columns_[i].left = std::min(columns_[i].left, columns_[i].right - columns_[i].width);
  }
}

double TableLayout::GetTextLeft(size_t index) const {
  const Column& column = columns_[index];
  if (table_.columns[index].align == SummaryTable::Align::Left) return column.left + Padding * character_;
  return (column.left + column.right - column.textWidth) / 2;
}

void TableLayout::RuleColumns(PageStrip& strip, size_t cells) const {
  double last = left_;
  const auto rule = [&](double x) {
    if (x > last + 0.5) strip.lines.push_back({{last = x, 0}, {x, strip.height}});
  };
  strip.lines.push_back({{left_, 0}, {left_, strip.height}});
  for (size_t i = 0; i < cells; ++i) {
    rule(columns_[i].left);
    if (i + 1 < cells || cells == columns_.size()) rule(columns_[i].right);
  }
  rule(right_);
}

PageStrip TableLayout::LayOutHeading() const {
  PageStrip strip{.keptWithNext = true};
  dc_.SetFont(headingFont_);
  for (size_t i = 0; i < columns_.size(); ++i) {
    double y = 0.2 * line_;
    for (const std::string& text : Split(table_.columns[i].heading, '\n')) {
      if (text.empty()) continue;
      const double centred = (columns_[i].left + columns_[i].right - dc_.GetTextExtent(text).cx) / 2;
      const bool atLeft = table_.columns[i].align == SummaryTable::Align::Left;
      strip.texts.push_back({{atLeft ? GetTextLeft(i) : centred, y}, text, headingFont_});
      y += 0.9 * line_;
      strip.height = std::max(strip.height, y + 0.1 * line_);
    }
  }
  strip.shades = {{left_, 0, right_, strip.height}};
  strip.lines = {{{left_, 0}, {right_, 0}}, {{left_, strip.height}, {right_, strip.height}}};
  RuleColumns(strip, columns_.size());
  return strip;
}

PageStrip TableLayout::LayOutRow(const SummaryTable::Row& row) const {
  PageStrip strip{.height = line_};
  CFont font = cellFont_;
  if (row.opensGroup) {
    font.weight = 700;
    strip.height *= 1.1;
    strip.shades = {{left_, 0, right_, strip.height}};
    strip.lines.push_back({{left_, 0}, {right_, 0}});
  }
  if (row.belowRule) strip.lines.push_back({{columns_.front().right, 0}, {right_, 0}});
  const bool whole = row.cells.size() == columns_.size();
  for (size_t i = 0; i < row.cells.size(); ++i) {
    const std::string& text = row.cells[i];
    if (Trim(text).empty()) continue;
    const bool atRight = whole && table_.columns[i].align == SummaryTable::Align::Right;
    const double flushRight = GetTextLeft(columns_.size() - 1) + columns_.back().textWidth - WidthOf(text);
    const double flushLeft = (i > 0 ? columns_[i - 1].right : left_) + Padding * character_;
    const double runOn = row.endsAtRight && i > 0 ? std::max(flushLeft, flushRight) : flushLeft;
    const double x = !whole ? runOn : GetTextLeft(i) + (atRight ? columns_[i].textWidth - WidthOf(text) : 0);
    strip.texts.push_back({{x, strip.height - 0.94 * line_}, text, font});
  }
  RuleColumns(strip, row.cells.size());
  return strip;
}

void TableLayout::AddStrips(std::vector<PageStrip>& strips) const {
  const int heading = static_cast<int>(strips.size());
  strips.push_back(LayOutHeading());
  for (const SummaryTable::Row& row : table_.rows) {
    strips.push_back(LayOutRow(row));
    strips.back().headings = {heading};
    strips.back().keptWithNext = row.opensGroup;
  }
  PageStrip& last = strips.back();
  last.lines.push_back({{left_, last.height}, {right_, last.height}});
  last.height += 0.3 * line_;
}
