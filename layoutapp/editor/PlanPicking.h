#pragma once
// Finds parts of the building at a point of the plan, and snaps points to the grid or to parts.
#include "building/structure/WStructure.h"
#include "layoutapp/document/LayoutSelection.h"

struct LayoutContent;

// Return the position of a part in its list, or -1 if there is none or the choice isn't
// clear, as at a corner where two walls meet.
int FindWallAt(const WStructure& structure, int level, const WPoint& point, float tolerance);
std::vector<int> FindWallsEndingAt(const WStructure& structure, int level, const WPoint& point, float tolerance);
int FindBeamAt(const WStructure& structure, int level, const WPoint& point, float tolerance);
int FindColumnAt(const WStructure& structure, int level, const WPoint& point, float tolerance);
// Returns the nearest stud of a wall or joist of an area; -1 in programs without framing.
int FindFramedAt(const WFrame& frame, const WPoint& point, float tolerance);
// Returns the text about the selected stud or joist for the status bar; empty if none is selected.
std::string DescribePicked(const WFrame& frame, int member);
int FindJoistAreaAt(const WStructure& structure, int level, const WPoint& point);
int FindBlockAt(const WStructure& structure, const WPoint& point, float tolerance);
int FindOpeningAt(const WShearWall& wall, const WPoint& point);

// Selects all walls of the current level, and in programs with framing also its beams, columns and joist areas.
LayoutSelection SelectLevel(const LayoutContent& content);

// Returns the distance between points to which the mouse snaps: a multiple of the
// grid that is large enough to hit each point.
float GetSnapStep(const LayoutContent& content, float tolerance);
WPoint SnapToGrid(const LayoutContent& content, const WPoint& point, float tolerance);
WPoint SnapToBlockGrid(const LayoutContent& content, const WPoint& point, float tolerance);
// Snaps to the lines of walls on this level, within about a foot, or else to the grid.
WPoint SnapToWalls(const LayoutContent& content, const WPoint& point, float tolerance);
// Snaps to columns, to the ends of beams, to walls, or else to the grid.
WPoint SnapToFraming(const LayoutContent& content, const WPoint& point, float tolerance);
// Snaps to the sides of blocks, except those of the moving block `except`, or else to the grid.
WPoint SnapToBlocks(const LayoutContent& content, const WPoint& point, float tolerance, int except = -1);
