#pragma once
// What the design of a building keeps of each member: its ratios, and the check that governs.
#include "member/model/wmember/WMember.h"
#include "member/records/DesignGroupRecord.h"

struct ShearResults;

struct GoverningCheck {
  GoverningCriterion criterion = GoverningCriterion::Bending;
  float ratio = 0;
  bool inFire = false;  // true: the governing check is one for a fire
};
GoverningCheck FindGoverningCheck(const WProduct& product, float requiredFireMinutes);
const std::string& GetCriterionText(GoverningCriterion criterion);

// The index of the ratio for fire in the result of GetListedRatios.
inline constexpr size_t FireRatioColumn = 5;
// Returns the ratios of a member for the columns of the results: positive and negative moment, shear, axial force,
// deflection, fire. I-joists of a floor with a vibration check have one more column at the end, for vibration.
std::vector<float> GetListedRatios(const WProduct& product, float requiredFireMinutes);

struct FailedBearingRatio {
  float ratio = 0;
  bool inFire = false;
  int support = 0;  // index of the support
};
// Returns the largest ratio of the bearings if one of them fails, otherwise 0. The wood below the member counts, too.
FailedBearingRatio GetFailedBearingRatio(const WProduct& product);

// US: if a beam passes in shear only because loads near its supports are left out, returns its ratio with these loads,
// otherwise 0. TQR 3.4.3.1 (a) permits to leave out only loads on the top edge, so joists may not hang on its sides.
float GetShearRatioIfJoistsHang(const ShearResults& shear);

// What one support of a member carries.
struct BearingOutcome {
  float ratio = 0;            // the greater ratio of the member and of the wood below it
  float ratioUnderLoads = 0;  // Canada: the ratio of the loads that act on the member near this support
  float lostInFire = 0;       // US: part of the bearing length that a fire takes
  float capacity = 0;         // the reaction of standard duration that reaches a ratio of 1
  std::array<float, LoadTypeCount> reactions{};  // greatest downward reaction by load type, unfactored
};
// `design`: the checks of the section; null: only the reactions are known.
std::vector<BearingOutcome> GetBearingOutcomes(const WMember& member, const MemberDesignData* design);

// Canada: a load combination for strength.
struct StrengthCombination {
  LoadFactors factors{};
  PrincipalLoad principal = PrincipalLoad::None;
  float duration = 1;  // KD; 1: it follows from the loads

  // Returns the factored force, divided by KD for these loads. `loads`: by load type, without load factors.
  float GetForceByDuration(const std::array<float, LoadTypeCount>& loads) const;
  bool operator==(const StrengthCombination&) const = default;
};
// Returns nothing if the strength of the member perpendicular to grain doesn't depend on the duration of loads, as in
// the US.
std::vector<StrengthCombination> GetStrengthCombinations(const WMember& member);
