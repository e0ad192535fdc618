#include "connection/module/rivets/RivetResistance.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "common/connections/CMaterial.h"
#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/rivets/RivetTables.h"

namespace {

constexpr float Phi = 0.6f;
// Strength of one rivet in kN under a load parallel or perpendicular to grain (O86-09 10.7.2). Both values are still to
// be multiplied by the penetration in mm to the power of 0.32.
constexpr float AlongGrain = 1.09f, AcrossGrain = 0.62f;
constexpr float NewtonsPerKilonewton = 1000;
constexpr float FarFromEnd = 10000;

// The rivets of one plate, in the symbols of O86-09 10.7.2.4 to 10.7.2.6. As in these clauses, a row is a line of
// rivets in the direction of the load. The functions return kN for one plate, without factors.
struct RivetGroup {
  RivetGroup(const RivetTask& task, const IRivetDetails& layout, bool rowsRunWithLoad, int mostRows, int mostPerRow)
      : member(task.member),
        nR(std::min(rowsRunWithLoad ? layout.rowsPerPlate : layout.perRow, mostRows)),
        nC(std::min(rowsRunWithLoad ? layout.perRow : layout.rowsPerPlate, mostPerRow)),
        Sp(layout.spacingPar),
        Sq(layout.spacingPerp),
        p(GetPenetration(layout.rivetLength, layout.plateThickness)),
        c(member.breadth * (task.platedSides == 1 ? 2 : 1)) {}

  const IMember& member;
  const int nR, nC;
  const float Sp, Sq;
  const double p;  // penetration of the rivets, mm
  const double c;  // member thickness; doubled if only one face has plates

  double ComputeRivetCapacity(double coefficient) const { return coefficient * std::pow(p, 0.32) * nR * nC; }
  double GetPenetrationTerm() const { return 5.4 * p + 90.5; }

  double GetTensionPenetrationFactor() const {
    const double thin = std::max(0.0, 3 - c / (2 * p));
    return 2 * (1 + 0.155 * thin * thin) * GetPenetrationTerm() / p;
  }

  // Returns the resistance of the wood to tension failure, A.10.7.2.3.1(a).
  double ComputeTensionCapacity() const {
    return 1.41 * member.GetTensileStrength() * GetRowSpan(nR, Sp) /
           (GetParGroupFactor(nR, nC, WoodFailure::Tension) * GetParSpacingFactor(Sp, Sq, nR, WoodFailure::Tension) *
            GetTensionPenetrationFactor());
  }

  // Returns the resistance of the wood to shear failure, A.10.7.2.3.1(b). `a`: the end distance.
  double ComputeShearCapacity(double a) const {
    const double along = GetRowSpan(nC, Sq), across = GetRowSpan(nR, Sp);
    double volume = p * along / 1300 * (500 * std::exp(-0.52 * (Sp - 12.5)) + 1);
    if (a > 0 && a < FarFromEnd) {
      const double alpha = 43.9 * std::pow(along, -0.4) * std::pow(across, -0.2);
      const double D = 5e-17 * p * along * along * along * std::pow(across, 4.5) * std::exp((50 - a) / 100);
      const double G = (3 * alpha - 1) / 2 + (1 - alpha) * p / 50, K = 1 - std::exp(1.9 - 0.95 * c / p);
      volume += D * std::pow(G * K, 5);
    }
    return 1.48 * (4.35 * std::pow(volume, -0.2) + 0.15) * member.GetShearStrength() * p * (along + 50) /
           (GetParGroupFactor(nR, nC, WoodFailure::Shear) * GetParSpacingFactor(Sp, Sq, nR, WoodFailure::Shear) *
            GetPenetrationTerm());
  }

