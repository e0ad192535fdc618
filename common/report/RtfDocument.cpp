#include "common/report/RtfDocument.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <utility>

#include "platform/core/Text.h"

namespace {

constexpr double Margin = 36;  // points
constexpr double TwipsInPoint = 20;
// Numbers of the colour table.
enum Colour : int { Black = 0, Red = 1, Blue = 2, Shade = 3 };
constexpr const char* Fonts[] = {"\\f1\\b0", "\\f0\\b0", "\\f0\\b"};  // by CellFace

int ToTwips(double points) {
  return static_cast<int>(std::lround(points * TwipsInPoint));
}
int ToHalfPoints(double points) {
  return static_cast<int>(std::lround(2 * points));
}

std::string Escape(const std::string& text) {
  std::string escaped;
  for (size_t i = 0; i < text.size();) {
    const unsigned char first = text[i];
    const int length = first < 0x80 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
    if (length == 1) {
      if (first == '\\' || first == '{' || first == '}') escaped += '\\';
      escaped += first == '\n' ? "\\line " : first == '\t' ? "\\tab " : std::string(1, static_cast<char>(first));
    } else {
      int code = first & (0xFF >> (length + 1));
      for (int next = 1; next < length && i + next < text.size(); ++next) code = code << 6 | (text[i + next] & 0x3F);
      // Beyond 16 bits in two halves, each a signed number.
      const auto unit = [&](int value) { escaped += Format("\\u%d?", value > 0x7FFF ? value - 0x10000 : value); };
      if (code > 0xFFFF) {
        unit(0xD800 + ((code - 0x10000) >> 10));
        unit(0xDC00 + ((code - 0x10000) & 0x3FF));
      } else {
        unit(code);
      }
    }
    i += length;
  }
  return escaped;
}

// Of the widest word, in units of the font's size: there is nothing here to measure it with.
double EstimateWord(const std::string& text, CellFace face) {
  double widest = 0, word = 0;
  for (const char letter : text) {
    const bool capital = letter >= 'A' && letter <= 'Z',
               narrow = std::string_view(".,:;'!|il()[]/").find(letter) != std::string_view::npos;
    word += letter == ' ' || letter == '\n' ? -word
            : face == CellFace::Figures     ? 0.6
            : capital                       ? 0.74
            : narrow                        ? 0.34
                                            : 0.59;
    widest = std::max(widest, word);
  }
  return widest;
}

class TableText {
 public:
  TableText(const ReportTable& table, const RtfPaper& paper) : table_(table), points_(paper.points) {
    edges_.push_back(0);
    int percent = 0;
    for (const int column : table.widths) edges_.push_back(paper.width * (percent += column) / 100);
    for (const TableRow& row : table.rows)
      for (const TableCell& cell : row.cells)
        if (const double word = EstimateWord(cell.text, cell.face); word > 0)
          points_ = std::min(points_, (GetEdge(cell.column + cell.span) - GetEdge(cell.column) - 2 * Padding) / word);
    points_ = std::max(std::floor(2 * points_) / 2, 1.0);
  }

  std::string Write() const {
    std::string text;
    for (size_t i = 0; i < table_.rows.size(); ++i) {
      const TableRow& row = table_.rows[i];
      // Word processors repeat only the rows with which a table begins: every block of headings begins a new one.
      const bool opens =
          row.kind == TableRow::Kind::Heading && (i == 0 || table_.rows[i - 1].kind != TableRow::Kind::Heading);
      const bool separates =
          row.cells.empty() && i + 1 < table_.rows.size() && table_.rows[i + 1].kind == TableRow::Kind::Heading;
      if (separates) {
        text += Format("\\pard\\plain\\fs%d\\par\n", ToHalfPoints(points_));
        continue;
      }
      if (opens && i > 0 && !table_.rows[i - 1].cells.empty()) text += "\\pard\\plain\\fs4\\par\n";
      text += WriteRow(i, opens);
    }
    return text + "\\pard\\plain\\fs4\\par\n";
  }

 private:
  static constexpr double Padding = 2;  // points
  struct Part {
    int from, to;  // columns
    const TableCell* cell = nullptr;
  };

  double GetEdge(int column) const { return edges_.at(std::min<size_t>(column, edges_.size() - 1)); }

  // The cells and what lies between them, cut where a rule passes.
  std::vector<Part> GetParts(const TableRow& row) const {
    std::vector<const TableCell*> cells;
    for (const TableCell& cell : row.cells) cells.push_back(&cell);
    std::ranges::stable_sort(cells, {}, &TableCell::column);
    const std::set<int> rules(table_.rulesBehind.begin(), table_.rulesBehind.end());
    const int columns = static_cast<int>(table_.widths.size());
    std::vector<Part> parts;
    int column = 0;
    const auto fill = [&](int end) {
      for (int from = column; column < end;)
        if (rules.contains(column++) || column == end) parts.push_back({std::exchange(from, column), column});
    };
    for (const TableCell* cell : cells) {
      fill(std::min(cell->column, columns));
      const int end = std::min(cell->column + cell->span, columns);
      if (end > column) parts.push_back({std::exchange(column, end), end, cell});
    }
    fill(columns);
    return parts;
  }

