#pragma once
// Everything that the writer of a log gets. A log is a text on the results of a run, written after the run:
// writers compute nothing and read nothing else.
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
  const LayoutSettings& settings;  // of the same run
  std::string path = {};           // of the building; empty if it was never saved
  std::time_t time = 0;            // when the run ended
  LayoutFeatures features = GetLayoutFeatures();
};
