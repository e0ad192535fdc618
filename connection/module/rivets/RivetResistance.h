#pragma once
// Computes the resistance of a group of timber rivets and of the wood around it, CSA
// O86-09 10.7.2 and 10.7.3. Units: mm, MPa, kN.
#include <optional>

#include "connection/module/details/FastenerDetails.h"
#include "connection/module/host/IMember.h"
#include "connection/module/plates/FacePull.h"

// A member with riveted plates, and the total loads on these plates.
struct RivetTask {
  const ModuleSettings& settings;
  const IMember& member;
  float parallelLoad = 0, perpendicularLoad = 0, withdrawalLoad = 0;
  // A moment that rotates the plates at the end of a member, in kN mm. `coupleDuration`: duration of the load that
  // causes it, as a code of ConnectionDuration. 101 is the US load duration of ten years.
  float couple = 0;
  int coupleDuration = 101;
  // Height above the member's lower edge at which a load parallel to grain pulls the plates off the end of the member.
  float pullHeight = 0;
  int plates = 2;
  int platedSides = 1;         // faces of the member with plates
  float preferredLength = 65;  // preferred rivet length: the search begins with it
  // For loads in both directions: true if the rows of the layout run along the grain. The check of the other direction
  // takes the columns of the layout as its rows.
  bool rowsAlongGrain = false;
  // The rows of sloped plates run between the two directions. If they are weaker when counted in the other direction
  // than `rowsAlongGrain` says, this share of the difference is lost. 0: the rows are near to their direction; 1: they
  // are at 45 degrees to the grain, where the lower of the two strengths applies.
  float shareOfOtherDirection = 0;
  // Layouts fail if fewer rivets than this resist the withdrawal load next to each side plate. The connector sets it if
  // the face plates would bend too much with fewer rivets there.
  int leastPulled = 0;
  bool leavesWeldRoom = false;  // true: only layouts that leave room for the weld are tried
  bool shearMayFail = false;    // true: also tries rivets so near the lower edge of the member that it fails in shear

  float GetLoad() const;       // lateral load on all plates, without the moment `couple`
  float GetLoadAngle() const;  // angle of the load to the grain, radians
  float GetMaxPenetration() const { return member.breadth * (platedSides == 2 ? 0.5f : 0.7f); }
};

// Where the rivets of a layout are in the member, and how many of them are pulled out.
struct RivetPlace {
  // The largest free edge distance Ep of all plates if the load acts
  // perpendicular to grain, or else the end distance a.
  float distance = 0;
  int pulled = 0;  // rivets per plate that resist withdrawal
  FacePull pull = {};
};

inline float GetPenetration(float rivetLength, float plateThickness) {
  return rivetLength - (plateThickness + 3.2f);
}

// The following functions return factors of CSA O86, which are 0 if rivets may not be used.
float GetServiceFactor(const IMember& member);            // service factor KSF for lateral loads
float GetWithdrawalServiceFactor(const IMember& member);  // KSF for loads that pull rivets out; 0 in wet service
float GetMaterialFactorH(const IMember& member);
float GetPlateThicknessFactorJY(float thickness);
// The greatest width of a group perpendicular to grain in mm, if wood is riveted green and shrinks afterwards.
inline constexpr float GreatestGreenSpan = 200;
bool IsFabricatedGreen(const IMember& member);
bool IsSpanAllowed(const IMember& member, int count, float spacing);

// Resistances of all plates together to a load parallel to grain: Pt for tension failure of the wood, Pv for
// its shear failure, Py for yielding of the rivets, and Pr for whichever governs. Pt and Pv don't include
// the factors KD, KSF and KT; Py and Pr do.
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
// Returns the load parallel to grain that would stress every row as much as the moment `couple`
// of the task stresses the outermost rows.
float GetLoadOfCouple(const RivetTask& task, const IRivetDetails& layout);
// A pull-out load that doesn't act at the middle of the rows also causes a moment. Returns the load parallel to grain
// that would stress every row as much as this moment stresses the outermost rows. Returns 0 if the rows are centred at
// the height of the load, `pullHeight` of the task.
float GetLoadOfOffset(const RivetTask& task, const IRivetDetails& layout);
// Returns the height of the lowest row above the member's lower edge, for plates at its end.
float GetLowestRow(const RivetTask& task, const IRivetDetails& layout);

// The two strengths between which that of a group lies whose rows run neither along the grain nor across it.
struct RivetRowsAtAngle {
  float lateral = 0;  // with the rows in the direction of `rowsAlongGrain`; the report lists its Pr and Qr
  float otherLateral = 0, otherPr = 0, otherQr = 0;  // with the rows in the other direction
  float share = 0;                                   // of the other direction, between 0 and 1
};

// Resistances of a group of rivets to the loads of its task. A resistance is
// empty if there is no load in its direction.
struct RivetResistance {
  std::optional<ParallelRivetResistance> parallel = {};
  std::optional<PerpendicularRivetResistance> perpendicular = {};
  float load = 0;     // lateral load
  float lateral = 0;  // resistance to `load`: Pr, Qr, or Nr from both by Hankinson's formula
  std::optional<RivetRowsAtAngle> rowsAtAngle = {};  // set if `lateral` is a mean of two values of Nr
  // Withdrawal load that is compared with the resistance. The uppermost rivet is pulled most, so this is its pull
  // multiplied by the number of rivets that are pulled.
  float withdrawalLoad = 0;
  std::optional<float> withdrawal = {};
  RivetPlace place = {};

  float GetLateralRatio() const;
  float GetWithdrawalRatio() const;  // load over resistance; 0 without withdrawal
  // Returns the sum of the ratios for lateral load and for withdrawal. O86 has no
  // rule for rivets under both at the same time.
  float GetRatioOfBoth() const { return GetLateralRatio() + GetWithdrawalRatio(); }
  float GetRatio() const;  // the greatest ratio of a load to its resistance
};
RivetResistance ComputeRivetResistance(const RivetTask& task, const IRivetDetails& layout, const RivetPlace& place);
// Returns how much lateral load (kN) each rivet of one plate and its counterparts in the other plates resist together
// if the rivets yield before the wood fails. The layout only needs its rivet length and plate thickness.
float GetStrengthOfOneRivet(const RivetTask& task, const IRivetDetails& layout);

// Factors and strength for the shear in the member between its loaded edge and the farthest rivet, 10.2.1.4.
float GetShearServiceFactor(const IMember& member);     // service factor KSv
float GetFactoredShearStrength(const IMember& member);  // strength with all factors, MPa
float GetMemberShearAtConnectionCSA(const IMember& member, float effectiveDepth);
