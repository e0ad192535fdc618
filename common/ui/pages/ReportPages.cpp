#include "common/ui/pages/ReportPages.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>

#include "common/report/KeptRows.h"
#include "common/report/TableColumns.h"
#include "platform/core/Text.h"

namespace {

enum class Letters { Figures, Plain, Bold, Italic, Title, Part };

CFont GetFont(Letters letters, double points) {
  switch (letters) {
    case Letters::Figures: return {.face = "Courier New", .points = 0.95 * points};
    case Letters::Bold: return {.points = points, .weight = 700};
    case Letters::Italic: return {.points = points, .italic = true};
    case Letters::Title: return {.points = points + 1, .weight = 700};
    case Letters::Part: return {.points = points + 4, .weight = 700};
    default: return {.points = points};
  }
}

Letters GetLetters(CellFace face) {
  return face == CellFace::Figures ? Letters::Figures : face == CellFace::Bold ? Letters::Bold : Letters::Plain;
}

// Measures texts in the fonts of the report. Adds up the widths of single letters, which is fast: a long
// report has hundreds of thousands of cells.
class Measure {
 public:
  Measure(CDC& dc, double points) : dc_(dc), points_(points) {
    for (size_t i = 0; i < heights_.size(); ++i) {
      dc_.SetFont(GetFont(static_cast<Letters>(i), points));
      const TextMetrics metrics = dc_.GetTextMetrics();
      heights_[i] = metrics.height;
      ascents_[i] = metrics.ascent;
      for (char letter = ' '; letter <= '~'; ++letter)
        widths_[i][letter] = dc_.GetTextExtent(std::string_view(&letter, 1)).cx;
    }
  }
  double GetPoints() const { return points_; }
  double GetHeight(Letters letters) const { return heights_[static_cast<size_t>(letters)]; }
  // Returns how far below the top of a line these letters begin, so that all fonts have the same baseline.
  double GetTop(Letters letters) const {
    return ascents_[static_cast<size_t>(Letters::Plain)] - ascents_[static_cast<size_t>(letters)];
  }
  double GetWidth(Letters letters, std::string_view text) const {
    const auto& widths = widths_[static_cast<size_t>(letters)];
    double width = 0;
    for (const unsigned char letter : text) {
      if (letter > '~') return MeasureWhole(letters, text);
      width += widths[letter];
    }
    return width;
  }
  TableColumns::WidthOf OfCells() const {
    return [this](CellFace face, const std::string& text) { return GetWidth(GetLetters(face), text); };
  }
  // Breaks a text at blanks and at its own line ends. A word that is too wide gets a line of its own.
  std::vector<std::string> Break(Letters letters, const std::string& text, double width) const {
    std::vector<std::string> lines;
    for (const std::string& part : Split(text, '\n')) {
      if (GetWidth(letters, part) <= width) {
        lines.push_back(part);
        continue;
      }
      const size_t first = lines.size();
      for (const std::string& word : Split(part, ' ')) {
        if (word.empty()) continue;
        if (lines.size() > first && GetWidth(letters, lines.back() + " " + word) <= width)
          lines.back() += " " + word;
        else
          lines.push_back(word);
      }
    }
    return lines;
  }

 private:
  double MeasureWhole(Letters letters, std::string_view text) const {
    dc_.SetFont(GetFont(letters, points_));
    return dc_.GetTextExtent(text).cx;
  }

  CDC& dc_;
  double points_;
  std::array<std::array<double, 128>, 6> widths_{};
  std::array<double, 6> heights_{}, ascents_{};
};

struct CellLines {
  const TableCell* cell;
  std::vector<std::string> lines;
};

// Lays out the rows of one table.
class TableStrips {
 public:
  TableStrips(const Measure& measure, const ReportTable& table, double width)
      : measure_(measure), table_(table), columns_(table, width, GetPadding(), measure.OfCells()) {}

  double GetFittingScale() const { return columns_.GetFittingScale(); }
  double GetNeededWidth() const { return columns_.GetNeededWidth(); }

