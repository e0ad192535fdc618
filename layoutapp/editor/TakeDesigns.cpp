#include "layoutapp/editor/TakeDesigns.h"

#include "building/lateral/results/BuildingDesignResults.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/document/LayoutResults.h"
#include "layoutapp/document/LayoutView.h"

namespace {

const WallDesign* FindGoverning(const WallResults& wall, WForceGroup forces, WDiaphragmMode diaphragm) {
  const WallDesign* governing = nullptr;
  for (const WWindSide side : {WWindSide::Side1, WWindSide::Side0}) {
    const WallDesign& design = wall.designs(GetRow(forces, side), diaphragm);
    if (design.made && (!governing || design.ratio > governing->ratio)) governing = &design;
  }
  return governing;
}

}  // namespace

Refusal TakeDesigns(LayoutContent& content, const LayoutResults& results, const LayoutView& view) {
  const std::vector<WallResults>& walls = results.design->walls;
  bool taken = false;
  for (int i = 0; i < content.structure.walls.GetSize() && i < std::ssize(walls); ++i)
    if (const WallDesign* design = FindGoverning(walls[i], view.forces, view.diaphragm)) {
      SetConstruction(*content.structure.walls[i], design->construction);
      taken = true;
    }
  if (!taken) return "";
  content.progress.designApplied = true;
  return {};
}
