#pragma once
// What a group of timber rivets and the wood around it carry, CSA O86-09 10.7.2 and 10.7.3. mm, MPa, kN.
#include <optional>

#include "connection/module/details/FastenerDetails.h"
#include "connection/module/host/IMember.h"
#include "connection/module/plates/FacePull.h"

// A member with riveted plates, and the loads on all of them together.
struct RivetTask {
  const ModuleSettings& settings;
  const IMember& member;
  float parallelLoad = 0, perpendicularLoad = 0, withdrawalLoad = 0;
  float couple = 0;  // that turns the plates on a member's end, kN mm; `coupleDuration`: of the load behind it
  int coupleDuration = 101;
  float pullHeight = 0;  // above the member's lower edge, where a parallel load leaves the plates on its end
  int plates = 2;
  int platedSides = 1;         // faces of the member
  float preferredLength = 65;  // of the rivets; the search begins with it
  // Under both loads the rows of a layout run along the grain or across it: for the other load its columns are the
  // rows.
  bool rowsAlongGrain = false;
  int leastPulled = 0;          // in the row next to each side plate, that a withdrawal load must reach
  bool leavesWeldRoom = false;  // only layouts whose plates do
  bool shearMayFail = false;    // also lower layouts, where the member is too weak in shear

  float GetLoad() const;       // lateral, without the couple
  float GetLoadAngle() const;  // to the grain, radians
  float GetMaxPenetration() const { return member.breadth * (platedSides == 2 ? 0.5f : 0.7f); }
};

// Where a layout stands in its joint.
struct RivetPlace {
  float distance = 0;  // the free edge distance Ep, of the plate where it is greatest; else the end distance a
  int pulled = 0;      // the rivets of each plate that hold a pull off the wood
  FacePull pull = {};
};

inline float GetPenetration(float rivetLength, float plateThickness) {
  return rivetLength - (plateThickness + 3.2f);
}

// Each is 0 where rivets may not be used.
float GetServiceFactor(const IMember& member);            // KSF
float GetWithdrawalServiceFactor(const IMember& member);  // KSF
float GetMaterialFactorH(const IMember& member);
float GetPlateThicknessFactorJY(float thickness);
// Wood that is riveted green shrinks: a group may then span no more than this across the grain, in mm.
inline constexpr float GreatestGreenSpan = 200;
bool IsFabricatedGreen(const IMember& member);
bool IsSpanAllowed(const IMember& member, int count, float spacing);

// What all plates resist along the grain. Pt and Pv are without KD, KSF and KT; the others have them.
struct ParallelRivetResistance {
  float Pt, Pv, Py, Pr;
};
struct PerpendicularRivetResistance {
  float Qw, Qy, Qr;
};
ParallelRivetResistance ComputeParallelResistance(const RivetTask& task, const IRivetDetails& layout,
                                                  float endDistance);
PerpendicularRivetResistance ComputePerpendicularResistance(const RivetTask& task, const IRivetDetails& layout,
                                                            float edgeDistance);
float ComputeWithdrawalResistance(const RivetTask& task, const IRivetDetails& layout, int pulled);
// Along the grain, as if all rows were loaded like the outermost ones.
float GetLoadOfCouple(const RivetTask& task, const IRivetDetails& layout);
// A parallel load turns the plates too, where the rows have no room beside `pullHeight`.
float GetLoadOfOffset(const RivetTask& task, const IRivetDetails& layout);
// The height of the lowest row of plates on a member's end, above its lower edge.
float GetLowestRow(const RivetTask& task, const IRivetDetails& layout);

// For the loads that the task has.
struct RivetResistance {
  std::optional<ParallelRivetResistance> parallel = {};
  std::optional<PerpendicularRivetResistance> perpendicular = {};
  float load = 0;            // lateral
  float lateral = 0;         // Pr, Qr, or Nr of both by Hankinson's formula
  float withdrawalLoad = 0;  // as if all rivets that hold it were pulled like the uppermost
  std::optional<float> withdrawal = {};
  RivetPlace place = {};

  float GetLateralRatio() const;
  float GetWithdrawalRatio() const;  // 0 without withdrawal
  // O86 has no rule for rivets that are loaded laterally and pulled at once: the ratios are added up.
  float GetRatioOfBoth() const { return GetLateralRatio() + GetWithdrawalRatio(); }
  float GetRatio() const;  // the greatest of load to resistance
};
RivetResistance ComputeRivetResistance(const RivetTask& task, const IRivetDetails& layout, const RivetPlace& place);
// What one rivet in each plate adds to `lateral` where the wood does not fail first. Needs length and thickness only.
float GetStrengthOfOneRivet(const RivetTask& task, const IRivetDetails& layout);

// The member's shear over the depth between its loaded edge and the farthest rivet, 10.2.1.4.
float GetShearServiceFactor(const IMember& member);     // KSv
float GetFactoredShearStrength(const IMember& member);  // with all its factors, MPa
float GetMemberShearAtConnectionCSA(const IMember& member, float effectiveDepth);
