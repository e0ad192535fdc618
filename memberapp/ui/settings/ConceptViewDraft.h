#pragma once
#include "common/settings/ViewOptions.h"

// What the "View" page edits of a concept: the options of its plan, or of the elevation that is shown.
struct ConceptViewDraft {
  enum class Window { Plan, EastWestElevation, NorthSouthElevation };

  ConceptViewOptions options;  // of an elevation WorkAreaY is the height, and the snap does not count
  Window window = Window::Plan;
  float proportion = 0;  // width over height of the window, which the viewing area is widened to; 0 leaves it
};
