#pragma once
// Questions about a whole building that load generation, design and report ask. Levels count from 1; directions: 0 N-S,
// 1 E-W. Faces and lines are those of the last UpdateShearLines.
#include <optional>
#include <utility>

#include "building/structure/WStructure.h"
#include "common/loads/LoadCodes.h"

struct LayoutDesignSettings;

// Levels. Beyond the storeys: 96 in high, at elevation 0.
float GetStoreyHeight(const WStructure& structure, int level);
float GetStoreyElevation(const WStructure& structure, int level);
float GetFloorDepthAbove(const WStructure& structure, int level);  // 0 on the uppermost one
// The walls' height with the floor below them, or with the one that they carry.
enum class FloorOf { Below, Above };
float GetHeightToNextFloor(const WStructure& structure, int level, FloorOf floor = FloorOf::Below);
// From the middle of the walls below the floor to that of the walls above it.
float GetHeightInWind(const WStructure& structure, int level);
float GetFloorArea(const WStructure& structure, int level);                 // see LevelOutline
float GetMinFloorDepth(const WStructure& structure, int level, int other);  // of the floors between two levels

// How wide a level is for forces of the direction: between its outermost walls along them; where none stands, between
// the ends of those across.
float GetFaceDistance(const WStructure& structure, int level, int direction);
struct FaceDistances {
  float largest = 0, smallest = 0, average = 0, weighted = 0;  // by the height of each level's top
  bool vary = false;
};
FaceDistances GetFaceDistances(const WStructure& structure, int direction);
// The low or the high corner of a level's outermost walls, in plan.
WPoint GetCornerPoint(const WStructure& structure, int level, bool low);

// Shear lines that have a wall on the level, by their place.
std::vector<int> GetLinesOnLevel(const WStructure& structure, int level, WLineOrientation orientation);
// None for fewer than two.
std::optional<std::pair<int, int>> GetOuterShearLines(const WStructure& structure, int level,
                                                      WLineOrientation orientation);
float GetShearLineSpread(const WStructure& structure, int level, WLineOrientation orientation);  // their longest reach
bool IsShearLineSpacingWithinLimit(const WStructure& structure);  // 40 ft, on every level
bool HasWoodPanelWalls(const WStructure& structure, int level, WLineOrientation orientation);
bool AllLevelsHaveWoodPanelWalls(const WStructure& structure, WLineOrientation orientation);

// The envelope: outer walls and roofs.
float GetTotalOpeningArea(const WStructure& structure);
float GetEnvelopeArea(const WStructure& structure);
float GetHighestOpeningLevel(const WStructure& structure);  // 0 without openings
// Enclosure by the openings, as WWindData::openings numbers it; none without outer walls.
std::optional<int> ClassifyEnclosure(const WStructure& structure);
// The user has seen that of the site. Else the openings make it, without a question.
bool IsEnclosureChosen(const WStructure& structure);
// He was asked, and has kept that of the site. Nobody asks him again until he enters another one.
bool IsEnclosureKept(const WStructure& structure);
// Wind on this side blows across the ridge, or towards a hip. A flat roof has no ridge, and meets every wind so: load
// case A of NBC figure 4.1.7.6-A and ASCE 7-16 figure 28.3-1.
bool IsAcrossRidge(const WBlock& block, Side side);
// One wind meets the slope of one block and the gable of another, or there are ridges along x and along y.
bool HasMixedRoofOrientations(const WStructure& structure);

// Whether the roof of a block starts at the wall's height.
bool HasEaveOnTop(const WBlock& block, const WShearWall& wall);
// A gable, or the high side of a shed roof; up to so far beside the wall.
bool StandsOnWall(const WRoofPanel& panel, const WBlock& block, const WShearWall& wall, float apart = 0);

// Why gypsum and other materials than wood panels may not count.
enum class WallLimit : int {
  None = 0,
  ManyLevels = 1,   // Canada: more than four
  HighLevel = 2,    // Canada: above 3.6 m
  WindSetting = 3,  // only wood counts by the settings, as the next
  SeismicSetting = 4,
  WetGypsum = 5,
};
WallLimit GetWallLimitCase(const WStructure& structure, int level, WForceGroup force,
                           const LayoutDesignSettings& settings);
// Without what the settings choose: Canada, why gypsum board may not count on a level.
WallLimit GetGypsumLimit(const WStructure& structure, int level, const LayoutDesignSettings& settings);
