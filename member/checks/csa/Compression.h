#pragma once
#include "member/checks/csa/AdjustedValues.h"

// The compression resistance of a wood column, and the direction that governs it.
struct CSACompression {
  enum Governing { Depth = 0, Width = 1, SinglePly = 2 };
  struct Direction {
    float slenderness = 0, KZc = 1, KC = 1;
    float resistance = 0;  // compression resistance Pr
    bool tooSlender = false;
  };
  std::array<Direction, 3> directions;
  Governing governing = Depth;
  float resistance = 0;
  float builtUpFactor = 1;
  bool tooSlender = false;

  const Direction& Decisive() const { return directions[governing]; }
};

// Returns Pr, O86 6.5.5 and 7.5.8, for panels 8.4.5.
CSACompression CSAResistCompression(const CSACase& design, int span, float duration);

// Returns PE of O86 6.5.9: the load under which a column buckles in the plane in which it bends. It is
// infinite if the column is braced continuously.
float CSAEulerLoad(const CSACase& design, int span);
