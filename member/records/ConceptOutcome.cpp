#include "member/records/ConceptOutcome.h"

#include <algorithm>

#include "member/results/MemberChecks.h"
#include "member/results/WDesign.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int FirstCriterionText = 2940;

std::vector<MemberCheck> ListChecks(const WProduct& product, float requiredFireMinutes) {
  const MemberDesignData* design = product.GetDesignResults(WDesignResults::Governing);
  if (!design) return {};
  return GetMemberChecks(*design, product.GetDesignResults(WDesignResults::Fire), requiredFireMinutes);
}

// Returns the largest ratio for fire: required time over the time that the member resists, or force over
// the strength of the section that remains.
float GetLargestFireRatio(const std::vector<MemberCheck>& checks) {
  float largest = 0;
  for (const MemberCheck& check : checks)
    if (check.inFire || check.criterion == GoverningCriterion::Fire) largest = std::max(largest, check.ratio);
  return largest;
}

}  // namespace

GoverningCheck FindGoverningCheck(const WProduct& product, float requiredFireMinutes) {
  GoverningCheck governing;
  for (const MemberCheck& check : ListChecks(product, requiredFireMinutes))
    if (check.ratio > governing.ratio) governing = {check.criterion, check.ratio, check.inFire};
  return governing;
}

const std::string& GetCriterionText(GoverningCriterion criterion) {
  return LoadText(FirstCriterionText +
                  std::min(static_cast<int>(criterion), static_cast<int>(GoverningCriterion::Unknown)));
}

std::vector<float> GetListedRatios(const WProduct& product, float requiredFireMinutes) {
  const MemberDesignData* design = product.GetDesignResults(WDesignResults::Governing);
  if (!design) return {};
  using enum MemberCheckKind;
  const std::vector<MemberCheck> checks = ListChecks(product, requiredFireMinutes);
  const auto& [positive, negative] = design->bending.sign;
  std::vector<float> ratios{positive.ratio,
                            negative.ratio,
                            FindRatio(checks, Shear),
                            FindRatio(checks, Axial),
                            FindRatio(checks, Deflection),
                            GetLargestFireRatio(checks)};
  const MaterialEntry* material = product.GetMaterial();
  const float vibration = FindRatio(checks, Vibration);
  if (material && material->materialType == MaterialType::IJoist && vibration > 0) ratios.push_back(vibration);
  return ratios;
}

float GetFailedBearingRatio(const WProduct& product) {
  const MemberDesignData* design = product.GetDesignResults(WDesignResults::Governing);
  if (!design || design->bearing.passed) return 0;
  float largest = 0;
  for (const BearingResults::Support& at : design->bearing.supports)
    largest = std::max({largest, at.ratio, at.supportRatio, at.nearSupport.ratio});
  return largest;
}
