#include "layoutapp/report/sections/ReportRows.h"

#include <algorithm>

#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/report/ForcesInMembrix.h"
#include "platform/core/Text.h"

std::vector<int> GetLinesInOrder(const WStructure& structure, int direction) {
  std::vector<int> lines;
  for (int line = 0; line < std::ssize(structure.lines); ++line)
    if (structure.lines[line].GetOrientation() == GetLineOrientation(direction)) lines.push_back(line);
  std::ranges::stable_sort(lines, {}, [&](int line) { return structure.lines[line].GetConstant(); });
  return lines;
}

std::vector<int> GetWallsInOrder(const WStructure& structure, int line, int level) {
  std::vector<int> walls;
  for (int wall : structure.lines.at(line).walls)
    if (structure.walls.GetAt(wall)->level == level) walls.push_back(wall);
  std::ranges::stable_sort(walls, {}, [&](int wall) { return structure.walls.GetAt(wall)->GetStart(); });
  return walls;
}

const char* GetDirectionName(int direction) {
  return direction == 0 ? "North-south" : "East-west";
}

const char* GetForceArrow(int direction, DesignRow row) {
  const bool side1 = GetSide(row) == WWindSide::Side1;
  if (direction == 0) return side1 ? "S->N" : "N->S";
  return side1 ? "W->E" : "E->W";
}

std::string GetCornerText(WLateralCase lateral) {
  switch (lateral) {
    case WLateralCase::WindSide1: return "SW";
    case WLateralCase::WindSide0: return "NE";
    case WLateralCase::FromSouthEast: return "SE";
    case WLateralCase::FromNorthWest: return "NW";
    default: return "";
  }
}

std::string GetCaseText(WLateralCase lateral, WLoadPattern pattern) {
  if (pattern == WLoadPattern::A1 || pattern == WLoadPattern::A2) return "A";
  if (pattern == WLoadPattern::B1 || pattern == WLoadPattern::B2) return "B";
  if (lateral == WLateralCase::Minimum) return "Min";
  return lateral == WLateralCase::Partial ? "Part" : "";
}

std::string GetWindCaseText(const BuildingReportInput& input, const LineLevelResults& line, DesignRow row,
                            WDiaphragmMode diaphragm) {
  const std::string text = GetCaseText(line.forceCase(row, diaphragm), line.forcePattern(row, diaphragm));
  return text.empty() && input.settings.design.HasWindCases() ? "Full" : text;
}

std::array<DesignRow, 2> GetRows(WForceGroup group) {
  return {GetRow(group, WWindSide::Side1), GetRow(group, WWindSide::Side0)};
}

std::string ExplainTerms(std::initializer_list<ReportTerm> terms, const std::set<std::string>& shown) {
  std::string text;
  for (const ReportTerm& term : terms)
    if (shown.contains(term.word)) text += Format("%s%s: %s", text.empty() ? "" : "; ", term.word, term.meaning);
  return text;
}

std::vector<EndingLine> FindEndingLines(const BuildingDesignResults& design) {
  const auto resists = [](const LineLevelResults& level) {
    return level.GetSheathedLength(DesignRow::SeismicSide1) > DefaultTolerance;
  };
  std::vector<EndingLine> ending;
  for (int line = 0; line < std::ssize(design.lines); ++line) {
    const std::vector<LineLevelResults>& levels = design.lines[line].levels;
    for (int above = 1; above < std::ssize(levels); ++above)
      if (resists(levels[above]) && !resists(levels[above - 1])) ending.push_back({line, above + 1});
  }
  return ending;
}

std::string ExplainForcesInMembrix(const BuildingReportInput& input, const ReportPlace& place) {
  return ExplainForcesInMembrix(
      {.wind = place.part != ReportPart::Seismic, .earthquake = place.part != ReportPart::Wind},
      input.structure.site.general.importance);
}

std::string GetLevelTitle(int level) {
  return Format("Level %d", level);
}

std::string JoinGroups(const std::vector<int>& groups) {
  std::string text;
  for (const int group : groups) AppendToList(text, std::to_string(group + 1), ",");
  return text;
}

std::string FormatExactForce(float force) {
  const bool pounds = !IsMetric() && Formats.ForceScale == Scale::Pound;
  const float shown = IsNearZero(force) ? 0 : force;  // so that -0 is never written
  return FormatForce(shown, {.precision = IsMetric() ? 2 : pounds ? 0 : 3});
}

std::string FormatShortFactor(float factor) {
  if (RelativeEqual(factor, 1)) return "1.0";
  const std::string text = Format("%.2f", factor);
  return text.starts_with("0.") ? text.substr(1) : text;
}
