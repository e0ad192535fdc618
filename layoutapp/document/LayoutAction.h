#pragma once
// The kind of object that the user works on in the plan. There is one at a time, and each
// has an input form. Files store the numbers.
enum class LayoutAction : int {
  Import = 0,  // a picture below the plan
  Blocks = 1,
  Walls = 2,
  JoistAreas = 4,
  Openings = 5,
  Roofs = 6,
  Generation = 7,
  Loads = 8,
  Results = 9,  // only in files, never the current action
  Beams = 11,
  Columns = 12,
};
