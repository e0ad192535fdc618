#pragma once
// The analysis as the checks read it. The member's own weight is no load of the analysis, since every candidate has
// another: combination 0 holds the effects of one unit of force per length. Here they stand beside those of the loads,
// at the same places and with the combination's factor on dead load.
#include <vector>

#include "analysis/AnalysisResults.h"

struct WeightedPoint {
  float x = 0;  // from the span's left node
  float loads = 0;
  float ownWeight = 0;  // per unit of weight

  float Total(float weight) const { return loads + weight * ownWeight; }
};

// Service deflections for the stiffness of the analysis, upward positive.
struct WeightedDeflection {
  float x = 0;
  float total = 0, live = 0, permanent = 0;  // a load may be both live and permanent
  float occupancy = 0;                       // of the live load proper
  float ownWeight = 0;                       // per unit of weight
  float stiffness = 0;                       // EI of the analysis there
};

// Canada: the effect of the loads at one place by their term, without factors and without the own weight.
struct EffectByTerm {
  LoadEffect effect = LoadEffect::Shear;
  int spanOrNode = 0;
  float x = 0;
  float standard = 0, lasting = 0;
};

// Canada: the same at each point of a curve.
struct TermPart {
  float standard = 0, lasting = 0;
};

// Canada: Wf and CV of a glulam beam of that weight.
struct WholeBeamShear {
  float weight = -1;
  float totalLoad = 0, loadCoefficient = 0;
};

// What is mutable here the checks find once and keep, since the next span or the next section of a search asks again.
struct SpanCurves {
  std::vector<WeightedPoint> moments, shears;
  std::vector<WeightedDeflection> deflections;
  mutable std::vector<EffectByTerm> effectsByTerm{};
  mutable std::vector<TermPart> momentsByTerm{}, shearsByTerm{};
};

struct CombinationCurves {
  std::vector<SpanCurves> spans;
  WeightedPoint axialForce;              // tension positive
  std::vector<WeightedPoint> reactions;  // by support, uplift negative
  float deadFactor = 1;                  // that is in the own weight
  mutable WholeBeamShear wholeBeamShear;
};

using DesignCurves = std::vector<CombinationCurves>;  // by entry of the analysis

DesignCurves CollectDesignCurves(const WAnalysis& analysis);

// Where a curve jumps, two of its points share a place. Just beside it the loads are those of this point alone.
float PlaceBesideJump(const std::vector<WeightedPoint>& curve, int point);

// Linear between the points, held at the ends.
WeightedPoint InterpolateAt(const std::vector<WeightedPoint>& curve, float x);
