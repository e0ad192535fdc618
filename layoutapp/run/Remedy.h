#pragma once
// A house that fails mostly lacks strong hold-downs, and studs that bear them: the design chooses neither. They are
// tried out, so that the user is told what leads to a design that passes.
#include <string>

#include "building/lateral/results/BuildingDesignResults.h"

struct HolddownProducts;
struct LayoutContent;

// What to enter, in a sentence; empty where nothing that is tried suffices, or the building is too large for trials.
std::string FindRemedy(const LayoutContent& content, const BuildingDesignResults& failed,
                       const HolddownProducts& products);
