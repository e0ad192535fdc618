#pragma once
// The load that a group of shear plates has to resist, its place in the member, and one
// layout for it. In millimetres and kilonewtons.
#include "connection/module/dowels/DowelTask.h"
#include "connection/module/shearplates/ShearPlateRules.h"

inline int DivideRoundUp(int a, int b) {
  return b == 0 ? 0 : (a + b - 1) / b;
}

// Rows are parallel to the load. All rows are full except the last. If staggered, every second row has one shear plate
// less, and is shifted by half a spacing. Values of 0 are not chosen yet.
struct ShearPlateLayout {
  int size = 0;
  int total = 0, rows = 0;
  float rowSpacing = 0, spacing = 0;  // distances between rows, and within a row
  float edgeDistance = 0;             // from the loaded edge to the centre of the nearest shear plate
  float endDistance = 0;
  float thickness = 0;  // thickness of the steel plate
  bool staggered = false;

  const ShearPlateSize& GetSize() const { return GetShearPlateSize(size); }
  int GetPerRow() const { return DivideRoundUp(total, rows); }
  float GetRowLength() const { return GetRowSpan(GetPerRow(), spacing); }
  float GetRowSpread() const { return GetRowSpan(rows, rowSpacing); }
  float GetPlateWidth() const { return GetRowSpread() + 2 * GetShearPlateEdgeDistance(GetSize()); }

  bool IsArrangementAllowed() const;  // false if a row would be empty
  int GetShortRowNumber() const;      // the number of rows that have fewer shear plates than the others
  int GetShortRowCount() const;       // the number of shear plates in each short row
  bool IsShortRow(int row) const;
  int GetRowCount(int row) const { return IsShortRow(row) ? GetShortRowCount() : GetPerRow(); }
  float GetShortRowShift() const { return staggered && GetShortRowNumber() > 0 ? spacing / 2 : 0; }
};

struct ShearPlateTask {
  const ModuleSettings& settings;
  const IMember& member;
  float load = 0;       // load on all steel plates together
  float angle = 0;      // angle between load and grain, radians
  int groups = 1;       // groups with this layout that share the load
  int faces = 1;        // faces of the member with shear plates on the same bolts
  int sideMembers = 1;  // steel plates that the same bolts hold

  float GetParallelLoad() const { return load * std::cos(angle); }
  float GetPerpendicularLoad() const { return load * std::sin(angle); }
};

// The rectangular area of a member in which the steel plates have to lie. The load
// is parallel or perpendicular to the grain.
struct ShearPlateRoom {
  float length = 0;         // length of the longest possible steel plate, along the grain
  float endToPlateEnd = 0;  // distance from the member's end to the far end of the longest steel plate
  float loadedOffset = 0, unloadedOffset = 0;  // strips at the edges of the member that steel plates must not cover
};
