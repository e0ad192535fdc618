// Reports the design wind pressures on walls for Pavrel, which doesn't design walls for them. They are listed by height
// or, for the envelope procedures, by zones with the same pressure at every height.
#include <algorithm>
#include <cmath>
#include <map>

#include "building/generation/wind/WindLoads.h"
#include "building/generation/wind/WindUnits.h"
#include "building/structure/BuildingQueries.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/report/ReportSections.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;

struct PressureRow {
  std::string block, place;
  std::array<std::optional<float>, 6> pressures{};  // N-S, E-W, components: each windward, then leeward
};

// Returns the column for the pressure of a load, or -1.
int FindColumn(const WLoad& load) {
  const WWindSide side = load.GetWindSide();
  if ((side != WWindSide::Side0 && side != WWindSide::Side1) || load.GetFace() == WFaceIndex::None) return -1;
  const int leeward = side == WWindSide::Side0;
  if (load.GetLoadType() == WLoadType::WindCladding) return 4 + leeward;
  return load.GetLoadType() == WLoadType::WindShear ? 2 * GetDirection(load.GetFace()) + leeward : -1;
}

// Returns the heights of floors, eave and top, and others at the interval from the settings, in descending order.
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

// The wall on one side of a block, for one column of the table.
struct PressedWall {
  // The first load or, for components, the one of the smallest component, which has the greatest pressure.
  const WWindLoad* load = nullptr;
  bool gable = false;  // the wall reaches up to the ridge
};

// Returns a load as wind load if it acts on a whole wall of the block, or null.
const WWindLoad* FindWallLoad(const WLoad* each, int block) {
  const auto* load = dynamic_cast<const WWindLoad*>(each);
  const bool usual = load && load->GetBlockIndex() == block && Has(load->target, WindTarget::Wall) &&
                     load->GetCaseSlot() != WLateralCase::Minimum && load->GetCaseSlot() != WLateralCase::Partial;
  return usual && FindColumn(*load) >= 0 ? load : nullptr;
}

// Replaces `shown` by `pressure` if that is greater. Several walls or components may share a cell of the
// table, which shows their greatest pressure.
void Raise(std::optional<float>& shown, float pressure) {
  if (!shown || std::abs(pressure) > std::abs(*shown)) shown = pressure;
}

constexpr auto Interior = static_cast<size_t>(WLoadEnd::Start), End = static_cast<size_t>(WLoadEnd::End);

class PressureRows {
 public:
  explicit PressureRows(const BuildingReportInput& input)
      : input_(input), units_(GetWindConditions(input.structure, input.settings.design).code) {}

  std::vector<PressureRow> Make() {
    const WStructure& structure = input_.structure;
    for (int block = 0; block < structure.blocks.GetSize(); ++block) {
      const WindConditions wind = GetWindConditions(structure, input_.settings.design, block);
      wind.IsEnvelope() ? AddZones(block, wind) : AddHeights(block, wind);
    }
    return std::move(rows_);
  }

 private:
  void AddHeights(int index, const WindConditions& wind) {
    const WBlock& block = *input_.structure.blocks.GetAt(index);
    std::array<std::array<PressedWall, 4>, 6> walls{};  // the loaded walls, by column of the table and by face
    bool pressed = false, gables = false;
    for (const WLoad* each : input_.structure.loads)
      if (const WWindLoad* load = FindWallLoad(each, index)) {
        PressedWall& own = walls[static_cast<size_t>(FindColumn(*load))].at(static_cast<size_t>(load->GetFace()));
        own.gable |= Has(load->target, WindTarget::GableEnd);
        const bool isSmaller =
            own.load && load->GetLoadType() == WLoadType::WindCladding && load->GetArea() < own.load->GetArea();
        if (!own.load || isSmaller) own.load = load;
        pressed = true;
        gables |= own.gable;
      }
    if (!pressed) return;
    const float eave = block.GetEaveElevation(), top = gables ? block.GetRidgeElevation() : eave;
    for (const float height : GetHeights(input_.structure, block, top, input_.settings.options.pressureStep)) {
      PressureRow row{block.name, FormatLength(height, {.precision = 2})};
      for (size_t column = 0; column < walls.size(); ++column)
        for (const PressedWall& wall : walls[column]) {
          if (!wall.load || (height > eave && !wall.gable)) continue;
          WindSurfaceShape shape = GetSurfaceShape(input_.structure.blocks, block, *wall.load, units_);
          shape.base = units_.ToLength(height);
          shape.height.fill(0.01f);
          Raise(row.pressures[column], GetPressures(wind, *wall.load, shape)[Interior]);
        }
      rows_.push_back(std::move(row));
    }
  }

