#include "building/site/SeismicSystems.h"

#include <algorithm>
#include <charconv>

#include "common/base/CsvTable.h"
#include "platform/core/Folders.h"

namespace {

constexpr float foot = 0.3048f;

struct Source {
  const char *file, *code;  // `code`: only rows of this code are read; null: all rows
  float unit;               // unit of the file's height limits, in metres
  std::vector<const char*> limits;
};
const Source sources[] = {
    {"common/seismic/us-systems.csv", "ASCE 7", foot, {"limit B", "limit C", "limit D", "limit E", "limit F"}},
    {"common/seismic/us-systems.csv", "UBC 1997", foot, {}},
    {"common/seismic/canada-systems.csv", nullptr, 1, {"limit SC1", "limit SC2", "limit SC3", "limit SC4"}},
};

std::vector<int> ReadNumbers(const std::string& text) {
  std::vector<int> numbers;
  const char *at = text.data(), *end = at + text.size();
  for (int number = 0; at < end; ++at) {
    at = std::from_chars(at, end, number).ptr;
    numbers.push_back(number);
  }
  return numbers;
}

std::optional<float> ReadLimit(const CsvTable::Row& row, const char* column, const Source& source) {
  if (row.Get(column).empty()) return {};
  if (row.Get(column) == "none") return NoHeightLimit;
  return static_cast<float>(row.GetNumber(column)) * source.unit;
}

std::vector<SeismicSystem> ReadSystems(const Source& source) {
  std::vector<SeismicSystem> systems;
  const CsvTable table = CsvTable::Read(FindResource(source.file));
  for (size_t i = 0; i < table.GetSize(); ++i) {
    const CsvTable::Row row = table[i];
    if (source.code && row.Get("code") != source.code) continue;
    const auto number = [&](const char* column) { return static_cast<float>(row.GetNumber(column)); };
    SeismicSystem& system = systems.emplace_back();
    system = {.group = static_cast<int>(row.GetNumber("group")),
              .row = static_cast<int>(row.GetNumber("row")),
              .groupName = row.Get("group name"),
              .name = row.Get("system"),
              .structuralSystems = ReadNumbers(row.Get("structural systems")),
              .R = number("R"),
              .overstrength = number("overstrength"),
              .Cd = number("Cd")};
    for (const char* limit : source.limits) system.heightLimits.push_back(ReadLimit(row, limit, source));
  }
  return systems;
}

}  // namespace

const std::vector<SeismicSystem>& GetSeismicSystems(LateralCode code) {
  static const std::vector<SeismicSystem> asce = ReadSystems(sources[0]), ubc = ReadSystems(sources[1]),
                                          nbc = ReadSystems(sources[2]);
  return code == LateralCode::NBC ? nbc : code == LateralCode::UBC ? ubc : asce;
}

const SeismicSystem* FindSeismicSystem(LateralCode code, int group, int row) {
  const auto& systems = GetSeismicSystems(code);
  const auto found = std::ranges::find_if(
      systems, [&](const SeismicSystem& system) { return system.group == group && system.row == row; });
  return found == systems.end() ? nullptr : &*found;
}

std::vector<const SeismicSystem*> FindSeismicSystems(int material, int structuralSystem) {
  std::vector<const SeismicSystem*> found;
  for (const SeismicSystem& system : GetSeismicSystems(LateralCode::NBC)) {
    if (system.group == material && std::ranges::count(system.structuralSystems, structuralSystem) > 0)
      found.push_back(&system);
  }
  return found;
}
