#pragma once
// What the user has picked in the plan, as positions in the lists of the structure.
#include <vector>

struct LayoutSelection {
  std::vector<int> walls;  // the first one is the reference: dimensions are shown and entered for it
  int opening = -1;        // of the reference wall
  int block = -1;
  std::vector<int> beams, columns, joistAreas;
  std::vector<int> loads;

  int GetReferenceWall() const { return walls.empty() ? -1 : walls.front(); }
  bool operator==(const LayoutSelection&) const = default;
};
