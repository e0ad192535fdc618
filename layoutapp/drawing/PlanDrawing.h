#pragma once
// The plan of a level: what the present action edits in its colour, the rest behind it in grey; with loads also the
// forces on shear lines and walls.
#include "layoutapp/drawing/DesignStates.h"
#include "layoutapp/drawing/DrawingInput.h"
#include "layoutapp/drawing/ShownShapes.h"

ShownDrawing DescribePlan(const DrawingInput& input);

// Blocks and roofs are edited over the walls, which are plain then.
constexpr bool EditsBlocks(LayoutAction action) {
  return action == LayoutAction::Blocks || action == LayoutAction::Roofs;
}
constexpr bool ShowsWallDetails(LayoutAction action) {
  return !EditsBlocks(action) && action != LayoutAction::Beams && action != LayoutAction::Columns;
}
constexpr bool ShowsLoads(LayoutAction action) {
  return action == LayoutAction::Generation || action == LayoutAction::Loads;
}

ItemStyle GetWallStyle(LayoutAction action);   // of walls that are neither selected nor fail
bool ShowsPicture(const DrawingInput& input);  // below the walls, which are outlines then

// Its steps, from the back to the front.
void ShowBlocks(const DrawingInput& input, ShownPicture& picture);
void ShowRoofs(const DrawingInput& input, ShownPicture& picture);
void ShowWallsBelow(const DrawingInput& input, ShownPicture& picture);
void ShowBracedBands(const DrawingInput& input, ShownPicture& picture);     // of the program for braced walls
DesignFailure ShowWalls(const DrawingInput& input, ShownPicture& picture);  // what of their designs fails
void ShowFraming(const DrawingInput& input, ShownPicture& picture);         // beams, columns and joist areas
void ShowShearLines(const DrawingInput& input, ShownPicture& picture);
void ShowPlanLoads(const DrawingInput& input, ShownPicture& picture);
void ShowWindArrows(const DrawingInput& input, ShownPicture& picture);
void ShowCentres(const DrawingInput& input, ShownPicture& picture);  // of the loads and of rigidity

// Below the plan: what its colours and symbols mean.
ShownKey MakePlanKey(const DrawingInput& input, DesignFailure failure);

// What lies between the lines of the grid; 0 without a grid.
float GetGridStep(const LayoutViewSettings& view);
