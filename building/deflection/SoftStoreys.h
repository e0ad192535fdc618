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
// Told is how many times as stiff each would have to be. None is soft where no storey but the top two drifts, for its
// height, over 1.3 times as far as the next, 12.3.2.2.
std::vector<float> FindSoftStoreys(const std::vector<float>& stiffnesses, const std::vector<float>& driftRatios,
                                   const SoftnessLimits& limits);
// US: categories E and F permit none, 12.3.3.1.
void RefuseExtremelySoft(LateralRun& run);
// US: loads that were limited as for regular buildings, 12.8.1.3, hold for none with a soft storey.
void RefuseLimitWithSoftStoreys(LateralRun& run);
