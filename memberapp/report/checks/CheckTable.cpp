#include "memberapp/report/checks/CheckTable.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "member/checks/openings/WebHoles.h"
#include "member/results/MemberChecks.h"
#include "memberapp/report/checks/CheckSections.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int ValueWidth = 7;
constexpr int TableWidth = 79;

enum : int { BearingPlateText = 3038, NearLoads2024Text = 6060, NearLoads2018Text = 7137, DeckingWidthText = 3146 };

std::string FormatValue(ReportUnit unit, float value, Rounding rounding = Rounding::Nearest) {
  if (unit == ReportUnit::Force) return FormatForceToWidth(value, ValueWidth);
  if (unit == ReportUnit::Moment) return FormatMomentToWidth(value, ValueWidth);
  const int decimals = unit == ReportUnit::Length ? 3 : IsMetric() ? 2 : 0;  // stresses in MPa need 2 decimals
  const double shown = InReportUnit(unit, value);
  return FormatNumberToWidth(rounding == Rounding::Nearest ? shown : RoundToPower(shown, -decimals, rounding),
                             ValueWidth, decimals);
}

// Returns the formula of the ratio, such as "Vf/Vr". The symbol of the load may say where it acts, as
// in "Vf @d", which the formula leaves out.
std::string FormulaOf(const Comparison& row) {
  return Trim(row.demandSymbol.substr(0, row.demandSymbol.find('@'))) + "/" + row.capacitySymbol;
}

void PrintFireRating(CheckTable& table) {
  const float required = table.checked.input.member.data.fireDesign.requiredMinutes;
  const float rating = table.checked.data.fire.resistance, ratio = rating > 0 ? required / rating : NoResistance;
  const auto minutes = [](const char* symbol, float value) {
    return CheckTable::Equation(symbol, FormatNumberToWidth(value, ValueWidth, 1));
  };
  if (IsCanada()) {
    table.Add(CheckRow{" Fire", minutes("Req'd", required), minutes("Dur", rating), "min", "Req'd/Dur",
                       table.RatioText(ratio)});
    return;
  }
  table.Add(CheckRow{" Fire", minutes("tf", rating), minutes("FRR", required), "min", "FRR/tf",
                     table.RatioText(ratio) + "*"});
  table.Record(CsvLabel::FireEndurance, {rating, required, CheckTable::RatioToRecord(ratio)});
}

void PrintInPlaneShear(CheckTable& table) {
  const MemberDesignData::InPlane& shear = table.checked.data.inPlane;
  const auto perLength = [](const char* symbol, float value) {
    const float shown = InReportUnit(ReportUnit::LineLoad, value) / (IsMetric() ? 1 : 12);
    return CheckTable::Equation(symbol, FormatNumberToWidth(shown, ValueWidth, IsMetric() ? 2 : 1));
  };
  const char* demand = IsCanada() ? "Vfi" : "Vi";
  table.Add(CheckRow{" In-plane Shear", perLength(demand, shear.force), perLength("Vri", shear.resistance),
                     IsMetric() ? "kN/m" : "lbf/in", Format("%s/Vri", demand), table.RatioText(shear.ratio)});
}