  // Returns the resistance of the wood perpendicular to grain, O86-09 10.7.2.5.
  double ComputeWoodCapacity(double edgeDistance) const {
    const double rowLength = GetRowSpan(nC, Sp), x = edgeDistance / rowLength;
    const double edgeFactor = std::pow(x, -0.2) / InterpolateEdgeRatio(x);
    return 0.033785 * member.GetPerpStrength() * std::pow(GetRowSpan(nR, Sq) * p, 0.8) * edgeFactor /
           (GetPerpGroupFactor(nR, nC) * GetPerpSpacingFactor(Sp, Sq, nR) * std::pow(rowLength, 0.2));
  }
};

float GetConditionFactors(const IMember& member) {
  return GetServiceFactor(member) * member.GetTreatmentFactor();
}

float CombineByHankinson(const RivetTask& task, float P, float Q) {
  const float sine = IsNil(task.perpendicularLoad) ? 0 : task.perpendicularLoad / task.GetLoad();
  return P > 0 && Q > 0 ? P * Q / (P * sine * sine + Q * (1 - sine * sine)) : 0;
}

float GetLoadRatio(float load, float resistance) {
  return resistance > 0 ? load / resistance : std::numeric_limits<float>::max();
}

float GetParallelResistance(const RivetTask& task, const ParallelRivetResistance& r, int duration) {
  const float wood = std::min(r.Pt, r.Pv) * GetLoadDurationFactorByCode(duration) * GetConditionFactors(task.member);
  return Phi * std::min(r.Py, wood) * GetMaterialFactorH(task.member);
}

// A moment loads each row in proportion to its distance from the middle of the group. Returns the load on the whole
// group that would load every row as much as the moment loads the outermost ones.
float GetRowLoad(float couple, const IRivetDetails& layout) {
  return 6 * couple / (static_cast<float>(layout.rowsPerPlate + 1) * layout.spacingPar);
}

// The gravity load causes a moment on the plates. Adds its effect to that of the pull-out load. Then checks the
// moment alone: rivets resist less under loads that last long, and gravity lasts longer than most pull-out
// loads. The worse of the two results stays.
void AddCouple(const RivetTask& task, const IRivetDetails& layout, RivetResistance& resistance) {
  const float ofCouple = GetLoadOfCouple(task, layout);
  resistance.load = task.parallelLoad + ofCouple + GetLoadOfOffset(task, layout);
  if (IsNil(task.parallelLoad)) return;
  const float Pr = GetParallelResistance(task, *resistance.parallel, task.coupleDuration);
  if (GetLoadRatio(ofCouple, Pr) <= resistance.GetLateralRatio()) return;
  resistance.load = ofCouple;
  resistance.lateral = resistance.parallel->Pr = Pr;
}

}  // namespace

float RivetTask::GetLoad() const {
  return std::sqrt(parallelLoad * parallelLoad + perpendicularLoad * perpendicularLoad);
}

float RivetTask::GetLoadAngle() const {
  return std::atan2(perpendicularLoad, parallelLoad);
}

float GetServiceFactor(const IMember& member) {
  return member.IsWetService() ? 0.8f : IsFabricatedGreen(member) ? 0.9f : 1;
}

float GetWithdrawalServiceFactor(const IMember& member) {
  return member.IsWetService() ? 0 : IsFabricatedGreen(member) ? 0.6f : 1;
}

float GetMaterialFactorH(const IMember& member) {
  constexpr struct {
    int speciesGroup;
    float glulam, sawn;
  } ByGroup[] = {{0, 1, 0.5f}, {1, 0, 0.45f}, {2, 0.8f, 0.4f}, {3, 0, 0.35f}, {6, 0.8f, 0.4f}};
  for (const auto& row : ByGroup)
    if (row.speciesGroup == member.speciesGroup) return member.IsGlulam() ? row.glulam : row.sawn;
  return 0;
}

