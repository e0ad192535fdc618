// Design wind pressures at a ladder of heights, for Pavrel, which designs no walls for them.
#include <algorithm>

#include "building/generation/wind/WindLoads.h"
#include "building/generation/wind/WindUnits.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/report/ReportSections.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;

struct PressureRow {
  std::string block;
  float height = 0;
  std::array<std::optional<float>, 6> pressures{};  // N-S, E-W, components: each windward, then leeward
};

// The column that a load's pressure stands in; -1 for none.
int FindColumn(const WLoad& load) {
  const WWindSide side = load.GetWindSide();
  if (side != WWindSide::Side0 && side != WWindSide::Side1) return -1;
  const int leeward = side == WWindSide::Side0;
  if (load.GetLoadType() == WLoadType::WindCladding) return 4 + leeward;
  if (load.GetLoadType() != WLoadType::WindShear || load.GetFace() == WFaceIndex::None) return -1;
  return 2 * GetDirection(load.GetFace()) + leeward;
}

// At floors, at the eave and at the top; with a step of the settings between them too. From the top.
std::vector<float> GetHeights(const WStructure& structure, const WBlock& block, float top, float step) {
  std::vector<float> heights{top, block.GetEaveElevation()};
  for (int level = 2; level <= structure.GetLevelCount(); ++level)
    if (structure.GetStorey(level).elevation < top) heights.push_back(structure.GetStorey(level).elevation);
  constexpr float leastStep = 0.001f;
  if (step > leastStep)
    for (float height = 0; height < top; height += step) heights.push_back(height);
  std::ranges::sort(heights, std::greater());
  const auto isSame = [](float a, float b) { return AreEqual(a, b, ToInternalLength(1, Metric, Scale::Millimetre)); };
  heights.erase(std::unique(heights.begin(), heights.end(), isSame), heights.end());
  return heights;
}

// The walls of a block that one column tells of.
struct PressedWalls {
  const WWindLoad* load = nullptr;  // the first of them
  bool gables = false;              // which reach up to the ridge
};

std::vector<PressureRow> GetPressureRows(const BuildingReportInput& input) {
  const WStructure& structure = input.structure;
  const CodeUnits units(GetWindConditions(structure, input.settings.design).code);
  std::vector<PressureRow> rows;
  for (int index = 0; index < structure.blocks.GetSize(); ++index) {
    const WBlock& block = *structure.blocks[index];
    const WindConditions wind = GetWindConditions(structure, input.settings.design, index);
    std::array<PressedWalls, 6> walls{};
    for (const WLoad* each : structure.loads) {
      const auto* load = dynamic_cast<const WWindLoad*>(each);
      const bool usual = load && load->GetBlockIndex() == index && Has(load->target, WindTarget::Wall) &&
                         load->GetCaseSlot() != WLateralCase::Minimum && load->GetCaseSlot() != WLateralCase::Partial;
      const int column = usual ? FindColumn(*load) : -1;
      if (column < 0) continue;
      PressedWalls& own = walls[static_cast<size_t>(column)];
      own.gables |= Has(load->target, WindTarget::GableEnd);
      if (!own.load) own.load = load;
    }
    const auto isPressed = [](const PressedWalls& each) { return each.load != nullptr; };
    if (std::ranges::none_of(walls, isPressed)) continue;
    const float eave = block.GetEaveElevation();
    const float top = std::ranges::any_of(walls, &PressedWalls::gables) ? block.GetRidgeElevation() : eave;
    for (const float height : GetHeights(structure, block, top, input.settings.options.pressureStep)) {
      PressureRow row{block.name, height};
      for (size_t column = 0; column < walls.size(); ++column) {
        if (!walls[column].load || (height > eave && !walls[column].gables)) continue;
        WindSurfaceShape shape = GetSurfaceShape(block, *walls[column].load, units);
        shape.base = units.ToLength(height);
        shape.height.fill(0.01f);
        constexpr size_t interiorZone = static_cast<size_t>(WLoadEnd::Start);
        row.pressures[column] = units.FromPressure(ComputeWindPressure(wind, shape).pressure[interiorZone]);
      }
      rows.push_back(std::move(row));
    }
  }
  return rows;
}

}  // namespace

void WriteWindPressures(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  if (input.settings.design.IsEnvelope()) return;  // whose pressures are the same at every height
  const std::vector<PressureRow> rows = GetPressureRows(input);
  if (rows.empty()) return;
  const auto pressure = [](size_t column) {
    return [column](const PressureRow& row) -> std::string {
      return row.pressures[column] ? FormatAreaLoad(*row.pressures[column]) : "";
    };
  };
  AddTable<PressureRow>(section,
                        {{"\n%1\nHeight [%L]", 14, Left,
                          [](const PressureRow& row) { return FormatLength(row.height, {.precision = 2}); }},
                         {"Main Wind Force [%P]\nNorth-South\nWindward", 14, Centre, pressure(0)},
                         {"<\n<\nLeeward", 14, Centre, pressure(1)},
                         {"<\nEast-West\nWindward", 14, Centre, pressure(2)},
                         {"<\n<\nLeeward", 14, Centre, pressure(3)},
                         {"Components and Cladding [%P]\n\nWindward", 15, Centre, pressure(4)},
                         {"<\n\nLeeward", 15, Centre, pressure(5)}},
                        rows, {{GroupOpens::Headings, [](const PressureRow& row) { return row.block; }, LeastRoom}});
}
