#pragma once
// The plan of a level: what the present action edits in its colour, the rest behind it in grey.
#include "common/settings/layout/LayoutOptions.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/document/LayoutSelection.h"
#include "layoutapp/drawing/ShownShapes.h"

struct PlanDrawingInput {
  const LayoutContent& content;
  const LayoutSelection& selection;
  const LayoutOptions& options;
};
ShownPicture DescribePlan(const PlanDrawingInput& input);

// Its steps, from the back to the front.
void ShowBlocks(const PlanDrawingInput& input, ShownPicture& picture);
void ShowRoofs(const PlanDrawingInput& input, ShownPicture& picture);
void ShowWallsBelow(const PlanDrawingInput& input, ShownPicture& picture);
void ShowWalls(const PlanDrawingInput& input, ShownPicture& picture);

// What lies between the lines of the grid; 0 without a grid.
float GetGridStep(const LayoutContent& content);
