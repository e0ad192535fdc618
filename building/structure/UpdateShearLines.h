#pragma once
#include "building/structure/WStructure.h"

struct LayoutDesignSettings;

// Updates everything that follows from the walls: the faces of the storeys, the shear lines, the names of lines and
// walls, the members on the lines, and the tie-down runs. Call this after opening a building and after every
// change. Nothing else may write these data.
void UpdateShearLines(WStructure& structure, const LayoutDesignSettings& settings);

// The steps of UpdateShearLines.
void UpdateFaces(WStructure& structure);
std::vector<WShearLine> FindShearLines(const WStructure& structure, const LayoutDesignSettings& settings);
// Returns the distance up to which parallel walls join one line, measured between the planes of the
// walls. In the program for braced walls, the user enters the distance between the faces of the
// walls, so the returned distance is less.
float GetJoinTolerance(const LayoutDesignSettings& settings);
// Names the walls after their shear lines.
void NameWalls(WStructure& structure);
// Stores in each shear line which beams lie along it and which columns stand on it.
void CollectLineMembers(WStructure& structure, const LayoutDesignSettings&);
