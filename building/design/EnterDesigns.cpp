#include "building/design/EnterDesigns.h"

#include "building/capacity/WallCandidates.h"

namespace {

// Returns the design with the highest ratio of force to strength. All designs of a wall have the same construction, for
// wind and earthquakes from all sides, so this one shows what to build. A wall without shear has only its design for
// wind perpendicular to it. Returns null if the wall has no design.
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
      // Keeps the wall type that the user chose. The type in the design may differ: walls without
      // openings are always designed as segmented.
      construction.type = structure.walls.GetAt(i)->type;
      SetConstruction(*structure.walls.GetAt(i), construction);
      entered = true;
    }
  return entered;
}
