#include "memberapp/report/MemberReport.h"

#include "common/edition/CustomerOptions.h"
#include "memberapp/report/CsvLabels.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/checks/CheckTable.h"
#include "memberapp/report/notes/DesignNotes.h"
#include "memberapp/report/sections/FireAndFloor.h"
#include "memberapp/report/sections/LoadsSection.h"
#include "memberapp/report/sections/MemberDescription.h"
#include "memberapp/report/sections/ReactionsSection.h"
#include "memberapp/report/sections/ReportHeader.h"
#include "memberapp/report/sections/SectionSizeText.h"
#include "memberapp/report/summary/SummaryPanels.h"
#include "memberapp/report/tables/ProductTables.h"
#include "memberapp/report/tables/SuggestedSections.h"
#include "platform/core/StringTable.h"

namespace {

enum : int { CannotFindSectionText = 170, SectionPassesText = 2979 };

void WriteTitle(const ReportInput& input, ReportSection& out, std::string_view title) {
  out.Print("%s\n", title);
  out.AddRule('=', input.GetRuleWidth());
}

void WriteResultsHeading(const ReportInput& input, ReportSection& out) {
  WriteListingHeader(input, out, {.wide = input.IsCLTWallPanel()});
  if (input.kind == RunKind::Check) {
    PrintFirstLines(input, out);
    out.AddRule('_', input.GetRuleWidth());
  }
  out.Print("%22s%s", "", input.IsDesignMode() ? "DESIGN RESULTS  -  " : "  DESIGN CHECK  -  ");
  out.Print("%s\n", GetDesignCodeName(input.gravity));
}

void WriteDesignSection(const ReportInput& input, ReportSection& out) {
  const WProduct& product = input.member.data.product;
  const std::string size = FormatSectionSize(input, product.GetSection()), plies = FormatPlies(input);
  out.AddRule('#', input.GetRuleWidth());
  out.Print("DESIGN SECTION:    %s,  %s,%s%s", product.GetSpeciesName(), product.GetGradeName(), size, plies);
  if (input.IncludesSelfWeight())
    out.Print("  @%6.3f %s", InReportUnit(ReportUnit::LineLoad, input.GetSelfWeight()),
              GetUnitText(ReportUnit::LineLoad));
  out.Record(CsvLabel::Material, {product.GetMaterialName(), product.GetSpeciesName(), product.GetGradeName(), size});
  if (!plies.empty()) out.Record(CsvLabel::Plies, {plies});
  RecordSectionDetails(input, out);
  out.EndRow();
  out.AddParagraph(DescribeReinforcement(input));
  if (!input.SectionFails()) out.AddParagraph(LoadText(SectionPassesText));
  PrintResultSummary(input, out);
  PrintFailedCriteria(input, out);
  WarnOfMember(input, out);
  NoteShortBearing(input, out);
  if (input.SectionFails()) out.Write("\n");
  out.AddRule('#', input.GetRuleWidth());
  out.AddRule('=', input.GetRuleWidth());
}

void WriteSectionVsCodeHeading(const ReportInput& input, ReportSection& out) {
  const std::string force = GetUnitText(ReportUnit::Force), moment = GetUnitText(ReportUnit::Moment),
                    size = GetUnitText(ReportUnit::Size);
  if (IsCanada())
    out.Print("SECTION vs. DESIGN CODE (force=%s, bending=%s, deflection=%s)\n", force, moment, size);
  else if (input.designData.bendingLoadPresent && input.IsProductMaterial())
    out.Print("SECTION vs. DESIGN CODE   (force=%s, moment=%s, deflection=%s)\n", force, moment, size);
  else
    out.Print("SECTION vs. DESIGN CODE   (stress=%s, deflection=%s)\n", GetUnitText(ReportUnit::Stress), size);
  out.AddRule('=', input.GetRuleWidth());
}

void WriteSectionVsCode(const ReportInput& input, ReportSection& out) {
  WriteSectionVsCodeHeading(input, out);
  PrintCheckTable(input, out);
}

void WriteAdditionalData(const ReportInput& input, ReportSection& out) {
  WriteTitle(input, out, "ADDITIONAL DATA");
  PrintDesignCalculations(input, out);
  PrintFloorAssemblyNote(input, out);
}

void WriteDesignNotes(const ReportInput& input, ReportSection& out) {
  out.AddRule('=', input.GetRuleWidth());
  WriteTitle(input, out, "DESIGN NOTES:");
  PrintDesignNotes(input, out);
  if (input.IsDesignMode()) out.DropRecords();
  out.Write("\n");
}

void WriteTableHeading(const ReportInput& input, ReportSection& out) {
  WriteListingHeader(input, out, {.companyAndProject = false});
  input.kind == RunKind::SpanTable ? PrintSpanTableHeader(input, out) : PrintWebHoleTableHeader(input, out);
}

SectionBuilder ChooseProductTable(const ReportInput& input) {
  if (input.kind == RunKind::Search) return PrintDesignResultsTable;
  if (input.kind == RunKind::SpanTable) return PrintSpanTable;
  return input.Is(MaterialType::IJoist) ? PrintWebHoleTables : PrintOpeningSegmentTables;
}

void WriteNoSection(const ReportInput& input, ReportSection& out) {
  out.Print("\n ***** %s ***** \n\n", LoadText(CannotFindSectionText));
  for (const std::string& text : Split(DescribeStrongestSection(input.member, input.settings), '\n'))
    out.AddParagraph(text);
}

}  // namespace

Report BuildMemberReport(const ReportInput& input) {
  Report report;
  if (IsTable(input.kind))
    report.Add(input, {WriteTableHeading, PrintFireExposure, WriteLoadsSection});
  else
    report.Add(input, {WriteResultsHeading, PrintDesignData, PrintFireExposure, WriteLoadsSection});
  if (input.IsDesignMode())
    // Removes the CSV records of the input: only the file of a design check contains them.
    for (ReportSection& section : report.sections) section.DropRecords();

  if (input.kind == RunKind::Check)
    report.Add(input, {WriteReactionsSection, WriteDesignSection, WriteSectionVsCode, PrintFactorsTables,
                       WriteAdditionalData, WriteDesignNotes});
  else if (input.member.results.candidates.empty())
    report.Add(input, {WriteNoSection});
  else
    report.Add(input, {ChooseProductTable(input), WarnOfTreatment, WriteDesignNotes});
  return report;
}
