// Canada: reports the share of each storey's seismic force that gypsum wallboard resists, and the permitted share.
#include <algorithm>

#include "building/walls/WallQueries.h"
#include "common/units/Tolerances.h"
#include "layoutapp/report/ReportSections.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;
using State = GypsumShare::Applicability;

struct ShareRow {
  int level = 0;
  // The shares under a force from north to south or from east to west, and then under the opposite force.
  std::array<const GypsumShare*, 2> sides{};

  // Returns a capacity. If hold-downs give the same walls different capacities for
  // the two directions, the text has two lines.
  std::string WriteBoth(float GypsumShare::*capacity) const {
    const std::string first = FormatExactForce(sides[0]->*capacity), second = FormatExactForce(sides[1]->*capacity);
    return first == second ? first : first + "\n" + second;
  }
};

using Column = ReportColumn<ShareRow>;

std::string WritePercent(const GypsumShare& share, float percent, bool marked, const char* mark) {
  if (share.force < DefaultTolerance) return "-";
  return Format("%.1f", percent) + (marked ? mark : "");
}

void AddSide(std::vector<Column>& columns, int direction, int side) {
  const auto get = [side](auto write) {
    return [side, write](const ShareRow& row) { return write(*row.sides[side]); };
  };
  const char* arrows[2][2] = {{"N -> S", "S -> N"}, {"E -> W", "W -> E"}};
  const std::string arrow = arrows[direction][side];
  columns.push_back({arrow + "\nTotal\nForce", 9, Right, get([](const GypsumShare& share) {
                       return FormatExactForce(share.force) + (share.allLack ? "!!" : "");
                     })});
  columns.push_back({"<\nWood\nCap %", 8, Right, get([](const GypsumShare& share) {
                       return WritePercent(share, 100 * share.otherResistance / std::max(share.force, DefaultTolerance),
                                           share.othersLack, "!");
                     })});
  columns.push_back({"<\nResisted by GWB\nForce", 9, Right,
                     get([](const GypsumShare& share) { return FormatExactForce(share.gypsumForce); })});
  columns.push_back({side == 0 ? "<\n<\n%|" : "<\n<\n%", 8, Right, get([](const GypsumShare& share) {
                       return WritePercent(share, share.share, share.exceeded, "*");
                     })});
  for (size_t i = columns.size() - 4; i < columns.size(); ++i)
    columns[i].warning = [side](const ShareRow& row) { return row.sides[side]->exceeded || row.sides[side]->allLack; };
}

std::vector<Column> GetColumns(int direction) {
  std::vector<Column> columns{
      {"\n\nS|", 4, Centre, [](const ShareRow& row) { return std::to_string(row.level); }},
      {"\nMax\nGWB|", 6, Right, [](const ShareRow& row) { return Format("%.0f%%", row.sides[0]->limit); }},
      {"\nCapacity\nGWB", 9, Right, [](const ShareRow& row) { return row.WriteBoth(&GypsumShare::gypsumResistance); }},
      {"\n<\nWood|", 9, Right, [](const ShareRow& row) { return row.WriteBoth(&GypsumShare::otherResistance); }}};
  AddSide(columns, direction, 0);
  AddSide(columns, direction, 1);
  return columns;
}

// Returns the reason why gypsum board resists no seismic force, or an empty text if it does.
std::string DescribeState(State state, const char* clause) {
  switch (state) {
    case State::ManyStoreys:
      return Format("Gypsum wallboard does not resist seismic force in buildings of more than four storeys (%s).",
                    clause);
    case State::IgnoredWind:
    case State::IgnoredSeismic: return "The seismic design ignores gypsum wallboard, as chosen in the Design settings.";
    case State::Damp: return Format("Gypsum wallboard does not resist shear in damp service (%s).", clause);
    case State::UnitFactors:
      return Format(
          "The share of the seismic force that gypsum wallboard resists is not limited, because Rd or Ro is 1.0 (%s).",
          clause);
    default: return "";
  }
}

}  // namespace

void WriteGypsumShare(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  if (!input.structure.walls.FindMatch(WallWhere::HasClass(SheathingClass::Gypsum))) return;
  const char* clause = input.settings.design.IsO86AtLeast(2014) ? "O86 11.8.8" : "O86 Table 9.5.4";
  std::array<std::vector<ShareRow>, 2> rows;  // rows of the table, by direction
  std::array<std::string, 2> reasons;         // reasons why there are no rows, by direction
  bool high = false, exceeded = false, lacking = false, allLacking = false;
  for (const int direction : {0, 1})
    for (size_t index = 0; index < input.design->storeys.size(); ++index) {
      ShareRow row{.level = static_cast<int>(index) + 1};
      for (const int side : {0, 1}) {
        const DesignRow force = side == 0 ? DesignRow::SeismicSide0 : DesignRow::SeismicSide1;
        const GypsumShare& share = input.design->storeys[index].gypsum(force, place.diaphragm)[direction];
        high |= share.state == State::HighStorey;
        if (reasons[direction].empty()) reasons[direction] = DescribeState(share.state, clause);
        if (!reasons[direction].empty()) continue;
        row.sides[side] = &share;
        exceeded |= share.exceeded;
        lacking |= share.othersLack;
        allLacking |= share.allLack;
      }
      rows[direction].push_back(row);
    }
  const auto noteHighStoreys = [&] {
    if (!high) return;
    section.AddText(
        Format("Gypsum wallboard does not resist seismic force on storeys higher than 3.6 m (%s).", clause));
  };
  if (!reasons[0].empty() && reasons[0] == reasons[1]) {
    section.AddText(reasons[0]);
    return noteHighStoreys();
  }
  for (const int direction : {0, 1}) {
    section.Add(ReportParagraph::Style::Heading,
                FillUnitLabels(direction == 0 ? "NORTH <-> SOUTH [%F]" : "EAST <-> WEST [%F]"));
    if (reasons[direction].empty())
      AddTable<ShareRow>(section, GetColumns(direction), rows[direction]);
    else
      section.AddText(reasons[direction]);
  }
  section.AddNote(Format(
      "Legend: S - storey; Max GWB - the maximum share of the storey's force that gypsum wallboard (GWB) may resist "
      "(%s); Capacity - of all shear walls in this direction (two values if the capacity differs for forces in the "
      "opposite direction); Wood Cap %% - capacity of wood panels / total force; Resisted by GWB - the share that "
      "gypsum wallboard resists, if the force on each wall is distributed to its materials by their capacity.",
      clause));
  noteHighStoreys();
  if (lacking)
    section.AddWarning(Format(
        "! WARNING - Wood panels cannot resist the share of the force that %s requires them to resist.", clause));
  if (allLacking)
    section.AddWarning("!! WARNING - Wood panels and gypsum wallboard together cannot resist the force of the storey.");
  if (exceeded)
    section.AddWarning(Format("* WARNING - Gypsum wallboard resists a greater share than %s permits.", clause));
}
