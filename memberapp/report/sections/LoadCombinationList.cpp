#include "memberapp/report/sections/LoadCombinationList.h"

#include <algorithm>

#include "common/text/CodeTexts.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/FireApplicability.h"
#include "member/texts/MemberTexts.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"

namespace {

constexpr int FewCombinations = 5;  // up to this many combinations are listed in one column, more in two

std::string GetCanadianBasis(const WAnalysis& analysis) {
  const bool uplift = std::ranges::any_of(analysis.results, [](const WAnalysisResults& entry) {
    return AreEqual(entry.factors[static_cast<size_t>(FactorSlot::D)], 0.85f);
  });
  return uplift ? " Based on FACTORED LOADS: 1.25 D (0.85 uplift), 1.5 other"
                : " Based on FACTORED LOADS: 1.25 D, 1.5 other";
}

void PrintNames(const ReportInput& input, ReportSection& out) {
  const int last = GetLastListedCombination(input);
  const int rows = IsCanada() || last <= FewCombinations ? last : (last + 1) / 2 + 1;
  for (int i = 1; i <= rows; ++i) {
    const std::string& name = input.GetCombinationName(i);
    if (IsCanada())
      out.Print("%3d: %-35s %3d: %s\n", i, name, i, input.GetServiceCombinationName(i));
    else if (i + rows <= last)
      out.Print("%2d: %-35s %2d: %s\n", i, name, i + rows, input.GetCombinationName(i + rows));
    else
      out.Print("%2d: %s\n", i, name);
  }
}

}  // namespace

std::string GetLoadCombinationName(const ReportInput& input) {
  return GetLoadCombinationName(input.gravity, input.settings.analysis.DesignCode);
}

std::string GetLoadCombinationName(const WGravityDesignSettings& gravity, BuildingCode code) {
  const int year = gravity.ASCEEdition;
  if (gravity.IsLRFD()) return GetAsceEditionText("Strength Design from ASCE 7-16 2.3", year);
  switch (code) {
    case BuildingCode::IBC: return "ICC-IBC";
    case BuildingCode::SBC: return "SBCCI-SBC";
    case BuildingCode::UBC: return "ICBO-UBC";
    case BuildingCode::ASCE: return GetAsceEditionText("ASD Basic from ASCE 7-16 2.4", year);
    default: return "BOCA-NBC";
  }
}

bool TakesWindAtStrengthLevel(const WGravityDesignSettings& gravity, BuildingCode code) {
  return IsUSA() && (gravity.IsLRFD() || code == BuildingCode::ASCE);
}

int GetLastListedCombination(const ReportInput& input) {
  const int last = input.analysis.combinationCount - 1;
  return input.HasMovingLoad() ? std::min(input.analysis.largestDisplayNumber, last) : last;
}

std::string WithoutPosition(std::string name) {
  // Removes the position of the moving load (Lc) only. Positions of other loads stay in the name.
  const size_t load = name.find("Lc@"), at = load + 2;
  return load == std::string::npos ? name : name.erase(at, name.find_first_not_of("0123456789.", at + 1) - at);
}

void PrintLoadLegend(const ReportInput& input, ReportSection& out) {
  const WMember& member = input.member;
  out.Write(GetLoadTypesLegend(member, NeedsFireCheck(member, input.gravity)));
  out.EndRow();
  if (member.GetSpanCount() < 2 || std::ranges::none_of(member.data.loads, &WLoad::GetPatternFlag)) return;
  const bool tanks = member.data.liveStorageKind == SustainedLiveSource::LiquidsInTanks;
  const bool together = std::ranges::any_of(input.analysis.results, [](const WAnalysisResults& entry) {
    return entry.texts->pattern.find('X') != std::string::npos;
  });
  if (IsUSA())
    out.Write(" Load Patterns: s=S/2,  X=L+S or L+Lr,  _=no pattern load in this span\n");
  else
    out.Print(" Load Patterns: s=S/2  L=L+%s%s  _=no pattern load in this span\n", tanks ? "Lt" : "Ls",
              together ? "  X=L+S" : "");
}

float GetListedSelfWeight(const ReportInput& input) {
  return input.IsDesignMode() ? ToInternalForcePerLength(1, Metric, Scale::Kilonewton, Scale::Metre)
                              : input.GetBendingSelfWeight();
}

std::string DescribeListedSelfWeight(const ReportInput& input) {
  return Format("results shown here are based on %5.3f %s",
                InReportUnit(ReportUnit::LineLoad, GetListedSelfWeight(input)), GetUnitText(ReportUnit::LineLoad));
}

void PrintSelfWeightScaling(const ReportInput& input, ReportSection& out) {
  if (input.IsDesignMode()) out.Write("     SW is scaled by true SW during the DESIGN process.\n");
}

void PrintLoadCombinations(const ReportInput& input, ReportSection& out) {
  if (input.analysis.combinationCount < 1) return;
  const ReportStyle table = out.style;
  out.AddRule('=', input.GetRuleWidth());
  out.style.font = ReportFont::Heading;
  out.Write("LOAD COMBINATIONS: ");
  out.style.font = ReportFont::Caption;
  out.Print("%s\n", IsCanada() ? GetCanadianBasis(input.analysis) : GetLoadCombinationName(input));
  out.style = table;
  out.AddRule('=', input.GetRuleWidth());
  if (input.IncludesSelfWeight()) {
    out.Print(" 0: SW (self-weight) %s", DescribeListedSelfWeight(input));
    if (IsCanada()) out.Print(" x %3.2f", input.analysis.results[0].factors[static_cast<size_t>(FactorSlot::D)]);
    out.EndRow();
    PrintSelfWeightScaling(input, out);
    out.Write("     SW is not included in the remaining LC results presented here.\n");
  }
  PrintNames(input, out);
  PrintLoadLegend(input, out);
  out.Write("\n");
}
