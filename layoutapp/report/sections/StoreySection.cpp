// Lists the levels from the ceiling down to the foundation, and warns if there are more than are permitted for wood.
#include <optional>

#include "building/structure/BuildingQueries.h"
#include "common/edition/Program.h"
#include "common/report/ReportTables.h"
#include "common/units/QuantityText.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/report/ReportSections.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;

struct LevelRow {
  std::string name;
  float elevation = 0;
  std::optional<float> depth = {}, height = {}, shrinkage = {}, bolt = {};
};

// True if level 1 is a basement. Only the program for braced walls asks for that.
bool HasBasement(const WStructure& structure) {
  return IsForBracedWalls() && structure.bracingOption != 0;
}

std::vector<LevelRow> GetLevelRows(const WStructure& structure) {
  std::vector<LevelRow> rows;
  if (structure.GetLevelCount() < 1) return rows;
  const WStorey& ceiling = structure.storeys.back();
  const bool basement = HasBasement(structure);
  rows.push_back({"Ceiling", ceiling.elevation, ceiling.floorDepth});
  for (int level = structure.GetLevelCount(); level >= 1; --level) {
    const WStorey& storey = structure.GetStorey(level);
    rows.push_back({basement && level == 1 ? "Basement" : Format("Level %d", level), storey.elevation,
                    storey.floorDepth, storey.height, storey.shrinkageLength, storey.boltLength});
  }
  const WStorey& lowest = structure.GetStorey(1);
  rows.push_back({"Foundation", lowest.elevation + (basement ? lowest.height : -lowest.floorDepth)});
  return rows;
}

std::vector<ReportColumn<LevelRow>> GetColumns(bool withHolddowns) {
  const auto shortLength = [](std::optional<float> LevelRow::*length, int imperial, int metric) {
    return [length, places = IsMetric() ? metric : imperial](const LevelRow& row) {
      return row.*length ? FormatShortLength(*(row.*length), places) : std::string();
    };
  };
  const auto longLength = [](std::optional<float> length) {
    return length ? FormatLength(*length, {.precision = 2}) : std::string();
  };
  const std::string top = withHolddowns ? "\n" : "";
  std::vector<ReportColumn<LevelRow>> columns{
      {.heading = top + "\n|",
       .width = 14,
       .align = Left,
       .text = [](const LevelRow& row) { return row.name; },
       .face = CellFace::Bold},
      {top + "%W\nElev [%L]", 12, Right, [=](const LevelRow& row) { return longLength(row.elevation); }},
      {top + "Floor/Ceiling\nDepth [%S]", 17, Right, shortLength(&LevelRow::depth, 1, 0)},
      {top + "Wall\nHeight [%L]", 14, Right, [=](const LevelRow& row) { return longLength(row.height); }}};
  if (!withHolddowns) return columns;
  columns.push_back(
      {"Hold-down\nLength subject to\nshrinkage [%S]", 20, Right, shortLength(&LevelRow::shrinkage, 3, 1)});
  columns.push_back({"<\nBolt\nlength [%S]", 14, Right, shortLength(&LevelRow::bolt, 3, 1)});
  return columns;
}

// --- limit of six storeys ---

constexpr int MostWoodStoreys = 6;

const char* GetExemption() {
  return IsCanada()
             ? " unless the uppermost level is an enclosure for a service room, elevator equipment or a stairwell "
               "(3.2.2.2.(1))."
             : " unless the uppermost level is a penthouse used for electrical or mechanical equipment (15.10.2).";
}

// Warns of too many storeys. One more is permitted if it is small, and only holds equipment of the building.
void WarnOfManyStoreys(const WStructure& structure, DocumentSection& section) {
  const int levels = structure.GetLevelCount(), aboveGrade = levels - HasBasement(structure);
  if (aboveGrade <= MostWoodStoreys) return;
  const std::string beyond = std::string("This structure is beyond the ") +
                             (IsCanada() ? "6-storey limit for wood construction given by NBC 3.2.2.50 and 3.2.2.58"
                                         : "limit of 6 stories allowed for any type of occupancy by IBC Table 504.4");
  if (aboveGrade > MostWoodStoreys + 1) {
    section.AddText(beyond + ".");
    return;
  }
  const float limit = ToInternalArea(200, Imperial, Scale::Foot);
  const float upper = GetFloorArea(structure, levels), lower = GetFloorArea(structure, levels - 1);
  const bool unknown = upper <= 0;  // a level with walls may have no area, since walls stay when their block is deleted
  if (unknown || upper > 0.15f * lower || upper > limit) section.AddText(beyond + GetExemption());
  if ((upper > 0.5f * lower && upper > limit) || upper > 0.8f * lower)
    section.AddWarning(IsCanada() ? "WARNING - This level seems too large to be a service enclosure."
                                  : "WARNING - This level seems too large to be an equipment penthouse.");
}

void NoteBasement(const WStructure& structure, DocumentSection& section) {
  if (!HasBasement(structure)) return;
  std::string note = IsCanada()
                         ? "Level 2 is the first storey according to the definition in NBC Div.A 1.4.1.2."
                         : "Level 2 is the first story above grade plane according to the definition in IBC 202.";
  note += " Level 1 is a below-grade level.";
  if (structure.GetLevelCount() > MostWoodStoreys)
    note += IsCanada() ? " It is not included in the 6-storey limit for wood construction given by NBC 3.2.2.50 and "
                         "3.2.2.58."
                       : " It is not included in the limit of 6 stories allowed for any type of occupancy by IBC Table "
                         "504.4.";
  section.AddText(note);
}

// Canada: warns if gypsum board resists too much force on any storey, even on one that the report doesn't show.
void WarnOfGypsum(const BuildingDesignResults& design, DocumentSection& section) {
  bool exceeded = false, lacking = false;
  for (const StoreyResults& storey : design.storeys)
    for (const std::array<GypsumShare, 2>& directions : storey.gypsum)
      for (const GypsumShare& share : directions) {
        exceeded = exceeded || share.exceeded;
        lacking = lacking || share.othersLack || share.allLack;
      }
  if (!exceeded) return;
  section.AddWarning(
      "WARNING: The portion of shear forces being resisted by gypsum by storey is greater than the maximum allowable "
      "percentage.");
  if (lacking) section.AddWarning("The other materials on that storey cannot resist the rest of its shear force.");
}

}  // namespace

void WriteStoreys(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  const bool withHolddowns = input.settings.design.calculateDeflection && input.features.holddowns;
  AddTable(section, GetColumns(withHolddowns), GetLevelRows(input.structure));
  WarnOfManyStoreys(input.structure, section);
  NoteBasement(input.structure, section);
  if (input.design) WarnOfGypsum(*input.design, section);
}
