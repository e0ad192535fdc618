#include "memberapp/report/summary/SummarySheet.h"

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionTable.h"
#include "common/edition/ProgramVersion.h"
#include "common/errors/ErrorCodes.h"
#include "common/text/NameList.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/checks/CheckTable.h"
#include "memberapp/report/notes/DesignNotes.h"
#include "memberapp/report/sections/FireAndFloor.h"
#include "memberapp/report/sections/LoadCombinationList.h"
#include "memberapp/report/sections/LoadsSection.h"
#include "memberapp/report/summary/SummaryPanels.h"
#include "platform/core/StringTable.h"

namespace {

// --- The panel with the title and the loads ---

std::string GetEditionLine() {
  const CustomerOptions& customer = GetEdition();
  if (customer.companyText.empty() && !customer.versionInEditionLine) return "";
  const std::string line =
      GetEditionProductName() + (customer.versionInEditionLine ? " " + GetProgramVersion().versionText : "");
  const size_t internal = line.find("Internal");
  return line.substr(0, internal != std::string::npos ? internal : line.find("Expanded"));
}

// Returns an empty table for the page, with the columns of the text file.
template <class Row>
SummaryTable MakeTable(const std::vector<ReportColumn<Row>>& columns) {
  SummaryTable table;
  for (const ReportColumn<Row>& column : columns) table.columns.push_back({column.heading, column.align});
  return table;
}

SummaryTable MakeLoadTable(const ReportInput& input) {
  const std::vector<ReportColumn<LoadCells>> columns = GetLoadColumns(input);
  SummaryTable table = MakeTable(columns);
  for (const LoadCells& row : GetLoadRows(input)) table.rows.push_back({GetCells(columns, row)});
  return table;
}

void WriteTitleAndLoads(const ReportInput& input, SummaryPanel& panel) {
  if (GetEdition().summaryPageTitle) {
    panel.AddCentred(LoadText(SummaryText::SheetTitle), {ReportFont::Heading});
    panel.AddCentred(GetEditionLine());
  }
  panel.AddHeading("Loads:");
  panel.blocks.emplace_back(MakeLoadTable(input));
  panel.Add(input, PrintLoadNotes);
  if (GetEdition().listsCombinations) panel.Add(input, PrintLoadCombinations);
}

// --- The panels with the verdict and with the design criteria ---

// Returns the panel in which the page says whether the section passes. If it passes, this is the panel that describes
// the section. If it fails, it is the panel that lists the failed criteria.
SummaryPanelKind GetPanelOfVerdict(const ReportInput& input) {
  return input.SectionFails() ? SummaryPanelKind::ResultNotes : SummaryPanelKind::SectionDescription;
}

void WriteVerdict(const ReportInput& input, SummaryPanel& panel) {
  if (panel.kind != GetPanelOfVerdict(input)) return;
  if (!input.SectionFails())
    panel.AddCentred(LoadText(SummaryText::SectionPasses), {ReportFont::Caption});
  else if (GetEdition().failureBanner)
    panel.AddCentred(LoadText(SummaryText::SectionFails), {ReportFont::Heading, ReportColour::Warning});
  if (!IsStandardEdition()) return;
  panel.AddCentred(DescribeGoverningCheck(input));
  panel.AddCentred(input.designData.FindMessage(ErrorCode::GradeNotInSize), {.colour = ReportColour::Warning});
}

void WriteResultNotes(const ReportInput& input, SummaryPanel& panel) {
  ReportSection violations;
  PrintMaximumVibrationLength(input, violations);
  PrintFailedCriteria(input, violations);
  for (ReportRow& row : violations.rows)
    for (ReportCell& cell : row.cells) cell.style.font = ReportFont::Caption;
  panel.Add(std::move(violations));
  panel.Add(input, PrintResultSummary);
  panel.Add(input, WarnOfMember);
  panel.Add(input, NoteShortBearing);
}

const char* GetCriteriaTitle(const ReportInput& input) {
  const int product = GetEdition().productReportedInForces;
  const bool lrfd = input.gravity.IsLRFD();
  if (product == 1 || (product != 0 && input.Is(static_cast<ProductCode>(product))))
    return IsCanada() ? "Limit States Design" : lrfd ? "Load and Resistance Factor Design" : "Allowable Stress Design";
  if (input.IsEditionIJoistMember()) return "Section vs. Design Code";
  if (IsCanada()) return "Force vs. Resistance and Deflection";
  return lrfd ? "Analysis vs. Load and Resistance Factor Design" : "Analysis vs. Allowable Stress and Deflection";
}

std::string DescribeStandard(const ReportInput& input) {
  const std::string standard = IsUSA()                         ? Format("TQR %d", input.GetCodeYear())
                               : input.Is(MaterialType::Steel) ? "CSA S16-14"
                               : input.GetO86Year() < 2014     ? "CSA-O86-09"
                                                               : Format("CSA O86-%02d", input.GetO86Year() % 100);
  const bool vibration =
      GetEdition().vibrationInHeading && input.IsEditionIJoistMember() && input.designData.vibration.span > 0;
  return Format("using %s%s:", standard, vibration ? " and Vibration Criterion" : "");
}

SummaryTable::Row MakeCriterionRow(const std::vector<ReportColumn<CheckRow>>& columns, const CheckRow& row) {
  const std::string ratio = GetRatioText(row);
  switch (row.kind) {
    case CheckRow::Kind::Group: return {.cells = {row.label}, .opensGroup = true};
    case CheckRow::Kind::Note: return {{row.label}};
    case CheckRow::Kind::Remark:
      if (ratio.empty()) return {{row.label, row.remark}};
      return {{row.label, JoinTexts({row.remark, ratio}, "  ")}, true};
    default: break;
  }
  return {.cells = GetCells(columns, row), .belowRule = row.belowRule};
}

void WriteCriteriaTable(const ReportInput& input, SummaryPanel& panel) {
  const std::vector<ReportColumn<CheckRow>> columns = GetCheckColumns();
  SummaryTable table = MakeTable(columns);
  const bool ruled = !(GetEdition().noRuleAboveCantilevers && input.gravity.IgnoreCantileverDeflection);
  for (CheckRow row : GetCheckRows(input)) {
    row.belowRule = row.belowRule && ruled;
    if (row.kind != CheckRow::Kind::Records) table.rows.push_back(MakeCriterionRow(columns, row));
  }
  panel.blocks.emplace_back(std::move(table));
  ReportSection notes;
  PrintCheckNotes(input, notes);
  for (const ReportRow& row : notes.rows) panel.AddText(row.GetText());
}

void WriteCriteria(const ReportInput& input, SummaryPanel& panel) {
  panel.AddHeading(Format("%s %s", GetCriteriaTitle(input), DescribeStandard(input)));
  WriteCriteriaTable(input, panel);
  WriteWebOpenings(input, panel);
  WriteBuiltUpFasteners(input, panel);
}

// --- The panels at the end of the sheet, and the order of all panels ---

void WriteAdditionalData(const ReportInput& input, SummaryPanel& panel) {
  if (!input.settings.preferences.AdditionalData) return;
  panel.AddHeading("Additional Data:");
  panel.Add(input, PrintDesignCalculations);
  if (IsCanada() && !GetEdition().noFloorSentence) panel.Add(input, PrintFloorAssemblyNote);
}

void WriteDesignNotes(const ReportInput& input, SummaryPanel& panel) {
  panel.AddHeading("Design Notes:");
  panel.Add(input, PrintDesignNotes);
}

void WriteMemberPicture(const ReportInput&, SummaryPanel& panel) {
  panel.blocks.emplace_back(ReportRow{ReportRow::Kind::Picture});
}

using Kind = SummaryPanelKind;
using PanelWriter = void (*)(const ReportInput&, SummaryPanel&);

PanelWriter GetWriter(Kind kind) {
  switch (kind) {
    case Kind::TitleAndLoads: return WriteTitleAndLoads;
    case Kind::MemberPicture: return WriteMemberPicture;
    case Kind::Reactions: return WriteReactionsPanel;
    case Kind::SectionDescription: return WriteSectionDescription;
    case Kind::ResultNotes: return WriteResultNotes;
    case Kind::Criteria: return WriteCriteria;
    case Kind::AdditionalData: return WriteAdditionalData;
    case Kind::DesignNotes: return WriteDesignNotes;
    default: return nullptr;
  }
}

// Returns the order in which the summary page of the edition shows its parts, which are called panels. In each order,
// the panel with the failed criteria comes right after the one with the designed section.
std::vector<Kind> GetPanelOrder() {
  using enum SummaryPanelKind;
  const CustomerOptions& customer = GetEdition();
  if (customer.companyBesideLogo && customer.narrowReactionTables)
    return {TitleBlock,  TitleAndLoads, MemberPicture,  Reactions,  SectionDescription,
            ResultNotes, Criteria,      AdditionalData, DesignNotes};
  std::vector order{TitleBlock, MemberPicture, SectionDescription, ResultNotes, TitleAndLoads,
                    Reactions,  Criteria,      AdditionalData,     DesignNotes};
  if (!customer.companyBesideLogo) order.push_back(CompanyAndProject);
  return order;
}

}  // namespace

