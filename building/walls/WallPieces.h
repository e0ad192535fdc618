#pragma once
// The full-height segments of a wall, between its openings.
#include <vector>

#include "building/walls/WShearWall.h"

struct WallPiece {
  float start = 0, end = 0;                   // coordinates, like GetStart and GetEnd of the wall
  float length = 0;                           // in plan, also for skew walls
  int openingBefore = -1, openingAfter = -1;  // indices of openings; -1: at the wall's end
  WPoint startPoint, endPoint;                // of the segment's bottom edge

  bool IsAtWallStart() const { return openingBefore == -1; }
  bool IsAtWallEnd() const { return openingAfter == -1; }
};

// Returns the segments of a wall in order: one more than it has openings. A
// segment between touching openings has length 0.
std::vector<WallPiece> GetPieces(const WShearWall& wall);
