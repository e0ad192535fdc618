#include "member/records/ConceptOutcome.h"

#include <algorithm>

#include "platform/core/StringTable.h"

namespace {

constexpr int FirstCriterionText = 2940;

float FireRatio(const MemberDesignData& design, float requiredMinutes) {
  const float minutes = design.fire.resistance;
  return minutes > 0.001f && minutes < UnlimitedFireMinutes && requiredMinutes > 0 ? requiredMinutes / minutes : 0;
}

}  // namespace

GoverningCheck FindGoverningCheck(const WProduct& product, float requiredFireMinutes) {
  GoverningCheck governing;
  const MemberDesignData* design = product.GetDesignResults(WDesignResults::Governing);
  if (!design) return governing;
  bool inFire = false;
  const auto visit = [&](GoverningCriterion criterion, float ratio) {
    if (ratio > governing.ratio) governing = {criterion, ratio, inFire};
  };
  const auto visitStrength = [&](const MemberDesignData& results) {
    visit(GoverningCriterion::Bending, results.bending.sign[0].ratio);
    visit(GoverningCriterion::Bending, results.bending.sign[1].ratio);
    visit(GoverningCriterion::Shear, results.shear.ratio);
    visit(GoverningCriterion::Axial, results.axial.ratio);
    visit(GoverningCriterion::Combined, std::max(results.combined.ratio, results.combined.ratioEccentric));
  };
  visitStrength(*design);
  visit(GoverningCriterion::Deflection, design->deflection.ratio);
  visit(GoverningCriterion::Vibration, design->vibration.ratio);
  visit(GoverningCriterion::Fire, FireRatio(*design, requiredFireMinutes));
  inFire = true;
  if (const MemberDesignData* fire = product.GetDesignResults(WDesignResults::Fire)) visitStrength(*fire);
  return governing;
}

const std::string& GetCriterionText(GoverningCriterion criterion) {
  return LoadText(FirstCriterionText +
                  std::min(static_cast<int>(criterion), static_cast<int>(GoverningCriterion::Unknown)));
}

std::vector<float> GetListedRatios(const WProduct& product, float requiredFireMinutes) {
  const MemberDesignData* design = product.GetDesignResults(WDesignResults::Governing);
  if (!design) return {};
  std::vector<float> ratios{design->bending.sign[0].ratio, design->bending.sign[1].ratio, design->shear.ratio,
                            design->axial.ratio, design->deflection.ratio, FireRatio(*design, requiredFireMinutes)};
  const MaterialEntry* material = product.GetMaterial();
  if (material && material->materialType == MaterialType::IJoist && design->vibration.ratio > 0)
    ratios.push_back(design->vibration.ratio);
  return ratios;
}
