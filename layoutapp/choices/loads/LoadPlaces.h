#pragma once
// Where the loads of a building stand, and how they are put there.
#include <optional>
#include <span>
#include <string>

#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/document/LayoutSelection.h"

// What the list of loads and its texts take from the building.
WLoadListing GetLoadListing(const LayoutContent& content);

bool ActsOnFace(const WLoad& load);  // a lateral load that is spread over a side of the building
// The shear line on which the load lies; -1 none.
int FindLineAtLoad(const WStructure& structure, const WLoad& load);
std::string DescribeLoadPlace(const WStructure& structure, const WLoad& load);  // "Load on line A, level 2"

// Puts a load on its level's part of that object. `setExtent`: from end to end of it.
void PlaceOnShearLine(const WStructure& structure, WLoad& load, int line, bool setExtent);
void PlaceOnFace(const WStructure& structure, WLoad& load, WFaceIndex face, bool setExtent);
void PlaceOnRoof(const WBlock& block, WLoad& load, WFaceIndex side, bool setExtent);  // above its eave
void PlaceOnWall(const WStructure& structure, WLoad& load, int wall);                 // from end to end
// Leaves of a load on a shear line what lies over its walls on the load's level; false where there are none.
bool CutToWalls(const WStructure& structure, WLoad& load);