  void AddTo(std::vector<PageStrip>& strips, std::vector<int> running) const {
    const KeptRows kept = FindKeptRows(table_);
    std::vector<int> headings = running;
    for (size_t i = 0; i < table_.rows.size(); ++i) {
      const TableRow& row = table_.rows[i];
      const bool heading = row.kind == TableRow::Kind::Heading;
      const bool opens = heading && (i == 0 || table_.rows[i - 1].kind != TableRow::Kind::Heading);
      if (opens) headings = running;
      PageStrip strip = LayOut(i, opens);
      strip.headings = heading ? running : headings;
      strip.keptWithNext = kept.withNext[i];
      strip.leastRoom = kept.inWhole[i] ? 0 : row.leastRoom / 100.0;
      strip.isGap = row.cells.empty();
      if (heading) headings.push_back(static_cast<int>(strips.size()));
      strips.push_back(std::move(strip));
    }
  }

 private:
  double GetPadding() const { return 0.25 * measure_.GetPoints(); }
  double GetLeft(const TableCell& cell) const { return columns_.GetEdge(cell.column); }
  double GetRight(const TableCell& cell) const { return columns_.GetEdge(cell.column + cell.span); }

  // True if the row is empty and headings follow: such a row separates two blocks of a table.
  bool IsSeparator(size_t row) const {
    return table_.rows[row].cells.empty() && row + 1 < table_.rows.size() &&
           table_.rows[row + 1].kind == TableRow::Kind::Heading;
  }

  PageStrip LayOut(size_t index, bool opensHeadings) const {
    const TableRow& row = table_.rows[index];
    const double line = (row.tall ? 1.15 : 1) * measure_.GetHeight(Letters::Plain);
    std::vector<CellLines> cells;
    size_t lines = 1;
    for (const TableCell& cell : row.cells) {
      cells.push_back({&cell, measure_.Break(GetLetters(cell.face), cell.text, columns_.GetRoom(cell) + 0.01)});
      lines = std::max(lines, cells.back().lines.size());
    }
    PageStrip strip{.height = line * static_cast<double>(lines)};
    if (IsSeparator(index)) {
      strip.height /= 2;
      return strip;
    }
    for (const CellLines& cell : cells) AddTexts(strip, cell, line, columns_.GetInset(row, *cell.cell));
    AddRules(strip, index, opensHeadings);
    return strip;
  }

  void AddTexts(PageStrip& strip, const CellLines& cell, double line, double inset) const {
    const Letters letters = GetLetters(cell.cell->face);
    const double spareHeight = strip.height - line * static_cast<double>(cell.lines.size());
    double y = (spareHeight + line - measure_.GetHeight(Letters::Plain)) / 2 + measure_.GetTop(letters);
    for (const std::string& text : cell.lines) {
      const double spare = columns_.GetRoom(*cell.cell) - measure_.GetWidth(letters, text);
      const double share = cell.cell->align == CellAlign::Left ? 0 : cell.cell->align == CellAlign::Right ? 1 : 0.5;
      const double x = GetLeft(*cell.cell) + GetPadding() + share * std::max(spare, 0.0) - inset;
      strip.texts.push_back(
          {{x, y}, text, GetFont(letters, measure_.GetPoints()), cell.cell->warning ? SheetColour::Warning : Color(0)});
      y += line;
    }
  }

  double GetTextEnd(const TableRow& row) const {
    double end = 0;
    for (const TableCell& cell : row.cells)
      end = std::max(end, GetLeft(cell) + 2 * GetPadding() + measure_.GetWidth(GetLetters(cell.face), cell.text));
    return end;
  }

