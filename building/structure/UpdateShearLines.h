#pragma once
#include "building/structure/WStructure.h"

struct LayoutDesignSettings;

// After every change of the building and after opening one: faces of the storeys, shear lines with their names and
// those of their walls, members on the lines, tie-down runs. Nothing else writes these.
void UpdateShearLines(WStructure& structure, const LayoutDesignSettings& settings);

// Its steps.
void UpdateFaces(WStructure& structure);
std::vector<WShearLine> FindShearLines(const WStructure& structure, const LayoutDesignSettings& settings);
// How far apart across a line walls may stand that join it. The program for braced walls measures between their faces.
float GetJoinTolerance(const LayoutDesignSettings& settings);
void NameWalls(WStructure& structure);                                        // by their lines
void CollectLineMembers(WStructure& structure, const LayoutDesignSettings&);  // beams along a line, columns on it
