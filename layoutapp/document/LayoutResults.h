#pragma once
// The results of the runs for a building. Indices in them refer to the structure that is stored with
// them, even if the drawing has changed since.
#include <ctime>
#include <map>
#include <memory>
#include <string>

#include "common/settings/layout/LayoutSettings.h"

struct BuildingDesignResults;
struct FramingLoads;
struct LoadGenerationResult;

// How the loads in the drawing were generated. Undo restores these results together with the loads.
struct GenerationResults {
  std::shared_ptr<const LoadGenerationResult> generation;  // null: no loads were generated since the file was opened
  LayoutSettings generationSettings;
  std::time_t generationTime = 0;  // when the run ended
  // Logs of earlier runs whose loads are still there, by file extension.
  std::map<std::string, std::string> earlierLogs;
};

struct LayoutResults : GenerationResults {
  std::shared_ptr<const BuildingDesignResults> design;  // null: not designed
  LayoutSettings settings;                              // settings of the design
  std::time_t designTime = 0;

  std::string framing;  // report of the last design of beams, columns, joists and studs

  std::shared_ptr<const FramingLoads> framingLoads;  // loads that members get from above; null: not requested

  // Forces without a design, for the views. If there are loads, they are
  // computed again after each change of the drawing.
  std::shared_ptr<const BuildingDesignResults> forces;

  // The states of the drawing to which these results belong, as LayoutEditor::GetDrawingState counts them.
  int designState = 0, forcesState = 0, framingState = 0, framingLoadsState = 0;
};
