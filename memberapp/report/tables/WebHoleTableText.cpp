#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/text/NameList.h"
#include "common/units/UnitConversion.h"
#include "member/checks/openings/WebHoles.h"
#include "member/design/tables/WebHoleTable.h"
#include "member/model/EditionMembers.h"
#include "member/results/MemberChecks.h"
#include "member/results/WDesign.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/sections/SectionSizeText.h"
#include "memberapp/report/tables/ProductTables.h"
#include "platform/core/StringTable.h"

namespace {

enum : int { ExistingOpeningsText = 1635, NoPlaceText = 64310, PointLoadsText, SegmentsText = 7292 };

constexpr int TableWidth = 110, DepthWidth = 10, LeastSeriesWidth = 7, SpanWidth = 11;

// Names of failed checks that only this table uses. All others have the name from the table of checks.
struct CriterionName {
  MemberCheckKind check;
  const char* name;
};
constexpr CriterionName CriterionNames[] = {{MemberCheckKind::Notch, "Invalid Notch"},
                                            {MemberCheckKind::PointLoad, "Maximum point load"},
                                            {MemberCheckKind::PlyConnection, "Built-up connection"},
                                            {MemberCheckKind::ReinforcementFasteners, "Fasteners"}};

// Returns the checks that a joist fails even without a hole.
std::vector<std::string> NameFailures(const WProduct& product) {
  const MemberDesignData* found = product.GetDesignResults(WDesignResults::Governing);
  if (!found) return {};
  std::vector<std::string> names;
  for (const MemberCheck& check : GetMemberChecks(*found, nullptr, 0)) {
    if (check.passed || check.kind == MemberCheckKind::Opening) continue;
    const auto own = std::ranges::find(CriterionNames, check.kind, &CriterionName::check);
    names.push_back(own != std::end(CriterionNames) ? own->name
                                                    : ToUpper(check.name.substr(0, 1)) + check.name.substr(1));
  }
  if (!found->bearing.passed || !found->bearing.upliftPassed) names.push_back("Bearing");
  if (!found->concentratedLivePassed) names.push_back("Concentrated live load");
  return names;
}

std::string GetSeries(const ReportInput& input, const WProduct& product) {
  return DescribeSeries(input, product) + (NameFailures(product).empty() ? "" : " *");
}

std::string FormatHoleSize(float size) {
  return FormatSizeText(size,
                        {.precision = IsMetric() ? 0 : 3, .fractions = FRACTION_FORMAT::Decimal, .denominator = 1});
}

// Formats a distance, rounded up to inches or to 25 mm.
std::string FormatDistance(float distance) {
  if (distance < 0) return " n/a";
  const float size = InReportUnit(ReportUnit::Size, distance);
  if (IsMetric()) return Format("%.3f", 0.025 * std::ceil(size / 25 - 0.001f));
  const int inches = static_cast<int>(std::ceil(size - 0.001f));
  if (Formats.ImperialLengthStyle == Scale::Foot) return Format("%5.2f", std::ceil(inches / 0.12) / 100);
  return Format("%2d'-%d", inches / 12, inches % 12);
}

// Each joist in the table was designed at its longest span, and its least distances between holes and supports are
// valid up to that span. Returns this span, as a clear span.
std::string DescribeMaximumSpan(const ReportInput& input, const WDesign* design) {
  if (!design || design->spanTable.empty()) return " n/a";
  return FormatTableSpan(input, GetLongestSpan(input.member, design->spanTable.front().spanLengths));
}

bool LacksPlace(const WProduct& product) {
  const WDesign* design = product.GetCurrentDesign();
  return !design || std::ranges::any_of(design->webHoles, [](const std::vector<WDesign::WebHole>& row) {
    return std::ranges::any_of(row, [](const WDesign::WebHole& cell) { return cell.distance < 0; });
  });
}

void PrintWebHoleTable(const ReportInput& input, ReportSection& out, bool round) {
  const std::vector<WProduct>& products = input.member.results.candidates;
  const std::vector<float> sizes = GetWebHoleSizes(input.member, round);
  const int cellWidth = round ? 7 : 10;
  int seriesWidth = LeastSeriesWidth;
  for (const WProduct& product : products)
    seriesWidth = std::max(seriesWidth, static_cast<int>(CharacterCount(GetSeries(input, product))) + 1);
  const int spanWidth = input.settings.preferences.WebHoleTableMaximumSpan ? SpanWidth : 0;
  const int width =
      std::max(TableWidth, DepthWidth + seriesWidth + spanWidth + 2 + cellWidth * static_cast<int>(sizes.size()));
  const auto begin = [&](const std::string& depth, const std::string& series, const std::string& span) {
    out.Print("%-*s %-*s%-*s| ", DepthWidth, depth, seriesWidth, series, spanWidth, spanWidth ? span : "");
  };

  out.AddRule('=', width);
  out.Print("%27sMinimum Distance From Inside Face Of Any Support To Center Of Opening (%s)\n", "",
            GetUnitText(ReportUnit::Length));
  begin(IsMetric() ? "Depth(mm)" : "Depth", "Series", "Clear span");
  out.Print("%33s%s (%s)\n", "", round ? "Round Hole Diameter" : "Duct Chase Length", GetUnitText(ReportUnit::Size));
  begin("", "", "");
  for (float size : sizes) out.AddCell(" " + FormatHoleSize(size), -cellWidth);
  std::string last;
  for (const WProduct& product : products) {
    const std::string label =
        Trim(FormatSectionSize(input, product.GetSection())) + (product.plies > 1 ? Format(" x%d", product.plies) : "");
    if (label != last) out.AddRule('-', width);
    const WDesign* design = product.GetCurrentDesign();
    begin(label == last ? "" : label, GetSeries(input, product), DescribeMaximumSpan(input, design));
    for (size_t i = 0; i < sizes.size(); ++i) {
      const bool found = design && i < design->webHoles[round ? 0 : 1].size();
      out.AddCell(FormatDistance(found ? design->webHoles[round ? 0 : 1][i].distance : -1), -cellWidth);
    }
    out.EndRow();
    last = label;
  }
  out.AddRule('-', width);
  out.Write("\n");
}

void PrintFailedJoistCriteria(const ReportInput& input, ReportSection& out) {
  std::vector<std::string> failed;
  for (const WProduct& product : input.member.results.candidates)
    for (const std::string& name : NameFailures(product))
      if (std::ranges::find(failed, name) == failed.end()) failed.push_back(name);
  if (failed.empty()) return;
  std::transform(failed.begin() + 1, failed.end(), failed.begin() + 1, ToLower);
  out.AddParagraph("* This section fails one or more of the following design criteria: " + JoinInSentence(failed));
}

// Lists the parts of the beam in which the middle of an opening of this size may lie. Their ends are
// rounded inward, to whole inches or to 5 mm.
std::string DescribeSegments(const WDesign::WebHole& opening) {
  const float step =
      IsMetric() ? ToInternalLength(5, Metric, Scale::Millimetre) : ToInternalLength(1, Imperial, Scale::Inch);
  const auto place = [&](float steps) {
    const int whole = static_cast<int>(steps);
    return IsMetric() ? Format("%.3f", 0.005 * whole) : Format("%d'-%d\"", whole / 12, whole % 12);
  };
  std::string text;
  for (const auto& [start, end] : opening.segments) {
    const float from = std::ceil(start / step - 0.001f), to = std::floor(end / step + 0.001f);
    if (from <= to) text += (text.empty() ? "" : "; ") + place(from) + " to " + place(to);
  }
  return text.empty() ? "n/a" : text;
}

void PrintSegmentTable(const ReportInput& input, const WDesign& design, bool round, ReportSection& out) {
  const std::vector<WDesign::WebHole>& openings = design.webHoles[round ? 0 : 1];
  if (openings.empty()) return;
  const std::vector<float> sizes = GetWebHoleSizes(input.member, round);
  out.Write(round ? "Allowable Segments of Beam for Round Openings\n"
                  : "Allowable Segments of Beam for Rectangular Opening\n");
  out.Print("%s (%s)  Distance from Left End%s\n", round ? "Diameter" : "Length  ", GetUnitText(ReportUnit::Size),
            IsMetric() ? " (m)" : "");
  for (size_t i = 0; i < openings.size(); ++i)
    out.Print("%-15s%s\n", FormatHoleSize(sizes[i]), DescribeSegments(openings[i]));
  out.Write("\n\n");
}

}  // namespace

