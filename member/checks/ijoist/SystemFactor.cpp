#include "member/checks/ijoist/SystemFactor.h"

#include "common/edition/CustomerOptions.h"
#include "common/materials/DatabaseFormat.h"
#include "common/units/UnitConversion.h"
#include "member/results/SharingSpacing.h"

namespace {

// System factors by species group of the flanges.
using FlangeFactors = std::array<float, 4>;
// The system factors in the US (first row) and in Canada (second row). `WithProductData`: for editions
// whose I-joists have further product data.
constexpr FlangeFactors WithProductData[] = {{1.15f, 1.04f, 1.07f, 1}, {1.1f, 1.04f, 1.07f, 1}};
constexpr FlangeFactors WithoutProductData[] = {{1, 1, 1, 1}, {1.1f, 1, 1.07f, 1.04f}};

float FactorOfFlanges(int group) {
  const FlangeFactors& factors = (GetEdition().ijoistProductData ? WithProductData : WithoutProductData)[IsCanada()];
  return group >= 0 && group < std::ssize(factors) ? factors[group] : 1;
}

bool SharesLoad(const ServiceConditions& service) {
  return service.IsJoist() &&
         (service.loadSharing == LoadSharing::Case1 || service.loadSharing == LoadSharing::Case2) &&
         IsSpacingForSharing(service.spacing);
}

}  // namespace

std::optional<float> GetIJoistSystemFactor(const ServiceConditions& service, const Candidate& candidate) {
  const CustomerOptions& customer = GetEdition();
  if (!candidate.Is(MaterialType::IJoist)) return {};
  if (IsInstalledMaterial(candidate.material)) return 1;  // the listed moments already include load sharing
  if (!customer.repetitiveFactorOfIJoists || !SharesLoad(service)) return {};
  if (customer.systemFactorByGrade && candidate.grade.systemFactor > 0) return candidate.grade.systemFactor;
  if (customer.systemFactorBySpecies) return FactorOfFlanges(candidate.species.speciesGroup);
  return {};
}
