// Writes the tables of openings in the summary, which follow the table of design criteria. They contain the shear at
// each opening and, for glulam, bending and tension perpendicular to grain.
#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionTable.h"
#include "common/text/NameList.h"
#include "member/checks/openings/WebHoles.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/summary/ScheduleText.h"
#include "memberapp/report/summary/SummaryPanels.h"
#include "platform/core/StringTable.h"

namespace {

using Align = SummaryTable::Align;
using enum ReportUnit;

struct OpeningCheck {
  const char *name, *heading;
  HoleResult::Check HoleResult::*results;
  ReportUnit unit;
  const char *demand, *resistance, *demandUS, *resistanceUS;
};
constexpr OpeningCheck Checks[] = {
    {"Shear", "Shear", &HoleResult::shear, Force, "Vf", "Vr", "Vf", "Vr"},
    {"Bending", "Moment", &HoleResult::moment, Moment, "Mf", "Mr", "Mf", "Mr"},
    {"Tension Perp. to Grain", "Tension", &HoleResult::tension, Force, "Tpf", "Tpr", "tp", "Tp'"}};

// One line of a table of openings, as texts.
struct OpeningLine {
  std::string number, shape, kind, size, location, demand, resistance, ratio, combination, duration;
};
struct OpeningColumn {
  std::string OpeningLine::*cell;
  SummaryTable::Column column;
};

bool SpeaksOfOpenings() {
  return GetEdition().saysOpenings && !GetEdition().glulamOpenings;
}

std::vector<OpeningColumn> GetColumns(const OpeningCheck& check, bool atEdges) {
  using L = OpeningLine;
  const auto value = [&](const char* heading, const char* canada, const char* us) {
    return SummaryTable::Column{WithUnit(Format("%s\n%s ", heading, IsCanada() ? canada : us), check.unit)};
  };
  const OpeningColumn combination{&L::combination, {"Load\nComb.", Align::Left}},
      duration{&L::duration, {GetDurationSymbol()}};
  if (SpeaksOfOpenings())
    return {{&L::number, {"ID"}},
            {&L::shape, {"Opening\nConfiguration", Align::Left}},
            {&L::size, {WithUnit("Opening\nDimensions ", Size)}},
            {&L::location, {WithUnit("Location\n", Length)}},
            {&L::demand, value("Anal.", check.demand, check.demandUS)},
            {&L::resistance, value("Allow.", check.resistance, check.resistanceUS)},
            {&L::ratio, {"Anal/\nAllow"}},
            combination,
            duration};
  const OpeningColumn number{&L::number, {""}}, shape{&L::shape, {"Shape", Align::Left}},
      size{&L::size, {WithUnit("Size ", Size)}},
      location{&L::location, {WithUnit(atEdges ? "Loc " : "Center\nLoc ", Length)}},
      demand{&L::demand, value(check.heading, check.demand, check.demandUS)},
      resistance{&L::resistance, value("Cap'ty", check.resistance, check.resistanceUS)},
      ratio{&L::ratio, {"Anal/\nDes'n"}};
  if (!GetEdition().glulamOpenings)
    return {number, shape, size, location, resistance, demand, ratio, combination, duration};
  return {number,   shape, {&L::kind, {"Type", Align::Left}}, size, location, demand, resistance, combination,
          duration, ratio};
}

const char* GetShapeName(WDistribution shape) {
  switch (shape) {
    case WDistribution::RoundOpening: return "Round";
    case WDistribution::SquareOpening: return "Square";
    case WDistribution::OblongOpening: return "Oblong";
    default: return "Rect.";
  }
}

std::string FormatHoleSize(const DesignedHole& hole, bool heightFirst) {
  if (hole.IsRound() || hole.IsSquare()) return Decimal(Size, hole.length, IsMetric() ? 1 : 2);
  const auto side = [](float size) {
    return Decimal(Size, size, IsMetric() ? 0 : InReportUnit(Size, size) > 9.999f ? 1 : 2);
  };
  return side(heightFirst ? hole.height : hole.length) + " x " + side(heightFirst ? hole.length : hole.height);
}

// Returns the name of a combination. If its loads cover a span only up to one opening, the name begins with "PL left"
// or "PL right", for the loaded side.
std::string NameCombination(const ReportInput& input, int entry) {
  if (entry < input.analysis.combinationCount) return Format("#%d", input.GetCombinationNumber(entry));
  const WAnalysisResults& partial = input.analysis.results[entry];
  return JoinTexts({partial.isLoadedOnLeft ? "PL left" : "PL right",
                    input.member.GetSpanCount() > 1 ? partial.texts->pattern : "", partial.texts->name},
                   " ");
}

std::vector<OpeningLine> DescribeLines(const ReportInput& input, const OpeningCheck& check) {
  const std::vector<HoleResult>& results = input.designData.webHoles.holes;
  const std::vector<const WLoad*> loads = GetWebHoles(input.member);
  const auto value = [&](float stored) {
    return check.unit == Moment ? Decimal(Moment, stored, IsMetric() ? 2 : 0) : Trim(FormatForceToWidth(stored, 8));
  };
  std::vector<OpeningLine> lines;
  int number = 0;
  for (const size_t i : OrderWebHoles(input.member)) {
    const DesignedHole hole = DescribeWebHole(*loads[i]);
    if (i >= results.size() || hole.IsWindow()) continue;
    const float centre = GetDistanceFromMemberEnd(input.member, *loads[i]);
    const std::vector<HoleResult::Place>& places = (results[i].*check.results).places;
    ++number;
    for (const HoleResult::Place& at : places)
      lines.push_back({Format("%d", number), GetShapeName(hole.shape), hole.IsChase() ? "Chase" : "Hole",
                       FormatHoleSize(hole, SpeaksOfOpenings()),
                       Decimal(Length, centre + (places.size() > 1 ? at.offset : 0), 2), value(at.demand),
                       value(at.resistance), FormatRatio(at.ratio), NameCombination(input, at.entry),
                       Format("%.2f", at.durationFactor)});
  }
  return lines;
}

SummaryTable MakeTable(const std::vector<OpeningColumn>& columns, const std::vector<OpeningLine>& lines) {
  SummaryTable table;
  for (const OpeningColumn& each : columns) table.columns.push_back(each.column);
  for (const OpeningLine& line : lines) {
    SummaryTable::Row& row = table.rows.emplace_back();
    for (const OpeningColumn& each : columns) row.cells.push_back(line.*each.cell);
  }
  return table;
}

}  // namespace

