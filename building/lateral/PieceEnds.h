#pragma once
// What stands at the ends of a wall's pieces to hold them down.
#include "building/lateral/LateralRun.h"

struct PieceEnd {
  const WOpeningSide* side = nullptr;  // as entered: of the wall's end, or of the opening beside
  int opening = -1;                    // beside which the end lies; -1 at the wall's end
  float position = 0;                  // of the piece's edge, along the wall

  // Null without one, and where the other kind holds.
  const WHolddown* holddown = nullptr;
  const WTiedownComponents* tiedown = nullptr;
  int product = NoRestraint;           // reference number of the hold-down; DefaultRestraint for the default one
  WHolddown::Choice capacity;          // of the hold-down on the studs that stand there
  float postWidth = 0, postDepth = 0;  // of these studs
};
// `segment`: position in the wall's results. A perforated wall is held at the first and the last piece that counts.
PieceEnd GetPieceEnd(const LateralRun& run, int wall, int segment, int end, WForceGroup group);

// Beside a rod those on either side of it.
int CountEndStuds(const WOpeningSide& side);

// The end that a force lifts: 0 the start of its pieces.
constexpr int GetTensionEnd(DesignRow row) {
  return GetSide(row) == WWindSide::Side1 ? 0 : 1;
}
