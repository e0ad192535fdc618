#pragma once
// Takes generated loads out of a building, also those that were changed by hand since.
#include "layoutapp/document/LayoutContent.h"

// Those that the generation form selects. False when there were none.
bool DeleteGeneratedLoads(LayoutContent& content);
// All loads of the kinds that the next run makes, on whatever level and side. Building masses stay where seismic loads
// are to be made from those that are there.
void ClearLoadsToGenerate(LayoutContent& content);
