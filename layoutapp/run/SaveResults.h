#pragma once
// Saves the results of a run without a window next to the project, as in House Results OXR_12_0_0_7.csv.
#include "layoutapp/run/LayoutRun.h"

// Saves the results of the building's design in files next to the project. `underOtherSettings`: also makes eight more
// designs, each with one changed setting, and saves their results.
void SaveResultFiles(const LayoutEditor& editor, const LayoutRunPlace& place, bool underOtherSettings);
