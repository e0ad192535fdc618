#pragma once
// KD of CSA O86 5.3.2: the longer a load acts, the less the wood carries.
#include "analysis/LoadTerms.h"
#include "member/checks/DesignRun.h"

struct LoadDuration {
  float factor = 1;
  float longShortRatio = -1;  // long-term to standard-term load, -1 where it plays no part
  bool fromRatio = false;     // the long-term load is the larger one

  KdFactors::Cell Cell() const { return {factor, longShortRatio}; }
};

// KD of one combination by its effect at one place, as in WAnalysis::EffectsByLoadType. `ownWeight`: the effect of the
// own weight there, without factors.
LoadDuration CSALoadDuration(const DesignRun& run, const Candidate& candidate, int entry, LoadEffect effect,
                             int spanOrNode, float x, float ownWeight);
// The same for effects that are no part of the analysis, without factors.
LoadDuration CSALoadDuration(const DesignRun& run, const Candidate& candidate, int entry, const LoadFactors& effects,
                             float ownWeight);
// KD for the wood that a member bears on, which may be of steel itself.
LoadDuration CSALoadDurationOfWood(const DesignRun& run, int entry, LoadEffect effect, int spanOrNode, float x,
                                   float ownWeight);

// None where KD depends on the place.
std::optional<LoadDuration> CSAFixedDuration(const DesignRun& run, const Candidate& candidate, int entry);
// The parts of a span's moments or shears, one for each point of the curve.
const std::vector<TermPart>& CSACurveByTerm(const DesignRun& run, int entry, LoadEffect effect, int span);
// Where KD depends on the place. `ownWeight`: without factors.
LoadDuration CSADurationOfParts(const DesignRun& run, const TermPart& loads, float ownWeight);

// Keeps it for the report.
void RecordDuration(const DesignRun& run, int entry, int row, KdFactors::Column column, const LoadDuration& duration,
                    MemberDesignData& results);
