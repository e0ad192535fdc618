#pragma once
// Forces on shear lines as loads: one for each case, level, diaphragm and stage.
#include "building/forces/LoadCases.h"
#include "building/lateral/StepFunctions.h"

bool Resists(const LateralRun& run, int line, int level, WForceGroup group);
// A force that no wall bears. Passes and cases find it again and again: the largest one is told of each line.
void TellLostForce(LateralRun& run, int level, int line, float force, const FindingCases& cases);
// Where no line at all resists the forces of a direction.
void TellLostForceOfLevel(LateralRun& run, int level, int direction, float force, const FindingCases& cases);
// Tells of a diaphragm that reaches far beyond the outermost lines.
void CheckReach(LateralRun& run, int level, int direction, WForceGroup group, WDiaphragmMode diaphragm);
// rho of the direction in which the force acts; 1 for wind.
float GetRedundancy(const LateralRun& run, const ForceCase& which);

// The force of a case and stage; null without one.
WLoad* FindCaseForce(const WLoadArray& forces, int level, const LateralLoadCase& which, WLoadStage stage);
float GetCaseForce(const WLoadArray& forces, int level, const LateralLoadCase& which, WLoadStage stage);
// Nothing is added for no force.
void AddLineForce(LateralRun& run, int line, int level, const LateralLoadCase& which, WLoadStage stage, double force);
// Those that the run has made, of one stage or of all.
void DeleteLineForces(LateralRun& run, int line, int level, WDiaphragmMode diaphragm,
                      std::optional<WLoadStage> stage = {});
