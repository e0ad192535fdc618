#include "building/design/EnterDesigns.h"

#include "building/capacity/WallCandidates.h"

namespace {

// One construction serves wind and earthquakes from all sides; the row under the greatest stress stands for them. Walls
// that take no shear are designed for the wind on them alone.
const WallDesign* FindGoverning(const WallResults& wall, WDiaphragmMode diaphragm) {
  const WallDesign* governing = wall.cladding.made ? &wall.cladding : nullptr;
  for (const DesignRow row : DesignRows) {
    const WallDesign& design = wall.designs(row, diaphragm);
    if (design.made && (!governing || design.ratio > governing->ratio)) governing = &design;
  }
  return governing;
}

}  // namespace

bool EnterDesigns(WStructure& structure, const BuildingDesignResults& results, WDiaphragmMode diaphragm) {
  bool entered = false;
  for (int i = 0; i < structure.walls.GetSize() && i < std::ssize(results.walls); ++i)
    if (const WallDesign* design = FindGoverning(results.walls[static_cast<size_t>(i)], diaphragm)) {
      WallConstruction construction = design->construction;
      construction.type = structure.walls.GetAt(i)->type;  // while it has no openings it was designed as segments
      SetConstruction(*structure.walls.GetAt(i), construction);
      entered = true;
    }
  return entered;
}
