#include "memberapp/report/listing/AnalysisListing.h"

#include <algorithm>

#include "analysis/Importance.h"
#include "common/text/CodeTexts.h"
#include "memberapp/report/CsvLabels.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/sections/LoadCombinationList.h"
#include "memberapp/report/sections/LoadsSection.h"
#include "memberapp/report/sections/ReportHeader.h"

namespace {

enum ListedState { Strength = 0, Service = 1 };

void WriteHeading(const ReportInput& input, ReportSection& out) {
  WriteListingHeader(input, out);
  out.Print("%30sANALYSIS RESULTS\n\n", "");
}

// --- The load combinations in Canada ---

void PrintImportanceFactors(const ReportInput& input, ReportSection& out, int width) {
  using enum WMemberLoadType;
  const ImportanceCategory category = input.member.data.importanceCategory;
  out.Write("Importance factors also included:\n");
  bool any = false;
  for (const auto& [type, name] : {std::pair{Snow, "Snow"}, {Wind, "Wind"}, {Seismic, "Earthquake"}}) {
    if (!input.member.HasLoadOfType(type)) continue;
    any = true;
    out.Print("      %-*s", width, Format("%s: %s", name, FormatTrimmedFloat(GetStrengthImportance(category, type))));
    if (type != Seismic) out.Print("  %s: %s", name, FormatTrimmedFloat(GetServiceImportance(category, type)));
    out.EndRow();
  }
  out.Write(any ? "\n" : "      None\n\n");
}

// Returns the name of a combination without the load pattern, which has a column of its own. Any
// names of live loads behind the pattern stay.
std::string WithoutPattern(std::string name) {
  const size_t pattern = name.find(" (pattern: ");
  if (pattern != std::string::npos) name.erase(pattern, name.find(')', pattern) + 1 - pattern);
  return WithoutPosition(std::move(name));
}

void PrintLimitStates(const ReportInput& input, ReportSection& out) {
  const std::vector<WAnalysisResults>& entries = input.analysis.results;
  const int last = GetLastListedCombination(input);
  const bool patterns = !input.IsUpright();
  int ultimate = patterns ? 34 : 37, service = 32;
  for (int i = 1; i <= last; ++i) {
    ultimate = std::max(ultimate, static_cast<int>(WithoutPattern(entries[i].texts->nameWithoutImportance).size()));
    service =
        std::max(service, static_cast<int>(WithoutPattern(entries[i].texts->serviceNameWithoutImportance).size()));
  }
  const auto line = [&](const std::string& number, const std::string& first, const std::string& second,
                        const std::string& pattern) {
    out.Print("%4s  %-*s  %-*s  %s\n", number, ultimate, first, service, second, patterns ? pattern : "");
  };
  out.Write("\n");
  line("LC#", "Ultimate Limit States", "Serviceability Limit States", "Pattern");
  line("----", "---------------------", "---------------------------", "-------");
  line("", "From NBC Table 4.1.3.1-A",
       input.gravity.NBCversion >= 2020 ? "From NBC Table 4.1.3.4" : "From NBC Commentary Table A-4, line 3", "");
  out.Write("\n");
  PrintImportanceFactors(input, out, ultimate);
  if (input.IncludesSelfWeight()) line("0:", "SW", "SW", "  -");
  for (int i = 1; i <= last; ++i) {
    const WAnalysisResults& entry = entries[i];
    const std::string deflection = WithoutPattern(entry.texts->serviceNameWithoutImportance);
    line(Format("%d:", i), WithoutPattern(entry.texts->nameWithoutImportance),
         deflection.starts_with('-') ? "     -" : deflection,
         entry.texts->pattern.empty() ? "  -" : entry.texts->pattern);
  }
  out.Write("\n");
  PrintLoadLegend(input, out);
  if (!input.IncludesSelfWeight()) return;
  out.Print("              SW=self-weight - %s x %3.1f\n", DescribeListedSelfWeight(input), entries[0].factors[0]);
  PrintSelfWeightScaling(input, out);
}

// --- The load combinations in the US ---

// Returns lines like "2: D + L      2", with the number of the combination in ASCE 7. Combinations only
// for strength are left out for deflections.
std::vector<std::string> DescribeCombinations(const ReportInput& input, ListedState state, int& width) {
  const auto nameOf = [&](int i) {
    return WithoutPosition(state == Strength ? input.GetCombinationName(i) : input.GetServiceCombinationName(i));
  };
  const int last = GetLastListedCombination(input);
  for (int i = 1; i <= last; ++i) width = std::max(width, static_cast<int>(nameOf(i).size()) + 1);
  std::vector<std::string> lines;
  for (int i = 1; i <= last; ++i) {
    if (nameOf(i).empty() || nameOf(i) == "-") continue;
    const WAnalysisResults& entry = input.analysis.results[i];
    const int code = entry.codeNumbers[state];
    lines.push_back(Format("%2d: %-*s%2s%s", i, width, nameOf(i), code > 0 ? Format("%d", code) : "",
                           entry.flags.factor05D ? "*" : " "));
  }
  return lines;
}

void PrintCombinations(const ReportInput& input, ReportSection& out, ListedState state) {
  constexpr int columnWidth = 32, fewLines = 5;
  int width = columnWidth;
  const std::vector<std::string> lines = DescribeCombinations(input, state, width);
  const bool twoColumns = std::ssize(lines) > fewLines && width == columnWidth;
  const std::string heading = Format("%-*sASCE#", width + 2, "LC#");
  out.Print("%s  %s\n", heading, twoColumns ? heading : "");
  if (state == Strength && input.IncludesSelfWeight()) {
    out.Print(" 0: SW (self-weight) %s\n", DescribeListedSelfWeight(input));
    PrintSelfWeightScaling(input, out);
  }
  const size_t rows = twoColumns ? (lines.size() + 1) / 2 : lines.size();
  for (size_t i = 0; i < rows; ++i) out.Print("%s  %s\n", lines[i], i + rows < lines.size() ? lines[i + rows] : "");
  out.Write("\n");
}

void PrintUSCombinations(const ReportInput& input, ReportSection& out) {
  const int year = input.gravity.ASCEEdition;
  const bool factored = input.gravity.IsLRFD();
  if (factored) out.Print("For design - Combinations for %s\n", GetLoadCombinationName(input));
  PrintCombinations(input, out, Strength);
  if (factored) {
    out.Write(GetAsceEditionText("For deflection - ASD Basic from ASCE 7-16 2.4\n", year));
    PrintCombinations(input, out, Service);
  }
  const auto any = [&](bool FLAGS::*flag) {
    return std::ranges::any_of(input.analysis.results,
                               [&](const WAnalysisResults& entry) { return entry.flags.*flag; });
  };
  if (any(&FLAGS::factor05D)) out.Write("* 0.5D+L for deflection: IBC Table 1604.3d\n");
  if (any(&FLAGS::factor07W))
    out.Write(" Deflection wind factor is 0.42 (components and cladding): IBC Table 1604.3 Note f\n");
  PrintLoadLegend(input, out);
}

}  // namespace

void WriteListingCombinations(const ReportInput& input, ReportSection& out) {
  const bool named = IsUSA() && !input.gravity.IsLRFD();
  out.Print("LOAD COMBINATIONS%s\n", named ? ": " + GetLoadCombinationName(input) : IsCanada() ? ":" : "");
  out.AddRule('=', ListingWidth);
  IsCanada() ? PrintLimitStates(input, out) : PrintUSCombinations(input, out);
  out.Write("\n");
  for (int i = 1; i <= GetLastListedCombination(input); ++i)
    out.AddRecord(Format("%s LC %d  0", GetCsvLabel(CsvLabel::AnalysisResultsPattern), i), input.GetCombinationName(i));
}

Report BuildAnalysisListing(const ReportInput& input) {
  Report listing;
  if (input.analysis.combinationCount == 0 || input.analysis.Failed()) return listing;
  listing.Add(input, {WriteHeading, WriteListingLoadTable, WriteListingCombinations, WriteListingResultTables});
  if (!input.IsDesignMode() || !input.IncludesSelfWeight()) listing.Add(input, {WriteLoadDurationListing});
  return listing;
}
