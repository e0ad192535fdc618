// Reports the seismic forces on each storey in Pavrel, which neither distributes them to walls nor designs walls.
#include <algorithm>
#include <optional>

#include "building/structure/BuildingQueries.h"
#include "common/units/QuantityText.h"
#include "layoutapp/report/ReportSections.h"
#include "layoutapp/report/sections/BaseShear.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;
constexpr int NorthSouth = 0, EastWest = 1;

struct StoreyRow {
  std::string level;
  float weight = 0;
  std::optional<float> height = {}, area = {};
  std::array<std::optional<float>, 2> force = {}, redundancy = {};
};

std::vector<StoreyRow> GetRows(const BuildingReportInput& input) {
  const SeismicForces& seismic = input.generation->seismic;
  std::vector<StoreyRow> rows;
  StoreyRow all{.level = "All"};
  for (int level = static_cast<int>(seismic.storeys.size()); level >= 1; --level) {
    const StoreySeismicForces& storey = seismic.storeys[level - 1];
    StoreyRow row{.level = std::to_string(level),
                  .weight = storey.weight,
                  .height = storey.height,
                  .area = GetFloorArea(input.structure, level)};
    for (const int direction : {NorthSouth, EastWest})
      if (seismic.baseShear[direction].computed) row.force[direction] = storey.directions[direction].force;
    all.weight += storey.weight;
    rows.push_back(row);
  }
  for (const int direction : {NorthSouth, EastWest}) {
    if (seismic.baseShear[direction].computed) all.force[direction] = seismic.baseShear[direction].shear;
    const float entered = input.structure.generation.site.seismic.redundancy[direction];
    if (IsUSA() && entered > 0) all.redundancy[direction] = entered;
  }
  rows.push_back(all);
  return rows;
}

using Column = ReportColumn<StoreyRow>;

// Adds two columns with the values of `pair`: one for east-west forces, and then one for north-south forces.
template <class Write>
void AddPair(std::vector<Column>& columns, const char* heading, std::array<std::optional<float>, 2> StoreyRow::*pair,
             Write write) {
  for (const int direction : {EastWest, NorthSouth})
    columns.push_back(
        {direction == EastWest ? heading + std::string("\nE-W") : "<\nN-S|", 11, Right, [=](const StoreyRow& row) {
           const std::optional<float>& value = (row.*pair)[direction];
           return value ? write(*value) : std::string("-");
         }});
}

}  // namespace

void WriteGeneratedForces(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  if (!input.generation || input.generation->seismic.storeys.empty()) return;
  std::vector<Column> columns{
      {"Level\n|", 6, Centre, [](const StoreyRow& row) { return row.level; }},
      {"Mass\n[%F]", 12, Right, [](const StoreyRow& row) { return FormatExactForce(row.weight); }},
      {"Height\n[%L]", 9, Right,
       [](const StoreyRow& row) { return row.height ? FormatLength(*row.height, {.precision = 2}) : "-"; }},
      {"Area\n[" + GetUnitLabel(Quantity::Area, DisplayUnitSystem, 1, Formats.ImperialLengthStyle) + "]|", 11, Right,
       [](const StoreyRow& row) { return row.area ? FormatArea(*row.area) : "-"; }}};
  AddPair(columns, "%W Shear Fx [%F]", &StoreyRow::force, FormatExactForce);
  AddPair(columns, "Redundancy", &StoreyRow::redundancy, [](float value) { return Format("%.2f", value); });
  AddTable(section, columns, GetRows(input));
  section.AddNote(
      "Legend: Height - above the base; All - the base shear. The forces are unfactored, like the seismic loads that "
      "are generated from them.");
  AddBaseShear(input, input.generation->seismic, section);
}
