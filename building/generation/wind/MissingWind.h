#pragma once
#include "building/structure/WStructure.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// Whether walls, roofs or gable ends have no wind load at all though generation makes some for such a building: it was
// asked for other surfaces alone, or these loads were deleted. Loads that the user entered may stand for any.
bool LacksWindOnSurfaces(const WStructure& structure, const LayoutDesignSettings& settings);
