#include <gtest/gtest.h>

#include "common/report/ReportTables.h"
#include "common/report/RtfDocument.h"
#include "common/units/RegionScope.h"

namespace {

struct Piece {
  std::string direction, line, level, name;
  float force = 0;
};

const std::vector<ReportColumn<Piece>> Columns{
    {"%1\nWall|", 50, CellAlign::Left, [](const Piece& piece) { return piece.name; }},
    {"Force\nStart [%F]", 25, CellAlign::Right, [](const Piece& piece) { return std::to_string(int(piece.force)); }},
    {"<\nEnd", 25, CellAlign::Right, [](const Piece&) { return std::string(); }}};
const std::vector<RowGroup<Piece>> Groups{{GroupOpens::Headings, [](const Piece& piece) { return piece.direction; }},
                                          {GroupOpens::Title, [](const Piece& piece) { return piece.line; }},
                                          {GroupOpens::Title, [](const Piece& piece) { return piece.level; }}};

// In a table, each shear line and each level has a title. Line 2 begins with the level at which line 1 ended, and still
// gets a new title for this level. The column for the force at the end is left out, because it is empty.
TEST(ReportTables, ANewOuterGroupRepeatsTheTitlesInside) {
  const RegionScope usa(REGION::USA);
  DocumentSection section;
  AddTable(section, Columns,
           {{"N-S", "Line 1", "Level 1", "1-1", 7},
            {"N-S", "Line 2", "Level 1", "2-1", 8},
            {"E-W", "Line 2", "Level 1", "A-1"}},
           Groups);
  const std::string unit = FillUnitLabels("[%F]");
  EXPECT_EQ(Describe(section), "# N-S | Force\n# Wall | Start " + unit +
                                   "\n= Line 1\n= Level 1\n1-1 | 7\n= Line 2\n= Level 1\n2-1 | 8\n\n"
                                   "# E-W | Force\n# Wall | Start " +
                                   unit + "\n= Line 2\n= Level 1\nA-1 | 0\n");
}

// Rows that differ only in a name become one row. Identical rows, and rows with different values, stay separate.
TEST(ReportTables, RowsThatDifferOnlyInANameAreJoined) {
  struct Load {
    const char *level, *element, *line, *force;
    bool fails = false;
  };
  const auto column = [](const char* Load::*text) {
    return ReportColumn<Load>{text == &Load::force ? "Force" : "Name", 20, CellAlign::Left,
                              [text](const Load& load) { return std::string(load.*text); }};
  };
  std::vector<ReportColumn<Load>> columns{Joining(column(&Load::element)), Joining(column(&Load::line)),
                                          column(&Load::force)};
  columns[0].face = CellFace::Plain;
  columns[2].warning = [](const Load& load) { return load.fails; };
  const struct {
    std::vector<Load> loads;
    std::string rows;
  } cases[] = {{{{"", "Roof", "2", "80"}, {"", "Roof", "1", "80"}}, "Roof | 1,2 | 80\n"},
               {{{"", "Roof", "1", "80"}, {"", "Roof", "2", "81"}}, "Roof | 1 | 80\nRoof | 2 | 81\n"},
               {{{"", "Roof", "1", "80"}, {"", "Roof", "2", "80", true}}, "Roof | 1 | 80\nRoof | 2 | 80 (!)\n"},
               {{{"", "Roof", "1", "80"}, {"", "Roof", "1", "80"}}, "Roof | 1 | 80\nRoof | 1 | 80\n"},
               {{{"", "Wall 2-1", "2", "40"}, {"", "Wall 1-1", "1", "40"}}, "Wall 2-1,1-1 | 2,1 | 40\n"},
               {{{"", "Wall 1-1, level 2", "1", "40"}, {"", "Wall 2-1, level 2", "2", "40"}},
                "Wall 1-1,2-1, level 2 | 1,2 | 40\n"},
               // The first two loads are joined, but not with the third one: a row "Roof, Gable" on lines 1 and 2 would
               // be wrong, since line 2 has no load from the gable.
               {{{"", "Roof", "1", "80"}, {"", "Roof", "2", "80"}, {"", "Gable", "1", "80"}},
                "Roof | 1,2 | 80\nGable | 1 | 80\n"},
               {{{"2", "Roof", "1", "80"}, {"1", "Roof", "2", "80"}}, "= 2\nRoof | 1 | 80\n= 1\nRoof | 2 | 80\n"}};
  for (const auto& each : cases) {
    DocumentSection section;
    AddTable<Load>(section, columns, each.loads,
                   {{GroupOpens::Title, [](const Load& load) { return std::string(load.level); }}});
    EXPECT_EQ(Describe(section), "# Name | Name | Force\n" + each.rows);
  }
}

// Empty columns are left out. A heading that such a column shares with others then stays above the others, and a
// vertical line next to the column stays, too.
TEST(ReportTables, EmptyColumnsAreOmitted) {
  const RegionScope usa(REGION::USA);
  const auto column = [](const char* heading, const char* text) {
    return ReportColumn<int>{heading, 20, CellAlign::Right, [text](int) { return std::string(text); }};
  };
  const std::vector<ReportColumn<int>> columns{column("Wall\n", "1-1"), column("Shear\nInt", " - "),
                                               column("<\nExt", "280"), column("<\nmax|", ""), column("Co\n", "1.00")};
  DocumentSection section;
  AddTable(section, columns, std::vector{1});
  AddTable(section, columns, std::vector{1}, {}, EmptyColumns::Stay);
  EXPECT_EQ(Describe(section),
            "# Wall | Shear | Co\n# Ext\n1-1 | 280 | 1.00\n"
            "# Wall | Shear | Co\n# Int | Ext | max\n1-1 | - | 280 | 1.00\n");
  const auto& table = std::get<ReportTable>(section.blocks[0]);
  EXPECT_EQ(table.widths.size(), 3u);
  EXPECT_EQ(table.rulesBehind, std::vector{1});
  EXPECT_EQ(table.rows[0].cells[1].span, 1);
}

// Every number fits into its cell with the padding, and the table fits on the paper.
TEST(RichText, CellsAreWideEnoughForTheirNumbers) {
  constexpr double Letter = 6, Width = 500;
  const auto widthOf = [](CellFace, const std::string& text) { return Letter * static_cast<double>(text.size()); };
  for (const size_t digits : {3, 12, 30}) {
    DocumentSection section;
    std::vector<ReportColumn<int>> columns(6, {"A", 10, CellAlign::Right, [](int) { return std::string("1"); }});
    columns[4].text = [digits](int) { return std::string(digits, '7'); };
    AddTable(section, columns, std::vector{1});
    const std::string text = WriteRtf({section}, {.width = Width, .points = 10, .widthOf = widthOf});
    std::vector<int> edges{0};
    for (size_t at = text.rfind("\\trowd"); (at = text.find("\\cellx", at)) != std::string::npos; ++at)
      edges.push_back(std::stoi(text.substr(at + 6)));
    ASSERT_EQ(edges.size(), 7u);
    EXPECT_LE(edges.back(), 20 * Width + 1);
    EXPECT_GE(edges[5] - edges[4], 20 * Letter * static_cast<double>(digits)) << digits;
    EXPECT_NE(text.find("\\fs19 " + std::string(digits, '7')), std::string::npos) << text;
  }
}

// Text that a user entered must not act as format codes.
TEST(RichText, TreatsUserTextAsPlainText) {
  DocumentSection section{.title = "A"};
  section.AddText("50 % {b} \\par Léon \xF0\x9F\x8F\xA0");
  const std::string text = WriteRtf({section}, {.widthOf = {}, .header = "{x", .warning = "old"});
  EXPECT_NE(text.find("50 % \\{b\\} \\\\par L\\u233?on \\u-10180?\\u-8224?"), std::string::npos) << text;
  EXPECT_NE(text.find("\\{x"), std::string::npos);
  int depth = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '\\')
      ++i;
    else
      depth += text[i] == '{' ? 1 : text[i] == '}' ? -1 : 0;
    ASSERT_TRUE(depth > 0 || i + 2 >= text.size()) << i;
  }
  EXPECT_EQ(depth, 0);
}

}  // namespace
