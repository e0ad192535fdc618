#pragma once
// The effective lengths over which a column buckles.
#include "analysis/SupportCodes.h"

// Returns the effective length factor Ke that TQR appendix G and O86 table A.4 recommend for design.
float GetEffectiveLengthFactor(EndConditions ends);

// The effective length in one direction: a factor times the height, or times the distance between braces.
struct BucklingLength {
  float factor = 1, length = 0;
  float GetProduct() const { return factor * length; }
};

// Returns the effective length in one direction. `spacing`: distance between braces, or a code of LateralSupport. `Ke`:
// as entered, or the one that follows from the end conditions.
BucklingLength FindBucklingLength(float spacing, float Ke, float height, EndConditions ends);

// True if the column has a fixed base and a pinned top, and Ke is the factor that the program sets for these ends: 0.8.
bool IsFactorOfFixedBase(float Ke, EndConditions ends);
