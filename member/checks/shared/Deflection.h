#pragma once
// What the deflection checks of both standards share.
#include "member/checks/DesignRun.h"

// At one place, upward positive.
struct Deflections {
  float live = 0, total = 0, permanent = 0;
  float bare = 0;  // live, without the help of the floor; the check fills it in
};
Deflections GetDeflections(const DesignRun& run, const WeightedDeflection& point, float weight,
                           const DeflectionRule& rule);

// On the permanent part of the total deflection. CLT and, in the US, wet wood creep by 2, TQR 3.5.2 and O86 A.8.5.2,
// wherever the member comes from; in the US a factor of 1 says that the user wants none.
float GetCreepFactor(const WGravityDesignSettings& gravity, const WAnalysisSettings& analysis, bool creepsTwice);

// Every deflection point of a span against its limits.
bool CheckDeflections(const DesignRun& run, const Candidate& candidate, int entry, int span, const DeflectionRule& rule,
                      MemberDesignData& results);

// Shear makes the deflection of a span so many times as large; k by its load and supports.
float ShearDeflectionFactor(float EI, float GA, float length, float k);
// GA of a product whose shear counts, else 0.
float GetShearStiffness(const Candidate& candidate);
// By how much shear enlarges the deflection of a candidate with that EI. 1 where the analysis or the modulus has it.
float GetShearDeflectionFactor(const DesignRun& run, const Candidate& candidate, const DesignSpan& span, float EI);

// A member turned about its axis: each axis takes its part of the load, and the deflections add up at a right angle.
float GetStiffnessOfTurned(float strong, float weak, float degrees);
