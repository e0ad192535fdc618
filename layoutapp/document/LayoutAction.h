#pragma once
// What the user works on in the plan: one at a time, each with an input form of its own. Stored.
enum class LayoutAction : int {
  Import = 0,  // a picture below the plan
  Blocks = 1,
  Walls = 2,
  JoistAreas = 4,
  Openings = 5,
  Roofs = 6,
  Generation = 7,
  Loads = 8,
  Results = 9,  // only in files: never the current action
  Beams = 11,
  Columns = 12,
};
