#pragma once
// Deletes generated loads of a building, including those that the user has changed.
#include "layoutapp/document/LayoutContent.h"

// Deletes the loads selected in the generation form. Returns false if there were none.
bool DeleteGeneratedLoads(LayoutContent& content);
// Deletes all loads of the kinds that the next run generates, on each level and side. Building masses stay if the user
// wants seismic loads from the existing masses.
void ClearLoadsToGenerate(LayoutContent& content);
