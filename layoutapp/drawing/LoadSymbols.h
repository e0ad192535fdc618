#pragma once
// Loads and forces in plan and elevation: arrows, markers and texts beside the walls that carry them.
#include <vector>

#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/drawing/ShownShapes.h"

struct BuildingDesignResults;

struct LoadSymbolsInput {
  const LayoutContent& content;
  const BuildingDesignResults* forces = nullptr;  // of the same drawing; null: what was entered and generated alone
  int firstLevel = 1, lastLevel = 1;
  std::vector<int> walls = {};  // of an elevation: those that it shows
};

// What the display options of the view let through.
void ShowLoadsInPlan(const LoadSymbolsInput& input, ShownPicture& picture);
void ShowLoadsInElevation(const LoadSymbolsInput& input, ShownPicture& picture);
