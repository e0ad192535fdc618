#pragma once
// Finds where the loads of a building lie, and places loads on shear lines, faces, roofs and walls.
#include <optional>
#include <span>
#include <string>

#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/document/LayoutSelection.h"

// Returns the names of the blocks and the wind settings, on which the order and the texts of the load list depend.
WLoadListing GetLoadListing(const LayoutContent& content);

bool ActsOnFace(const WLoad& load);  // true for a lateral load on a side of the building
// Returns the shear line on which the load lies; -1 if there is none.
int FindLineAtLoad(const WStructure& structure, const WLoad& load);
// Returns where the load acts, as a text such as: Load on line A, level 2.
std::string DescribeLoadPlace(const WStructure& structure, const WLoad& load);

// Place a load on a shear line, or on a face of the building, at the level of the load. If `setExtent`, the load then
// reaches from end to end of the line or face.
void PlaceOnShearLine(const WStructure& structure, WLoad& load, int line, bool setExtent);
void PlaceOnFace(const WStructure& structure, WLoad& load, WFaceIndex face, bool setExtent);
void PlaceOnRoof(const WBlock& block, WLoad& load, WFaceIndex side, bool setExtent);  // places the load along the eave
void PlaceOnWall(const WStructure& structure, WLoad& load, int wall);  // places the load on the whole wall
// Shortens a load on a shear line to the part with walls on the load's level. False if nothing of the load remains.
bool CutToWalls(const WStructure& structure, WLoad& load);
