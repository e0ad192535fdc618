#pragma once
// Which pieces of the building's walls count, as its drawings ask.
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

// What the factor of slender pieces is called: it reduces their strength, or adjusts it.
std::string GetFactorWord(const LayoutDesignSettings& design);