  void AddZones(int index, const WindConditions& wind) {
    const WBlock& block = *input_.structure.blocks.GetAt(index);
    std::map<std::string, PressureRow> zones;
    const auto add = [&](const std::string& zone, const WWindLoad& load, float pressure) {
      Raise(zones[zone].pressures[static_cast<size_t>(FindColumn(load))], pressure);
    };
    for (const WLoad* each : input_.structure.loads) {
      const WWindLoad* load = FindWallLoad(each, index);
      if (!load || Has(load->target, WindTarget::GableEnd)) continue;
      const std::array<float, 2> pressure = GetPressures(wind, *load, GetSurfaceShape(block, *load, units_));
      if (load->GetLoadType() == WLoadType::WindCladding) {
        add("End zone", *load, pressure[End]);
        add("Interior", *load, pressure[Interior]);
      } else {
        const bool end = Has(load->target, WindTarget::EndZone);
        add("Case " + GetCaseText(load->GetCaseSlot(), load->GetPattern()) + (end ? ", end zone" : ", interior"), *load,
            pressure[Interior]);
      }
    }
    for (auto& [zone, row] : zones) rows_.push_back({block.name, zone, row.pressures});
  }

  // Returns the pressures of a wind load in the interior zone and in the end zone. Components have at least the code's
  // minimum pressure, directed towards the wall on the windward side.
  std::array<float, 2> GetPressures(const WindConditions& wind, const WWindLoad& load, WindSurfaceShape shape) const {
    shape.openingHeight = units_.ToLength(GetHighestOpeningLevel(input_.structure));
    std::array<float, 2> pressures = ComputeWindPressure(wind, shape).pressure;
    for (float& pressure : pressures) {
      if (load.GetLoadType() == WLoadType::WindCladding)
        pressure = std::max(std::abs(pressure), wind.GetLeastOnCladding()) *
                   (load.GetWindSide() == WWindSide::Side1 ? 1.0f : -1.0f);
      pressure = units_.FromPressure(pressure);
    }
    return pressures;
  }

  const BuildingReportInput& input_;
  const CodeUnits units_;
  std::vector<PressureRow> rows_;
};

}  // namespace

void WriteWindPressures(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  const std::vector<PressureRow> rows = PressureRows(input).Make();
  if (rows.empty()) return;
  const auto pressure = [](size_t column) {
    return [column](const PressureRow& row) -> std::string {
      return row.pressures[column] ? FormatAreaLoad(*row.pressures[column]) : "";
    };
  };
  const bool byZone = input.settings.design.IsEnvelope();
  const char* components =
      byZone ? "Components and Cladding [%P]\n\nWindward" : "Components and Cladding [%P]\nInterior Zone\nWindward";
  AddTable<PressureRow>(
      section,
      {{byZone ? "\n%1\nZone" : "\n%1\nHeight [%L]", 18, Left, [](const PressureRow& row) { return row.place; }},
       {"Main Wind Force [%P]\nNorth-South\nWindward", 13, Centre, pressure(0)},
       {"<\n<\nLeeward", 13, Centre, pressure(1)},
       {"<\nEast-West\nWindward", 13, Centre, pressure(2)},
       {"<\n<\nLeeward", 13, Centre, pressure(3)},
       {components, 15, Centre, pressure(4)},
       {byZone ? "<\n\nLeeward" : "<\n<\nLeeward", 15, Centre, pressure(5)}},
      rows, {{GroupOpens::Headings, [](const PressureRow& row) { return row.block; }, LeastRoom}});
}
