#pragma once
// Finds the floor or roof above a level, whose span and width are limited (LTRP 4.2).
#include "building/structure/LevelOutline.h"

// Returns the floor or roof above the walls of a level, as rectangles that may overlap. It covers what these walls
// enclose, and reaches as far as the storey that stands on it. The outline of the level also includes open ground below
// storeys further up, where there is no floor. `outlines`: the outlines of all levels.
std::vector<PlanRect> FindFloorAbove(const WStructure& structure, const std::vector<LevelOutline>& outlines, int level);
