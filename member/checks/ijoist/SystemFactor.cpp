#include "member/checks/ijoist/SystemFactor.h"

#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"

namespace {

constexpr float WidestSharingSpacing = 611;  // mm

// By the group of the flanges.
using FlangeFactors = std::array<float, 4>;
constexpr FlangeFactors WithProductData[] = {{1.15f, 1.04f, 1.07f, 1}, {1.1f, 1.04f, 1.07f, 1}};  // US, Canada
constexpr FlangeFactors WithoutProductData[] = {{1, 1, 1, 1}, {1.1f, 1, 1.07f, 1.04f}};

float FactorOfFlanges(int group) {
  const FlangeFactors& factors = (GetCustomer().ijoistDesign ? WithProductData : WithoutProductData)[IsCanada()];
  return group >= 0 && group < std::ssize(factors) ? factors[group] : 1;
}

bool SharesLoad(const ServiceConditions& service) {
  return service.IsJoist() &&
         (service.loadSharing == LoadSharing::Case1 || service.loadSharing == LoadSharing::Case2) &&
         service.spacing < ToInternalLength(WidestSharingSpacing, Metric, Scale::Millimetre);
}

}  // namespace

std::optional<float> GetIJoistSystemFactor(const ServiceConditions& service, const Candidate& candidate) {
  const CustomerOptions& customer = GetCustomer();
  if (!candidate.Is(MaterialType::IJoist) || !customer.ijoistOptionI || !SharesLoad(service)) return {};
  if (customer.databaseOptionB && candidate.grade.systemFactor > 0) return candidate.grade.systemFactor;
  if (customer.ijoistOptionK) return FactorOfFlanges(candidate.species.speciesGroup);
  return {};
}
