#include "memberapp/report/summary/SummarySheet.h"

#include <algorithm>
#include <cstdlib>

#include "common/edition/CustomerOptions.h"
#include "common/edition/ProgramVersion.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/notes/DesignNotes.h"
#include "memberapp/report/sections/FireAndFloor.h"
#include "memberapp/report/sections/LoadCombinationList.h"
#include "memberapp/report/sections/LoadsSection.h"
#include "memberapp/report/summary/SummaryPanels.h"
#include "platform/core/StringTable.h"

namespace {

using Align = SummaryTable::Align;

// --- title and loads ---

std::string GetEditionLine() {
  const CustomerOptions& customer = GetEdition();
  if (customer.companyText.empty() && !customer.versionInEditionLine) return "";
  const std::string line =
      GetEditionProductName() + (customer.versionInEditionLine ? " " + GetProgramVersion().versionText : "");
  const size_t internal = line.find("Internal");
  return line.substr(0, internal != std::string::npos ? internal : line.find("Expanded"));
}

// `starts`: the characters at which the columns of the text file begin.
std::vector<std::string> SortIntoColumns(const ReportRow& row, const std::vector<int>& starts) {
  std::vector<std::string> columns(starts.size());
  int offset = 0;
  for (const ReportCell& cell : row.cells) {
    columns[std::ranges::upper_bound(starts, offset) - starts.begin() - 1] += cell.Padded();
    offset += cell.width != 0 ? std::abs(cell.width) : static_cast<int>(CharacterCount(cell.text));
  }
  return columns;
}

SummaryTable MakeLoadTable(const ReportInput& input) {
  SummaryTable table;
  std::vector<int> starts{0};
  const auto column = [&](std::string heading, int width, Align align = Align::Left) {
    table.columns.push_back({std::move(heading), align});
    starts.push_back(starts.back() + width);
  };
  column(GetEdition().loadsAreNamed ? "Name" : "Load", 15);
  column(input.designData.fastening.kind == PlyConnector::None ? "Type" : "Type/Side", input.IsUpright() ? 13 : 15);
  column("Distribution", 12);
  if (!input.IsUpright()) column("Pattern", 5);
  column(Format("Location [%s]\nStart       End", GetUnitText(ReportUnit::Length)), 15, Align::Right);
  column("Magnitude\nStart       End", 15, Align::Right);
  column("Unit", 9);
  if (input.IsCLTWallPanel()) column("Orient", 8);
  starts.pop_back();

  ReportSection loads;
  PrintLoadRows(input, loads);
  for (const ReportRow& row : loads.rows) {
    std::vector<std::string> cells = SortIntoColumns(row, starts);
    for (size_t i = 0; i < cells.size(); ++i)
      if (table.columns[i].align == Align::Left) cells[i] = Trim(cells[i]);
    table.rows.push_back({std::move(cells)});
  }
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

// --- verdict and criteria ---

void WriteResultNotes(const ReportInput& input, SummaryPanel& panel) {
  if (input.SectionFails() && GetEdition().failureBanner)
    panel.AddCentred(LoadText(SummaryText::SectionFails), {ReportFont::Heading, ReportColour::Warning});
  ReportSection violations;
  PrintMaximumVibrationLength(input, violations);
  PrintFailedCriteria(input, violations);
  for (ReportRow& row : violations.rows)
    for (ReportCell& cell : row.cells) cell.style.font = ReportFont::Caption;
  panel.Add(std::move(violations));
  panel.Add(input, PrintResultSummary);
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

// A mark behind a ratio hangs out of its column.
std::string AlignRatio(const std::string& text) {
  return text.ends_with('*') || text.ends_with('^') ? text : text + " ";
}

// The title of a group, or a criterion with words or a formula in place of its values.
SummaryTable::Row MakeRemarkRow(const ReportRow& row) {
  const std::string& text = row.cells.front().text;
  if (row.cells.size() == 1 && !text.starts_with(' ')) return {.cells = {text}, .opensGroup = true};
  const size_t gap = std::min(text.find("  "), text.size());
  const std::string label = text.substr(0, gap), remark = Trim(text.substr(gap));
  if (row.cells.size() == 1) return {{label, remark}};
  return {{label, AlignRatio(JoinTexts({remark, Trim(row.cells.back().text)}, "  "))}, true};
}

SummaryTable::Row MakeCriterionRow(const ReportRow& row) {
  const auto cell = [&](CheckColumn column) { return row.cells[static_cast<size_t>(column)].text; };
  if (row.cells.size() <= static_cast<size_t>(CheckColumn::Ratio)) return MakeRemarkRow(row);
  std::string label = cell(CheckColumn::Criterion);
  if (label.ends_with("Bearin")) label += 'g';  // cut to the column of the text file
  return {{label, cell(CheckColumn::AnalysisValue), cell(CheckColumn::DesignValue), Trim(cell(CheckColumn::Unit)),
           AlignRatio(Trim(cell(CheckColumn::Ratio)))}};
}

void RuleOffCantilevers(const ReportInput& input, SummaryTable& table) {
  if (GetEdition().noRuleAboveCantilevers && input.gravity.IgnoreCantileverDeflection) return;
  for (SummaryTable::Row& row : table.rows) row.belowRule = Trim(row.cells.front()).starts_with(CantileverRowsLabel);
}

// A rule ends the table; what follows it are notes.
void WriteCriteriaTable(const ReportInput& input, SummaryPanel& panel) {
  SummaryTable table{{{"Criterion", Align::Left},
                      {"Analysis Value"},
                      {"Design Value"},
                      {"Unit", Align::Left},
                      {GetEdition().strictRatioLimit ? "Analysis/Design (%)" : "Analysis/Design"}}};
  ReportSection checks;
  PrintCheckRows(input, checks);
  const auto rule = std::ranges::find(checks.rows, ReportRow::Kind::Rule, &ReportRow::kind);
  for (auto row = checks.rows.begin(); row != rule; ++row)
    if (!Trim(row->GetText()).empty()) table.rows.push_back(MakeCriterionRow(*row));
  RuleOffCantilevers(input, table);
  panel.blocks.emplace_back(std::move(table));
  for (auto row = rule; row != checks.rows.end(); ++row)
    if (row->kind != ReportRow::Kind::Rule) panel.AddText(row->GetText());
}

void WriteCriteriaNotes(const ReportInput& input, SummaryPanel& panel) {
  constexpr float NeedsBearingPlate = 0.75f;  // fc / Fc*, TQR 3.10.1.3
  if (IsUSA() && input.designData.axial.fcRatio > NeedsBearingPlate) panel.AddText(LoadText(SummaryText::BearingPlate));
  if (IsUSA() && input.designData.shear.nearSupportLoads && !input.Is(MaterialType::IJoist))
    panel.AddText(LoadText(input.GetCodeYear() >= 2024 ? SummaryText::NearLoads2024 : SummaryText::NearLoads2018));
  if (input.member.IsGlulamSlab())
    panel.AddText(Format(LoadText(SummaryText::DeckingWidth), IsMetric() ? "metre" : "foot"));
}

void WriteCriteria(const ReportInput& input, SummaryPanel& panel) {
  panel.AddHeading(Format("%s %s", GetCriteriaTitle(input), DescribeStandard(input)));
  WriteCriteriaTable(input, panel);
  WriteCriteriaNotes(input, panel);
  WriteWebOpenings(input, panel);
  WriteBuiltUpFasteners(input, panel);
}

// --- closing panels ---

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

// In every order a failure is told right below the section.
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

std::string JoinTexts(const std::vector<std::string>& texts, std::string_view separator) {
  std::string joined;
  for (const std::string& text : texts)
    if (!text.empty()) joined += (joined.empty() ? "" : std::string(separator)) + text;
  return joined;
}

SummarySheet BuildSummarySheet(const ReportInput& input) {
  SummarySheet sheet;
  for (const Kind kind : GetPanelOrder()) {
    SummaryPanel panel{kind};
    const PanelWriter write = GetWriter(kind);
    if (write) write(input, panel);
    if (!write || !panel.blocks.empty()) sheet.push_back(std::move(panel));
  }
  return sheet;
}

std::string DescribeVerdict(const ReportInput& input) {
  if (!input.SectionFails()) return Trim(LoadText(SummaryText::SectionPasses));
  return LoadText(SummaryText::SectionFails) + ": " + JoinTexts(GetFailedCriteria(input), ", ");
}
