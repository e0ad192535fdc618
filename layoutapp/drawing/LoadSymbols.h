#pragma once
// The symbols of loads and forces in plan and elevation. The views choose the lists; which loads of a list are shown,
// and how, is decided here.
#include <optional>

#include "common/loads/WLoadArray.h"
#include "layoutapp/drawing/DrawingInput.h"
#include "layoutapp/drawing/ShownShapes.h"

struct ShownElevation;

struct LoadList {
  const WLoadArray& loads;
  WFaceIndex face = WFaceIndex::South;      // of the building, on which they act
  std::optional<ItemStyle> style = {};      // of loads on what is selected; their own colours otherwise
  int firstLevel = 1, lastLevel = 1;        // of the loads that are shown
  const std::vector<int>* walls = nullptr;  // in elevation: only loads on one of these
  bool onWalls = false;                     // the weight and uplift that walls carry
  bool onFace = false;                      // lateral loads stand outside all walls of the face
};
void ShowLoadsInPlan(const DrawingInput& input, const LoadList& list, ShownPicture& picture);
// The list is that of a line that ends on its level, above the one that the plan shows.
void ShowForceOfEndedLine(const DrawingInput& input, const LoadList& list, ShownPicture& picture);
// The force that the plan shows on the line whose loads the list has; 0 without one.
float GetShownLineForce(const DrawingInput& input, const LoadList& list);
void ShowLoadsInElevation(const DrawingInput& input, const ShownElevation& elevation, const LoadList& list,
                          ShownPicture& picture);
void ShowSelectedLoads(const DrawingInput& input, ShownPicture& picture);  // in plan
