#pragma once
// Finds the rules that decide which segments of a wall count, for drawings.
#include "building/lateral/SheathedLength.h"
#include "layoutapp/drawing/DrawingInput.h"

class WallRules {
 public:
  explicit WallRules(const DrawingInput& input);
  PieceRules Of(const WShearWall& wall) const;

 private:
  const DrawingInput& input_;
  int category_;
};

// Returns the abbreviation for the factor of slender segments, which depends on how forces are shared between walls.
std::string GetFactorWord(const LayoutDesignSettings& design);
