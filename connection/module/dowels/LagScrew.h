#pragma once
// How far a lag screw reaches into the wood behind a steel plate (TQR 12.1.4), and its withdrawal value (12.2.1).
#include <vector>

#include "connection/module/dowels/DowelTask.h"
#include "connection/module/dowels/LayoutSearch.h"

// Over which it bears: half the tip counts, and from ten diameters on all of it.
float GetLagPenetration(const DowelLayout& screw);
float GetLagThreadPenetration(const DowelLayout& screw);  // without the tip

bool IsLagPenetrationTooShort(const DowelLayout& screw);
bool IsLagScrewThrough(const DowelLayout& screw, float memberThickness);
inline bool DoesLagScrewFit(const DowelLayout& screw, float memberThickness) {
  return !IsLagScrewThrough(screw, memberThickness) && !IsLagPenetrationTooShort(screw);
}
std::vector<float> GetFittingLagLengths(float D, float plateThickness, float memberThickness);
float GetLongestLagLength(DowelLayout screw, float memberThickness);  // that does not come through; else 0
bool AnyLagScrewFits(const ModuleSettings& settings, float memberThickness);
JointRefusal CheckLagScrewLengths(const DowelTask& task);
SearchLevel<DowelLayout> EachLagLengthThatFits(float memberThickness);  // shortest first; a given length alone

float GetLagBendingYield(float D);  // Fyb, psi

// The withdrawal value of one screw with all its factors but that of the load's duration, kN.
float ComputeWithdrawalDesignValue(const DowelTask& task, const DowelLayout& screw);