  void AddRules(PageStrip& strip, size_t index, bool opensHeadings) const {
    const TableRow& row = table_.rows[index];
    const double right = columns_.GetEdge(table_.widths.size());
    const auto across = [&](double y, Color colour) { strip.lines.push_back({{0, y}, {right, y}, colour}); };
    if (row.kind == TableRow::Kind::Heading) strip.shades = {{0, 0, right, strip.height}};
    // The lines between columns don't cross the title.
    const double titled = row.kind == TableRow::Kind::Title ? GetTextEnd(row) : 0;
    for (const int column : table_.rulesBehind)
      if (const double x = columns_.GetEdge(column + 1); x > titled && x < right)
        strip.lines.push_back({{x, 0}, {x, strip.height}});
    if (opensHeadings) across(0, SheetColour::Frame);
    const bool ends = index + 1 == table_.rows.size() || IsSeparator(index + 1);
    const bool isBody = row.kind == TableRow::Kind::Body;
    if (row.ruleBelow || ends) across(strip.height, isBody && !ends ? SheetColour::Rule : SheetColour::Frame);
    if (!ends && (isBody || !row.ruleBelow)) strip.ruleWidth = right;
    for (const TableCell& cell : row.cells) {
      const double left = GetLeft(cell), end = GetRight(cell), bottom = strip.height;
      if (cell.rules & CellRule::Above) strip.lines.push_back({{left, 0}, {end, 0}});
      if (cell.rules & CellRule::Below) strip.lines.push_back({{left, bottom}, {end, bottom}});
      if (cell.rules & CellRule::Left) strip.lines.push_back({{left, 0}, {left, bottom}});
      if (cell.rules & CellRule::Right) strip.lines.push_back({{end, 0}, {end, bottom}});
    }
  }

  const Measure& measure_;
  const ReportTable& table_;
  const TableColumns columns_;
};

// Divides a table into blocks. Each block has one set of headings, and the rows below them.
std::vector<ReportTable> CutAtHeadings(const ReportTable& table) {
  std::vector<ReportTable> blocks;
  for (size_t i = 0; i < table.rows.size(); ++i) {
    const bool heading = table.rows[i].kind == TableRow::Kind::Heading;
    if (i == 0 || (heading && table.rows[i - 1].kind != TableRow::Kind::Heading))
      blocks.push_back({table.widths, table.rulesBehind});
    blocks.back().rows.push_back(table.rows[i]);
  }
  for (ReportTable& block : blocks)
    while (!block.rows.empty() && block.rows.back().cells.empty()) block.rows.pop_back();
  return blocks;
}

// Puts a row to the right of another one.
void AddBeside(PageStrip& strip, const PageStrip& other, double distance) {
  for (PageStrip::Text text : other.texts) {
    text.corner.x += distance;
    strip.texts.push_back(std::move(text));
  }
  for (PageStrip::Line line : other.lines) {
    line.from.x += distance;
    line.to.x += distance;
    strip.lines.push_back(line);
  }
  for (CRect shade : other.shades) {
    shade.left += distance;
    shade.right += distance;
    strip.shades.push_back(shade);
  }
  strip.height = std::max(strip.height, other.height);
  strip.leastRoom = std::max(strip.leastRoom, other.leastRoom);
  strip.keptWithNext = strip.keptWithNext || other.keptWithNext;
  if (other.ruleWidth > 0) strip.ruleWidth = distance + other.ruleWidth;
}

// Lays out the sections one after another.
class SectionStrips {
 public:
  SectionStrips(CDC& dc, double width, double points, std::vector<PageStrip>& strips,
                std::map<int, std::string>& runningTitles)
      : dc_(dc), width_(width), measure_(dc, points), strips_(strips), runningTitles_(runningTitles) {}

  void Add(const DocumentSection& section) {
    onNewPage_ = section.onNewPage;
    running_.clear();
    afterTable_ = afterText_ = false;
    first_ = strips_.size();
    if (!section.title.empty()) AddTitle(section);
    for (const ReportBlock& block : section.blocks) std::visit([this](const auto& each) { Add(each); }, block);
    // A section without a title contains the heading for several sections. It
    // stays on the same page as the first of them.
    if (section.title.empty())
      for (size_t i = first_; i < strips_.size(); ++i) strips_[i].keptWithNext = true;
  }

