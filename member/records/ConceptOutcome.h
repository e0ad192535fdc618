#pragma once
// What the design of a building keeps of each member: its ratios, and the one that governs.
#include "member/model/wmember/WMember.h"
#include "member/records/DesignGroupRecord.h"

struct GoverningCheck {
  GoverningCriterion criterion = GoverningCriterion::Bending;
  float ratio = 0;
  bool inFire = false;  // among the combinations for a fire
};
GoverningCheck FindGoverningCheck(const WProduct& product, float requiredFireMinutes);
const std::string& GetCriterionText(GoverningCriterion criterion);

// The columns of the results by member: positive and negative moment, shear, axial force, deflection, fire;
// behind them the vibration of an I-joist floor that has the check.
inline constexpr size_t FireRatioColumn = 5;
std::vector<float> GetListedRatios(const WProduct& product, float requiredFireMinutes);

// The greatest ratio among the bearings if one of them fails: of the member, or of the wood that it stands on. Else 0.
float GetFailedBearingRatio(const WProduct& product);
