#pragma once
// Finds what holds down the ends of a wall's segments.
#include "building/lateral/LateralRun.h"

struct PieceEnd {
  // The user's input for this end of the wall, or for this side of the opening.
  const WOpeningSide* side = nullptr;
  int opening = -1;    // the opening next to this end; -1: the end of the wall
  float position = 0;  // of the segment's edge, along the wall

  // The hold-down product, or the rod, that restrains this end. Both are null if nothing does.
  const WHolddown* holddown = nullptr;
  const WTiedownComponents* tiedown = nullptr;
  int product = NoRestraint;           // reference number of the hold-down; DefaultRestraint for the default one
  WHolddown::Choice capacity;          // capacity of the hold-down on the end studs of this wall
  float postWidth = 0, postDepth = 0;  // size of the end studs together
};
// Returns what holds down an end of a segment. `segment`: position in the wall's results. For a perforated wall, the
// ends are those of its first and last segment that counts.
PieceEnd GetPieceEnd(const LateralRun& run, int wall, int segment, int end, WForceGroup group);

// Returns the number of end studs; next to a rod, those on both sides of it.
int CountEndStuds(const WOpeningSide& side);

// Returns the end of each segment that a force lifts: 0 is the start.
constexpr int GetTensionEnd(DesignRow row) {
  return GetSide(row) == WWindSide::Side1 ? 0 : 1;
}
