#include "member/records/ConceptOutcome.h"

#include <algorithm>

#include "analysis/LoadTerms.h"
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

// Returns the largest ratio of all checks for fire. This is either the required fire resistance over the achieved one,
// or the force over the strength of the charred section.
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

float StrengthCombination::GetForceByDuration(const std::array<float, LoadTypeCount>& loads) const {
  float force = 0, standard = 0, lasting = 0;
  for (int type = 0; type < LoadTypeCount; ++type) {
    const FactorSlot slot = SlotOfType(type);
    const float factor = factors[static_cast<size_t>(slot)];
    if (factor == 0) continue;
    const TermShares shares = GetTermShares(slot, principal);
    force += factor * loads[type];
    standard += shares.standard * loads[type];
    lasting += shares.lasting * loads[type];
  }
  if (duration != 1 || lasting <= standard) return force / duration;
  return force / CSALongTermDurationFactor(lasting / std::max(standard, lasting / 1000));
}

std::vector<StrengthCombination> GetStrengthCombinations(const WMember& member) {
  std::vector<StrengthCombination> found;
  const WAnalysis* analysis = member.GetCurrentAnalysis();
  if (!IsCanada() || !analysis || member.IsSteel() || member.GetProductCode() == ProductCode::LVL14) return found;
  for (int entry = 1; entry < analysis->combinationCount; ++entry) {
    const WAnalysisResults& results = analysis->results[entry];
    const StrengthCombination combination{results.factors, results.principalLoad, results.durationFactor};
    if (!results.isFire && std::ranges::find(found, combination) == found.end()) found.push_back(combination);
  }
  return found;
}

std::vector<BearingOutcome> GetBearingOutcomes(const WMember& member, const MemberDesignData* design) {
  const WAnalysis* analysis = member.GetCurrentAnalysis();
  std::vector<BearingOutcome> outcomes;
  if (!analysis) return outcomes;
  const std::vector<StrengthCombination> combinations = GetStrengthCombinations(member);
  for (size_t i = 0; i < analysis->supports.size(); ++i) {
    BearingOutcome& outcome = outcomes.emplace_back();
    for (size_t type = 0; type < outcome.reactions.size(); ++type)
      outcome.reactions[type] = std::max(0.0f, analysis->supports[i].byLoadType[type].maximum);
    outcome.reactions[static_cast<size_t>(WMemberLoadType::Dead)] =
        std::max(0.0f, analysis->supports[i].DeadReaction());
    if (!design || i >= design->bearing.supports.size()) continue;
    const BearingResults::Support& at = design->bearing.supports[i];
    const bool woodGoverns = at.supportRatio > at.ratio;
    // The capacity contains the factor for load duration, and is divided by it to get the capacity for loads of
    // standard duration. In the US only the bearing on end grain has such a factor.
    const float duration = woodGoverns && at.wood ? at.wood->durationFactor : IsCanada() ? at.durationFactor : 1;
    outcome.ratio = std::max(at.ratio, at.supportRatio);
    outcome.ratioUnderLoads = at.nearSupport.ratio;
    outcome.ratioInFire = at.fire.ratio;
    outcome.capacity = (woodGoverns ? at.supportCapacity : at.capacity) / (duration > 0 ? duration : 1);
    float greatest = 0;
    for (const StrengthCombination& combination : combinations)
      greatest = std::max(greatest, combination.GetForceByDuration(outcome.reactions));
    if (greatest > 0 && outcome.ratio > 0) outcome.capacity = greatest / outcome.ratio;
    if (at.fire.charDepth > 0) outcome.lostInFire = at.length - at.fire.length;
  }
  return outcomes;
}
