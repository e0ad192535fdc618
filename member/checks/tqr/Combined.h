#pragma once
#include "member/checks/tqr/AdjustedValues.h"

// Compression and bending in one plane, TQR 3.9.2 and 15.4. All as parts of their resistance: the axial force, the
// moment of side loads, that of an eccentric axial load, and the axial force as part of the buckling load in that
// plane.
struct TQRInteraction {
  float axial = 0, side = 0, eccentric = 0, buckling = 0;
  float Ratio() const;  // NoResistance when the member buckles
};

// fc/FcE2 + (fb1/FbE)², of those parts.
inline float TQRSidewaysBuckling(float axial, float bending) {
  return axial + bending * bending;
}

bool TQRCheckCombined(const DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results);

// EIapp-min of a wall panel of that effective length, TQR 10.4.1.
float TQRPanelMinimumStiffness(const Candidate& candidate, float length);
