#include "member/records/ConceptOutcome.h"

#include <algorithm>

#include "member/results/WDesign.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int FirstCriterionText = 2940;

float FireRatio(const MemberDesignData& design, float requiredMinutes) {
  const float minutes = design.fire.resistance;
  return minutes > 0.001f && minutes < UnlimitedFireMinutes && requiredMinutes > 0 ? requiredMinutes / minutes : 0;
}

// A member that leans has a ratio over both axes.
float ShearRatio(const MemberDesignData& design) {
  return std::max({design.shear.ratio, design.shear.ratioWeak, design.shear.ratioCombined});
}

void Raise(GoverningCheck& governing, GoverningCheck check) {
  if (check.ratio > governing.ratio) governing = check;
}

GoverningCheck FindGoverningStrength(const MemberDesignData* results, bool inFire) {
  using enum GoverningCriterion;
  GoverningCheck governing;
  if (!results) return governing;
  Raise(governing, {Bending, std::max(results->bending.sign[0].ratio, results->bending.sign[1].ratio), inFire});
  Raise(governing, {Shear, ShearRatio(*results), inFire});
  Raise(governing, {Axial, results->axial.ratio, inFire});
  Raise(governing, {Combined, std::max(results->combined.ratio, results->combined.ratioEccentric), inFire});
  return governing;
}

// By the time that it lasts, or by the strength of what the fire leaves.
GoverningCheck FindGoverningInFire(const WProduct& product, const MemberDesignData& design, float requiredMinutes) {
  GoverningCheck governing{GoverningCriterion::Fire, FireRatio(design, requiredMinutes)};
  Raise(governing, FindGoverningStrength(product.GetDesignResults(WDesignResults::Fire), true));
  return governing;
}

}  // namespace

GoverningCheck FindGoverningCheck(const WProduct& product, float requiredFireMinutes) {
  const MemberDesignData* design = product.GetDesignResults(WDesignResults::Governing);
  GoverningCheck governing = FindGoverningStrength(design, false);
  if (!design) return governing;
  Raise(governing, {GoverningCriterion::Shear, design->webHoles.ratio});
  Raise(governing, {GoverningCriterion::Deflection, design->deflection.ratio});
  Raise(governing, {GoverningCriterion::Vibration, design->vibration.ratio});
  Raise(governing, FindGoverningInFire(product, *design, requiredFireMinutes));
  return governing;
}

const std::string& GetCriterionText(GoverningCriterion criterion) {
  return LoadText(FirstCriterionText +
                  std::min(static_cast<int>(criterion), static_cast<int>(GoverningCriterion::Unknown)));
}

std::vector<float> GetListedRatios(const WProduct& product, float requiredFireMinutes) {
  const MemberDesignData* design = product.GetDesignResults(WDesignResults::Governing);
  if (!design) return {};
  std::vector<float> ratios{
      design->bending.sign[0].ratio, design->bending.sign[1].ratio,
      ShearRatio(*design),           design->axial.ratio,
      design->deflection.ratio,      FindGoverningInFire(product, *design, requiredFireMinutes).ratio};
  const MaterialEntry* material = product.GetMaterial();
  if (material && material->materialType == MaterialType::IJoist && design->vibration.ratio > 0)
    ratios.push_back(design->vibration.ratio);
  return ratios;
}
