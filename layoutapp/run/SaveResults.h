#pragma once
// The results of a run without a window, beside the project: "House Results OXR_12_0_0_7.csv".
#include "layoutapp/run/LayoutRun.h"

// With `underOtherSettings` eight more, each designed from a copy of the settings in which one is changed.
void SaveResultFiles(const LayoutEditor& editor, const LayoutRunPlace& place, bool underOtherSettings);
