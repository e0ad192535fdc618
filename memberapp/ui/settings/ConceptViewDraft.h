#pragma once
#include "common/settings/ViewOptions.h"

// What the "View" page edits: the options for a concept's plan, or for the elevation that is shown.
struct ConceptViewDraft {
  enum class Window { Plan, EastWestElevation, NorthSouthElevation };

  ConceptViewOptions options;  // for an elevation WorkAreaY is the height, and the snap isn't used
  Window window = Window::Plan;
  float proportion = 0;  // width / height of the window; 0: the viewing area isn't widened to this
};
