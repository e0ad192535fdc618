#include "memberapp/report/checks/CheckTable.h"

#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "member/checks/openings/WebHoles.h"
#include "memberapp/report/checks/CheckSections.h"

namespace {

constexpr int ValueWidth = 7;
constexpr int CriterionAndAnalysisWidth = 30, CriterionWidth = 14, DesignWidth = 17, UnitWidth = 12, FormulaWidth = 14;

int CountCharacters(std::string_view text) {
  return static_cast<int>(CharacterCount(text));
}

std::string FormatValue(ReportUnit unit, float value) {
  if (unit == ReportUnit::Force) return FormatForceToWidth(value, ValueWidth);
  if (unit == ReportUnit::Moment) return FormatMomentToWidth(value, ValueWidth);
  const int decimals = unit == ReportUnit::Length ? 3 : IsMetric();
  return FormatNumberToWidth(InReportUnit(unit, value), ValueWidth, decimals);
}

// "Vf @d" is Vf in a formula.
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
  table.out.Record(CsvLabel::FireEndurance, {rating, required, CheckTable::RatioToRecord(ratio)});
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

// The page has tables of its own for all but a reinforced window.
void PrintOpenings(CheckTable& table) {
  const ReportInput& input = table.checked.input;
  const std::vector<HoleResult>& results = table.checked.data.webHoles.holes;
  const std::vector<const WLoad*> loads = GetWebHoles(input.member);
  int number = 0;
  for (size_t i = 0; i < std::min(loads.size(), results.size()); ++i) {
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
    if (results[i].brokenRule != 0) table.out.Print("%-16sFailed - its size or place is not permitted\n", label);
  }
}

// Of the reinforcement of an I-joist's cantilever.
void PrintFasteners(CheckTable& table) {
  const IJoistResults::Fasteners& found = table.checked.data.iJoist.fasteners;
  table.out.RecordHeading(CsvLabel::Fasteners);
  table.Add({" Fasteners", "P", "Pf", ReportUnit::Force, found.load, found.capacity, found.ratio,
             CsvLabel::FastenerCapacity});
}

void PrintRowsOfWholeSection(CheckTable& table) {
  const CheckedSection& checked = table.checked;
  PrintOpenings(table);
  if (const auto& point = checked.data.pointLoad; point.exceeded)
    table.Add({" Max Point Load", "P", "Pr", ReportUnit::Force, point.largest, point.allowed});
  if (checked.HasDeflection()) PrintDeflectionRows(table);
  PrintVibrationLines(table);
  if (checked.HasFireRating()) PrintFireRating(table);
  if (checked.data.iJoist.fasteners.checked) PrintFasteners(table);
  if (CantileverGovernsDeflection(checked)) table.out.Write("                (a cantilever span governs deflection)\n");
  if (checked.data.inPlane.present) PrintInPlaneShear(table);
}

// Why the bearing of a column is marked "^".
const char* GetSupportClause(const CheckedSection& checked) {
  switch (checked.input.material.materialType) {
    case MaterialType::Glulam: return checked.ByO86Edition("6.5.9.3", "7.5.9.3", "7.5.9.3");
    case MaterialType::SCL: return checked.ByO86Edition("13.3.3.6.3", "15.3.3.6.3.1", "15.3.3.7.3");
    case MaterialType::CLT: return "8.4.7.3";
    default: return checked.ByO86Edition("5.5.7.3", "6.5.7.3", "6.5.6.3");
  }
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

void CheckTable::Add(const CheckRow& row) {
  const int labelWidth = std::max(CountCharacters(row.label), CriterionWidth);
  out.AddCell(row.label, -labelWidth);
  out.AddCell(row.analysis, CriterionAndAnalysisWidth - labelWidth);
  out.AddCell(row.design, DesignWidth);
  out.AddCell("    " + row.unit, -UnitWidth);
  out.AddCell(Format("%*s%s", FormulaWidth, row.formula.empty() ? "" : row.formula + " = ", row.ratio), 0);
  out.EndRow();
}

void CheckTable::Add(const Comparison& row) {
  const std::string demand = FormatValue(row.unit, std::fabs(row.demand)),
                    capacity = FormatValue(row.unit, row.capacity);
  Add(CheckRow{row.label, Equation(row.demandSymbol, demand), Equation(row.capacitySymbol, capacity),
               GetUnitText(row.unit), row.decides && row.namesRatio ? FormulaOf(row) : "",
               row.decides ? RatioText(row.GetRatio()) + row.mark : ""});
  if (row.csv) out.Record(*row.csv, {demand, capacity, RatioToRecord(row.GetRatio())});
}

void CheckTable::AddWithoutCapacity(const Comparison& row) {
  Add(CheckRow{row.label, Equation(row.demandSymbol, FormatValue(row.unit, std::fabs(row.demand))),
               Equation(row.capacitySymbol, "    N/A"), GetUnitText(row.unit), FormulaOf(row), "  N/A"});
  if (row.csv) out.RecordFailed(*row.csv, 3);
}

void CheckTable::AddInteraction(std::string label, std::string formula, float ratio, std::optional<CsvLabel> csv) {
  const int room =
      CriterionAndAnalysisWidth + DesignWidth + UnitWidth + FormulaWidth - CountCharacters(label + formula + " = ");
  out.AddCell(label, 0);
  out.Print("%*s%s = %s\n", std::max(room, 1), "", formula, RatioText(ratio));
  if (csv) out.Record(*csv, {RatioToRecord(ratio)});
}

void CheckTable::AddFailure(std::string_view label, std::string_view reason, CsvLabel csv, int values) {
  out.Print("%-16s%s\n", label, reason);
  out.RecordFailed(csv, values);
}

void PrintCheckRows(const ReportInput& input, ReportSection& out) {
  for (const CheckedSection& checked : GetCheckedSections(input)) {
    CheckTable table(checked, out);
    if (checked.fire) out.Write("Fire\n");
    if (checked.fire && !checked.data.fire.passed) {
      table.AddFailure(" Section", "Failed - too little of it remains", CsvLabel::FireEndurance, 3);
      continue;
    }
    IsCanada() ? PrintLimitStatesChecks(table) : PrintAllowableStressChecks(table);
    if (!checked.fire) PrintRowsOfWholeSection(table);
  }
  out.AddRule('=', input.GetRuleWidth());

  PrintClearSpanNote(input, out);
  const CheckedSection whole{input, input.designData};
  if (const auto* base = whole.GetBaseBearing(); base && base->nearSupport.ratio > base->supportRatio)
    out.Print(" ^ = O86 %s for point loads near support governs.\n", GetSupportClause(whole));
}