 private:
  PageStrip& Push(PageStrip strip) {
    strip.onNewPage = std::exchange(onNewPage_, false);
    return strips_.emplace_back(std::move(strip));
  }
  void AddGap(double points) {
    if (!strips_.empty() && !onNewPage_) strips_.push_back({.height = points, .isGap = true});
  }

  void AddLines(const std::string& text, Letters letters, Color colour, bool kept, double leastRoom = 0) {
    constexpr size_t MostLinesTogether = 5;  // a paragraph with up to so many lines isn't cut
    constexpr const char* Bullet = "• ";
    // The second and later lines of a list item begin below its text, not below the bullet.
    const double inset = text.starts_with(Bullet) ? measure_.GetWidth(letters, Bullet) : 0;
    const std::vector<std::string> lines =
        text.empty() ? std::vector<std::string>{""} : measure_.Break(letters, text, width_ - inset);
    size_t left = lines.size();
    double x = 0;
    for (const std::string& line : lines) {
      PageStrip& strip = Push({.height = measure_.GetHeight(letters)});
      const CPoint corner(std::exchange(x, inset), 0);
      if (!line.empty()) strip.texts.push_back({corner, line, GetFont(letters, measure_.GetPoints()), colour});
      strip.headings = running_;
      strip.keptWithNext = kept || (--left > 0 && lines.size() <= MostLinesTogether);
      strip.leastRoom = std::exchange(leastRoom, 0);
    }
  }

  void AddTitle(const DocumentSection& section) {
    AddGap(0.6 * measure_.GetPoints());
    AddLines(section.title, Letters::Title, SheetColour::Heading, true);
    strips_.back().height += 0.2 * measure_.GetPoints();
    if (section.runningTitle.empty()) return;
    running_ = {static_cast<int>(strips_.size())};
    runningTitles_[running_.front()] = section.runningTitle;
    strips_.push_back({.keptWithNext = true, .onlyRepeated = true});
  }

  void Add(const ReportParagraph& paragraph) {
    using enum ReportParagraph::Style;
    constexpr Letters Styles[] = {Letters::Part, Letters::Title, Letters::Plain, Letters::Bold, Letters::Italic};
    const bool heading = paragraph.style == Part || paragraph.style == Heading;
    const bool explains = std::exchange(afterTable_, false) && !heading;
    const bool opensList = std::exchange(afterText_, paragraph.style == Text) && paragraph.style == Bold;
    if (explains) strips_.back().keptWithNext = true;  // a table and its note stay on one page
    if (heading || explains || opensList) AddGap((paragraph.style == Part ? 1 : 0.3) * measure_.GetPoints());
    const bool lastWord = paragraph.style == Note && paragraph.text.size() < ShortNote && strips_.size() > first_;
    if (explains || lastWord) strips_.back().keptWithNext = true;
    const Color colour = paragraph.warning ? SheetColour::Warning : heading ? SheetColour::Heading : Color(0);
    // A part of the report begins on a new page if less than this ratio of the page height is left.
    constexpr double RoomOfPart = 0.15;
    AddLines(paragraph.text, Styles[static_cast<int>(paragraph.style)], colour, paragraph.LeadsOn(),
             paragraph.style == Part ? RoomOfPart : 0);
  }

  void Add(const ReportTable& table) {
    if (table.rows.empty()) return;
    if (afterTable_ || std::exchange(afterText_, false)) AddGap((afterTable_ ? 0.6 : 0.3) * measure_.GetPoints());
    // If there are only a few lines between the title and the table, they stay on the same page as the table.
    if (strips_.size() - first_ <= LinesAboveTable)
      for (size_t i = first_; i < strips_.size(); ++i) strips_[i].keptWithNext = true;
    const double scale = TableStrips(measure_, table, width_).GetFittingScale();
    const size_t first = strips_.size();
    const double scaleBeside = GetScaleBeside(table);
    if (const std::vector<ReportTable> blocks = CutAtHeadings(table); blocks.size() > 1 && scaleBeside > 0) {
      const Measure letters = scaleBeside < 1 ? MeasureSmaller(scaleBeside) : measure_;
      for (size_t i = 0; i < blocks.size(); i += 2) {
        if (i > 0) AddGap(0.6 * measure_.GetPoints());
        AddPair(letters, blocks[i], i + 1 < blocks.size() ? blocks[i + 1] : ReportTable());
      }
    } else if (scale < 1) {
      TableStrips(MeasureSmaller(scale), table, width_).AddTo(strips_, running_);
    } else {
      TableStrips(measure_, table, width_).AddTo(strips_, running_);
    }
    strips_[first].onNewPage = std::exchange(onNewPage_, false);
    afterTable_ = true;
  }

