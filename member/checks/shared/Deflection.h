#pragma once
// Functions for the deflection checks of both standards.
#include "member/checks/DesignRun.h"

// Deflections at one place, positive upwards.
struct Deflections {
  float live = 0, total = 0, permanent = 0;
  float bare = 0;  // under live load, without composite action of the floor; set by CheckDeflections
};
inline Deflections GetDeflections(const DesignRun& run, const WeightedDeflection& point, float weight,
                                  const DeflectionRule& rule) {
  const float scale = point.stiffness / rule.stiffness, ownWeight = point.ownWeight * weight;
  const float sustained = point.occupancy * run.member.deflection.creepShare / 100;
  const float creeping = point.permanent + ownWeight + sustained;
  return {point.live * scale, (point.total + ownWeight + (rule.creep - 1) * creeping) * scale,
          (point.permanent + ownWeight) * scale};
}

// Returns the creep factor for the permanent part of the total deflection. It is at least 2 for CLT and, in the US, for
// wet wood: TQR 3.5.2 and O86 A.8.5.2. In the US a user who enters 1 wants no creep.
float GetCreepFactor(const WGravityDesignSettings& gravity, const WAnalysisSettings& analysis, bool creepsTwice);

// Compares the deflections at all points of a span with their limits.
bool CheckDeflections(const DesignRun& run, const Candidate& candidate, int entry, int span, const DeflectionRule& rule,
                      MemberDesignData& results);

// Returns the factor by which shear deformation increases the deflection of a span. `k` depends
// on the load and the supports of the span.
float ShearDeflectionFactor(float EI, float GA, float length, float k);
// Returns GA; 0 for products whose shear deformation is neglected.
float GetShearStiffness(const Candidate& candidate);
// Returns the factor by which shear deformation increases the deflection of a member with this EI; 1 if the analysis or
// the modulus already includes shear deformation.
float GetShearDeflectionFactor(const DesignRun& run, const Candidate& candidate, const DesignSpan& span, float EI);

// Returns the stiffness of a section that is turned about its axis. Each principal axis takes its component of the
// load, and the two deflections are perpendicular to each other.
float GetStiffnessOfTurned(float strong, float weak, float degrees);
