#pragma once
// Finds storeys that are much softer or heavier than their neighbours: NBC table 4.1.8.6, type 1, and ASCE 7
// table 12.3-2. Index 0 is the lowest storey.
#include "building/lateral/LateralRun.h"
#include "building/site/WSiteData.h"

struct StiffnessBeside : FoundIrregularity::Place::Stiffness {
  float lacking = 1;  // how many times as stiff the storey would have to be; 1: it isn't soft
};

// Before NBC 2020: compares the stiffness of a storey with that of its neighbours. A storey is soft if it has less than
// 70 % of the stiffness of the storey above or below, or less than 80 % of the mean of the three next storeys.
StiffnessBeside CompareStiffnesses(const std::vector<float>& stiffnesses, size_t storey, Importance importance);
// From NBC 2020: compares the drift ratio of a storey, its drift over its height, with that of the others. A storey is
// soft if its ratio is more than 130 % of that of the storey above or below.
StiffnessBeside CompareDriftRatios(const std::vector<float>& ratios, size_t storey, Importance importance);

// Finds the storeys that are soft in the earthquake of `row`: compares each storey with its neighbours by the
// rules of the chosen edition of the code.
std::vector<StiffnessBeside> CompareStoreys(const LateralRun& run, int direction, DesignRow row,
                                            WDiaphragmMode diaphragm);

// ASCE 7 table 12.3-2: a storey is soft if it has less than these shares of the stiffness of the storey above,
// or of the mean of the three storeys above.
struct SoftnessLimits {
  float above = 0, ofThree = 0;
};
constexpr SoftnessLimits Soft{0.7f, 0.8f}, ExtremelySoft{0.6f, 0.7f};  // irregularities 1a and 1b
// ASCE 7 12.3.2.2: true if soft and heavy storeys count. That needs a storey below the top two whose drift over its
// height is more than 1.3 times that of the next storey above.
bool CountsSoftAndHeavyStoreys(const std::vector<float>& driftRatios);
// Returns how many times as stiff each storey would have to be; 1 if it isn't soft, or if soft storeys don't count.
std::vector<float> FindSoftStoreys(const std::vector<float>& stiffnesses, const std::vector<float>& driftRatios,
                                   const SoftnessLimits& limits);
// US: reports extremely soft storeys as failures in categories E and F, ASCE 7 12.3.3.1.
void RefuseExtremelySoft(LateralRun& run);
// ASCE 7 table 12.3-2, irregularity 2: a storey over 1.5 times as heavy as the next one above or below. A roof that is
// lighter than the floor below it doesn't count.
struct HeavyStorey {
  size_t storey = 0;
  float timesAsHeavy = 0;
};
std::optional<HeavyStorey> FindHeavyStorey(const std::vector<float>& weights);
// US: reports a failure if the seismic loads were limited as ASCE 7 12.8.1.3 permits for regular buildings, but
// the building has a soft or a heavy storey.
void RefuseLimitWithSoftStoreys(LateralRun& run);