  Measure MeasureSmaller(double scale) const {
    constexpr double StepsOfPoints = 4;  // sizes are multiples of 1/4 point, to use fewer fonts
    const double points = std::floor(StepsOfPoints * scale * measure_.GetPoints()) / StepsOfPoints;
    return {dc_, std::max(points, 1 / StepsOfPoints)};
  }

  // Returns the width of a block if two blocks of a narrow table are placed side by side.
  double GetHalfWidth() const { return (width_ - GapBeside * measure_.GetPoints()) / 2; }
  // Returns the scale of the letters in blocks that are placed side by side: at least
  // 0.9, or 0 if the table is too wide for that.
  double GetScaleBeside(const ReportTable& table) const {
    constexpr double least = 0.9;
    const double needed = TableStrips(measure_, table, width_).GetNeededWidth();
    const double scale = needed > 0 ? std::min(GetHalfWidth() / needed, 1.0) : 0;
    return scale >= least ? scale : 0;
  }
  void AddPair(const Measure& letters, const ReportTable& left, const ReportTable& right) {
    const double distance = width_ - GetHalfWidth();
    std::array<std::vector<PageStrip>, 2> sides;
    TableStrips(letters, left, GetHalfWidth()).AddTo(sides[0], {});
    TableStrips(letters, right, GetHalfWidth()).AddTo(sides[1], {});
    const auto isHeading = [](const TableRow& row) { return row.kind == TableRow::Kind::Heading; };
    const auto headings = static_cast<size_t>(std::ranges::count_if(left.rows, isHeading));
    const auto join = [&](size_t row, bool withLeft, bool withRight) {
      PageStrip strip = withLeft ? sides[0][row] : PageStrip{};
      if (withRight) AddBeside(strip, sides[1][row], distance);
      return strip;
    };
    const size_t shorter = std::min(sides[0].size(), sides[1].size()),
                 rows = std::max(sides[0].size(), sides[1].size());
    std::vector<int> repeated = running_;
    for (size_t row = 0; row < rows; ++row) {
      const bool withLeft = row < sides[0].size(), withRight = row < sides[1].size();
      if (row == shorter) {  // below the shorter block, pages repeat only the headings of the longer one
        const bool kept = !strips_.empty() && strips_.back().keptWithNext;
        repeated = running_;
        for (size_t heading = 0; heading < std::min(headings, rows); ++heading) {
          repeated.push_back(static_cast<int>(strips_.size()));
          strips_.push_back(join(heading, withLeft, withRight));
          strips_.back().onlyRepeated = true;
          strips_.back().keptWithNext = kept;
        }
      }
      PageStrip strip = join(row, withLeft, withRight);
      if (rows <= RowsOfWholePair) strip.keptWithNext = row + 1 < rows;
      strip.headings = row < headings ? running_ : repeated;
      if (row < headings && row < shorter) repeated.push_back(static_cast<int>(strips_.size()));
      strips_.push_back(std::move(strip));
    }
  }

  // ShortNote: a note with fewer characters than this stays on the page of the text before it. LinesAboveTable: up to
  // this number of strips stay on the same page as the table below them. RowsOfWholePair: two blocks side by side
  // aren't cut if they have no more rows than this.
  static constexpr size_t ShortNote = 90, LinesAboveTable = 6, RowsOfWholePair = 12;
  static constexpr double GapBeside = 2;  // distance between two blocks side by side, as a ratio to the font size

