// Measures the catalogue of materials. Expected: at most 50 ms to load the materials of a country, and
// at most a microsecond to find a section.
#include <chrono>
#include <cstdio>

#include "common/materials/WLMaterialData.h"
#include "common/units/RegionScope.h"

namespace {

template <class Work>
double Milliseconds(Work work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

size_t CountSections(const WLMaterialData& catalogue) {
  size_t count = 0;
  for (int type = 0; type < 11; ++type)
    for (const auto& [name, material] : *catalogue.GetMaterials(static_cast<DatabaseType>(type)))
      for (const auto& species : material->GetSpecies())
        for (const auto& grade : species.grades)
          for (const auto& width : grade.GetWidths()) count += width.sections.size();
  return count;
}

bool Measure(const char* country, REGION region, const ProductSelection& selection) {
  const RegionScope scope(region);
  WLMaterialData catalogue;
  double load = 1e9;
  for (int i = 0; i < 5; ++i) {
    catalogue.Clear();
    load = std::min(load, Milliseconds([&] { catalogue.LoadInstalled(); }));
  }
  constexpr int lookups = 100000;
  size_t found = 0;
  const double lookup = Milliseconds([&] {
    for (int i = 0; i < lookups; ++i) found += catalogue.FindSectionOfMember(DatabaseType::Beam, selection) != nullptr;
  });
  std::printf("%-7s %6zu sections loaded in %5.1f ms, one found in %4.0f ns%s\n", country, CountSections(catalogue),
              load, lookup / lookups * 1e6, found == lookups ? "" : " (NOT FOUND)");
  return found == lookups;
}

}  // namespace

int main() {
  const bool us = Measure("US", REGION::USA, {"Lumber-soft", "Yellow-Poplar", "Utility", 4, 4});
  const bool canada = Measure("Canada", REGION::Canada, {"Lumber-soft", "Northern", "Standard", 4, 4});
  return us && canada ? 0 : 1;
}
