#include "member/checks/csa/MaterialFactors.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "member/checks/ijoist/SystemFactor.h"
#include "member/checks/shared/Columns.h"
#include "member/results/SharingSpacing.h"
#include "platform/core/Text.h"

namespace {

using Factors = ModificationFactors;
constexpr float ThinPiece = 89;  // mm, largest thickness of a thin piece

// O86 tables 6.4.2 and 7.4.2: factors for bending, shear, compression parallel and perpendicular to the grain, tension
// parallel and perpendicular to the grain, and the modulus.
using ServiceRow = std::array<float, 7>;
constexpr ServiceRow WetThin = {0.84f, 0.96f, 0.69f, 0.67f, 0.84f, 1, 0.94f};
constexpr ServiceRow WetThick = {1, 1, 0.91f, 0.67f, 1, 1, 1};
constexpr ServiceRow WetGlulam = {0.80f, 0.87f, 0.75f, 0.67f, 0.75f, 0.85f, 0.90f};

void SetService(const ServiceRow& row, int column, Factors& factors) {
  for (size_t i = 0; i < row.size(); ++i) factors.KS[i][column] = row[i];
}

void SetTreatment(float strength, float modulus, int column, Factors& factors) {
  factors.KTStrength[column] = strength;
  factors.KTModulus[column] = modulus;
}

// Sets the factor for fire-retardant treatment, O86 6.4.3. Its maker states a single
// factor for the strength of every product.
void SetFireRetardant(const ServiceConditions& service, Factors& factors) {
  if (service.treatment != Treatment::FireRetardant) return;
  const float factor = service.fireRetardantFactor < 0.001f ? 1 : service.fireRetardantFactor;
  for (int column : {0, 1}) SetTreatment(factor, factor, column, factors);
}

struct Sharing {
  bool repeated;  // true for joists and studs
  bool wide;      // true if the members are too far apart to share load
  bool builtUp;   // true if the plies are fastened together
  bool onePiece;  // true for a material that is never built up

  bool InSystem() const { return repeated && !wide; }
  bool IsSingleBeamOrColumn() const { return !repeated && onePiece; }
};

Sharing SharingOf(const ServiceConditions& service, const Candidate& candidate) {
  const bool mayHavePlies = service.fastener != BuiltUpFastener::NoPlies;
  const bool areLoose = service.IsVertical() && GetCountedFastener(service, candidate) == BuiltUpFastener::NotConnected;
  return {service.IsJoist() || service.usage == Usage::WallStud, !IsSpacingForSharing(service.spacing),
          mayHavePlies && candidate.plies > 1 && !areLoose, !mayHavePlies};
}

// Returns KH, O86 6.4.4, for bending and shear, for compression and for tension.
std::array<float, 3> LumberSystemFactors(LoadSharing sharing, const Sharing& how, bool machineGraded) {
  if (how.builtUp && !how.InSystem()) return {1.1f, 1, 1};
  if (sharing == LoadSharing::Case1 && (how.InSystem() || how.IsSingleBeamOrColumn())) return {1.1f, 1.1f, 1.1f};
  if (sharing == LoadSharing::Case2 && how.InSystem()) return {machineGraded ? 1.2f : 1.4f, 1.1f, 1.1f};
  return {1, 1, 1};
}

void SetLumberFactors(const ServiceConditions& service, const Candidate& candidate, const Sharing& how,
                      Factors& factors) {
  const bool glulam = candidate.Is(MaterialType::Glulam);
  if (glulam)
    factors.KH = {1.1f, 1, 1};
  else if (service.loadSharing != LoadSharing::None)
    factors.KH = LumberSystemFactors(service.loadSharing, how, candidate.Is(MaterialType::MSR));
  if (service.treatment == Treatment::Preservative && !glulam)
    SetTreatment(service.dryService ? 0.75f : 0.85f, service.dryService ? 0.90f : 0.95f, 0, factors);
  if (service.dryService) return;
  SetService(WetThin, 0, factors);
  SetService(WetThick, 1, factors);
}

void SetCompositeLumberFactors(const ServiceConditions& service, const Candidate& candidate, const Sharing& how,
                               Factors& factors) {
  const bool fewPlies = !how.repeated && !how.onePiece && (candidate.plies <= 2 || !how.builtUp);
  const bool shares = service.loadSharing != LoadSharing::None && !fewPlies && !(how.wide && how.repeated);
  if (shares && !GetEdition().noSystemFactorOfSCL) factors.KH[Factors::BendingAndShear] = 1.04f;
}

void SetIJoistFactors(const ServiceConditions& service, const Candidate& candidate, const Sharing& how,
                      Factors& factors) {
  const bool shares = service.loadSharing == LoadSharing::Case1 || service.loadSharing == LoadSharing::Case2;
  if (shares && !how.wide && GetEdition().systemFactorOfIJoists) factors.KH[Factors::BendingAndShear] = 1.07f;
  if (const auto listed = GetIJoistSystemFactor(service, candidate)) factors.KH[Factors::BendingAndShear] = *listed;
}

}  // namespace

