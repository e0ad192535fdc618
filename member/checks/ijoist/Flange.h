#pragma once
// The flange of an I-joist that a moment compresses. It acts as a column between its lateral supports. The web prevents
// buckling in the vertical direction. TQR 7.3.5, O86 15.2.
#include "member/checks/DesignRun.h"

struct CompressedFlange {
  float slenderness = 0;  // 0: restrained along its whole length
  float modulus = 0;      // modulus of elasticity E
  float stress = 0;       // under a unit moment

  bool IsHeld() const { return slenderness <= 0; }
};

// Returns the compressed flange at a place: the upper one if `positive`, otherwise the lower one. A support restrains
// the lower flange up to the points of zero moment on both sides of it, unless wind lifts the joist there.
CompressedFlange FindCompressedFlange(const DesignRun& run, const Candidate& candidate, int entry, int span, float x,
                                      bool positive);
