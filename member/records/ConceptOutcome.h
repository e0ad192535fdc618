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

// The index in the result of GetListedRatios at which the ratio for fire stands.
inline constexpr size_t FireRatioColumn = 5;
// Returns the ratios of a member for the columns of the results: positive and negative moment, shear, axial force,
// deflection, fire. I-joists of a floor with a vibration check have one more column at the end, for vibration.
std::vector<float> GetListedRatios(const WProduct& product, float requiredFireMinutes);

struct FailedBearingRatio {
  float ratio = 0;
  bool inFire = false;
  int support = 0;  // index of the support at which this ratio was found
};
// Returns the largest ratio of reaction to bearing capacity if a bearing fails, otherwise 0. Both the
// member and the wood below it are checked.
FailedBearingRatio GetFailedBearingRatio(const WProduct& product);

// US: a beam may pass in shear only because loads near its supports are left out. TQR 3.4.3.1 (a) permits this only for
// loads on the top edge, and not for joists that hang on the side of the beam. For such a beam, returns the ratio of
// shear force to resistance with all loads. It is above 1: the beam fails if its joists hang on its side. Returns 0 for
// all other beams.
float GetShearRatioIfJoistsHang(const ShearResults& shear);

// How one support of a member is loaded, and how much it resists.
struct BearingOutcome {
  float ratio = 0;  // reaction over bearing capacity: the greater ratio of the member and of the wood below it
  float ratioUnderLoads = 0;  // Canada: force over capacity for loads on the member near this support
  float ratioInFire = 0;      // US: reaction over the capacity of what a fire leaves of the bearing
  float lostInFire = 0;       // US: part of the bearing length that a fire takes
  float capacity = 0;         // the greatest reaction that this bearing resists, under loads of standard duration
  std::array<float, LoadTypeCount> reactions{};  // greatest downward reaction by load type, unfactored
};
// `design`: the checks of the section; null: only the reactions are known.
std::vector<BearingOutcome> GetBearingOutcomes(const WMember& member, const MemberDesignData* design);

// Canada: a load combination for strength.
struct StrengthCombination {
  LoadFactors factors{};
  PrincipalLoad principal = PrincipalLoad::None;
  float duration = 1;  // KD; 1: GetForceByDuration computes KD from the shares of long-term and short-term loads

  // Returns the force on a bearing under this combination, divided by the load-duration factor KD.
  // Divided forces of different combinations can be compared: the greatest one governs. `loads`: the
  // force by load type, without load factors.
  float GetForceByDuration(const std::array<float, LoadTypeCount>& loads) const;
  bool operator==(const StrengthCombination&) const = default;
};
// Canada: returns the load combinations for which bearings have to be checked one by one, since the
// bearing strength depends on the duration of loads. If it doesn't, as in the US, returns nothing:
// checking the greatest reaction is then enough.
std::vector<StrengthCombination> GetStrengthCombinations(const WMember& member);
