#pragma once
#include "member/checks/csa/AdjustedValues.h"
#include "member/checks/csa/LoadDuration.h"

// The moment resistance of a section about one axis at one place.
struct CSAMomentResistance {
  float value = 0;  // Mr; InvalidSlenderness if CB exceeds its limit
  float KL = 1, KZb = 1, KZbg = 1;
  float unsupportedLength = 0, effectiveLength = 0, slenderness = 0;  // lu, Le, CB
  bool stabilityNotRequired = true;

  bool TooSlender() const { return value == InvalidSlenderness; }
};

// Returns the moment resistance, O86 6.5.3 and 7.5.6.5. `duration`: KD.
// `interval`: length between points of zero moment.
CSAMomentResistance CSAResistMoment(const CSACase& design, float duration, bool positiveMoment, float modulus,
                                    float unsupported, float interval);

// The moment of a span that comes closest to its resistance.
struct CSAGoverningMoment {
  float ratio = 0, moment = 0;
  LoadDuration duration;
  CSAMomentResistance resistance;
};

// Returns the moment at a support divided by its resistance there.
float CSABendingRatioAtSupport(const DesignRun& run, const Candidate& candidate, int entry, int support);

bool CSACheckBending(const DesignRun& run, const Candidate& candidate, int entry, int span, MemberDesignData& results);
CSAGoverningMoment CSAFindGoverningMoment(const DesignRun& run, const Candidate& candidate, int entry, int span,
                                          const MemberDesignData& known);
