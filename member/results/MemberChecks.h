#pragma once
// The checks of a member in one list. The governing check of a report, of a building plan and of a failure read it.
#include <string>
#include <vector>

#include "member/results/MemberDesignData.h"

struct MemberCheck {
  std::string name;              // as reports print it: "in-plane shear"
  GoverningCriterion criterion;  // under which the results of a building plan list the check
  bool passed = true;
  float ratio = 0;  // demand / capacity, NoResistance without a capacity, 0 if the check did not run or has no ratio
  bool inFire = false;      // made of the section that a fire leaves
  bool tooSlender = false;  // to have a resistance: `ratio` is above 1 and says no more than that

  // True if the member breaks a rule that has no ratio: its notch is too deep, for example.
  bool BreaksRule() const { return !passed && ratio <= 1; }
  bool HasPrintableRatio() const { return !BreaksRule() && !tooSlender && ratio < NoResistance; }
};

// Returns all checks but those of the bearings, which depend on how each support was entered. `charred` holds the
// results of the section that a fire leaves, or is null.
std::vector<MemberCheck> GetMemberChecks(const MemberDesignData& design, const MemberDesignData* charred,
                                         float requiredFireMinutes);

bool IsTooSlender(const BendingResults::Sign& bending);
bool IsTooSlender(const AxialResults& axial);
bool IsTooSlender(const CombinedResults& combined);

// The larger of the two axes and of their sum.
float GetShearRatio(const MemberDesignData& design);
