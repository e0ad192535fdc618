#pragma once
// What the runs have found about a building. Positions in them hold for the structure that they carry, whatever has
// been drawn since.
#include <ctime>
#include <map>
#include <memory>
#include <string>

#include "common/settings/layout/LayoutSettings.h"

struct BuildingDesignResults;
struct FramingLoads;
struct LoadGenerationResult;

// How the loads of the drawing came about; undone with them.
struct GenerationResults {
  std::shared_ptr<const LoadGenerationResult> generation;  // null: loads were not generated since the file was opened
  LayoutSettings generationSettings;
  std::time_t generationTime = 0;  // when the run ended
  // Logs of runs before that one, by their extension, where their loads are still there.
  std::map<std::string, std::string> earlierLogs;
};

struct LayoutResults : GenerationResults {
  std::shared_ptr<const BuildingDesignResults> design;  // null: not designed
  LayoutSettings settings;                              // of the design
  std::time_t designTime = 0;

  std::string framing;  // the report of the last design of beams, columns, joists and studs

  std::shared_ptr<const FramingLoads> framingLoads;  // what has come down from above; null: not asked for

  // The forces alone, for the views: made anew after each change of the drawing, once there are loads.
  std::shared_ptr<const BuildingDesignResults> forces;

  // The states of the drawing for which they were made, as LayoutEditor::GetDrawingState counts them.
  int designState = 0, forcesState = 0, framingState = 0, framingLoadsState = 0;
};
