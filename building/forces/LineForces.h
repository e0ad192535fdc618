#pragma once
// Forces on shear lines, stored as loads: one for each load case, level, diaphragm and stage.
#include "building/forces/LoadCases.h"
#include "building/lateral/StepFunctions.h"

bool Resists(const LateralRun& run, int line, int level, WForceGroup group);
// Reports a force that no wall on the line resists. Passes and load cases report it
// repeatedly, so the finding keeps the largest force.
void TellLostForce(LateralRun& run, int level, int line, float force, const FindingCases& cases);
// Reports a force on a level that has no shear line in its direction.
void TellLostForceOfLevel(LateralRun& run, int level, int direction, float force, const FindingCases& cases);
// Reports a diaphragm that reaches far beyond the outermost shear lines.
void CheckReach(LateralRun& run, int level, int direction, WForceGroup group, WDiaphragmMode diaphragm);
// Returns the redundancy factor rho for the direction of the force; 1 for wind and in Canada.
float GetRedundancy(const LateralRun& run, const ForceCase& which);

// Return the force on a line in one load case and stage; null or 0 if there is none.
WLoad* FindCaseForce(const WLoadArray& forces, int level, const LateralLoadCase& which, WLoadStage stage);
float GetCaseForce(const WLoadArray& forces, int level, const LateralLoadCase& which, WLoadStage stage);
// Adds a force to a line, unless it is 0.
void AddLineForce(LateralRun& run, int line, int level, const LateralLoadCase& which, WLoadStage stage, double force);
// Deletes the forces that the run has added to a line on one level. If `stage` is
// empty, forces of all stages are deleted.
void DeleteLineForces(LateralRun& run, int line, int level, WDiaphragmMode diaphragm,
                      std::optional<WLoadStage> stage = {});
