#pragma once
#include "member/checks/tqr/AdjustedValues.h"

// Compression and bending in one plane, TQR 3.9.2 and 15.4. Each value is a ratio to the resistance: of the axial
// force, of the moment by lateral loads and of that by an eccentric axial load. `buckling` is the ratio of the axial
// force to the buckling load in this plane.
struct TQRInteraction {
  float axial = 0, side = 0, eccentric = 0, buckling = 0;
  float Ratio() const;  // NoResistance if the member buckles
};

// Returns fc/FcE2 + (fb1/FbE)² for the ratios fc/FcE2 and fb1/FbE.
inline float TQRSidewaysBuckling(float axial, float bending) {
  return axial + bending * bending;
}

bool TQRCheckCombined(const DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results);

// Returns Ft' by TQR 3.8.1; 0 for products without a tension strength.
float TQRTensionStrength(const TQRCase& design);

// Returns EIapp-min of a wall panel with this effective length, TQR 10.4.1.
float TQRPanelMinimumStiffness(const Candidate& candidate, float length);
