#pragma once
// The results of the analysis in the form that the checks read. The member's own weight isn't a load of the analysis,
// since it differs from candidate to candidate. Instead, combination 0 holds the effects of a weight of one unit of
// force per length. The curves below give these effects at the same places as the effects of the loads, multiplied by
// the dead load factor of the combination.
#include <span>
#include <utility>
#include <vector>

#include "analysis/AnalysisResults.h"

struct WeightedPoint {
  float x = 0;  // from the left node of the span
  float loads = 0;
  float ownWeight = 0;  // effect of an own weight of 1 per length

  float Total(float weight) const { return loads + weight * ownWeight; }
};

// Deflections under service loads, for the stiffness that the analysis used. Upward is positive.
struct WeightedDeflection {
  float x = 0;
  float total = 0, live = 0, permanent = 0;  // a load may be both live and permanent
  float occupancy = 0;                       // of occupancy live load alone
  float ownWeight = 0;                       // for an own weight of 1 per length
  float stiffness = 0;                       // EI that the analysis used at this place
};

// Canada: the parts of a moment, shear or reaction that come from standard-term and from long-term loads. Without load
// factors, and without the member's own weight.
struct TermPart {
  float standard = 0, lasting = 0;
};

// Canada: the parts of a moment, shear or axial force at one place of a span.
struct EffectByTerm {
  LoadEffect effect = LoadEffect::Shear;
  float x = 0;
  TermPart parts;
};

// Canada: the total load Wf on a glulam beam and the shear load coefficient CV. `weight`: the own weight
// per length for which they were calculated.
struct WholeBeamShear {
  float weight = -1;
  float totalLoad = 0, loadCoefficient = 0;
  TermPart byTerm{};  // the total load by its duration, without load factors; empty if KD doesn't depend on it
};

// The curves of one span under one combination. The mutable members are caches: the checks fill them, since the next
// span or the next section of a search needs the same values.
struct SpanCurves {
  std::vector<WeightedPoint> moments, shears;
  std::vector<WeightedDeflection> deflections;  // empty if the combination is only for strength
  mutable std::vector<EffectByTerm> effectsByTerm{};
  mutable std::vector<TermPart> momentsByTerm{}, shearsByTerm{};
};

// One combination of an analysis.
struct AnalysedCombination {
  const WAnalysis* analysis = nullptr;
  int entry = 0;
  explicit operator bool() const { return analysis != nullptr; }
};
void FindResults(const AnalysedCombination& from, size_t span, std::vector<SpanCurves>& spans);

struct CombinationCurves {
  ReadBySpan<SpanCurves, AnalysedCombination> spans;
  WeightedPoint axialForce;              // tension positive
  std::vector<WeightedPoint> reactions;  // by support, uplift negative
  float deadFactor = 1;                  // dead load factor that is part of `ownWeight`
  mutable WholeBeamShear wholeBeamShear;
  mutable std::vector<TermPart> reactionsByTerm;  // by support; empty until the first one is read
};

using DesignCurves = std::vector<CombinationCurves>;  // by combination, with the same indices as in the analysis

// Returns the curves of all combinations. The analysis must exist as long as they do.
DesignCurves CollectDesignCurves(const WAnalysis& analysis);
// Adds the curves of the combinations that the analysis has got since `curves` were collected.
void AddDesignCurves(const WAnalysis& analysis, DesignCurves& curves);

// Returns the position of a point on the curve. Where the curve jumps, two points share one position: the result is
// then slightly left of the jump for the first point, and slightly right of it for the second one.
float PlaceBesideJump(const std::vector<WeightedPoint>& curve, int point);

// Adds `factor` times the values in `from`, of which there are as many as in `sum`.
void AddScaled(std::span<float> sum, const double* from, float factor);

// Interpolates linearly between the points. Beyond its ends, the curve keeps the value of its first or last point.
WeightedPoint InterpolateAt(const std::vector<WeightedPoint>& curve, float x);
