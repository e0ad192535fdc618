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

// What braced walls lack, in the program for them; elsewhere nothing.
enum class BracingFault { None, Amount, Framing };
struct ShownBracing {
  std::vector<BracingFault> walls;             // by position
  std::vector<std::string> types;              // likewise: what kind of panel they are; empty for others
  std::vector<std::pair<float, float>> bands;  // likewise: from where to where theirs reaches; nowhere without one
  float greatestSpacing = 0;                   // of bands; 0: the site is beyond the rules
  std::string requiredFraming;                 // where bands are judged by their share

  std::string GetType(int wall) const {
    return wall < static_cast<int>(types.size()) ? types[static_cast<size_t>(wall)] : "";
  }
  std::pair<float, float> GetBand(int wall) const {
    return wall < static_cast<int>(bands.size()) ? bands[static_cast<size_t>(wall)] : std::pair(0.0f, 0.0f);
  }
  BracingFault GetFault(int wall) const {
    return wall < static_cast<int>(walls.size()) ? walls[static_cast<size_t>(wall)] : BracingFault::None;
  }
};

// Its steps, from the back to the front.
void ShowBlocks(const DrawingInput& input, ShownPicture& picture);
void ShowRoofs(const DrawingInput& input, ShownPicture& picture);
void ShowWallsBelow(const DrawingInput& input, ShownPicture& picture);
ShownBracing ShowBracedBands(const DrawingInput& input, ShownPicture& picture);
// What of their designs fails.
DesignFailure ShowWalls(const DrawingInput& input, const ShownBracing& bracing, ShownPicture& picture);
void ShowFraming(const DrawingInput& input, ShownPicture& picture);  // beams, columns and joist areas
void ShowShearLines(const DrawingInput& input, ShownPicture& picture);
void ShowWeightAreas(const DrawingInput& input, ShownPicture& picture);  // whose weight earthquakes shake
bool ShowsWeightAreas(const DrawingInput& input);
void ShowPlanLoads(const DrawingInput& input, ShownPicture& picture);
void ShowWindArrows(const DrawingInput& input, ShownPicture& picture);
void ShowCentres(const DrawingInput& input, ShownPicture& picture);  // of the loads and of rigidity

// US: seismic loads as diaphragms are designed for them, that many times those of the walls.
bool ShowsDiaphragmForces(const DrawingInput& input);
bool ShowsCollectorForces(const DrawingInput& input);              // likewise, on shear lines
bool AsksForDesign(const DrawingInput& input, LoadOption option);  // one of the two is wanted: only a design finds them
float GetDiaphragmRatio(const DrawingInput& input, WLineOrientation loaded);
bool HidesLargerWind(const DrawingInput& input);  // of another load case, for which some of the lines are designed
// The torsion on a level with a rigid diaphragm, for a part of the wind on each side: "+Mtx: 1200; -Mtx: ..."; else
// nothing.
std::string DescribeTorsion(const DrawingInput& input);

// Below the plan: what its colours and symbols mean.
ShownKey MakePlanKey(const DrawingInput& input, const ShownBracing& bracing, DesignFailure failure);

// What lies between the lines of the grid; 0 without a grid.
float GetGridStep(const LayoutViewSettings& view);
