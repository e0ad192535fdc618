#pragma once
// Keeps the values that loads were generated from, other than the site and the shape of the
// building: weights, settings and so on. Generated loads are up to date while all these values are
// the same as then, even if they changed in between.
#include "building/lateral/LoadGenerationOptions.h"
#include "building/structure/WStructure.h"
#include "common/settings/layout/LayoutParts.h"

// Records the values from which loads of this kind were generated. Call this after each generation.
void RecordLoadSources(WStructure& structure, WLoadType kind, const LayoutParts& settings,
                       const WLoadGenerationPreferences& chosen);
// Marks the kinds of load that were generated from other values than today's. Call this after any change. Values that
// an older file lacks count as unchanged. A file without any values may have a kind marked as outdated: this mark
// stays until the loads are generated again.
void CompareLoadSources(WStructure& structure, const LayoutParts& settings, const WLoadGenerationPreferences& chosen);

// Returns `chosen`, but with the wall weights from which the loads of this kind were generated. So new and moved walls
// get the same weight per area as the walls that already have loads.
WLoadGenerationPreferences GetWallChoice(const WStructure& structure, WLoadType kind,
                                         const WLoadGenerationPreferences& chosen);

// Returns a checksum of all building masses: it changes if one of them changes.
int GetMassSum(const WStructure& structure);
// Records that the seismic loads fit the latest change of the building masses. Call this after the program itself
// has changed masses and adapted the seismic loads to them: otherwise these loads would count as outdated.
// `before`: result of GetMassSum before the change.
void FollowMasses(WStructure& structure, int before);
