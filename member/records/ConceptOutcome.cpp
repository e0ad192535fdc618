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

FailedBearingRatio GetFailedBearingRatio(const WProduct& product) {
  const MemberDesignData* design = product.GetDesignResults(WDesignResults::Governing);
  if (!design || design->bearing.passed) return {};
  FailedBearingRatio largest;
  for (int i = 0; i < std::ssize(design->bearing.supports); ++i) {
    const BearingResults::Support& at = design->bearing.supports[i];
    const float withoutFire = std::max({at.ratio, at.supportRatio, at.nearSupport.ratio});
    const float ratio = std::max(withoutFire, at.fire.ratio);
    if (ratio > largest.ratio) largest = {ratio, at.fire.ratio > withoutFire, i};
  }
  return largest;
}

float GetShearRatioIfJoistsHang(const ShearResults& shear) {
  const bool passesByLoadsOnTop =
      IsUSA() && shear.passed && shear.resistance > 0 && shear.supportForce > shear.resistance;
  return passesByLoadsOnTop ? shear.supportForce / shear.resistance : 0;
}

std::vector<BearingOutcome> GetBearingOutcomes(const WMember& member, const MemberDesignData* design) {
  const WAnalysis* analysis = member.GetCurrentAnalysis();
  std::vector<BearingOutcome> outcomes;
  if (!analysis) return outcomes;
  for (size_t i = 0; i < analysis->supports.size(); ++i) {
    BearingOutcome& outcome = outcomes.emplace_back();
    for (size_t type = 0; type < outcome.reactions.size(); ++type)
      outcome.reactions[type] = std::max(0.0f, analysis->supports[i].byLoadType[type].maximum);
    outcome.reactions[static_cast<size_t>(WMemberLoadType::Dead)] =
        std::max(0.0f, analysis->supports[i].DeadReaction());
    if (!design || i >= design->bearing.supports.size()) continue;
    const BearingResults::Support& at = design->bearing.supports[i];
    const bool woodGoverns = at.supportRatio > at.ratio;
    // Canada: the capacity contains the factor for load duration. US: only end grain has such a factor.
    const float duration = woodGoverns && at.wood ? at.wood->durationFactor : IsCanada() ? at.durationFactor : 1;
    outcome.ratio = std::max(at.ratio, at.supportRatio);
    outcome.ratioUnderLoads = at.nearSupport.ratio;
    outcome.capacity = (woodGoverns ? at.supportCapacity : at.capacity) / (duration > 0 ? duration : 1);
    if (at.fire.charDepth > 0) outcome.lostInFire = at.length - at.fire.length;
  }
  return outcomes;
}
