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
  const WStructure& structure;     // the building in the run that the log describes
  const LayoutSettings& settings;  // the settings of the run that the log describes
  std::string path = {};           // path of the building's file; empty if it was never saved
  std::time_t time = 0;            // time at which the described run ended
  LayoutFeatures features = GetLayoutFeatures();
};
