#pragma once
#include "building/structure/WStructure.h"

struct LayoutDesignSettings;

// After every change of the building and after opening one: faces of the storeys, shear lines with their names and
// those of their walls, members on the lines, tie-down runs. Nothing else writes these.
void UpdateShearLines(WStructure& structure, const LayoutDesignSettings& settings);

// A step of it.
void UpdateFaces(WStructure& structure);
