#pragma once
// The flange of an I-joist that a moment compresses: a column between its lateral supports, which the web holds against
// buckling up and down. TQR 7.3.5, O86 15.2.
#include "member/checks/DesignRun.h"

struct CompressedFlange {
  float slenderness = 0;  // 0: held all along
  float modulus = 0;      // E
  float stress = 0;       // under a moment of one

  bool IsHeld() const { return slenderness <= 0; }
};

// `positive`: the upper flange. The lower one is held over a support on which the joist presses, as far as the moment
// there reaches; where wind lifts the joist it is not.
CompressedFlange FindCompressedFlange(const DesignRun& run, const Candidate& candidate, int entry, int span, float x,
                                      bool positive);
