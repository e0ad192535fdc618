// Reports the wind perpendicular to the walls, and the resistance of the sheathing and its nails.
#include <algorithm>
#include <cmath>
#include <set>

#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/RatioText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/report/ResultsCsv.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;

namespace CladdingMark {
enum : unsigned { Exceeded = 1, NoCapacity = 2 };
}

struct CladdingRow {
  int direction = 0;
  std::string line;
  int level = 0;
  const WallDesign* design = nullptr;

  const CladdingDesign& Get() const { return design->cladding; }
};

// Returns one row for each design group of walls on a line and level.
std::vector<CladdingRow> GetCladdingRows(const BuildingReportInput& input) {
  std::vector<CladdingRow> rows;
  const BuildingDesignResults& results = *input.design;
  for (const int direction : {0, 1})
    for (const int line : GetLinesInOrder(input.structure, direction))
      for (int level = input.firstLevel; level <= input.lastLevel; ++level) {
        std::vector<int> groups;
        const auto add = [&](const WallDesign& design) {
          const bool checked = design.made && Includes(design.parts, DesignParts::OutOfPlane) &&
                               design.outOfPlane != CheckStatus::NotChecked;
          if (!checked || std::ranges::find(groups, design.group) != groups.end()) return;
          groups.push_back(design.group);
          rows.push_back({direction, input.structure.lines[line].name, level, &design});
        };
        for (const int wall : GetWallsInOrder(input.structure, line, level)) {
          for (const WDiaphragmMode diaphragm : Diaphragms)
            for (const DesignRow row : GetRows(WForceGroup::Wind)) add(results.walls[wall].designs(row, diaphragm));
          add(results.walls[wall].cladding);
        }
      }
  return rows;
}

constexpr size_t Interior = 0, End = 1;

unsigned GetMarks(CheckStatus status, float capacity) {
  if (status != CheckStatus::Failed) return 0;
  return capacity > 0 ? CladdingMark::Exceeded : CladdingMark::NoCapacity;
}
unsigned GetSheathingMarks(const CladdingRow& row) {
  return GetMarks(row.design->outOfPlane, row.Get().capacity);
}
// Returns the marks for nails that fail in one wind zone of the wall: the end zone or the interior. The nails in
// the other zone may still be strong enough.
unsigned GetNailMarks(const CladdingRow& row, size_t zone) {
  return row.Get().withdrawalRatio[zone] > 1 + DefaultTolerance
             ? GetMarks(row.design->withdrawal, row.Get().withdrawalCapacity)
             : 0;
}

std::string FormatNailForce(float force) {
  return FormatForce(force, {.force = 1, .precision = IsMetric() ? 0 : 1});
}
std::string WriteRatio(float ratio, float capacity, unsigned marks, const std::vector<MarkNote>& notes) {
  return (capacity > 0 ? Trim(FormatRatio(ratio)) : "-") + GetSigns(marks, notes);
}

std::vector<ReportColumn<CladdingRow>> GetColumns(const std::vector<MarkNote>& notes) {
  using Column = ReportColumn<CladdingRow>;
  const auto pressure = [](const CladdingRow& row) { return FormatAreaLoad(std::ranges::max(row.Get().pressure)); };
  const auto capacity = [](const CladdingRow& row) -> std::string {
    return row.Get().capacity > 0 ? FormatAreaLoad(row.Get().capacity) : "-";
  };
  const auto nail = [](size_t zone) {
    return [zone](const CladdingRow& row) { return FormatNailForce(row.Get().withdrawal[zone]); };
  };
  const auto nailRatio = [&notes](const char* heading, size_t zone, const char* csvHeading) {
    Column column{heading, 9, Right,
                  [zone, &notes](const CladdingRow& row) {
                    return WriteRatio(row.Get().withdrawalRatio[zone], row.Get().withdrawalCapacity,
                                      GetNailMarks(row, zone), notes);
                  },
                  csvHeading};
    column.warning = [zone](const CladdingRow& row) { return GetNailMarks(row, zone) != 0; };
    return column;
  };
  Column sheathingRatio{"<\nForce/\nCap|", 9, Right,
                        [&notes](const CladdingRow& row) {
                          return WriteRatio(std::ranges::max(row.Get().pressureRatio), row.Get().capacity,
                                            GetSheathingMarks(row), notes);
                        },
                        " Sheathing Force/Cap"};
  sheathingRatio.warning = [](const CladdingRow& row) { return GetSheathingMarks(row) != 0; };
  const std::string nails = "Fastener Withdrawal [" + GetForceUnitLabel(DisplayUnitSystem, 1) + "]\nForce\nEnd";
  const auto factor = [](float CladdingDesign::*value) {
    return [value](const CladdingRow& row) { return Format("%.2f", row.Get().*value); };
  };
  std::vector<Column> columns{
      Joining<CladdingRow>(
          {"%1\nShearlines\nLine", 6, Centre, [](const CladdingRow& row) { return row.line; }, "Line"}),
      Joining<CladdingRow>(
          {"<\n<\nLev", 6, Centre, [](const CladdingRow& row) { return FormatInteger(row.level); }, " Lev"}, 2),
      {"<\n<\nGrp|", 6, Centre, [](const CladdingRow& row) { return FormatInteger(row.design->group + 1); }, " Grp"},
      {"Sheathing [%P]\nForce\n", 9, Right, pressure, " Sheathing Force"},
      {"<\nCap\n", 8, Right, capacity, " Sheathing Cap"},
      sheathingRatio,
      {nails, 8, Right, nail(End), "Fastener Force End"},
      {"<\n<\nInt", 8, Right, nail(Interior), " Fastener Force Int"},
      {"<\nCap\n", 8, Right,
       [](const CladdingRow& row) -> std::string {
         return row.Get().withdrawalCapacity > 0 ? FormatNailForce(row.Get().withdrawalCapacity) : "-";
       },
       " Fastener Cap"},
      nailRatio("<\nForce/Cap\nEnd", End, " Fastener Force/Cap End"),
      nailRatio("<\n<\nInt|", Interior, "Fastener Force/Cap Int")};
  if (IsCanada()) {
    columns.push_back(
        {"Service\nCondition\nFactor", 12, Centre, factor(&CladdingDesign::wetFactor), "Service Condition Factor"});
    return columns;
  }
  columns.push_back({"Service Cond\nFactors\nTemp", 7, Right, factor(&CladdingDesign::temperatureFactor), "Temp"});
  columns.push_back({"<\n<\nMoist", 7, Right, factor(&CladdingDesign::wetFactor), " Moist"});
  return columns;
}

