#pragma once
// Describes the elevation of a shear line or of the selected walls: walls with openings, roofs and floors,
// forces, and the construction of the walls.
#include "layoutapp/drawing/ShownElevation.h"
#include "layoutapp/drawing/ShownShapes.h"

// The data that all steps of the drawing use.
struct ElevationScene {
  const DrawingInput& input;
  const ShownElevation shown;

  const WStructure& GetStructure() const { return input.content.structure; }
  const WShearWall& GetWall(int index) const { return *GetStructure().walls.GetAt(index); }
  const WShearLine* GetLine() const { return shown.line >= 0 ? &GetStructure().lines[shown.line] : nullptr; }
  ShownCase GetCase(int level) const { return FindShownCase(input, LoadDisplay::Elevation, shown.line, level); }
  const WallDesign* GetDesign(int wall) const {
    const bool designed = input.results && input.results->designed;
    return designed ? FindDesign(*input.results, wall, GetCase(GetWall(wall).level)) : nullptr;
  }
  // US: true if the forces for the design of collectors are shown: those of the line, multiplied by GetCollectorFactor.
  bool ShowsCollectorForces() const { return IsUSA() && shown.line >= 0 && Shows(LoadOption::CollectorForces); }
  float GetCollectorFactor(int level) const;
  // Canada: true if gypsum board resists more than its permitted share of the level's seismic
  // force, so that all walls of the level fail.
  bool HasTooMuchGypsum(int level) const;
  bool Shows(ElevationSwitch which) const { return input.options.elevation[which]; }
  bool Shows(LoadOption option) const { return input.Shows(LoadDisplay::Elevation, option); }
  // Returns the point at a coordinate along the wall and an elevation.
  WPoint Place(float along, float elevation) const {
    WPoint point;
    point[shown.GetAlongAxis()] = along;
    point.z = elevation;
    return point;
  }
};

ShownDrawing DescribeElevation(const DrawingInput& input);

// Each of the following functions adds one kind of item to the drawing of the
// elevation, such as roofs, walls or forces.
void ShowRoofProfiles(const ElevationScene& scene, ShownPicture& picture);
void ShowFloors(const ElevationScene& scene, ShownPicture& picture);
void ShowTiedownRuns(const ElevationScene& scene, ShownPicture& picture);
void ShowElevationWall(const ElevationScene& scene, int wall, ShownPicture& picture);
void ShowElevationFraming(const ElevationScene& scene, ShownPicture& picture);
void ShowForceTransfer(const ElevationScene& scene, int wall, ShownPicture& picture);
void ShowElevationForces(const ElevationScene& scene, ShownPicture& picture);
void ShowWallDimensions(const ElevationScene& scene, ShownPicture& picture);

// Returns texts below the drawing that explain why all walls of a level fail.
std::vector<KeyBlock> ExplainStoreyFailures(const ElevationScene& scene);
// Return texts below the drawing of a single level: the construction of its walls, and
// the meaning of abbreviations and forces.
std::vector<KeyBlock> DescribeWallDesigns(const ElevationScene& scene);
std::vector<KeyBlock> ExplainSegmentValues(const ElevationScene& scene);
std::vector<KeyBlock> ExplainElevationForces(const ElevationScene& scene);
