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

// Returns the word for the factor of slender segments: it reduces their strength, or adjusts it.
std::string GetFactorWord(const LayoutDesignSettings& design);
