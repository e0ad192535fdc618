#pragma once
// What the runs have found about a building. Positions in them hold for the structure that they carry, whatever has
// been drawn since.
#include <ctime>
#include <memory>

#include "common/settings/layout/LayoutSettings.h"

struct BuildingDesignResults;
struct FramingLoads;
struct LoadGenerationResult;

struct LayoutResults {
  std::shared_ptr<const LoadGenerationResult> generation;  // null: loads were not generated since the file was opened
  std::shared_ptr<const BuildingDesignResults> design;     // null: not designed
  LayoutSettings settings;                                 // of the design
  LayoutSettings generationSettings;
  std::time_t designTime = 0, generationTime = 0;  // when the runs ended

  std::string framing;  // the report of the last design of beams, columns, joists and studs

  std::shared_ptr<const FramingLoads> framingLoads;  // what has come down from above; null: not asked for

  // The forces alone, for the views: made anew after each change of the drawing, once there are loads.
  std::shared_ptr<const BuildingDesignResults> forces;

  // The states of the drawing for which they were made, as LayoutEditor::GetDrawingState counts them.
  int designState = 0, forcesState = 0, framingState = 0, framingLoadsState = 0;
};