  std::string WriteRow(size_t index, bool opens) const {
    const TableRow& row = table_.rows[index];
    const bool heading = row.kind == TableRow::Kind::Heading;
    const bool last =
        index + 1 == table_.rows.size() || (table_.rows[index + 1].cells.empty() && index + 2 < table_.rows.size() &&
                                            table_.rows[index + 2].kind == TableRow::Kind::Heading);
    std::string text = Format("\\trowd\\trkeep\\trgaph%d\\trleft0", ToTwips(Padding)) + (heading ? "\\trhdr" : "");
    std::string cells;
    for (const Part& part : GetParts(row)) {
      const int rules = part.cell ? part.cell->rules : 0;
      const auto border = [&](const char* side, bool drawn) {
        if (drawn) text += Format("\\clbrdr%s\\brdrs\\brdrw8", side);
      };
      border("t", opens || (rules & CellRule::Above));
      border("b", row.ruleBelow || last || (rules & CellRule::Below));
      border("l", rules & CellRule::Left);
      border("r", (rules & CellRule::Right) || std::ranges::count(table_.rulesBehind, part.to - 1) > 0);
      text += Format("\\clvertalc%s\\cellx%d", heading ? Format("\\clcbpat%d", Shade) : "", ToTwips(GetEdge(part.to)));
      cells += WriteCell(part.cell, row.kind != TableRow::Kind::Body);
    }
    return text + "\n" + cells + "\\row\n";
  }

  std::string WriteCell(const TableCell* cell, bool kept) const {
    std::string text = "\\pard\\plain\\intbl" + std::string(kept ? "\\keepn" : "");
    if (cell) {
      constexpr const char* Aligns[] = {"\\ql", "\\qr", "\\qc"};
      text += Format("%s%s\\cf%d", Aligns[static_cast<int>(cell->align)], Fonts[static_cast<int>(cell->face)],
                     cell->warning ? Red : Black);
    }
    return text + Format("\\fs%d ", ToHalfPoints(points_)) + (cell ? Escape(cell->text) : "") + "\\cell\n";
  }

  const ReportTable& table_;
  std::vector<double> edges_;
  double points_;
};

std::string WriteParagraph(const ReportParagraph& paragraph, double points, bool onNewPage) {
  using enum ReportParagraph::Style;
  struct Look {
    double larger;
    const char* codes;
    int colour;
  };
  constexpr Look Looks[] = {{4, "\\b\\keepn\\sb120\\sa60", Blue},
                            {1, "\\b\\keepn\\sb80\\sa40", Blue},
                            {0, "", Black},
                            {0, "\\b\\keepn", Black},
                            {0, "\\i", Black}};
  const Look& look = Looks[static_cast<int>(paragraph.style)];
  return Format("\\pard\\plain%s%s\\f0\\fs%d\\cf%d ", onNewPage ? "\\pagebb" : "", look.codes,
                ToHalfPoints(points + look.larger), paragraph.warning ? Red : look.colour) +
         Escape(paragraph.text) + "\\par\n";
}

std::string WriteSection(const DocumentSection& section, const RtfPaper& paper) {
  std::string text;
  bool onNewPage = section.onNewPage;
  if (!section.title.empty())
    text +=
        WriteParagraph({ReportParagraph::Style::Heading, section.title}, paper.points, std::exchange(onNewPage, false));
  for (const ReportBlock& block : section.blocks) {
    if (const auto* paragraph = std::get_if<ReportParagraph>(&block)) {
      text += WriteParagraph(*paragraph, paper.points, std::exchange(onNewPage, false));
      continue;
    }
    if (std::exchange(onNewPage, false)) text += "\\page ";
    text += TableText(std::get<ReportTable>(block), paper).Write();
  }
  return text;
}

}  // namespace

std::string WriteRtf(const ReportDocument& document, const RtfPaper& paper) {
  const int margin = ToTwips(Margin);
  std::string text =
      "{\\rtf1\\ansi\\ansicpg1252\\deff0\\uc1\n"
      "{\\fonttbl{\\f0\\fswiss Arial;}{\\f1\\fmodern Courier New;}}\n"
      "{\\colortbl;\\red190\\green0\\blue0;\\red35\\green71\\blue110;\\red234\\green239\\blue245;}\n";
  text += Format("\\paperw%d\\paperh%d\\margl%d\\margr%d\\margt%d\\margb%d\n", ToTwips(paper.width) + 2 * margin,
                 ToTwips(paper.height) + 2 * margin, margin, margin, 2 * margin, margin);
  text += "{\\header\\pard\\plain\\f0\\fs16 " + Escape(paper.header);
  if (!paper.warning.empty()) text += Format("\\line\\b\\cf%d ", Red) + Escape(paper.warning);
  text += "\\par}\n{\\footer\\pard\\plain\\qc\\f0\\fs16\\chpgn\\par}\n";
  for (const DocumentSection& section : document) text += WriteSection(section, paper);
  return text + "}\n";
}
