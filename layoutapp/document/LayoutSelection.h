#pragma once
// What the user has picked in the plan, as positions in the lists of the structure.
#include <vector>

#include "building/structure/SupportSearch.h"

// In a program that frames buildings: a load that was entered on a beam, a column, a joist area or a wall.
struct LoadOnPart {
  FramingPart on;
  int position = -1;  // among the loads on it
  auto operator<=>(const LoadOnPart&) const = default;
};

struct LayoutSelection {
  std::vector<int> walls;  // the first one is the reference: dimensions are shown and entered for it
  int opening = -1;        // of the reference wall
  int block = -1;
  std::vector<int> beams, columns, joistAreas;
  int framed = -1;         // a stud or joist: its position in the only selected wall or joist area
  std::vector<int> loads;  // of the building
  std::vector<LoadOnPart> memberLoads;

  int GetReferenceWall() const { return walls.empty() ? -1 : walls.front(); }
  bool operator==(const LayoutSelection&) const = default;
};

// selection.*GetFramingList(kind): what is selected of the beams, columns or joist areas.
constexpr std::vector<int> LayoutSelection::*GetFramingList(FramingKind kind) {
  return kind == FramingKind::Beam     ? &LayoutSelection::beams
         : kind == FramingKind::Column ? &LayoutSelection::columns
                                       : &LayoutSelection::joistAreas;
}
