#pragma once
// What lies under a place of the plan, and which place of the plan is meant.
#include "building/structure/WStructure.h"
#include "layoutapp/document/LayoutSelection.h"

struct LayoutContent;

// What lies there on a level, as positions in its lists. -1 where none or no single one is meant: at a corner two walls
// end.
int FindWallAt(const WStructure& structure, int level, const WPoint& point, float tolerance);
std::vector<int> FindWallsEndingAt(const WStructure& structure, int level, const WPoint& point, float tolerance);
int FindBeamAt(const WStructure& structure, int level, const WPoint& point, float tolerance);
int FindColumnAt(const WStructure& structure, int level, const WPoint& point, float tolerance);
// The nearest stud of a wall, or joist of an area; where the program doesn't frame buildings there are none.
int FindFramedAt(const WFrame& frame, const WPoint& point, float tolerance);
std::string DescribePicked(const WFrame& frame, int member);  // for the status bar; empty for none
int FindJoistAreaAt(const WStructure& structure, int level, const WPoint& point);
int FindBlockAt(const WStructure& structure, const WPoint& point, float tolerance);
int FindOpeningAt(const WShearWall& wall, const WPoint& point);

// All walls of the shown level; where buildings are framed, its beams, columns and joist areas too.
LayoutSelection SelectLevel(const LayoutContent& content);

// The step of the points that are drawn: a round number of the grid's steps, so large that the mouse can meet each.
float GetSnapStep(const LayoutContent& content, float tolerance);
WPoint SnapToGrid(const LayoutContent& content, const WPoint& point, float tolerance);
WPoint SnapToBlockGrid(const LayoutContent& content, const WPoint& point, float tolerance);
// And on the lines of walls of the level that are as near as a foot.
WPoint SnapToWalls(const LayoutContent& content, const WPoint& point, float tolerance);
// And on the columns and the ends of beams.
WPoint SnapToFraming(const LayoutContent& content, const WPoint& point, float tolerance);
// And on the sides of blocks; `except`: a block that moves.
WPoint SnapToBlocks(const LayoutContent& content, const WPoint& point, float tolerance, int except = -1);
