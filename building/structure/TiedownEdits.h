#pragma once
// Edits a tie-down on one floor, and adjusts the other floors of the same rod.
#include "building/structure/TiedownRuns.h"
#include "common/settings/layout/HolddownSettings.h"
#include "common/settings/layout/LayoutDesignSettings.h"

struct TiedownEdit {
  int run = -1;  // index of the tie-down run in the structure
  int level = 0;
  // The edited tie-down, with the options that say how other floors follow.
  WTiedownConfiguration configuration;
};
// Applies an edited tie-down to its floor, and then to the other floors as its options say. A floor where that isn't
// possible stays as it was. Returns one message for each operation that failed on some floor.
std::vector<std::string> EditTiedown(WStructure& structure, const TiedownEdit& edit,
                                     const LayoutDesignSettings& settings, HolddownSettings::Alignment by);

// Copies a tie-down except for its place, and for the length of the rod below the lowest floor.
void TakeOverTiedown(WTiedownConfiguration& own, const WTiedownConfiguration& model);

// True if the rod is inclined by one degree at most.
bool IsWithinOneDegree(const WStructure& structure, const WTiedownSystem& run, int level,
                       const WTiedownConfiguration& configuration);
