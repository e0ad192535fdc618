#pragma once
// What the user has selected in the plan, as indices in the lists of the structure.
#include <vector>

#include "building/structure/SupportSearch.h"

// A load that was entered on a beam, column, joist area or wall. Only the program that frames buildings has such loads.
struct LoadOnPart {
  FramingPart on;
  int position = -1;  // index among the loads on this part
  auto operator<=>(const LoadOnPart&) const = default;
};

struct LayoutSelection {
  std::vector<int> walls;  // the first is the reference wall, whose dimensions are shown and entered
  // True: the program has selected the walls, because a load was added to them. The next load then acts on one of them
  // or elsewhere, but not on each of them.
  bool wallsOfLoad = false;
  int opening = -1;  // index among the openings of the reference wall
  int block = -1;
  std::vector<int> beams, columns, joistAreas;
  int framed = -1;         // a stud or joist: index in the only selected wall or joist area
  std::vector<int> loads;  // loads on the building
  std::vector<LoadOnPart> memberLoads;

  int GetReferenceWall() const { return walls.empty() ? -1 : walls.front(); }
  bool operator==(const LayoutSelection&) const = default;
};

// Returns the list of selected beams, columns or joist areas, for use as selection.*GetFramingList(kind).
constexpr std::vector<int> LayoutSelection::*GetFramingList(FramingKind kind) {
  return kind == FramingKind::Beam     ? &LayoutSelection::beams
         : kind == FramingKind::Column ? &LayoutSelection::columns
                                       : &LayoutSelection::joistAreas;
}
