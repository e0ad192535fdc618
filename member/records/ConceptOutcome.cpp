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

// By the time that the member lasts, or by the strength of what the fire leaves.
float GetLargestFireRatio(const WProduct& product, float requiredFireMinutes) {
  float largest = 0;
  for (const MemberCheck& check : ListChecks(product, requiredFireMinutes))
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
  std::vector<float> ratios{design->bending.sign[0].ratio, design->bending.sign[1].ratio,
                            GetShearRatio(*design),        design->axial.ratio,
                            design->deflection.ratio,      GetLargestFireRatio(product, requiredFireMinutes)};
  const MaterialEntry* material = product.GetMaterial();
  if (material && material->materialType == MaterialType::IJoist && design->vibration.ratio > 0)
    ratios.push_back(design->vibration.ratio);
  return ratios;
}