bool IsGlulamAsLumber(const ServiceConditions& service, const Candidate& candidate) {
  return candidate.Is(MaterialType::Glulam) && service.bendsAboutWeakAxis &&
         !HasWeakAxisProperties(&candidate.material);
}

bool IsThinGlulam(const Candidate& candidate) {
  constexpr float lamination = 39;  // mm, thickness of one lamination
  return candidate.Is(MaterialType::Glulam) && std::min(candidate.PlyWidth(), candidate.section.d) <= lamination &&
         !HasWeakAxisProperties(&candidate.material);
}

int CSASizeColumn(const ServiceConditions& service, const Candidate& candidate) {
  if (candidate.Is(MaterialType::Glulam)) return !IsGlulamAsLumber(service, candidate);
  return std::min(candidate.PlyWidth(), candidate.section.d) > ThinPiece + 0.001f;
}

ModificationFactors ComputeCSAFactors(const ServiceConditions& service, const Candidate& candidate) {
  Factors factors;
  const Sharing how = SharingOf(service, candidate);
  switch (candidate.material.materialType) {
    case MaterialType::Glulam:
      if (IsGlulamAsLumber(service, candidate)) {
        SetLumberFactors(service, candidate, how, factors);
      } else {
        if (service.loadSharing != LoadSharing::None && !(how.repeated && how.wide)) factors.KH = {1.1f, 1.1f, 1};
        if (!service.dryService) SetService(WetGlulam, 1, factors);
      }
      SetFireRetardant(service, factors);
      break;
    case MaterialType::Sawn:
    case MaterialType::MSR:
      SetLumberFactors(service, candidate, how, factors);
      SetFireRetardant(service, factors);
      break;
    case MaterialType::SCL: SetCompositeLumberFactors(service, candidate, how, factors); break;
    case MaterialType::IJoist: SetIJoistFactors(service, candidate, how, factors); break;
    case MaterialType::CLT:
      if (service.treatment == Treatment::Preservative)
        for (int column : {0, 1}) SetTreatment(0.75f, 0.90f, column, factors);
      SetFireRetardant(service, factors);
      break;
    default: break;
  }
  return factors;
}

float CSAFireStrengthFactor(const Candidate& candidate, const WGravityDesignSettings& gravity) {
  switch (candidate.material.materialType) {
    case MaterialType::Sawn:
    case MaterialType::MSR: return 1.5f;
    case MaterialType::Glulam: return 1.35f;
    case MaterialType::SCL: return 1.25f;
    case MaterialType::CLT: {
      // Panels of the grades V1 and V2 have visually graded laminations, and so the fire factor of sawn lumber.
      const std::string name = ToUpper(candidate.grade.name);
      return HasO86FireDesign(gravity) && (name == "V1" || name == "V2") ? 1.5f : 1.25f;
    }
    default: return 1;
  }
}
