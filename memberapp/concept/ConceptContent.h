#pragma once
// What a concept document holds, without any window.
#include <string>

#include "common/settings/ViewOptions.h"
#include "common/settings/WSSettings.h"
#include "memberapp/concept/ConceptPlan.h"

class WDefaultMembers;

enum class PlanEditMode : int { Wall = 1280, Grid, Column, Beam, Joist, Load, Reactions };

struct PlanFrame {
  float xMin = 0, xMax = 0, yMax = 0, yMin = 0;    // the work area, stored lengths
  float left = 0, right = 0, top = 0, bottom = 0;  // what the window shows, feet or metres as the display
};

// How the plan was last shown. The views own it; the file keeps it.
struct PlanViewState {
  PlanFrame frame;
  double scale = 1;  // stored length per pixel = scale / zoom
  float zoom = 1;
  PlanEditMode editMode = PlanEditMode::Grid;
  int currentLevel = 0;
  ConceptViewOptions options;  // its work area is that of the frame
  int sectionOrientation = 1;
};

struct ConceptContent {
  static constexpr int CurrentFileVersion = 39;

  ConceptPlan plan;
  // Importance category and kind of storage load are analysis.ImportanceFactor and analysis.PermanentLiveType, the
  // temperature is gravity.TemperatureFactor.
  WSSavedSettings settings;
  PlanViewState view;
  std::string guid;
  int fileVersion = CurrentFileVersion;
};

// One level at 3 m or 10 ft, and a design group of each kind that has a material.
ConceptContent MakeNewConcept(const WSSettings& application, const WDefaultMembers& defaults,
                              const ConceptViewOptions& viewOptions = {});
