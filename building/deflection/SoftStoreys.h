#pragma once
// How stiff storeys are beside one another: NBC table 4.1.8.6, type 1. Position 0 is the lowest one.
#include "building/lateral/LateralRun.h"
#include "building/site/WSiteData.h"

struct StiffnessBeside : FoundIrregularity::Place::Stiffness {
  float lacking = 1;  // how many times as stiff as it is the storey would have to be
};

// Before NBC 2020: less than 70 % of the stiffness of a storey beside it, or 80 % of the mean of three.
StiffnessBeside CompareStiffnesses(const std::vector<float>& stiffnesses, size_t storey, Importance importance);
// From 2020 by drift over height: more than 130 % of that of a storey beside it.
StiffnessBeside CompareDriftRatios(const std::vector<float>& ratios, size_t storey, Importance importance);

// By the edition of the code, for an earthquake as designed for.
std::vector<StiffnessBeside> CompareStoreys(const LateralRun& run, int direction, DesignRow row,
                                            WDiaphragmMode diaphragm);

// ASCE 7 table 12.3-2: soft is a storey with less than these shares of the stiffness of the one above, or of the mean
// of three.
struct SoftnessLimits {
  float above = 0, ofThree = 0;
};
constexpr SoftnessLimits Soft{0.7f, 0.8f}, ExtremelySoft{0.6f, 0.7f};  // irregularities 1a and 1b
// ASCE 7 12.3.2.2: soft and heavy storeys count only where a storey below the top two drifts, for its height, over 1.3
// times as far as the next one above.
bool CountsSoftAndHeavyStoreys(const std::vector<float>& driftRatios);
// Returns how many times as stiff each storey would have to be; 1 for all where soft storeys don't count.
std::vector<float> FindSoftStoreys(const std::vector<float>& stiffnesses, const std::vector<float>& driftRatios,
                                   const SoftnessLimits& limits);
// US: categories E and F permit none, 12.3.3.1.
void RefuseExtremelySoft(LateralRun& run);
// ASCE 7 table 12.3-2, irregularity 2: the storey that weighs most beside the next one above or below, if that is over
// 1.5 times as much. A roof that is lighter than the floor below it doesn't count.
struct HeavyStorey {
  size_t storey = 0;
  float timesAsHeavy = 0;
};
std::optional<HeavyStorey> FindHeavyStorey(const std::vector<float>& weights);
// US: loads that were limited as for regular buildings, 12.8.1.3, hold for none with a soft or a heavy storey.
void RefuseLimitWithSoftStoreys(LateralRun& run);
