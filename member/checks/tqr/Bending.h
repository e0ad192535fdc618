#pragma once
#include "member/checks/tqr/AdjustedValues.h"

// The bending resistance of a section about one axis, with the factors in it.
struct TQRMomentResistance {
  float value = 0;     // the resisting moment; InvalidSlenderness if RB exceeds its limit
  float strength = 0;  // moment resistance without CL and CV
  float CL = 1, CV = 1;
  float effectiveLength = 0, slenderness = 0;  // le, RB
  float buckling = 0;                          // FbE
  bool stabilityNotRequired = false;

  bool TooSlender() const { return value == InvalidSlenderness; }
};

// Returns the bending resistance by TQR 3.3. `strength`: Fb with all factors except those for stability, volume and
// flat use. `unbraced`: distance between lateral supports. `interval`: distance between points of zero moment.
TQRMomentResistance TQRAllowableMoment(const TQRCase& design, SectionAxis axis, float strength, float modulus,
                                       float unbraced, float interval, int span);

// Returns the distance between points of zero moment for glulam, whose CV depends on it; 0 for other materials.
float GetIntervalForVolume(const TQRCase& design, int span, float x);

// Returns the adjusted Fb of the face in tension, for bending about this axis.
float TQRBendingStrength(const TQRCase& design, SectionAxis axis, bool positiveMoment);

bool TQRCheckBending(const DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results);