// Returns the factor JY for the thickness of the steel plate, or 0 if the plate is thinner than 3.2 mm. The limit in
// the code is 3.1 mm, so that a plate of 1/8 in, which is 3.175 mm, isn't too thin.
float GetPlateThicknessFactorJY(float thickness) {
  return thickness < 3.1f ? 0 : thickness < 4.7f ? 0.8f : thickness < 6.3f ? 0.9f : 1;
}

bool IsFabricatedGreen(const IMember& member) {
  return member.serviceCode == ServiceCode::CanadaWetFabrication || member.serviceCode == ServiceCode::CanadaWetBoth;
}

bool IsSpanAllowed(const IMember& member, int count, float spacing) {
  return !IsFabricatedGreen(member) || GetRowSpan(count, spacing) <= GreatestGreenSpan;
}

ParallelRivetResistance ComputeParallelResistance(const RivetTask& task, const IRivetDetails& layout,
                                                  float endDistance) {
  const bool rowsAlongGrain = task.rowsAlongGrain || IsNil(task.perpendicularLoad);
  const RivetGroup group(task, layout, rowsAlongGrain, MostParRows, MostParPerRow);
  ParallelRivetResistance r{};
  r.Pt = task.plates * group.ComputeTensionCapacity();
  r.Pv = task.plates * group.ComputeShearCapacity(endDistance);
  r.Py = task.plates * group.ComputeRivetCapacity(AlongGrain) * GetPlateThicknessFactorJY(layout.plateThickness) *
         GetConditionFactors(task.member);
  r.Pr = GetParallelResistance(task, r, task.member.duration);
  return r;
}

PerpendicularRivetResistance ComputePerpendicularResistance(const RivetTask& task, const IRivetDetails& layout,
                                                            float edgeDistance) {
  const RivetGroup group(task, layout, !task.rowsAlongGrain, MostPerpRows, MostPerpPerRow);
  const float K = GetConditionFactors(task.member), KD = GetLoadDurationFactorByCode(task.member.duration);
  const float Qw = task.plates * group.ComputeWoodCapacity(edgeDistance) * KD * K;
  const float Qy =
      task.plates * group.ComputeRivetCapacity(AcrossGrain) * GetPlateThicknessFactorJY(layout.plateThickness) * K;
  return {Qw, Qy, Phi * std::min(Qw, Qy) * GetMaterialFactorH(task.member)};
}

float ComputeWithdrawalResistance(const RivetTask& task, const IRivetDetails& layout, int pulled) {
  const IMember& member = task.member;
  // Withdrawal resistance of one rivet in N per mm of penetration, O86-09 10.7.3.
  const float yw = member.IsGlulam() ? 13 : 7;
  const int rivets = pulled * (task.plates / task.platedSides);
  return Phi * yw * GetWithdrawalServiceFactor(member) * member.GetTreatmentFactor() *
         GetPenetration(layout.rivetLength, layout.plateThickness) * rivets / NewtonsPerKilonewton;
}

float GetLoadOfCouple(const RivetTask& task, const IRivetDetails& layout) {
  return task.couple > 0 ? GetRowLoad(task.couple, layout) : 0;
}

float GetLoadOfOffset(const RivetTask& task, const IRivetDetails& layout) {
  // In mm. A smaller distance between the load and the middle of the rows is ignored,
  // since rivets can't be driven more accurately.
  constexpr float LeastOffset = 0.5f;
  if (task.couple <= 0 || IsNil(task.parallelLoad)) return 0;
  const float middle = GetLowestRow(task, layout) + GetRowSpan(layout.rowsPerPlate, layout.spacingPar) / 2;
  const float offset = std::abs(middle - task.pullHeight);
  return offset < LeastOffset ? 0 : GetRowLoad(task.parallelLoad * offset, layout);
}

float GetLowestRow(const RivetTask& task, const IRivetDetails& layout) {
  const float depth = task.member.depth, spread = GetRowSpan(layout.rowsPerPlate, layout.spacingPar);
  return std::max(RivetEdgeDistance, std::min(depth - RivetEdgeDistance - spread, task.pullHeight - spread / 2));
}

