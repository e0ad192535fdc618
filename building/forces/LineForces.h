#pragma once
// Forces on shear lines, stored as loads: one for each load case, level, diaphragm and stage.
#include "building/forces/LoadCases.h"
#include "building/lateral/LateralRun.h"

bool Resists(const LateralRun& run, int line, int level, WForceGroup group);
// Returns the lines that resist forces of a direction and group on a level, ordered by location.
std::vector<int> FindResistingLines(const LateralRun& run, int direction, int level, WForceGroup group);
// True if a segment of this shear wall is long enough to resist wind or earthquakes. If the wall still resists nothing,
// the reason is its sheathing. A force-transfer wall resists forces as a whole, also if its segments are short.
bool IsLongEnough(const LateralRun& run, int wall);
// Reports a force that no wall on the line resists. Passes and load cases report it
// repeatedly, so the finding keeps the largest force.
void TellLostForce(LateralRun& run, int level, int line, float force, const FindingCases& cases);
// Reports a force on a level that has no shear line in its direction.
void TellLostForceOfLevel(LateralRun& run, int level, int direction, float force, const FindingCases& cases);
// Reports a diaphragm that reaches far beyond the outermost shear lines.
void CheckReach(LateralRun& run, int level, int direction, WForceGroup group, WDiaphragmMode diaphragm);
// Returns how far buildings usually reach beyond their outermost shear line.
// The effects of such a reach are neglected.
float GetUsualReach();
// Returns the redundancy factor rho for the direction of the force; 1 for wind and in Canada.
float GetRedundancy(const LateralRun& run, const ForceCase& which);

// Return the force on a line in one load case and stage; null or 0 if there is none.
WLoad* FindCaseForce(const WLoadArray& forces, int level, const LateralLoadCase& which, WLoadStage stage);
float GetCaseForce(const WLoadArray& forces, int level, const LateralLoadCase& which, WLoadStage stage);
// Returns the governing force on a line for a design row on a level. It is positive or negative depending on
// the side from which the forces of that row act.
std::optional<WLoad> FindLineForce(const RunLoads::Line& line, int level, DesignRow row, WDiaphragmMode diaphragm);
// Adds a force to a line, unless it is 0.
void AddLineForce(LateralRun& run, int line, int level, const LateralLoadCase& which, WLoadStage stage, double force);
// Deletes the forces that the run has added to a line on one level. If `stage` is
// empty, forces of all stages are deleted.
void DeleteLineForces(LateralRun& run, int line, int level, WDiaphragmMode diaphragm,
                      std::optional<WLoadStage> stage = {});

// Which dead load holds down the walls of a level: their own weight, or the loads on them.
enum class DeadLoadOf : bool { Walls, Others };
// Returns the dead load of this kind that holds down the walls of a level.
float GetDeadLoadOnWalls(const LateralRun& run, int level, DeadLoadOf which);
