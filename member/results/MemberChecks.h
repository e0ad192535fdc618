#pragma once
// The checks of a member in one table. The verdict, the reports and the building plans read it.
#include <string>
#include <vector>

#include "member/results/MemberDesignData.h"

// The kinds of checks, in the order in which reports list them.
enum class MemberCheckKind {
  // Checks of the whole section, which are repeated for the section that remains after a fire.
  Bending,
  Shear,
  Axial,
  Combined,
  // Checks that aren't repeated for the section that remains after a fire.
  Notch,
  Opening,
  PointLoad,
  PlyConnection,
  Deflection,
  Vibration,
  Fire,
  FireSeparation,
  ReinforcementFasteners,
  InPlaneShear,
  // Checks of each support. GetMemberChecks doesn't return them: their results are in MemberDesignData::bearing.
  Bearing,
  Uplift,
};

struct MemberCheck {
  MemberCheckKind kind;
  std::string name;              // as reports print it: "in-plane shear"
  GoverningCriterion criterion;  // how the results of a building name this check if it governs
  bool passed = true;
  float ratio = 0;  // demand / capacity, NoResistance without a capacity, 0 if the check did not run or has no ratio
  bool inFire = false;      // checked for the section that remains after a fire
  bool tooSlender = false;  // too slender to have a resistance: `ratio` is then only some number above 1

  // True if the member breaks a rule that has no ratio: its notch is too deep, for example.
  bool BreaksRule() const { return !passed && ratio <= 1; }
  bool HasPrintableRatio() const { return !BreaksRule() && !tooSlender && ratio < NoResistance; }
};

// Returns all checks except those of bearings, which are in `design.bearing`. `charred`: the results for the
// section that remains after a fire, or null.
std::vector<MemberCheck> GetMemberChecks(const MemberDesignData& design, const MemberDesignData* charred,
                                         float requiredFireMinutes);
// True if the member passes all checks that GetMemberChecks returns.
bool PassesMemberChecks(const MemberDesignData& design, const MemberDesignData* charred);
// Returns the ratio of one of the checks, 0 if the list lacks it.
float FindRatio(const std::vector<MemberCheck>& checks, MemberCheckKind kind, bool inFire = false);

bool IsTooSlender(const BendingResults::Sign& bending);
bool IsTooSlender(const AxialResults& axial);
bool IsTooSlender(const CombinedResults& combined);

// Returns the largest of three shear ratios: about each axis, and about both axes together.
float GetShearRatio(const MemberDesignData& design);
