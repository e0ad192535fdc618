#pragma once
// The contents of a concept document, independent of any window.
#include <string>

#include "common/settings/ViewOptions.h"
#include "common/settings/WSSettings.h"
#include "memberapp/concept/ConceptPlan.h"

class WDefaultMembers;

enum class PlanEditMode : int { Wall = 1280, Grid, Column, Beam, Joist, Load, Reactions };

struct PlanFrame {
  float xMin = 0, xMax = 0, yMax = 0, yMin = 0;    // the area in which the user draws, in stored lengths
  float left = 0, right = 0, top = 0, bottom = 0;  // the visible part of the plan, in displayed feet or metres
};

// How the plan was last shown. The views maintain this, and files store it.
struct PlanViewState {
  PlanFrame frame;
  double scale = 1;  // stored length per pixel = scale / zoom
  float zoom = 1;
  PlanEditMode editMode = PlanEditMode::Grid;
  int currentLevel = 0;
  // Options of the settings page "View". Files leave out the size of the area, which `frame` has.
  ConceptViewOptions options;
  int sectionOrientation = 1;
};

struct ConceptContent {
  static constexpr int CurrentFileVersion = 39;

  ConceptPlan plan;
  // Includes three values that belong to the whole building: the importance category in analysis.ImportanceFactor, the
  // kind of storage load in analysis.PermanentLiveType, and the temperature in gravity.TemperatureFactor.
  WSSavedSettings settings;
  PlanViewState view;
  std::string guid;
  int fileVersion = CurrentFileVersion;
};

// Makes the content of a new concept: a plan with one level, 3 m or 10 ft high, and with the default design groups.
// There is one for each kind of member, such as joists or columns, if the database has a material for it.
ConceptContent MakeNewConcept(const WSSettings& application, const WDefaultMembers& defaults,
                              const ConceptViewOptions& viewOptions = {});
