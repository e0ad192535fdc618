#pragma once
// Queries about shear lines: which walls belong to a line, where it begins and ends on a level, and which lines resist
// the forces on a face. Walls and lines are indices in the building's lists.
#include <functional>
#include <optional>

#include "building/lines/WShearLine.h"
#include "building/walls/WallQueries.h"

// Return the walls of a line, in the line's order: those that pass a test, or the shear walls on a level.
std::vector<int> GetLineWalls(const WShearLine& line, const WWallArray& walls, const WallWhere::Test& test);
std::vector<int> GetShearWalls(const WShearLine& line, const WWallArray& walls, int level);
inline bool HasShearWall(const WShearLine& line, const WWallArray& walls, int level) {
  return !GetShearWalls(line, walls, level).empty();
}
// True if all shear walls on the level of the line's first shear wall are built like that wall.
bool HasUniformDesign(const WShearLine& line, const WWallArray& walls);
// Returns the sum of the lengths of the shear walls on a level.
float GetShearWallSpan(const WShearLine& line, const WWallArray& walls, int level);

struct LineExtent {
  float start = 0, end = 0;
  float GetLength() const { return end - start; }
};
// Returns the stretch from the first to the last wall of the line on a level; 0 if there is none.
LineExtent GetWallExtent(const WShearLine& line, const WWallArray& walls, int level, bool onlyShearWalls);
// Returns the stretch of the line on a level, extended to the exterior walls that close the building there.
LineExtent GetExtentOnLevel(const WShearLine& line, const WWallArray& walls, int level);

// Which wall of a level gives the coordinate of things that are placed on the
// line: the first, the last or the middle one.
enum class LineReference : int { First = 0, Last = 1, Middle = 2 };
float GetReferenceCoordinate(const WShearLine& line, const WWallArray& walls, int level, LineReference place,
                             bool byStart = true);

// Returns the walls of the line at a position on a level, including those that end there. With
// `plane`, returns only walls in that plane.
std::vector<int> FindWallsAt(const WShearLine& line, const WWallArray& walls, int level, float position,
                             std::optional<float> plane = {});

// Tests that select lines from a list.
namespace LineWhere {
using Test = std::function<bool(const WShearLine&)>;
Test Along(WLineOrientation orientation);
Test CanHold(const WShearWall& wall);  // true for lines that can include this shear wall
}  // namespace LineWhere

std::vector<int> FindLines(const std::vector<WShearLine>& lines, const LineWhere::Test& test);
// Returns the line whose walls on the level are nearest to `coordinate`, or -1 if no line has this orientation.
int FindNearestLine(const std::vector<WShearLine>& lines, const WWallArray& walls, WLineOrientation orientation,
                    float coordinate, int level);
float GetDistance(const WShearLine& line, float plane);  // distance from the line to a plane; 0 within the line's width
// Returns the line to which a load in this plane belongs: the nearest one, or -1 if no line has this orientation. Lines
// may overlap. Of equally near lines, it is the one with a wall in the plane, and preferably with a shear wall there.
int FindLineOfPlane(const std::vector<WShearLine>& lines, const WWallArray& walls, WLineOrientation orientation,
                    float plane);
// Returns the lines perpendicular to a face, which resist its forces: those with shear walls on the level. `withOthers`
// appends lines that only have other exterior walls, and with `anyWall` those that only have interior walls too.
std::vector<int> FindLinesOfFace(const std::vector<WShearLine>& lines, const WWallArray& walls,
                                 WLineOrientation faceOrientation, int level, bool withOthers, bool anyWall = false);
