#pragma once
// A changed tie-down and the other floors of its rod.
#include "building/structure/TiedownRuns.h"
#include "common/settings/layout/HolddownSettings.h"
#include "common/settings/layout/LayoutDesignSettings.h"

struct TiedownEdit {
  int run = -1;  // position in the structure's runs
  int level = 0;
  WTiedownConfiguration configuration;  // as it shall be, with what becomes of the other floors
};
// Puts it in its place and then does with the other floors what it asks for. What could not be done is left as it was
// and told: one message for each operation, none when all was done.
std::vector<std::string> EditTiedown(WStructure& structure, const TiedownEdit& edit,
                                     const LayoutDesignSettings& settings, HolddownSettings::Alignment by);

// All but where it stands, and how deep its rod reaches below the lowest floor.
void TakeOverTiedown(WTiedownConfiguration& own, const WTiedownConfiguration& model);

// The rod may lean by one degree.
bool IsWithinOneDegree(const WStructure& structure, const WTiedownSystem& run, int level,
                       const WTiedownConfiguration& configuration);
