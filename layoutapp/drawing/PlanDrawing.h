#pragma once
// Describes the plan of a level. Items that the present action edits are coloured, others are grey. With loads it also
// shows the forces on shear lines and walls.
#include "layoutapp/drawing/DesignStates.h"
#include "layoutapp/drawing/DrawingInput.h"
#include "layoutapp/drawing/ShownShapes.h"

ShownDrawing DescribePlan(const DrawingInput& input);

// True if the user edits blocks or roofs. They are drawn over the walls, which then have no details.
constexpr bool EditsBlocks(LayoutAction action) {
  return action == LayoutAction::Blocks || action == LayoutAction::Roofs;
}
constexpr bool ShowsWallDetails(LayoutAction action) {
  return !EditsBlocks(action) && action != LayoutAction::Beams && action != LayoutAction::Columns;
}
constexpr bool ShowsLoads(LayoutAction action) {
  return action == LayoutAction::Generation || action == LayoutAction::Loads;
}

// Returns the style of walls that are neither selected nor failing.
ItemStyle GetWallStyle(LayoutAction action);
// True if a scanned drawing lies below the walls. The walls are then drawn as outlines.
bool ShowsPicture(const DrawingInput& input);

// What a braced wall lacks: a sufficient amount of bracing, or the required type of
// framing. Only in the program for braced walls.
enum class BracingFault { None, Amount, Framing };
struct ShownBracing {
  std::vector<BracingFault> walls;             // what each wall lacks, in the order of the structure's walls
  std::vector<std::string> types;              // type of each wall's panel; empty for other walls
  std::vector<std::pair<float, float>> bands;  // start and end of each wall's band; equal if it has none
  // Greatest distance that the rules permit between braced wall bands. 0: the site is outside the scope of the rules.
  float greatestSpacing = 0;
  // Lowest framing type that the rules permit, from A to D. Empty if they require none.
  std::string requiredFraming;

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

// Each of the following functions adds one kind of item to the drawing of the plan, such as roofs, walls or loads.
void ShowBlocks(const DrawingInput& input, ShownPicture& picture);
void ShowRoofs(const DrawingInput& input, ShownPicture& picture);
void ShowWallsBelow(const DrawingInput& input, ShownPicture& picture);
ShownBracing ShowBracedBands(const DrawingInput& input, ShownPicture& picture);
// Returns what fails in the designs of the shown walls.
DesignFailure ShowWalls(const DrawingInput& input, const ShownBracing& bracing, ShownPicture& picture);
void ShowFraming(const DrawingInput& input, ShownPicture& picture);  // beams, columns and joist areas
void ShowShearLines(const DrawingInput& input, ShownPicture& picture);
// Shows the areas whose weight counts for the seismic forces.
void ShowWeightAreas(const DrawingInput& input, ShownPicture& picture);
bool ShowsWeightAreas(const DrawingInput& input);
void ShowPlanLoads(const DrawingInput& input, ShownPicture& picture);
void ShowWindArrows(const DrawingInput& input, ShownPicture& picture);
void ShowCentres(const DrawingInput& input, ShownPicture& picture);  // the centres of loads and of rigidity

// US: true if the seismic loads for the design of diaphragms are shown. They are
// GetDiaphragmRatio times those of the walls.
bool ShowsDiaphragmForces(const DrawingInput& input);
bool ShowsCollectorForces(const DrawingInput& input);  // true if the plan shows collector forces
// True if the plan is to show this kind of force, which only a design finds.
bool AsksForDesign(const DrawingInput& input, LoadOption option);
float GetDiaphragmRatio(const DrawingInput& input, WLineOrientation loaded);
bool HidesLargerWind(const DrawingInput& input);  // true if a wind load case that isn't shown governs some lines
// Returns the torsion on a level with a rigid diaphragm, for partial wind on each side, such as +Mtx: 1200; -Mtx:
// 900. Returns an empty text if there is none.
std::string DescribeTorsion(const DrawingInput& input);

// Explains the colours and symbols of the plan, below the drawing.
ShownKey MakePlanKey(const DrawingInput& input, const ShownBracing& bracing, DesignFailure failure);

// Returns the distance between grid lines, or 0 without a grid.
float GetGridStep(const LayoutViewSettings& view);
