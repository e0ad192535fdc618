#pragma once
// The elevation of a shear line, or of the walls that were picked: walls with their openings, roofs and floors, forces,
// and how the walls are built.
#include "layoutapp/drawing/ShownElevation.h"
#include "layoutapp/drawing/ShownShapes.h"

// What its steps share.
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
  // US: the forces are those that collectors are designed for; larger than the line's by this factor.
  bool ShowsCollectorForces() const { return IsUSA() && shown.line >= 0 && Shows(LoadOption::CollectorForces); }
  float GetCollectorFactor(int level) const;
  // Canada: gypsum board takes more of the level's seismic force than it may, so no wall of the level stands.
  bool HasTooMuchGypsum(int level) const;
  bool Shows(ElevationSwitch which) const { return input.options.elevation[which]; }
  bool Shows(LoadOption option) const { return input.Shows(LoadDisplay::Elevation, option); }
  // Beside a point of the wall, along it.
  WPoint Place(float along, float elevation) const {
    WPoint point;
    point[shown.GetAlongAxis()] = along;
    point.z = elevation;
    return point;
  }
};

ShownDrawing DescribeElevation(const DrawingInput& input);

// From the back to the front.
void ShowRoofProfiles(const ElevationScene& scene, ShownPicture& picture);
void ShowFloors(const ElevationScene& scene, ShownPicture& picture);
void ShowTiedownRuns(const ElevationScene& scene, ShownPicture& picture);
void ShowElevationWall(const ElevationScene& scene, int wall, ShownPicture& picture);
void ShowElevationFraming(const ElevationScene& scene, ShownPicture& picture);
void ShowForceTransfer(const ElevationScene& scene, int wall, ShownPicture& picture);
void ShowElevationForces(const ElevationScene& scene, ShownPicture& picture);
void ShowWallDimensions(const ElevationScene& scene, ShownPicture& picture);

// Below the drawing: why none of a level's walls stands.
std::vector<KeyBlock> ExplainStoreyFailures(const ElevationScene& scene);
// For a single level: how its walls are built, and what its abbreviations and forces mean.
std::vector<KeyBlock> DescribeWallDesigns(const ElevationScene& scene);
std::vector<KeyBlock> ExplainSegmentValues(const ElevationScene& scene);
std::vector<KeyBlock> ExplainElevationForces(const ElevationScene& scene);
