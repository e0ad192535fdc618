#pragma once
// What is asked of shear lines: which walls stand on one, where it begins and ends on a level, which of them resist the
// forces on a face. Walls and lines are positions in the building's lists.
#include <functional>
#include <optional>

#include "building/lines/WShearLine.h"
#include "building/walls/WallQueries.h"

// The walls of all levels, or those that pass a test, in the line's order.
std::vector<int> GetLineWalls(const WShearLine& line, const WWallArray& walls, const WallWhere::Test& test);
std::vector<int> GetShearWalls(const WShearLine& line, const WWallArray& walls, int level);
inline bool HasShearWall(const WShearLine& line, const WWallArray& walls, int level) {
  return !GetShearWalls(line, walls, level).empty();
}
// All shear walls of its first one's level are built as that one.
bool HasUniformDesign(const WShearLine& line, const WWallArray& walls);
float GetShearWallSpan(const WShearLine& line, const WWallArray& walls, int level);  // sum of their lengths

struct LineExtent {
  float start = 0, end = 0;
  float GetLength() const { return end - start; }
};
// From the first to the last wall there; 0 without any.
LineExtent GetWallExtent(const WShearLine& line, const WWallArray& walls, int level, bool onlyShearWalls);
// On to the outer walls across it that close the building there.
LineExtent GetExtentOnLevel(const WShearLine& line, const WWallArray& walls, int level);

// Where things on the line are placed across it, by the walls of the level: the first, the last, the one in the middle.
enum class LineReference : int { First = 0, Last = 1, Middle = 2 };
float GetReferenceCoordinate(const WShearLine& line, const WWallArray& walls, int level, LineReference place,
                             bool byStart = true);

// The walls there, ends included; with a plane only those in it.
std::vector<int> FindWallsAt(const WShearLine& line, const WWallArray& walls, int level, float position,
                             std::optional<float> plane = {});

// Tests for lists of lines. Those that ask for sheathed lengths need the results of a design.
namespace LineWhere {
using Test = std::function<bool(const WShearLine&)>;
Test Along(WLineOrientation orientation);
Test CanHold(const WShearWall& wall);  // a shear wall, within the line's band
}  // namespace LineWhere

std::vector<int> FindLines(const std::vector<WShearLine>& lines, const LineWhere::Test& test);
// The line whose walls on the level stand nearest; -1 without lines of that orientation.
int FindNearestLine(const std::vector<WShearLine>& lines, const WWallArray& walls, WLineOrientation orientation,
                    float coordinate, int level);
float GetDistance(const WShearLine& line, float plane);  // 0 within it
// The line to which a load in this plane belongs: the nearest. Lines may reach over one another: then that which has
// walls in the plane, shear walls first. -1 without lines of that orientation.
int FindLineOfPlane(const std::vector<WShearLine>& lines, const WWallArray& walls, WLineOrientation orientation,
                    float plane);
// Those that run across a face and take its forces: with shear walls on the level, then the others that an exterior
// wall stands on, or with `anyWall` any wall at all.
std::vector<int> FindLinesOfFace(const std::vector<WShearLine>& lines, const WWallArray& walls,
                                 WLineOrientation faceOrientation, int level, bool withOthers, bool anyWall = false);
