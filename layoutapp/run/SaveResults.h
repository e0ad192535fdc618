#pragma once
// Saves the results of a run without a window next to the project, as in House Results OXR_12_0_0_7.csv.
#include "layoutapp/run/LayoutRun.h"

// `underOtherSettings`: also saves eight more designs, each with one changed setting.
void SaveResultFiles(const LayoutEditor& editor, const LayoutRunPlace& place, bool underOtherSettings);
