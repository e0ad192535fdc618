#include "common/report/RtfDocument.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <utility>

#include "common/report/KeptRows.h"
#include "platform/core/Text.h"

namespace {

constexpr double TwipsInPoint = 20;
// Numbers of the colours in the colour table of the file.
enum Colour : int { Black = 0, Red = 1, Blue = 2, Shade = 3 };
constexpr const char* Fonts[] = {"\\f1\\b0", "\\f0\\b0", "\\f0\\b"};  // RTF codes of the fonts, by CellFace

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
      // RTF writes characters as signed 16-bit numbers. Characters beyond 16 bits need two of them.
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

TableColumns::WidthOf ScaleLetters(const TableColumns::WidthOf& widthOf, double scale) {
  return [&widthOf, scale](CellFace face, const std::string& text) { return scale * widthOf(face, text); };
}

class TableText {
 public:
  TableText(const ReportTable& table, const RtfPaper& paper)
      : table_(table),
        kept_(FindKeptRows(table)),
        points_(GetFittingPoints(table, paper)),
        columns_(table, paper.width, Padding * points_, ScaleLetters(paper.widthOf, points_ / paper.points)) {}

  std::string Write() const {
    std::string text;
    for (size_t i = 0; i < table_.rows.size(); ++i) {
      const TableRow& row = table_.rows[i];
      // Word processors repeat only the first rows of a table, so every block of headings begins a new table.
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
  // Space on the left and right of a text in its cell, as a ratio to the letter size: Padding for computing the column
  // widths, Gap in the file. Gap is smaller to leave room for rules.
  static constexpr double Padding = 0.25, Gap = 0.2;
  struct Part {
    int from, to;  // first column of this part of the row, and the one after its last
    const TableCell* cell = nullptr;
  };

  static double GetFittingPoints(const ReportTable& table, const RtfPaper& paper) {
    const double scale = TableColumns(table, paper.width, Padding * paper.points, paper.widthOf).GetFittingScale();
    return std::max(std::floor(2 * scale * paper.points) / 2, 1.0);
  }

  // Returns the cells of the row and the empty spaces between them. A space is split where the table has a rule.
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
    std::string text =
        Format("\\trowd\\trkeep\\trgaph%d\\trleft0", ToTwips(Gap * points_)) + (heading ? "\\trhdr" : "");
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
      text += Format("\\clvertalc%s\\cellx%d", heading ? Format("\\clcbpat%d", Shade) : "",
                     ToTwips(columns_.GetEdge(part.to)));
      cells += WriteCell(row, part.cell, kept_.withNext[index]);
    }
    return text + "\n" + cells + "\\row\n";
  }

  std::string WriteCell(const TableRow& row, const TableCell* cell, bool withNext) const {
    std::string text = "\\pard\\plain\\intbl" + std::string(withNext ? "\\keepn" : "");
    if (cell) {
      constexpr const char* Aligns[] = {"\\ql", "\\qr", "\\qc"};
      text += Format("%s%s\\cf%d", Aligns[static_cast<int>(cell->align)], Fonts[static_cast<int>(cell->face)],
                     cell->warning ? Red : Black);
      if (const double inset = columns_.GetInset(row, *cell); inset > 0) text += Format("\\ri%d", ToTwips(inset));
    }
    constexpr double OfFigures = 0.95;  // factor on the letter size, since figures look larger than letters
    const double points = points_ * (cell && cell->face == CellFace::Figures ? OfFigures : 1);
    return text + Format("\\fs%d ", static_cast<int>(2 * points)) + (cell ? Escape(cell->text) : "") + "\\cell\n";
  }

  const ReportTable& table_;
  const KeptRows kept_;
  const double points_;
  const TableColumns columns_;
};

std::string WriteParagraph(const ReportParagraph& paragraph, double points, bool onNewPage) {
  using enum ReportParagraph::Style;
  struct Look {
    double larger;
    const char* codes;
    int colour;
  };
  constexpr Look Looks[] = {{4, "\\b\\sb120\\sa60", Blue},
                            {1, "\\b\\sb80\\sa40", Blue},
                            {0, "", Black},
                            {0, "\\b", Black},
                            {0, "\\i", Black}};
  const Look& look = Looks[static_cast<int>(paragraph.style)];
  return Format("\\pard\\plain%s%s%s\\f0\\fs%d\\cf%d ", onNewPage ? "\\pagebb" : "",
                paragraph.LeadsOn() ? "\\keepn" : "", look.codes, ToHalfPoints(points + look.larger),
                paragraph.warning ? Red : look.colour) +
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
  const double width = paper.left + paper.width + paper.right, height = paper.top + paper.height + paper.bottom;
  const bool landscape = width > height;
  std::string text =
      "{\\rtf1\\ansi\\ansicpg1252\\deff0\\uc1\n"
      "{\\fonttbl{\\f0\\fswiss Arial;}{\\f1\\fmodern Courier New;}}\n"
      "{\\colortbl;\\red190\\green0\\blue0;\\red35\\green71\\blue110;\\red234\\green239\\blue245;}\n";
  text += Format("\\paperw%d\\paperh%d\\margl%d\\margr%d\\margt%d\\margb%d%s\n", ToTwips(width), ToTwips(height),
                 ToTwips(paper.left), ToTwips(paper.right), ToTwips(paper.top), ToTwips(paper.bottom),
                 landscape ? "\\landscape" : "");
  // Header and footer begin at the margins. Word processors make the text between them shorter.
  text += Format("\\sectd%s\\headery%d\\footery%d\n", landscape ? "\\lndscpsxn" : "", ToTwips(paper.top),
                 ToTwips(paper.bottom));
  text += "{\\header\\pard\\plain\\sa120\\f0\\fs16 " + Escape(paper.header);
  if (!paper.warning.empty()) text += Format("\\line\\b\\cf%d ", Red) + Escape(paper.warning);
  text += "\\par}\n{\\footer\\pard\\plain\\qc\\f0\\fs16\\chpgn\\par}\n";
  for (const DocumentSection& section : document) text += WriteSection(section, paper);
  return text + "}\n";
}
