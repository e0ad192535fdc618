#include "layoutapp/editor/TakeDesigns.h"

#include "building/capacity/WallCandidates.h"
#include "building/lateral/results/BuildingDesignResults.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/document/LayoutResults.h"
#include "layoutapp/document/ShownForces.h"

namespace {

// One construction serves wind and earthquakes from all sides; the row under the greatest stress stands for them.
const WallDesign* FindGoverning(const WallResults& wall, WDiaphragmMode diaphragm) {
  const WallDesign* governing = nullptr;
  for (const DesignRow row : DesignRows) {
    const WallDesign& design = wall.designs(row, diaphragm);
    if (design.made && (!governing || design.ratio > governing->ratio)) governing = &design;
  }
  return governing;
}

// Walls that take no shear are designed for the wind on them, the worst one of a line for all. Those that were entered
// like it are built like it.
bool TakeCladding(WShearWall& wall, const WallConstruction& designed) {
  WallConstruction own = GetConstruction(wall);
  for (size_t i : {0u, 1u}) {
    const SheathingSide& from = designed.sides[i];
    SheathingSide& side = own.sides[i];
    const OpenValues open(side);
    if (open.thickness) side.sheathing = from.sheathing;
    if (open.fastener) {
      side.fastening.size = from.fastening.size;
      side.fastening.customLength = from.fastening.customLength;
      side.fastening.customDiameter = from.fastening.customDiameter;
    }
    if (open.edgeSpacing) side.fastening.edgeSpacing = from.fastening.edgeSpacing;
    if (open.fieldSpacing) side.fastening.fieldSpacing = from.fastening.fieldSpacing;
    if (side.sheathing.material != GetConstruction(wall).sides[i].sheathing.material) return false;
  }
  if (own.studSpacing <= 0) own.studSpacing = designed.studSpacing;
  if (own.sides != designed.sides || !AreEqual(own.studSpacing, designed.studSpacing)) return false;
  SetConstruction(wall, own);
  return true;
}

bool TakeCladding(WStructure& structure, const BuildingDesignResults& results) {
  bool taken = false;
  for (size_t line = 0; line < results.lines.size(); ++line)
    for (const int index : results.structure->lines[line].walls) {
      WShearWall* wall = structure.walls[index];
      if (!wall || wall->IsShearWall() || wall->IsInterior()) continue;
      const WallDesign& design = results.At(static_cast<int>(line), wall->level).cladding;
      taken |= design.made && TakeCladding(*wall, design.construction);
    }
  return taken;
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
  taken |= TakeCladding(content.structure, *results.design);
  if (!taken) return "No wall was designed for the diaphragms that are shown.";
  content.progress.designApplied = true;
  return {};
}
