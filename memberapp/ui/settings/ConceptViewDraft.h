#pragma once
#include "common/settings/ViewOptions.h"

// What the "View" page edits: the options for a concept's plan, or for the elevation that is shown.
struct ConceptViewDraft {
  enum class Window { Plan, EastWestElevation, NorthSouthElevation };

  ConceptViewOptions options;  // for an elevation, WorkAreaY is its height, and the snap distance has no effect
  Window window = Window::Plan;
  // Width of the window divided by its height, to which a changed viewing area is fitted. 0: it isn't fitted.
  float proportion = 0;
};
