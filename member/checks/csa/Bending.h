#pragma once
#include "member/checks/csa/AdjustedValues.h"
#include "member/checks/csa/LoadDuration.h"

// What a section carries in bending about one axis at one place.
struct CSAMomentResistance {
  float value = 0;  // Mr; InvalidSlenderness when CB exceeds its limit
  float KL = 1, KZb = 1, KZbg = 1;
  float unsupportedLength = 0, effectiveLength = 0, slenderness = 0;  // lu, Le, CB
  bool stabilityNotRequired = true;

  bool TooSlender() const { return value == InvalidSlenderness; }
};

// `duration`: KD. `interval`: between points of zero moment. O86 6.5.3 and 7.5.6.5.
CSAMomentResistance CSAResistMoment(const CSACase& design, float duration, bool positiveMoment, float modulus,
                                    float unsupported, float interval);

// The place of a span where the moment comes closest to its resistance.
struct CSAGoverningMoment {
  float ratio = 0, moment = 0;
  LoadDuration duration;
  CSAMomentResistance resistance;
};

// The moment at a support as part of its resistance there.
float CSABendingRatioAtSupport(const DesignRun& run, const Candidate& candidate, int entry, int support);

bool CSACheckBending(const DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results);
CSAGoverningMoment CSAFindGoverningMoment(const DesignRun& run, const Candidate& candidate, int entry, int span,
                                          const MemberDesignData& known);
