#pragma once
// A report as data, before anyone knows on which paper or screen it will stand: sections of paragraphs and tables. The
// page view, printing, PDF and RTF lay out the same document. Tables are written by AddTable of ReportTables.h.
#include <string>
#include <variant>
#include <vector>

#include "common/report/ReportColumns.h"

namespace CellRule {
enum : int { None = 0, Above = 1, Below = 2, Left = 4, Right = 8, Box = 15 };
}

struct TableCell {
  int column = 0, span = 1;  // of the table's columns, from 0
  std::string text;
  CellAlign align = CellAlign::Left;
  CellFace face = CellFace::Figures;
  int rules = CellRule::None;
  bool warning = false;
};

struct TableRow {
  enum class Kind {
    Body,
    Title,    // of a line or a level: stays with the row below
    Heading,  // likewise, and is repeated where a page cuts the rows below
  };
  Kind kind = Kind::Body;
  std::vector<TableCell> cells = {};  // none: a blank row
  bool tall = false, ruleBelow = false;
  int leastRoom = 0;  // percent of a page: the row begins a new one where less is left
};

struct ReportTable {
  std::vector<int> widths;            // percent of the page
  std::vector<int> rulesBehind = {};  // columns with a rule at their right, from 0
  std::vector<TableRow> rows = {};
  bool listsPlaces = false;  // some row holds for several: its cells list them in one order
};
// A table that draws a form: it has a hundred columns, so that a cell's column is its left edge and its span its width,
// in percent.
ReportTable MakeForm();

struct ReportParagraph {
  enum class Style {
    Part,     // heads a group of sections: with the row below, and with a quarter of a page
    Heading,  // likewise, inside a section
    Text,
    Bold,
    Note
  };
  Style style = Style::Text;
  std::string text;  // may have several lines; empty: a blank one
  bool warning = false;

  // It says nothing without what follows: both stand on one page.
  bool LeadsOn() const {
    return style == Style::Part || style == Style::Heading || style == Style::Bold || text.ends_with(':');
  }
};

using ReportBlock = std::variant<ReportParagraph, ReportTable>;

struct DocumentSection {
  int target = 0;            // that one jumps to; 0 none
  std::string title;         // empty: none is written
  std::string runningTitle;  // where a page cuts the section: "..., continued"
  bool onNewPage = false;
  std::vector<ReportBlock> blocks;

  void Add(ReportParagraph::Style style, std::string text, bool warning = false) {
    blocks.emplace_back(ReportParagraph{style, std::move(text), warning});
  }
  void AddText(std::string text) { Add(ReportParagraph::Style::Text, std::move(text)); }
  void AddNote(std::string text) { Add(ReportParagraph::Style::Note, std::move(text)); }
  void AddWarning(std::string text) { Add(ReportParagraph::Style::Text, std::move(text), true); }
};
using ReportDocument = std::vector<DocumentSection>;

// One row or paragraph a line: what tests read. Cells are joined by " | ", columns without one are left out.
std::string Describe(const ReportDocument& document);
std::string Describe(const DocumentSection& section);
