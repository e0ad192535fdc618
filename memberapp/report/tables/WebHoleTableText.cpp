#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"
#include "member/design/tables/WebHoleTable.h"
#include "member/model/EditionMembers.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/sections/SectionSizeText.h"
#include "memberapp/report/tables/ProductTables.h"
#include "platform/core/StringTable.h"

namespace {

enum : int { ExistingOpeningsText = 1635, NoPlaceText = 64310 };

constexpr int TableWidth = 110, DepthWidth = 10, LeastSeriesWidth = 7, SpanWidth = 11;
constexpr float NoSegmentFrom = 1e10f;

// What a joist may fail in even without a hole.
struct JoistCriterion {
  const char* name;
  bool (*fails)(const MemberDesignData&);
};
constexpr JoistCriterion Criteria[] = {
    {"Bending", [](const MemberDesignData& found) { return !found.bending.passed; }},
    {"Shear", [](const MemberDesignData& found) { return !found.shear.passed; }},
    {"Fasteners", [](const MemberDesignData& found) { return !found.iJoist.fasteners.passed; }},
    {"Deflection", [](const MemberDesignData& found) { return !found.deflection.passed; }},
    {"Invalid Notch", [](const MemberDesignData& found) { return !found.notch.accepted; }},
    {"Concentrated live load", [](const MemberDesignData& found) { return !found.concentratedLivePassed; }},
    {"Vibration", [](const MemberDesignData& found) { return !found.vibration.passed; }},
    {"Fire", [](const MemberDesignData& found) { return !found.fire.passed; }},
    {"Bearing", [](const MemberDesignData& found) { return !found.bearing.passed || !found.bearing.upliftPassed; }},
    {"Maximum point load", [](const MemberDesignData& found) { return found.pointLoad.exceeded; }},
    {"Built-up connection",
     [](const MemberDesignData& found) { return found.fastening.status != FasteningStatus::Good; }}};

bool Fails(const WProduct& product, const JoistCriterion& criterion) {
  const MemberDesignData* found = product.GetDesignResults(WDesignResults::Governing);
  return found && criterion.fails(*found);
}

std::string GetSeries(const ReportInput& input, const WProduct& product) {
  const bool fails =
      std::ranges::any_of(Criteria, [&](const JoistCriterion& criterion) { return Fails(product, criterion); });
  return DescribeSeries(input, product) + (fails ? " *" : "");
}

std::string FormatHoleSize(float size) {
  return FormatSizeText(size,
                        {.precision = IsMetric() ? 0 : 3, .fractions = FRACTION_FORMAT::Decimal, .denominator = 1});
}

// Rounded up, to inches or to 25 mm.
std::string FormatDistance(float distance) {
  if (distance < 0) return " n/a";
  const float size = InReportUnit(ReportUnit::Size, distance);
  if (IsMetric()) return Format("%.3f", 0.025 * std::ceil(size / 25 - 0.001f));
  const int inches = static_cast<int>(std::ceil(size - 0.001f));
  if (Formats.ImperialLengthStyle == Scale::Foot) return Format("%5.2f", std::ceil(inches / 0.12) / 100);
  return Format("%2d'-%d", inches / 12, inches % 12);
}

// The clear span that the distances of a row hold for, where each joist was taken at its longest.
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
  const std::vector<float> sizes = GetWebHoleSizes(round);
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
  for (const JoistCriterion& criterion : Criteria)
    if (std::ranges::any_of(input.member.results.candidates,
                            [&](const WProduct& product) { return Fails(product, criterion); }))
      failed.push_back(failed.empty() ? criterion.name : ToLower(criterion.name));
  std::string list;
  for (size_t i = 0; i < failed.size(); ++i)
    list += (i == 0 ? "" : i + 1 == failed.size() ? " and " : ", ") + failed[i];
  if (!list.empty()) out.AddParagraph("* This section fails one or more of the following design criteria: " + list);
}

// Segments that come closer than the size of the opening are one.
std::string DescribeSegments(const WDesign::WebHole& opening, float size) {
  const auto place = [](float x) { return FormatLength(x, {.precision = IsMetric() ? 3 : 2, .label = !IsMetric()}); };
  std::string text;
  for (const auto& [first, second] : opening.segments) {
    if (first.start < 0 || second.end >= NoSegmentFrom) continue;
    text += (text.empty() ? "" : "; ") + place(first.start) + " to ";
    if (std::fabs(second.start - first.end) > size) text += place(first.end) + "; " + place(second.start) + " to ";
    text += place(second.end);
  }
  return text;
}

void PrintSegmentTable(const std::vector<WDesign::WebHole>& openings, float step, bool round, ReportSection& out) {
  out.Write(round ? "Allowable Segments of Beam for Round Openings\n"
                  : "Allowable Segments of Beam for Rectangular Opening\n");
  out.Print("Diameter (%s)  Distance from Left End\n", GetUnitText(ReportUnit::Size));
  for (size_t i = 0; i < openings.size(); ++i) {
    const float size = step * static_cast<float>(i + 1);
    out.Print("%-13s%s\n", FormatHoleSize(size), DescribeSegments(openings[i], size));
  }
  out.Write("\n\n");
}

}  // namespace

void PrintWebHoleTables(const ReportInput& input, ReportSection& out) {
  if (input.settings.preferences.RoundWebholeTable) PrintWebHoleTable(input, out, true);
  if (input.settings.preferences.DuctWebholeTable) PrintWebHoleTable(input, out, false);
  if (std::ranges::any_of(input.member.results.candidates, LacksPlace)) out.AddParagraph(LoadText(NoPlaceText));
  if (CountSpecialLoads(input.member) > 0) out.AddParagraph(LoadText(ExistingOpeningsText));
  PrintFailedJoistCriteria(input, out);
  out.Write("\n");
}

void PrintOpeningSegmentTables(const ReportInput& input, ReportSection& out) {
  const bool industrial = EqualNoCase(input.member.data.product.GetSpeciesName(), "industrial");
  const bool roundOnly = industrial || (IsPemroseLamMember(input.member, true) && input.IsBeamUsage());
  const float step =
      industrial ? ToInternalLength(1, Imperial, Scale::Inch) : ToInternalLength(25, Metric, Scale::Millimetre);
  for (const WProduct& product : input.member.results.candidates) {
    const WDesign* design = product.GetCurrentDesign();
    if (design) PrintSegmentTable(design->webHoles[0], step, true, out);
    if (design && !roundOnly) PrintSegmentTable(design->webHoles[1], step, false, out);
  }
}