namespace {

RivetResistance ComputeLateralResistance(const RivetTask& task, const IRivetDetails& layout, const RivetPlace& place) {
  RivetResistance resistance{.load = task.GetLoad(), .place = place};
  const bool across = !IsNil(task.perpendicularLoad), along = !across || !IsNil(task.parallelLoad);
  if (along) resistance.parallel = ComputeParallelResistance(task, layout, across ? FarFromEnd : place.distance);
  if (across) resistance.perpendicular = ComputePerpendicularResistance(task, layout, place.distance);
  const float P = along ? resistance.parallel->Pr : 0, Q = across ? resistance.perpendicular->Qr : 0;
  resistance.lateral = !across ? P : !along ? Q : CombineByHankinson(task, P, Q);
  return resistance;
}

// Reduces the resistance if the rows are weaker when counted in the other direction.
void CountRowsInOtherDirection(const RivetTask& task, const IRivetDetails& layout, RivetResistance& resistance) {
  RivetTask exchanged = task;
  exchanged.rowsAlongGrain = !task.rowsAlongGrain;
  const RivetResistance other = ComputeLateralResistance(exchanged, layout, resistance.place);
  if (other.lateral >= resistance.lateral) return;
  const float share = task.shareOfOtherDirection;
  if (share == 1) {
    resistance = other;
    return;
  }
  resistance.rowsAtAngle = {resistance.lateral, other.lateral, other.parallel->Pr, other.perpendicular->Qr, share};
  resistance.lateral = std::lerp(resistance.lateral, other.lateral, share);
}

}  // namespace

RivetResistance ComputeRivetResistance(const RivetTask& task, const IRivetDetails& layout, const RivetPlace& place) {
  RivetResistance resistance = ComputeLateralResistance(task, layout, place);
  if (task.shareOfOtherDirection > 0) CountRowsInOtherDirection(task, layout, resistance);
  if (task.couple > 0) AddCouple(task, layout, resistance);
  if (const FastenerPull& pull = place.pull.onFasteners; pull.GetGreatest() > 0) {
    resistance.withdrawalLoad = pull.GetGreatest() * static_cast<float>(pull.count * task.plates);
    resistance.withdrawal = ComputeWithdrawalResistance(task, layout, pull.count);
  }
  return resistance;
}

float GetStrengthOfOneRivet(const RivetTask& task, const IRivetDetails& layout) {
  return Phi * task.plates * CombineByHankinson(task, AlongGrain, AcrossGrain) *
         std::pow(GetPenetration(layout.rivetLength, layout.plateThickness), 0.32f) *
         GetPlateThicknessFactorJY(layout.plateThickness) * GetConditionFactors(task.member) *
         GetMaterialFactorH(task.member);
}

float RivetResistance::GetLateralRatio() const {
  return GetLoadRatio(load, lateral);
}

float RivetResistance::GetWithdrawalRatio() const {
  return withdrawal ? GetLoadRatio(withdrawalLoad, *withdrawal) : 0;
}

float RivetResistance::GetRatio() const {
  return std::max(GetRatioOfBoth(), place.pull.GetFootRatio());
}

float GetShearServiceFactor(const IMember& member) {
  if (!member.IsWetService()) return 1;
  return member.IsGlulam() ? 0.87f : std::min(member.GetPlyBreadth(), member.depth) <= 89.5f ? 0.96f : 1;
}

float GetFactoredShearStrength(const IMember& member) {
  return 0.9f * member.Fv * GetLoadDurationFactorByCode(member.duration) * GetShearServiceFactor(member) *
         member.GetTreatmentFactor() * member.shearMultiplier;
}

float GetMemberShearAtConnectionCSA(const IMember& member, float effectiveDepth) {
  return GetFactoredShearStrength(member) * 2 / 3 * member.breadth * effectiveDepth / NewtonsPerKilonewton;
}
