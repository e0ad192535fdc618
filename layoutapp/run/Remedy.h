#pragma once
// A house that fails mostly lacks strong hold-downs, and end studs that are strong enough for them: the design chooses
// neither. Such changes are tried out, so that the user learns which of them lead to a design that passes.
#include <string>

#include "building/lateral/WProgress.h"
#include "building/lateral/results/BuildingDesignResults.h"

class LayoutWorkspace;
struct LayoutContent;
class WStructure;

inline constexpr int MostWallsToTry = 40;  // with more walls, trials take too long

// Returns a warning if a wall may be missing between two blocks, as between house and garage, and a check fails on that
// line. Otherwise returns an empty text.
std::string FindMissingWall(const WStructure& structure, const BuildingDesignResults& failed);

// Returns a sentence about what to enter. It is empty if no change is enough, or
// if the building is too large for trials. `progress`: may end the trials early; then the sentence has no meaning.
std::string FindRemedy(const LayoutContent& content, const BuildingDesignResults& failed,
                       const LayoutWorkspace& workspace, WProgress& progress);