// Adds the rows for openings. On the page only windows have rows here, which are the reinforced openings of a joist.
// Other openings have tables of their own.
void PrintOpenings(CheckTable& table) {
  const ReportInput& input = table.checked.input;
  const std::vector<HoleResult>& results = table.checked.data.webHoles.holes;
  const std::vector<const WLoad*> loads = GetWebHoles(input.member);
  int number = 0;
  for (const size_t i : OrderWebHoles(input.member)) {
    if (i >= results.size()) continue;
    const bool window = DescribeWebHole(*loads[i]).IsWindow();
    if (input.IsGraphical() && !window) continue;
    const std::string label =
        window ? " Window Shear" : Format(" %s %d", input.Is(MaterialType::IJoist) ? "Web hole" : "Opening", ++number);
    const auto add = [&](const HoleResult::Check& check, const char* demand, const char* capacity, ReportUnit unit) {
      const HoleResult::Place at = check.Governing();
      if (at.entry >= 0) table.Add({label, demand, capacity, unit, at.demand, at.resistance, at.ratio});
    };
    add(results[i].shear, IsCanada() ? "Vf" : "V", "Vr", ReportUnit::Force);
    add(results[i].moment, IsCanada() ? "Mf" : "M", "Mr", ReportUnit::Moment);
    add(results[i].tension, IsCanada() ? "Tpf" : "tp", IsCanada() ? "Tpr" : "Tp'", ReportUnit::Force);
    if (results[i].brokenRule != 0) table.AddRemark(label, {"Failed - the size or position is not permitted"});
  }
}

// Adds the row for the fasteners of the reinforcement at a cantilever of an I-joist.
void PrintFasteners(CheckTable& table) {
  const IJoistResults::Fasteners& found = table.checked.data.iJoist.fasteners;
  table.RecordHeading(CsvLabel::Fasteners);
  table.Add({" Fasteners", "P", "Pf", ReportUnit::Force, found.load, found.capacity, found.ratio,
             CsvLabel::FastenerCapacity});
}

void PrintPointLoad(CheckTable& table) {
  if (const auto& point = table.checked.data.pointLoad; point.exceeded)
    table.Add({" Max Point Load", "P", "Pr", ReportUnit::Force, point.largest, point.allowed});
}

void PrintRows(MemberCheckKind check, CheckTable& table) {
  const CheckedSection& checked = table.checked;
  switch (check) {
    using enum MemberCheckKind;
    case Opening: return PrintOpenings(table);
    case PointLoad: return PrintPointLoad(table);
    case Deflection: return checked.HasDeflection() ? PrintDeflectionRows(table) : void();
    case Vibration: return PrintVibrationLines(table);
    case Fire: return checked.HasFireRating() ? PrintFireRating(table) : void();
    case ReinforcementFasteners: return checked.data.iJoist.fasteners.checked ? PrintFasteners(table) : void();
    case InPlaneShear: return checked.data.inPlane.present ? PrintInPlaneShear(table) : void();
    // These strength checks get their rows elsewhere, from a function for each standard.
    case Bending:
    case Shear:
    case Axial:
    case Combined:
    case Bearing:
    case Uplift: return;
    // These checks have no ratio, so they have no row: the lines above the table name them if they fail.
    case Notch:
    case PlyConnection:
    case FireSeparation: return;
  }
}

void PrintRowsOfWholeSection(CheckTable& table) {
  for (const MemberCheck& check : GetMemberChecks(table.checked.data, nullptr, 0)) PrintRows(check.kind, table);
  if (CantileverGovernsDeflection(table.checked)) table.AddRemark("", {"(a cantilever span governs deflection)"});
}

// Returns a line of the text file. If a ratio has no values in front of it, it ends in the same column as the others.
std::string WriteLine(const std::vector<ReportColumn<CheckRow>>& columns, const CheckRow& row) {
  if (row.kind == CheckRow::Kind::Values) return WriteTextRow(columns, row);
  const std::string words = row.remark.empty() ? row.label : Format("%-*s%s", row.remarkAt, row.label, row.remark);
  const std::string ratio = GetRatioText(row);
  if (ratio.empty()) return words;
  const int room = TableWidth - static_cast<int>(CharacterCount(words + ratio));
  return words + std::string(std::max(room, 1), ' ') + ratio;
}

