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
    std::vector<std::string> cells;  // the last of too few runs on across the other columns
    bool endsAtRight = false;        // that last one, like the cells of the last column
    bool opensGroup = false;         // below a rule, and in bold
    bool belowRule = false;          // one that leaves out the first column
  };
  std::vector<Column> columns;
  std::vector<Row> rows = {};
  // Where each column but the first belongs along the member's picture, from 0 to 1; empty in other tables.
  std::vector<double> places = {};
};

enum class SummaryPanelKind {
  TitleBlock,  // the page fills this one and the next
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
  void AddText(std::string_view text, ReportStyle style = {ReportFont::Body});  // none if empty, as the next
  void AddCentred(std::string_view text, ReportStyle style = {ReportFont::Body});
};

// In the edition's order; panels without content are left out. The input is a check, for the page.
using SummarySheet = std::vector<SummaryPanel>;
SummarySheet BuildSummarySheet(const ReportInput& input, bool outdated = false);  // then without a verdict
std::string DescribeVerdict(const ReportInput& input);                            // with the criteria that fail
