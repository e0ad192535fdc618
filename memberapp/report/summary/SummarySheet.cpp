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
  const CustomerOptions& customer = GetCustomer();
  if (customer.companyText.empty() && !customer.graphicalOptionC) return "";
  const std::string line =
      GetEditionProductName() + (customer.graphicalOptionC ? " " + GetProgramVersion().versionText : "");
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
  column(GetCustomer().graphicalOptionI ? "Name" : "Load", 15);
  column(input.designData.fastening.kind == PlyConnector::None ? "Type" : "Type/Side", input.IsUpright() ? 13 : 15);
  column("Distribution", 12);
  if (!input.IsUpright()) column("Pat-\ntern", 5);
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
  if (GetCustomer().graphicalOptionA) {
    panel.AddCentred(LoadText(SummaryText::SheetTitle), {ReportFont::Heading});
    panel.AddCentred(GetEditionLine());
  }
  panel.AddHeading("Loads:");
  panel.blocks.emplace_back(MakeLoadTable(input));
  panel.Add(input, PrintLoadNotes);
  if (GetCustomer().graphicalOptionJ) panel.Add(input, PrintLoadCombinations);
}

// --- verdict and criteria ---

void WriteResultNotes(const ReportInput& input, SummaryPanel& panel) {
  if (input.SectionFails() && GetCustomer().graphicalOptionF)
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
  const int product = GetCustomer().reportKindB;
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
      GetCustomer().graphicalOptionP && input.IsEditionIJoistMember() && input.GetUsage() == Usage::FloorJoist;
  return Format("using %s%s:", standard, vibration ? " and Vibration Criterion" : "");
}

// A mark behind a ratio hangs out of its column.
std::string AlignRatio(const std::string& text) {
  return text.ends_with('*') || text.ends_with('^') ? text : text + " ";
}

SummaryTable MakeCriteriaTable(const ReportInput& input) {
  SummaryTable table{{{"Criterion", Align::Left},
                      {"Analysis Value"},
                      {"Design Value"},
                      {"Unit", Align::Left},
                      {GetCustomer().strictRatioLimit ? "Analysis/Design (%)" : "Analysis/Design"}}};
  ReportSection checks;
  PrintCheckRows(input, checks);
  for (const ReportRow& row : checks.rows) {
    const auto cell = [&](CheckColumn column) { return row.cells[static_cast<size_t>(column)].text; };
    if (row.cells.size() == table.columns.size())
      table.rows.push_back(
          {{cell(CheckColumn::Criterion), cell(CheckColumn::AnalysisValue), cell(CheckColumn::DesignValue),
            Trim(cell(CheckColumn::Unit)), AlignRatio(Trim(cell(CheckColumn::Ratio)))}});
    else if (const std::string text = row.GetText(); !Trim(text).empty())
      table.rows.push_back({{text}, !text.starts_with(' ')});
  }
  return table;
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
  panel.blocks.emplace_back(MakeCriteriaTable(input));
  WriteCriteriaNotes(input, panel);
  WriteWebOpenings(input, panel);
  WriteBuiltUpFasteners(input, panel);
}

// --- closing panels ---

void WriteAdditionalData(const ReportInput& input, SummaryPanel& panel) {
  if (!input.settings.preferences.AdditionalData) return;
  panel.AddHeading("Additional Data:");
  panel.Add(input, PrintDesignCalculations);
  if (IsCanada() && !GetCustomer().graphicalOptionE) panel.Add(input, PrintFloorAssemblyNote);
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
  const CustomerOptions& customer = GetCustomer();
  if (customer.graphicalOptionL && customer.graphicalOptionM)
    return {TitleBlock,  TitleAndLoads, MemberPicture,  Reactions,  SectionDescription,
            ResultNotes, Criteria,      AdditionalData, DesignNotes};
  std::vector order{TitleBlock, MemberPicture, SectionDescription, ResultNotes, TitleAndLoads,
                    Reactions,  Criteria,      AdditionalData,     DesignNotes};
  if (!customer.graphicalOptionL) order.push_back(CompanyAndProject);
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
