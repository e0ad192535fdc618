// Tests where the pages of a printed report end, what the next page repeats, and that no number is cut off.
#include <gtest/gtest.h>

#include "common/report/ReportTables.h"
#include "common/ui/pages/ReportPages.h"

namespace {

constexpr double Width = 700, Points = 10;

DocumentSection MakeSection(int rows) {
  DocumentSection section{.target = 7, .title = "Walls", .runningTitle = "Walls, continued"};
  std::vector<int> numbers(rows);
  for (int i = 0; i < rows; ++i) numbers[i] = i;
  AddTable<int>(section,
                {{"One\nTwo\nThree", 30, CellAlign::Right, [](int row) { return "row" + std::to_string(row); }}},
                numbers, {{GroupOpens::Headings, [](int) { return std::string(); }, /*leastRoom=*/25}});
  return section;
}

std::vector<std::string> GetTexts(const ReportPages& pages, int page) {
  CRecordingDC dc;
  pages.DrawPage(dc, {0, 0}, page);
  std::vector<std::string> texts;
  for (const DrawnItem& item : dc.items)
    if (item.kind == DrawnItem::Kind::Text) texts.push_back(item.text);
  return texts;
}

ReportPages LayOut(const ReportDocument& document) {
  CMeasureDC dc;
  return {dc, document, Width, Points};
}

// A page has 40 lines. A title and three headings take four of them. On later pages the title is in the page header.
TEST(ReportPages, RepeatTitleAndHeadingsOfDividedTables) {
  const double height = LayOut({MakeSection(36)}).GetSheetHeight() + 0.1;
  ReportPages pages = LayOut({MakeSection(90)});
  pages.CutPages(height);
  ASSERT_EQ(pages.GetPageCount(), 3);
  const std::vector<std::string> first = GetTexts(pages, 0), second = GetTexts(pages, 1), third = GetTexts(pages, 2);
  EXPECT_EQ(first.size(), 4u + 36);
  EXPECT_EQ(first.front(), "Walls");
  EXPECT_EQ(pages.GetRunningTitle(0), "");
  ASSERT_GE(second.size(), 3u + 36);
  EXPECT_EQ(std::vector(second.begin(), second.begin() + 4),
            (std::vector<std::string>{"One", "Two", "Three", "row36"}));
  EXPECT_EQ(pages.GetRunningTitle(1), "Walls, continued");
  EXPECT_EQ(first.size() + second.size() + third.size(), 4u + 3 + 3 + 90);
  EXPECT_EQ(pages.FindTarget(7)->page, 0);
}

// The page has a narrow table with two levels next to each other. Only the longer level continues on the next page.
TEST(ReportPages, PlaceNarrowTablesSideBySide) {
  DocumentSection section{.title = "Struts"};
  std::vector<int> rows(60);
  for (int i = 0; i < 60; ++i) rows[i] = i;
  const auto level = [](int row) { return row < 20 ? std::string("Level 1") : "Level 2"; };
  AddTable<int>(section, {{"%1", 10, CellAlign::Left, [](int row) { return "row" + std::to_string(row); }}}, rows,
                {{GroupOpens::Headings, level}});
  ReportPages pages = LayOut({section});
  pages.CutPages(pages.GetSheetHeight() * 31 / 42);
  ASSERT_EQ(pages.GetPageCount(), 2);
  const std::vector<std::string> first = GetTexts(pages, 0), second = GetTexts(pages, 1);
  EXPECT_EQ(std::vector(first.begin(), first.begin() + 5),
            (std::vector<std::string>{"Struts", "Level 1", "Level 2", "row0", "row20"}));
  EXPECT_EQ(second.front(), "Level 2");
  EXPECT_EQ(first.size() + second.size(), 3u + 60 + 1);
}

// A line in bold or with a colon at its end introduces the lines below it.
TEST(ReportPages, KeepAnIntroducingLineWithTheLinesBelow) {
  DocumentSection section{.title = "Drift"};
  for (int i = 0; i < 20; ++i) {
    section.Add(ReportParagraph::Style::Bold, "Allowable drift");
    section.AddText("Drift exceeds its limit on:");
    section.AddText("2.5% of the height");
  }
  ReportPages pages = LayOut({section});
  const double whole = pages.GetSheetHeight();
  for (int lines = 5; lines < 60; ++lines) {
    pages.CutPages(whole * lines / 61);
    for (int page = 0; page < pages.GetPageCount(); ++page)
      EXPECT_EQ(GetTexts(pages, page).back(), "2.5% of the height") << lines;
  }
}

// Title, headings and the first row stay together.
TEST(ReportPages, KeepHeadingsWithTheFirstRow) {
  const double height = LayOut({MakeSection(36)}).GetSheetHeight();
  for (int rows = 20; rows <= 36; ++rows) {
    ReportPages pages = LayOut({MakeSection(rows), MakeSection(3)});
    pages.CutPages(height);
    for (int page = 0; page < pages.GetPageCount(); ++page)
      EXPECT_EQ(GetTexts(pages, page).back().substr(0, 3), "row") << rows;
  }
}

// Both directions of a force are on the same page as the name of their wall. A page has at least two rows, and the last
// rows of a table are on the page of its note.
TEST(ReportPages, DivideTablesOnlyBetweenGroupsOfRows) {
  DocumentSection section{.title = "Walls", .runningTitle = "Walls, continued"};
  std::vector<int> rows(60);
  for (int i = 0; i < 60; ++i) rows[i] = i;
  const auto name = [](int row) { return row % 2 == 0 ? "wall" + std::to_string(row / 2) : std::string(); };
  const auto force = [](int row) { return row % 2 == 0 ? "there" : "back"; };
  AddTable<int>(section, {{"Wall", 20, CellAlign::Left, name}, {"Force", 20, CellAlign::Left, force}}, rows,
                {{GroupOpens::Gap, [](int row) { return std::to_string(row / 20); }}});
  section.AddNote("Note");
  ReportPages pages = LayOut({section});
  const double line = pages.GetSheetHeight() / 66;
  for (int lines = 14; lines < 60; ++lines) {
    pages.CutPages(line * lines);
    for (int page = 0; page < pages.GetPageCount(); ++page) {
      const std::vector<std::string> texts = GetTexts(pages, page);
      ASSERT_GE(texts.size(), 2u + 3) << lines;  // headings and at least two rows
      EXPECT_EQ(texts[page == 0 ? 3 : 2].substr(0, 4), "wall") << lines;
      EXPECT_EQ(texts.back(), page + 1 < pages.GetPageCount() ? "back" : "Note") << lines;
    }
  }
}

// If numbers are too wide for their columns, the whole table gets smaller. Words continue on the next line.
TEST(ReportPages, ReduceTablesWhoseNumbersAreTooWide) {
  DocumentSection section;
  const auto number = [](int row) { return row == 1 ? "1234567.89" : "1.5"; };
  const std::vector<ReportColumn<int>> columns(10, {"Long heading", 7, CellAlign::Right, number});
  AddTable(section, columns, std::vector{0, 1, 2});
  const ReportPages pages = LayOut({section});
  CRecordingDC dc;
  pages.DrawSheet(dc, {0, 0});
  double bottom = 0, right = 0;
  int figures = 0;
  for (const DrawnItem& item : dc.items) {
    if (item.kind != DrawnItem::Kind::Text) continue;
    dc.SetFont(item.font);
    if (item.points[0].y > bottom) right = 0;
    bottom = item.points[0].y;
    if (item.text != "1234567.89") continue;
    ++figures;
    EXPECT_GE(item.points[0].x, right);
    right = item.points[0].x + dc.GetTextExtent(item.text).cx;
  }
  EXPECT_EQ(figures, 10);
  EXPECT_LE(right, 0.7 * Width + 1);
}

// If a cell has two lines, the longer one determines the width.
TEST(ReportPages, AllowSeveralLinesInACell) {
  DocumentSection section;
  const std::string line(35, 'x');
  AddTable<int>(section,
                {{"A", 50, CellAlign::Left, [&](int) { return line + "\n" + line; }},
                 {"B", 50, CellAlign::Left, [&](int) { return line; }}},
                {1});
  const ReportPages pages = LayOut({section});
  CRecordingDC dc;
  pages.DrawSheet(dc, {0, 0});
  for (const DrawnItem& item : dc.items)
    if (item.text == line) EXPECT_NEAR(item.font.points, 0.95 * Points, 1e-9);
}

}  // namespace
