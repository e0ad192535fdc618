#pragma once
// What a group of shear plates has to do, and one way to lay it out. Millimetres and kilonewtons.
#include "connection/module/dowels/DowelTask.h"
#include "connection/module/shearplates/ShearPlateRules.h"

inline int DivideRoundUp(int a, int b) {
  return b == 0 ? 0 : (a + b - 1) / b;
}

// Rows run along the load. They are full but for the last; staggered, every other one has one less and is shifted by
// half a spacing. 0 is a value not yet chosen.
struct ShearPlateLayout {
  int size = 0;
  int total = 0, rows = 0;
  float rowSpacing = 0, spacing = 0;  // between the rows; within a row
  float edgeDistance = 0;             // from the loaded edge to the nearest centre
  float endDistance = 0;
  float thickness = 0;  // of the steel plate
  bool staggered = false;

  const ShearPlateSize& GetSize() const { return GetShearPlateSize(size); }
  int GetPerRow() const { return DivideRoundUp(total, rows); }
  float GetRowLength() const { return GetRowSpan(GetPerRow(), spacing); }
  float GetRowSpread() const { return GetRowSpan(rows, rowSpacing); }
  float GetPlateWidth() const { return GetRowSpread() + 2 * GetShearPlateEdgeDistance(GetSize()); }

  bool IsArrangementAllowed() const;  // no row stays empty
  int GetShortRowNumber() const;      // how many rows are short
  int GetShortRowCount() const;       // how many shear plates each of them has
  bool IsShortRow(int row) const;
  int GetRowCount(int row) const { return IsShortRow(row) ? GetShortRowCount() : GetPerRow(); }
  float GetShortRowShift() const { return staggered && GetShortRowNumber() > 0 ? spacing / 2 : 0; }
};

struct ShearPlateTask {
  const ModuleSettings& settings;
  const IMember& member;
  float load = 0;       // on all plates together
  float angle = 0;      // to the grain, radians
  int groups = 1;       // times that the layout carries the load
  int faces = 1;        // of the member, with shear plates on the same bolts
  int sideMembers = 1;  // steel plates on the same bolts

  float GetParallelLoad() const { return load * std::cos(angle); }
  float GetPerpendicularLoad() const { return load * std::sin(angle); }
};

// A rectangular place on a member, for a load along or across its grain.
struct ShearPlateRoom {
  float length = 0;                            // along the grain, of the longest steel plate
  float endToPlateEnd = 0;                     // from the member's end to the far end of that plate
  float loadedOffset = 0, unloadedOffset = 0;  // kept free of plate at the member's edges
};