void PrintWebHoleTables(const ReportInput& input, ReportSection& out) {
  if (input.settings.preferences.RoundWebholeTable) PrintWebHoleTable(input, out, true);
  if (input.settings.preferences.DuctWebholeTable) PrintWebHoleTable(input, out, false);
  if (std::ranges::any_of(input.member.results.candidates, LacksPlace)) out.AddParagraph(LoadText(NoPlaceText));
  const float clearance = GetPointLoadClearance(GetHoleRuleSet(input.member));
  if (clearance > 0 && !DescribeHoleSite(input.member).pointLoads.empty())
    out.AddParagraph(Format(LoadText(PointLoadsText), FormatHoleSize(clearance) + " " + GetUnitText(ReportUnit::Size)));
  if (CountSpecialLoads(input.member) > 0) out.AddParagraph(LoadText(ExistingOpeningsText));
  if (input.settings.preferences.WebHoleTableMaximumSpan) NoteLoadsThatMove(input, out);
  PrintFailedJoistCriteria(input, out);
  out.Write("\n");
}

void PrintOpeningSegmentTables(const ReportInput& input, ReportSection& out) {
  for (const WProduct& product : input.member.results.candidates)
    for (const bool round : {true, false})
      if (const WDesign* design = product.GetCurrentDesign()) PrintSegmentTable(input, *design, round, out);
  out.AddParagraph(LoadText(SegmentsText));
  PrintFailedJoistCriteria(input, out);
}
