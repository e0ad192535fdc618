#pragma once
// The full-height pieces of a wall, between its openings.
#include <vector>

#include "building/walls/WShearWall.h"

struct WallPiece {
  float start = 0, end = 0;                   // along the wall, as GetStart and GetEnd of the wall
  float length = 0;                           // in plan, also of skew walls
  int openingBefore = -1, openingAfter = -1;  // positions in the wall's openings; -1 at the wall's end
  WPoint startPoint, endPoint;                // of its bottom edge

  bool IsAtWallStart() const { return openingBefore == -1; }
  bool IsAtWallEnd() const { return openingAfter == -1; }
};

// One more than the wall has openings, in their order; a piece between touching openings has no length.
std::vector<WallPiece> GetPieces(const WShearWall& wall);