// The mark "^" next to the ratio of a column's bearing says that the rule for loads near a support governs.
// Returns the clause of O86 with this rule.
const char* GetSupportClause(const CheckedSection& checked) {
  switch (checked.input.material.materialType) {
    case MaterialType::Glulam: return checked.ByO86Edition("6.5.9.3", "7.5.9.3", "7.5.9.3");
    case MaterialType::SCL: return checked.ByO86Edition("13.3.3.6.3", "15.3.3.6.3.1", "15.3.3.7.3");
    case MaterialType::CLT: return "8.4.7.3";
    default: return checked.ByO86Edition("5.5.7.3", "6.5.7.3", "6.5.6.3");
  }
}

// Writes the notes to which a "*" next to a ratio or stress refers.
void PrintAllowableStressNotes(const ReportInput& input, ReportSection& out) {
  const auto any = [sections = GetCheckedSections(input)](auto test) { return std::ranges::any_of(sections, test); };
  if (any([](const CheckedSection& at) { return at.HasAxialForce() && at.data.axial.fcRatio > NeedsBearingPlate; }))
    out.AddParagraph(LoadText(BearingPlateText));
  if (!input.Is(MaterialType::IJoist) &&
      any([](const CheckedSection& at) { return at.HasShear() && at.data.shear.nearSupportLoads; }))
    out.AddParagraph(LoadText(input.GetCodeYear() >= 2024 ? NearLoads2024Text : NearLoads2018Text));
}

}  // namespace

float Comparison::GetRatio() const {
  return ratio.value_or(capacity > 0 ? std::fabs(demand) / capacity : NoResistance);
}

std::string CheckTable::Equation(std::string_view symbol, std::string_view value) {
  return Format("%s =%s", symbol, value);
}

std::string CheckTable::RatioText(float ratio) const {
  return checked.input.IsGraphical() && !(ratio < NoResistance) ? "    ∞" : FormatRatio(ratio);
}

float CheckTable::RatioToRecord(float ratio) {
  return GetEdition().strictRatioLimit ? 100 * ratio : ratio;
}

std::string GetRatioText(const CheckRow& row) {
  if (row.ratio.empty()) return "";
  const bool marked = row.ratio.ends_with('*') || row.ratio.ends_with('^');
  return (row.formula.empty() ? Trim(row.ratio) : row.formula + " = " + row.ratio) + (marked ? "" : " ");
}

std::vector<ReportColumn<CheckRow>> GetCheckColumns() {
  using enum CellAlign;
  const std::string percent = GetEdition().strictRatioLimit ? " (%)" : "";
  const auto cell = [](std::string CheckRow::*text) { return [text](const CheckRow& row) { return row.*text; }; };
  return {{"Criterion", 14, Left, cell(&CheckRow::label), "", "  Criterion   |"},
          {"Analysis Value", 16, Right, cell(&CheckRow::analysis), "", " Analysis Value |"},
          {"Design Value", 17, Right, cell(&CheckRow::design), "", " Design   Value |"},
          {"Unit", 8, Left, cell(&CheckRow::unit), "", "", 4},
          {"Analysis/Design" + percent, 20, Right, GetRatioText, "", " Analysis/Design" + percent + "  |"}};
}

void CheckTable::Keep(ReportSection records) {
  if (rows_.empty()) Add({.label = "", .kind = CheckRow::Kind::Records});
  for (CsvRecord& record : records.rows.front().records) rows_.back().records.push_back(std::move(record));
}

void CheckTable::RecordHeading(CsvLabel label) {
  ReportSection records;
  records.RecordHeading(label);
  Keep(std::move(records));
}

void CheckTable::Record(CsvLabel first, std::initializer_list<FormatArgument> values) {
  ReportSection records;
  records.Record(first, values);
  Keep(std::move(records));
}

void CheckTable::Add(const Comparison& row) {
  const std::string demand = FormatValue(row.unit, std::fabs(row.demand)),
                    capacity = FormatValue(row.unit, row.capacity, row.capacityRounding);
  Add(CheckRow{row.label, Equation(row.demandSymbol, demand), Equation(row.capacitySymbol, capacity),
               GetUnitText(row.unit), row.decides && row.namesRatio ? FormulaOf(row) : "",
               row.decides ? RatioText(row.GetRatio()) + row.mark : ""});
  if (row.csv) Record(*row.csv, {demand, capacity, RatioToRecord(row.GetRatio())});
}

