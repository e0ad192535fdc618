#pragma once
// KD of CSA O86 5.3.2: the longer a load acts, the less the wood resists.
#include "analysis/LoadTerms.h"
#include "member/checks/DesignRun.h"

struct LoadDuration {
  float factor = 1;
  float longShortRatio = -1;  // ratio of long-term to standard-term load; -1: it plays no part
  bool fromRatio = false;     // true: the long-term load is the larger one, so KD follows from the ratio

  KdFactors::Cell Cell() const { return {factor, longShortRatio}; }
};

// Returns KD of one combination from its effect at one place; for the place see WAnalysis::EffectsByLoadType.
// `ownWeight`: effect of the member's own weight there, without load factors.
LoadDuration CSALoadDuration(const DesignRun& run, const Candidate& candidate, int entry, LoadEffect effect,
                             int spanOrNode, float x, float ownWeight);
// Returns KD for effects that aren't part of the analysis. `effects`, `ownWeight`: without load factors.
LoadDuration CSALoadDuration(const DesignRun& run, const Candidate& candidate, int entry, const LoadFactors& effects,
                             float ownWeight);
// Returns KD for the wood on which a member bears. The member itself may be of steel.
LoadDuration CSALoadDurationOfWood(const DesignRun& run, int entry, LoadEffect effect, int spanOrNode, float x,
                                   float ownWeight);

// Returns KD of a combination, or nothing if it depends on the place.
std::optional<LoadDuration> CSAFixedDuration(const DesignRun& run, const Candidate& candidate, int entry);
// Returns the standard-term and the long-term part of a span's moments or shears, for each point of the curve.
const std::vector<TermPart>& CSACurveByTerm(const DesignRun& run, int entry, LoadEffect effect, int span);
// Returns KD for combinations in which it depends on the place. `ownWeight`: without load factors.
LoadDuration CSADurationOfParts(const DesignRun& run, const TermPart& loads, float ownWeight);

// Stores KD for the report.
void RecordDuration(const DesignRun& run, int entry, int row, KdFactors::Column column, const LoadDuration& duration,
                    MemberDesignData& results);
