#pragma once
#include "member/checks/tqr/AdjustedValues.h"

// What a section carries in bending about one axis.
struct TQRMomentResistance {
  float value = 0;     // InvalidSlenderness when RB exceeds its limit
  float strength = 0;  // as a moment, without CL and CV
  float CL = 1, CV = 1;
  float effectiveLength = 0, slenderness = 0;  // le, RB
  float buckling = 0;                          // FbE
  bool stabilityNotRequired = false;

  bool TooSlender() const { return value == InvalidSlenderness; }
};

// `strength`: Fb with all factors but stability, volume and flat use. `unbraced`: between lateral supports;
// `interval`: between points of zero moment. TQR 3.3.
TQRMomentResistance TQRAllowableMoment(const TQRCase& design, SectionAxis axis, float strength, float modulus,
                                       float unbraced, float interval, int span);

// The length between points of zero moment, where CV asks for it.
float GetIntervalForVolume(const TQRCase& design, int span, float x);

// Fb of the face in tension with its factors, about the axis in which the member is loaded.
float TQRBendingStrength(const TQRCase& design, SectionAxis axis, bool positiveMoment);

// What the member resists at one place of a span, about the axis in which it is loaded.
TQRMomentResistance TQRMomentResistanceAt(const TQRCase& design, int span, float x, bool positiveMoment, float modulus);

bool TQRCheckBending(const DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results);