void SummaryPanel::Add(ReportSection section) {
  for (ReportRow& row : section.rows)
    if (row.kind != ReportRow::Kind::Records) blocks.emplace_back(std::move(row));
}

void SummaryPanel::Add(const ReportInput& input, SectionBuilder build) {
  ReportSection section;
  build(input, section);
  Add(std::move(section));
}

void SummaryPanel::AddHeading(std::string_view text) {
  AddText(text, {ReportFont::Heading});
}

void SummaryPanel::AddText(std::string_view text, ReportStyle style) {
  if (!Trim(text).empty()) blocks.emplace_back(ReportRow{ReportRow::Kind::Paragraph, {{std::string(text), style}}});
}

void SummaryPanel::AddCentred(std::string_view text, ReportStyle style) {
  if (Trim(text).empty()) return;
  AddText(text, style);
  std::get<ReportRow>(blocks.back()).centred = true;
}

SummarySheet BuildSummarySheet(const ReportInput& input, bool outdated) {
  SummarySheet sheet;
  for (const Kind kind : GetPanelOrder()) {
    SummaryPanel panel{kind};
    const PanelWriter write = GetWriter(kind);
    if (!outdated && kind == Kind::ResultNotes) WriteVerdict(input, panel);
    if (write) write(input, panel);
    if (!outdated && kind == Kind::SectionDescription) WriteVerdict(input, panel);
    if (!outdated && kind == GetPanelOfVerdict(input) && IsStandardEdition())
      panel.AddCentred(DescribeWhatToConfirm(input));
    if (!write || !panel.blocks.empty()) sheet.push_back(std::move(panel));
  }
  return sheet;
}

std::string DescribeVerdict(const ReportInput& input) {
  const std::string governing = DescribeGoverningCheck(input);
  if (!input.SectionFails()) return JoinTexts({Trim(LoadText(SummaryText::SectionPasses)), governing}, " ");
  return JoinTexts({LoadText(SummaryText::SectionFails) + ".", governing,
                    "Violated: " + JoinTexts(GetFailedCriteria(input), ", ") + "."},
                   " ");
}