std::string ListWhereHeadsGovern(const std::vector<CladdingRow>& rows) {
  std::set<int> groups;
  for (const CladdingRow& row : rows)
    if (row.Get().headGoverns) groups.insert(row.design->group + 1);
  std::string list;
  for (const int group : groups) AppendToList(list, std::to_string(group));
  return list;
}

const std::vector<MarkNote> MarkNotes{{CladdingMark::Exceeded, "*", "", true},
                                      {CladdingMark::NoCapacity, "**",
                                       "WARNING - There is no published strength of the exterior sheathing or its "
                                       "nails against wind on these walls. Choose other sheathing or nails.",
                                       true}};

}  // namespace

void WriteCladdingDesign(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  const std::vector<CladdingRow> rows = GetCladdingRows(input);
  if (rows.empty()) return;
  AddTable<CladdingRow>(section, GetColumns(MarkNotes), rows,
                        {{GroupOpens::Headings,
                          [](const CladdingRow& row) { return std::string(GetDirectionName(row.direction)); }, 25}});
  bool sheathing = false, nails = false, unknown = false;
  for (const CladdingRow& row : rows) {
    const unsigned pulled = GetNailMarks(row, Interior) | GetNailMarks(row, End);
    sheathing |= (GetSheathingMarks(row) & CladdingMark::Exceeded) != 0;
    nails |= (pulled & CladdingMark::Exceeded) != 0;
    unknown |= ((GetSheathingMarks(row) | pulled) & CladdingMark::NoCapacity) != 0;
  }
  if (sheathing || nails)
    section.AddWarning(std::string("*WARNING - ") +
                       (!sheathing ? "Nail withdrawal"
                        : nails    ? "Sheathing and nail withdrawal"
                                   : "Sheathing") +
                       " design capacity is exceeded.");
  if (unknown) AddMarkNotes(section, CladdingMark::NoCapacity, MarkNotes);
  section.AddNote(
      "Legend: Grp - wall group, listed with the materials. Sheathing Force - the maximum wind pressure or suction on "
      "the exterior sheathing" +
      std::string(IsCanada() ? ", factored" : ", of allowable stress design") +
      ". Fastener Withdrawal - the force of wind suction on one nail, in the end zones and in the interior zone of the "
      "building; Cap - withdrawal resistance of a nail.");
  if (const std::string groups = ListWhereHeadsGovern(rows); !groups.empty())
    section.AddNote(
        "Cap is the head pull-through resistance of the nail, which is lower than its withdrawal resistance (TQR "
        "12.2.5), in Grp " +
        groups + ".");
}

void WriteCladdingCsv(const BuildingReportInput& input, const ReportPlace&, std::string& text) {
  std::vector<CsvColumn<CladdingRow>> columns;
  for (const ReportColumn<CladdingRow>& column : GetColumns(MarkNotes))
    columns.push_back({column.csvHeading, column.text});
  AddCsvTable(text, "Components and Cladding by Shearline", columns, GetCladdingRows(input));
}
