#pragma once
#include "building/structure/WStructure.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// Whether walls or roofs have no wind load at all, or a gable end none from a side, though generation makes some for
// such a building: it was asked for others alone, or these loads were deleted. Loads that the user entered may stand
// for any.
bool LacksWindOnSurfaces(const WStructure& structure, const LayoutDesignSettings& settings);