void CheckTable::AddMoment(Comparison row, std::string formula) {
  constexpr float rounding = 1e-4f;
  const float ratio = row.GetRatio();
  const bool includesTension = !IsNearZero(checked.input.member.data.slopeAngle) && row.capacity > 0 &&
                               ratio > row.demand / row.capacity + rounding;
  row.decides = !includesTension;
  Add(row);
  if (includesTension) AddInteraction("", std::move(formula), ratio);
}

void CheckTable::AddWithoutCapacity(const Comparison& row) {
  Add(CheckRow{row.label, Equation(row.demandSymbol, FormatValue(row.unit, std::fabs(row.demand))),
               Equation(row.capacitySymbol, "    N/A"), GetUnitText(row.unit), FormulaOf(row), "  N/A"});
  if (row.csv) Record(*row.csv, {"Failed", "Failed", "Failed"});
}

void CheckTable::AddInteraction(std::string label, std::string formula, float ratio, std::optional<CsvLabel> csv,
                                CheckRemark remark) {
  AddRemark(std::move(label), std::move(remark));
  rows_.back().formula = std::move(formula);
  rows_.back().ratio = RatioText(ratio);
  if (csv) Record(*csv, {RatioToRecord(ratio)});
}

void CheckTable::AddRemark(std::string label, CheckRemark remark) {
  Add({.label = std::move(label), .kind = CheckRow::Kind::Remark, .remark = remark.text, .remarkAt = remark.at});
}

void CheckTable::AddFailure(std::string label, CheckRemark reason, CsvLabel csv, int values) {
  AddRemark(std::move(label), std::move(reason));
  ReportSection records;
  records.RecordFailed(csv, values);
  Keep(std::move(records));
}

std::string GetSupportLabel(const ReportInput& input) {
  // The text file has no room for the last letter.
  return input.IsGraphical() ? " Support Bearing" : " Support Bearin";
}

std::vector<CheckRow> GetCheckRows(const ReportInput& input) {
  std::vector<CheckRow> rows;
  for (const CheckedSection& checked : GetCheckedSections(input)) {
    CheckTable table(checked, rows);
    if (checked.fire) table.AddGroup("Fire");
    if (checked.fire && !checked.data.fire.passed) {
      table.AddFailure(" Section", {"Failed - the remaining section is too small"}, CsvLabel::FireEndurance, 3);
      continue;
    }
    IsCanada() ? PrintLimitStatesChecks(table) : PrintAllowableStressChecks(table);
    if (!checked.fire) PrintRowsOfWholeSection(table);
  }
  return rows;
}

void PrintCheckTable(const ReportInput& input, ReportSection& out) {
  const std::vector<ReportColumn<CheckRow>> columns = GetCheckColumns();
  out.Write(WriteTextHeadings(columns));
  for (const CheckRow& row : GetCheckRows(input)) {
    if (row.kind != CheckRow::Kind::Records) out.AddLine(WriteLine(columns, row));
    out.AddRecords(row.records);
  }
  out.AddRule('=', input.GetRuleWidth());
  PrintCheckNotes(input, out);
}

void PrintCheckNotes(const ReportInput& input, ReportSection& out) {
  PrintClearSpanNote(input, out);
  if (IsUSA()) PrintAllowableStressNotes(input, out);
  if (input.member.IsGlulamSlab()) out.AddParagraph(Format(LoadText(DeckingWidthText), IsMetric() ? "metre" : "foot"));
  const CheckedSection whole{input, input.designData};
  if (const auto* base = whole.GetBaseBearing(); base && base->nearSupport.ratio > base->supportRatio)
    out.Print(" ^ = O86 %s for point loads near support governs.\n", GetSupportClause(whole));
}