void WriteWebOpenings(const ReportInput& input, SummaryPanel& panel) {
  if (!input.HasOpenings() || DescribeLines(input, Checks[0]).empty()) return;
  // Small openings that pass are in no table: a design note mentions them.
  if (AreOpeningsSmall(input.member) && input.designData.webHoles.Passed()) return;
  const HoleSite site = DescribeHoleSite(input.member);
  panel.AddHeading(site.IsGlulam() ? "Openings:" : SpeaksOfOpenings() ? "Web Openings:" : "Web Holes:");
  if (site.rules == HoleRuleSet::GlulamBeam)
    panel.AddText(LoadText(SummaryText::OpeningStandard), {ReportFont::Caption});
  for (const OpeningCheck& check : Checks) {
    const std::vector<OpeningLine> lines = DescribeLines(input, check);
    if (lines.empty()) continue;
    if (site.IsGlulam()) panel.AddText(check.name, {ReportFont::MediumBold});
    panel.blocks.emplace_back(MakeTable(GetColumns(check, site.isBeam), lines));
  }
  panel.AddText(LoadText(SummaryText::AlongMember));
  if (!IsStandardEdition()) return;
  const bool anySmall = CountLargeWebHoles(input.member) < std::ssize(GetWebHoles(input.member));
  panel.AddText(LoadText(SummaryText::HoleFactor) + " " +
                (anySmall ? Format(LoadText(SummaryText::SmallHoles), IsMetric() ? "39mm" : "1.5\"") : ""));
}
