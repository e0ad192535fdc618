#pragma once
// Draws the symbols of loads and forces in plan and elevation. The views choose the lists; these functions decide
// which loads of a list are shown, and how.
#include <optional>

#include "common/loads/WLoadArray.h"
#include "layoutapp/drawing/DrawingInput.h"
#include "layoutapp/drawing/ShownShapes.h"

struct ShownElevation;

struct LoadList {
  const WLoadArray& loads;
  WFaceIndex face = WFaceIndex::South;      // the face of the building on which the loads act
  std::optional<ItemStyle> style = {};      // set for loads on a selected item; empty: each load has its own colour
  int firstLevel = 1, lastLevel = 1;        // levels whose loads are shown
  const std::vector<int>* walls = nullptr;  // elevation: shows only loads on these walls; null: on all
  bool onWalls = false;                     // true: shows the weight and uplift that walls carry
  bool onFace = false;                      // true: shows lateral loads, outside all walls of the face
};
void ShowLoadsInPlan(const DrawingInput& input, const LoadList& list, ShownPicture& picture);
// Shows the force on a shear line that ends on the level above the one in the
// plan. `list`: the forces on that shear line.
void ShowForceOfEndedLine(const DrawingInput& input, const LoadList& list, ShownPicture& picture);
// Returns the force that the plan shows on a shear line, or 0 if it shows none. `list`: the forces on that shear line.
float GetShownLineForce(const DrawingInput& input, const LoadList& list);
void ShowLoadsInElevation(const DrawingInput& input, const ShownElevation& elevation, const LoadList& list,
                          ShownPicture& picture);
// Marks in plan the loads that the user has selected in the list of loads.
void ShowSelectedLoads(const DrawingInput& input, ShownPicture& picture);
