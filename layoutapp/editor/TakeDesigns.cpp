#include "layoutapp/editor/TakeDesigns.h"

#include "building/capacity/WallCandidates.h"
#include "building/lateral/results/BuildingDesignResults.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/document/LayoutResults.h"
#include "layoutapp/document/ShownForces.h"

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

Refusal TakeDesigns(LayoutContent& content, const LayoutResults& results) {
  const std::vector<WallResults>& walls = results.design->walls;
  const WDiaphragmMode diaphragm = GetShownDiaphragm(content);
  bool taken = false;
  for (int i = 0; i < content.structure.walls.GetSize() && i < std::ssize(walls); ++i)
    if (const WallDesign* design = FindGoverning(walls[i], diaphragm)) {
      WallConstruction construction = design->construction;
      construction.type = content.structure.walls[i]->type;  // while it has no openings it was designed as segments
      SetConstruction(*content.structure.walls[i], construction);
      taken = true;
    }
  if (!taken) return "No wall was designed for the diaphragms that are shown.";
  content.progress.designApplied = true;
  return {};
}