  CDC& dc_;
  double width_;
  Measure measure_;
  std::vector<PageStrip>& strips_;
  std::map<int, std::string>& runningTitles_;
  size_t first_ = 0;          // index of the section's first strip
  std::vector<int> running_;  // index of the strip that stands for the section's running title; empty: it has none
  bool onNewPage_ = false, afterTable_ = false, afterText_ = false;
};

}  // namespace

TableColumns::WidthOf MeasureCells(CDC& dc, double points) {
  const CSavedDC saved(dc);
  return [measure = std::make_shared<const Measure>(dc, points)](CellFace face, const std::string& text) {
    return measure->GetWidth(GetLetters(face), text);
  };
}

ReportPages::ReportPages(CDC& dc, const ReportDocument& document, double width, double points) {
  const CSavedDC saved(dc);
  SectionStrips sections(dc, width, points, strips_, runningTitles_);
  for (const DocumentSection& section : document) {
    if (section.target) targets_[section.target] = static_cast<int>(strips_.size());
    sections.Add(section);
  }
  tops_.push_back(0);
  for (const PageStrip& strip : strips_) tops_.push_back(tops_.back() + (strip.onlyRepeated ? 0 : strip.height));
}

void ReportPages::CutPages(double firstHeight, double laterHeight) {
  pages_ = CutIntoPages(strips_, firstHeight, laterHeight);
}

std::string ReportPages::GetRunningTitle(int page) const {
  if (page < 0 || page >= GetPageCount() || pages_[page].empty()) return {};
  const auto title = runningTitles_.find(pages_[page].front());
  return title == runningTitles_.end() ? "" : title->second;
}

void ReportPages::DrawPage(CDC& dc, CPoint corner, int page) const {
  const CSavedDC saved(dc);
  for (const int strip : pages_.at(page)) {
    DrawStrip(dc, corner, strips_[strip]);
    corner.y += strips_[strip].height;
  }
  if (pages_[page].empty()) return;
  const double width = strips_[pages_[page].back()].ruleWidth;
  if (width > 0 && page + 1 < GetPageCount())
    DrawStrip(dc, corner, {.lines = {{{0, 0}, {width, 0}, SheetColour::Frame}}});
}

void ReportPages::DrawSheet(CDC& dc, CPoint corner) const {
  const CSavedDC saved(dc);
  const CRect visible = dc.GetClipBox();
  const auto first = std::ranges::upper_bound(tops_, visible.top - corner.y);
  for (size_t i = std::max<std::ptrdiff_t>(first - tops_.begin() - 1, 0); i < strips_.size(); ++i) {
    if (corner.y + tops_[i] > visible.bottom) break;
    if (!strips_[i].onlyRepeated) DrawStrip(dc, {corner.x, corner.y + tops_[i]}, strips_[i]);
  }
}

std::optional<ReportPages::Place> ReportPages::FindTarget(int target) const {
  const auto found = targets_.find(target);
  if (found == targets_.end()) return {};
  // Skips a gap before the title, since a page that begins there leaves the gap out.
  int strip = found->second;
  while (strips_[strip].isGap) ++strip;
  Place place{.onSheet = tops_[strip]};
  for (; place.page < GetPageCount(); ++place.page) {
    place.onPage = 0;
    for (const int index : pages_[place.page]) {
      if (index == strip) return place;
      place.onPage += strips_[index].height;
    }
  }
  return place;
}

int ReportPages::FindPage(double onSheet) const {
  const auto strip = std::ranges::upper_bound(tops_, onSheet) - tops_.begin() - 1;
  int page = 0;
  while (page + 1 < GetPageCount() && pages_[page].back() < strip) ++page;
  return page;
}

double ReportPages::FindPageStart(int page) const {
  if (page < 0 || page >= GetPageCount()) return 0;
  const auto own = std::ranges::find_if(pages_[page], [&](int strip) { return !strips_[strip].onlyRepeated; });
  return own == pages_[page].end() ? 0 : tops_[*own];
}
