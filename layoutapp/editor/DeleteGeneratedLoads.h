#pragma once
// Takes generated loads out of a building, also those that were changed by hand since.
#include "layoutapp/document/LayoutContent.h"

// Those that the generation form selects. False when there were none.
bool DeleteGeneratedLoads(LayoutContent& content);
// All of them, as for a building that they no longer fit.
bool ClearGeneratedLoads(LayoutContent& content);
