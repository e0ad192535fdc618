#pragma once
// The design summary of a checked member as data: panels of report rows and ruled tables, ready for any page.
#include <string>
#include <variant>
#include <vector>

#include "common/report/ReportColumns.h"
#include "memberapp/report/Report.h"

struct SummaryTable {
  using Align = CellAlign;
  struct Column {
    std::string heading;  // may have two lines
    Align align = Align::Right;
  };
  struct Row {
    // One text for each column. If there are fewer texts, the last one extends over the remaining columns.
    std::vector<std::string> cells;
    bool endsAtRight = false;  // aligns the last cell to the right
    bool opensGroup = false;   // has a horizontal line above it, and is bold
    bool belowRule = false;    // has a horizontal line above it, except in the first column
  };
  std::vector<Column> columns;
  std::vector<Row> rows = {};
  // For a table below the picture of the member, such as that of the reactions: where each column but the first stands
  // along the picture, from 0 to 1. Empty if the columns don't follow the picture.
  std::vector<double> places = {};
};

enum class SummaryPanelKind {
  TitleBlock,  // the page itself fills in TitleBlock and CompanyAndProject
  CompanyAndProject,
  TitleAndLoads,
  MemberPicture,
  Reactions,
  SectionDescription,
  ResultNotes,
  Criteria,
  AdditionalData,
  DesignNotes,
};

struct SummaryPanel {
  SummaryPanelKind kind;
  std::vector<std::variant<ReportRow, SummaryTable>> blocks = {};

  void Add(ReportSection section);
  void Add(const ReportInput& input, SectionBuilder build);
  void AddHeading(std::string_view text);
  void AddText(std::string_view text, ReportStyle style = {ReportFont::Body});  // adds nothing if `text` is empty
  void AddCentred(std::string_view text, ReportStyle style = {ReportFont::Body});
};

// The panels of the summary in the order of the edition, without empty ones.
using SummarySheet = std::vector<SummaryPanel>;
// Builds the summary for the check of one section. `input` has to be made for drawing on a page, and not for a text
// file. `outdated`: true leaves out whether the member passes.
SummarySheet BuildSummarySheet(const ReportInput& input, bool outdated = false);
std::string DescribeVerdict(const ReportInput& input);  // says whether the member passes, and which criteria fail
