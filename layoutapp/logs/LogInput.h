#pragma once
// All that the writer of a log is told. A log is text made after its run from what the run found: writers compute
// nothing and ask nobody.
#include <ctime>
#include <string>

#include "building/lateral/results/BuildingDesignResults.h"
#include "building/lateral/results/LoadGenerationResult.h"
#include "building/structure/WStructure.h"
#include "common/edition/LayoutFeatures.h"
#include "layoutapp/document/LayoutResults.h"

struct LogInput {
  const LayoutResults& results;
  const WStructure& structure;     // of the run that the log is about
  const LayoutSettings& settings;  // likewise
  std::string path = {};           // of the building; empty for one that was never saved
  std::time_t time = 0;            // when the run ended
  LayoutFeatures features = GetLayoutFeatures();
};
