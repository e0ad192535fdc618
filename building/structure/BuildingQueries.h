#pragma once
// Facts about a whole building for load generation, design and reports. Levels count from 1. Directions of force: 0
// N-S, 1 E-W. Call UpdateShearLines before, since these functions read the faces and shear lines that it made.
#include <optional>
#include <utility>

#include "building/structure/WStructure.h"
#include "common/loads/LoadCodes.h"

struct LayoutDesignSettings;

// Height and elevation of a level. Levels that don't exist count as 96 in high, at elevation 0.
float GetStoreyHeight(const WStructure& structure, int level);
float GetStoreyElevation(const WStructure& structure, int level);
float GetFloorDepthAbove(const WStructure& structure, int level);  // returns 0 for the top level
// Which floor GetHeightToNextFloor adds: the one below the walls of a level, or the one that they carry.
enum class FloorOf { Below, Above };
// Returns the height of the walls of a level plus the depth of one floor.
float GetHeightToNextFloor(const WStructure& structure, int level, FloorOf floor = FloorOf::Below);
// Returns the height on which wind loads a floor: from mid-height of the walls below to mid-height of the walls above.
float GetHeightInWind(const WStructure& structure, int level);
float GetFloorArea(const WStructure& structure, int level);  // area of the level in plan; 0 if there is no such level
// Returns the depth of the thinnest floor between two levels.
float GetMinFloorDepth(const WStructure& structure, int level, int other);

// Returns the width of a level perpendicular to forces of this direction: the distance between its outermost walls
// parallel to the force. On a side without such a wall, the ends of the perpendicular walls count instead.
float GetFaceDistance(const WStructure& structure, int level, int direction);
struct FaceDistances {
  // Widths of the levels, from GetFaceDistance. `weighted`: their average,
  // weighted by the height of the top of each level.
  float largest = 0, smallest = 0, average = 0, weighted = 0;
  bool vary = false;
};
FaceDistances GetFaceDistances(const WStructure& structure, int direction);
// Returns the corner of a level's outermost walls that has the lowest coordinates, or the one with the highest.
WPoint GetCornerPoint(const WStructure& structure, int level, bool low);

// Returns the indices of the shear lines that have a wall on this level, ordered by coordinate.
std::vector<int> GetLinesOnLevel(const WStructure& structure, int level, WLineOrientation orientation);
// Returns the first and the last shear line of a level, or nothing if there are fewer than two.
std::optional<std::pair<int, int>> GetOuterShearLines(const WStructure& structure, int level,
                                                      WLineOrientation orientation);
// Returns the distance from the lowest start to the highest end of these shear lines along their direction.
float GetShearLineSpread(const WStructure& structure, int level, WLineOrientation orientation);
// True if the shear lines of each level are at most 40 ft apart.
bool IsShearLineSpacingWithinLimit(const WStructure& structure);
bool HasWoodPanelWalls(const WStructure& structure, int level, WLineOrientation orientation);
bool AllLevelsHaveWoodPanelWalls(const WStructure& structure, WLineOrientation orientation);

// Return the total area of the openings in outer walls, and the area of the building envelope: outer walls and roofs.
float GetTotalOpeningArea(const WStructure& structure);
float GetEnvelopeArea(const WStructure& structure);
// Returns the elevation of the middle of the highest opening, or 0 if there are no openings.
float GetHighestOpeningLevel(const WStructure& structure);
// Returns the enclosure category that follows from the openings, numbered as in
// WWindData::openings, or nothing if there are no outer walls.
std::optional<int> ClassifyEnclosure(const WStructure& structure);
// True if the user has confirmed or changed the enclosure category of the site. Otherwise the program
// sets it from the openings without asking.
bool IsEnclosureChosen(const WStructure& structure);
// True if the user was asked about the enclosure category and kept it, although the openings lead to another one. The
// program doesn't ask again until the user enters another category.
bool IsEnclosureKept(const WStructure& structure);
// True if wind on this side blows perpendicular to the ridge, or towards a hip. Always true for a flat roof, which has
// no ridge. This wind is load case A of NBC figure 4.1.7.6-A and ASCE 7-16 figure 28.3-1.
bool IsAcrossRidge(const WBlock& block, Side side);
// True if load case A of the envelope methods acts in one direction while load case B acts in the other. This is so if
// wind of one direction meets the slope of one block and the gable of another, if some ridges run along x and others
// along y, and on hip roofs: wind along the ridge pushes a hip by load case A and pulls the slopes beside it by B.
bool HasMixedRoofOrientations(const WStructure& structure);

// True if the roof of a block starts at the top of this wall.
bool HasEaveOnTop(const WBlock& block, const WShearWall& wall);
// True if a vertical roof end, which is a gable or the high side of a shed roof, stands on this wall. The two may be up
// to `apart` away from each other in plan.
bool StandsOnWall(const WRoofPanel& panel, const WBlock& block, const WShearWall& wall, float apart = 0);

// False if an interior wall belongs to the outside of a part of the building: if it stands between two blocks, as
// between a house and its garage, or below an exterior shear wall of the next storey. Such a wall is no partition.
bool MayBePartition(const WStructure& structure, const WShearWall& wall);

// Reasons why gypsum board and other materials than wood panels may not resist lateral forces.
enum class WallLimit : int {
  None = 0,
  ManyLevels = 1,      // Canada: the building has more than four levels
  HighLevel = 2,       // Canada: the level is more than 3.6 m high
  WindSetting = 3,     // the settings admit wood panels only, against wind
  SeismicSetting = 4,  // the settings admit wood panels only, against seismic forces
  WetGypsum = 5,
};
WallLimit GetWallLimitCase(const WStructure& structure, int level, WForceGroup force,
                           const LayoutDesignSettings& settings);
// Canada: returns why gypsum board may not resist lateral forces on this level, whatever the settings admit.
WallLimit GetGypsumLimit(const WStructure& structure, int level, const LayoutDesignSettings& settings);
