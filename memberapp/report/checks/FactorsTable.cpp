#include "memberapp/report/checks/FactorsTable.h"

#include <algorithm>
#include <cmath>

#include "member/checks/shared/InPlaneShear.h"
#include "memberapp/report/checks/CheckSections.h"
#include "memberapp/report/checks/StiffnessLines.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int CustomDurationText = 2594;
constexpr int ValueWidth = 6, CombinationWidth = 4, WidestResistance = 7;

int WidthOf(const FactorColumn& column) {
  return 4 + column.decimals;
}

std::string FormatFactor(const ShownFactor& factor, int decimals) {
  return factor ? Format("%.*f", decimals, *factor) : "-  ";
}

void PrintHeading(const FactorsLayout& layout, ReportSection& out) {
  // The heading of the values may extend into the space of the first factor.
  std::string heading = "FACTORS: " + layout.valueHeading;
  int end = layout.labelWidth + ValueWidth + 1;
  for (const FactorColumn& column : layout.columns) {
    end += WidthOf(column);
    const int length = static_cast<int>(CharacterCount(column.heading)), centred = length <= 2;
    heading += std::string(std::max(end - centred - length - static_cast<int>(CharacterCount(heading)), 1), ' ') +
               column.heading;
  }
  out.Print("%s%*s\n", heading, std::max(end + CombinationWidth - static_cast<int>(CharacterCount(heading)), 4), "LC#");
}

void RecordRow(const FactorsLayout& layout, const FactorRow& row, ReportSection& out) {
  std::vector<std::string> texts{row.value};
  for (const auto factor : layout.csvColumns) {
    const auto column = std::ranges::find(layout.columns, factor, &FactorColumn::factor);
    texts.push_back(column == layout.columns.end() ? "-" : FormatFactor(row.*factor, column->decimals));
  }
  texts.push_back(row.combination.empty() ? "-" : ReplaceAll(row.combination, "#", ""));
  out.RecordFactors(*row.csv, layout.firstCsvName, texts);
}

void PrintRow(const FactorsLayout& layout, const FactorRow& row, ReportSection& out) {
  const int labelWidth = static_cast<int>(row.label.size()) + 1,
            valueWidth = layout.labelWidth + ValueWidth - labelWidth;
  const bool spansFirst = row.value.ends_with("million");
  out.AddCell(row.label, -labelWidth);
  if (spansFirst)
    out.AddCell(row.value, valueWidth + 1 + WidthOf(layout.columns.front()));
  else
    out.AddCell(row.value + " ", valueWidth + 1);
  for (size_t i = spansFirst; i < layout.columns.size(); ++i)
    out.AddCell(FormatFactor(row.*layout.columns[i].factor, layout.columns[i].decimals), WidthOf(layout.columns[i]));
  out.AddCell(row.combination.empty() ? "-" : " " + row.combination, CombinationWidth);
  out.EndRow();
  if (row.csv) RecordRow(layout, row, out);
}

}  // namespace

std::string FormatReferenceStress(float stress, int moreDecimals) {
  if (stress < NotChecked) return "n/a";
  return Format("%.*f", IsMetric() ? 1 + moreDecimals : 0, InReportUnit(ReportUnit::Stress, stress));
}

std::string FormatReferenceResistance(ReportUnit unit, float resistance) {
  if (resistance < NotChecked) return "n/a";
  return Trim(unit == ReportUnit::Force ? FormatForceToWidth(resistance, WidestResistance)
                                        : FormatMomentToWidth(resistance, WidestResistance));
}

std::string FormatReferenceModulus(float modulus, int decimalsOfMillions) {
  const float shown = InReportUnit(ReportUnit::Stress, modulus);
  return IsMetric() ? Format("%.0f", shown) : FormatTrimmedFloat(shown / 1e6, decimalsOfMillions + 1) + " million";
}

std::string FormatReferenceStiffness(float stiffness) {
  const float millions = InMillionsOfStiffness(stiffness);
  return Format("%.*f million", millions < 1000, millions);
}

FactorRow DescribeInPlaneShear(const CheckedSection& checked) {
  const MemberDesignData::InPlane& shear = checked.data.inPlane;
  const float listed = InReportUnit(ReportUnit::LineLoad, checked.input.section.cltInPlaneVr) / (IsMetric() ? 1 : 12);
  const auto type = static_cast<WMemberLoadType>(shear.loadType);
  const bool withEarth = std::ranges::any_of(checked.input.member.data.inPlaneLoads, [](const WLoad* load) {
    return load->GetMemberLoadType() == WMemberLoadType::Hydrostatic && CountsInPlane(*load);
  });
  return {.label = " Vri",
          .value = listed < NotChecked ? "n/a" : Format("%.*f", IsMetric(), listed),
          .combination = type == WMemberLoadType::Wind      ? withEarth ? "W+H" : "W"
                         : type == WMemberLoadType::Seismic ? withEarth ? "E+H" : "E"
                                                            : "H",
          .duration = shear.durationFactor};
}

std::vector<std::string> DescribeCustomDurations(const WAnalysisSettings& analysis) {
  struct Duration {
    const char* load;
    size_t index;
  };
  const Duration durations[] = {
      {"Dead", 0}, {"Live", 1}, {"Snow", 2}, {"Wind", 3}, {IsUSA() ? "Construction" : "Roof live", 4}, {"Impact", 8}};
  const WAnalysisSettings standard;
  std::vector<std::string> lines;
  for (const auto& [load, index] : durations) {
    const float factor = analysis.DurationFactors[index];
    if (std::fabs(factor - standard.DurationFactors[index]) > 0.001f)
      lines.push_back(Format(LoadText(CustomDurationText), load, factor));
  }
  return lines;
}

bool HasCompetingBendingFactors(const CheckedSection& checked) {
  const auto compete = [](float stability, float volume) {
    constexpr float whole = 0.9995f;
    return stability > 0 && (IsCanada() ? volume > 1 / whole || (volume < whole && stability < whole)
                                        : volume < whole && stability < whole);
  };
  const MemberDesignData& data = checked.data;
  return compete(data.combined.CL, data.combined.CV) || std::ranges::any_of(data.bending.sign, [&](const auto& sign) {
           return compete(sign.stabilityFactor, sign.volumeFactor);
         });
}

void PrintFactorsTables(const ReportInput& input, ReportSection& out) {
  const FactorsTable table = IsCanada() ? WriteFactorsTableLSD(input) : WriteFactorsTableTQR(input);
  if (input.Is(MaterialType::Steel) && table.rows.empty()) return;
  PrintHeading(table.layout, out);
  out.RecordHeading(CsvLabel::AdditionalDataFactors);
  out.AddRule('=', input.GetRuleWidth());
  for (const FactorRow& row : table.rows) PrintRow(table.layout, row, out);
  for (const std::string& note : table.notes) out.Print("%s\n", note);
  out.AddRule('=', input.GetRuleWidth());
}
