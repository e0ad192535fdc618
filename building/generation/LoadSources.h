#pragma once
// What generated loads were made from beside the site and the shape of the building. Each kind keeps it, so that its
// loads fit the building while all of it is as it was then, whatever was done and taken back in between.
#include "building/lateral/LoadGenerationOptions.h"
#include "building/structure/WStructure.h"
#include "common/settings/layout/LayoutParts.h"

// For a kind that was made just now.
void RecordLoadSources(WStructure& structure, WLoadType kind, const LayoutParts& settings,
                       const WLoadGenerationPreferences& chosen);
// After any change: marks the kinds whose loads were made from something else, and no others. What an older file
// doesn't tell is taken to be as it is now; a kind that the file has marked for another reason stays so until it is
// made anew.
void CompareLoadSources(WStructure& structure, const LayoutParts& settings, const WLoadGenerationPreferences& chosen);

// What was chosen for walls when loads of this kind were made: walls that are drawn or moved bring as much as the
// others.
WLoadGenerationPreferences GetWallChoice(const WStructure& structure, WLoadType kind,
                                         const WLoadGenerationPreferences& chosen);

// The building masses, as one number, which changes with each of them.
int GetMassSum(const WStructure& structure);
// The program has changed masses and let the seismic loads follow them. `before`: their sum.
void FollowMasses(WStructure& structure, int before);
