#pragma once
// A report as data, independent of paper or screen: sections of paragraphs and tables. The page view, printing, PDF and
// RTF lay out the same document. Tables are written by AddTable of ReportTables.h.
#include <string>
#include <variant>
#include <vector>

#include "common/report/ReportColumns.h"

namespace CellRule {
enum : int { None = 0, Above = 1, Below = 2, Left = 4, Right = 8, Box = 15 };
}

struct TableCell {
  int column = 0, span = 1;  // first column of the cell, from 0, and number of columns
  std::string text;
  CellAlign align = CellAlign::Left;
  CellFace face = CellFace::Figures;
  int rules = CellRule::None;
  bool warning = false;
};

struct TableRow {
  enum class Kind {
    Body,
    Title,    // names the shear line or level of the rows below; on the same page as the next row
    Heading,  // on the same page as the next row, and repeated after a page break
  };
  Kind kind = Kind::Body;
  std::vector<TableCell> cells = {};  // empty: a blank row
  bool tall = false, ruleBelow = false;
  int leastRoom = 0;  // percent of the page height: if less is left, the row begins a new page
};

struct ReportTable {
  std::vector<int> widths;            // of the columns, in percent of the page
  std::vector<int> rulesBehind = {};  // numbers of the columns with a rule on their right, from 0
  std::vector<TableRow> rows = {};
  // True if the table has a row that stands for several similar rows. Where these rows
  // differ, the cell lists all of their texts.
  bool listsPlaces = false;
};
// Returns a table that draws a form. It has a hundred columns: a cell's column is its left edge
// and its span its width, both in percent.
ReportTable MakeForm();

struct ReportParagraph {
  enum class Style {
    Part,     // begins a group of sections: on the same page as the next block, and needs a quarter of a page
    Heading,  // inside a section: on the same page as the next block
    Text,
    Bold,
    Note
  };
  Style style = Style::Text;
  std::string text;  // may have several lines; empty: a blank line
  bool warning = false;

  // True if the paragraph only introduces the next block: both must be on one page.
  bool LeadsOn() const {
    return style == Style::Part || style == Style::Heading || style == Style::Bold || text.ends_with(':');
  }
};

using ReportBlock = std::variant<ReportParagraph, ReportTable>;

struct DocumentSection {
  int target = 0;            // number of the section, for links to it; 0: none
  std::string title;         // empty: no title
  std::string runningTitle;  // the title after a page break in the section: "..., continued"
  bool onNewPage = false;
  std::vector<ReportBlock> blocks;

  void Add(ReportParagraph::Style style, std::string text, bool warning = false);
  void AddText(std::string text) { Add(ReportParagraph::Style::Text, std::move(text)); }
  void AddNote(std::string text) { Add(ReportParagraph::Style::Note, std::move(text)); }
  void AddWarning(std::string text) { Add(ReportParagraph::Style::Text, std::move(text), true); }
};
using ReportDocument = std::vector<DocumentSection>;

// Returns the document as text for tests, with a line for each row or paragraph. " | " separates the cells of a row.
std::string Describe(const ReportDocument& document);
std::string Describe(const DocumentSection& section);
