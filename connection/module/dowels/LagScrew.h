#pragma once
// The penetration of a lag screw into the wood behind a steel plate (TQR 12.1.4), and its withdrawal value (12.2.1).
#include <vector>

#include "connection/module/dowels/DowelTask.h"
#include "connection/module/dowels/LayoutSearch.h"

// Returns the length over which the screw bears. Half the tip counts, or the whole tip if
// the penetration is at least ten diameters.
float GetLagPenetration(const DowelLayout& screw);
float GetLagThreadPenetration(const DowelLayout& screw);  // length of thread in the wood, without the tip

bool IsLagPenetrationTooShort(const DowelLayout& screw);
bool IsLagScrewThrough(const DowelLayout& screw, float memberThickness);
inline bool DoesLagScrewFit(const DowelLayout& screw, float memberThickness) {
  return !IsLagScrewThrough(screw, memberThickness) && !IsLagPenetrationTooShort(screw);
}
std::vector<float> GetFittingLagLengths(float D, float plateThickness, float memberThickness);
// Returns the longest stock length that doesn't go through the member; 0 if all do.
float GetLongestLagLength(DowelLayout screw, float memberThickness);
bool AnyLagScrewFits(const ModuleSettings& settings, float memberThickness);
JointRefusal CheckLagScrewLengths(const DowelTask& task);
// Returns the level of the layout search (see LayoutSearch.h) that chooses the length of the lag screws. It tries the
// stock lengths that fit, the shortest first. If the user has set a length, only that is tried.
SearchLevel<DowelLayout> EachLagLengthThatFits(float memberThickness);

float GetLagBendingYield(float D);  // bending yield strength Fyb in psi

// Returns the withdrawal value of one screw, kN, with all factors except that for load duration.
float ComputeWithdrawalDesignValue(const DowelTask& task, const DowelLayout& screw);
