#include "member/design/Reactions.h"

#include <algorithm>

#include "analysis/LargestReactions.h"
#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"
#include "member/results/MemberDesignData.h"

SectionReactions GetSectionReactions(const WAnalysis& analysis, const DesignCurves& curves, float weight) {
  SectionReactions reactions{analysis.supports, analysis.axial};
  for (SupportReactions& support : reactions.supports) {
    support.selfWeight = support.unitSelfWeight * weight;
    support.selfWeightUnfactored = support.unitSelfWeightUnfactored * weight;
  }
  reactions.axial.dead = reactions.axial.byLoadType[0] + reactions.axial.unitSelfWeight * weight;
  FindLargestReactions(
      analysis.combinationCount,  // leaves out partial loads, which only serve to check openings in the member
      [&](int entry, int support) { return curves[entry].reactions[support].Total(weight); },
      [&](int entry) { return -curves[entry].axialForce.Total(weight); }, reactions.supports, reactions.axial);
  return reactions;
}

void AddSelfWeightToReactions(WAnalysis& analysis, const DesignCurves& curves, float weight) {
  SectionReactions reactions = GetSectionReactions(analysis, curves, weight);
  analysis.supports = std::move(reactions.supports);
  analysis.axial = reactions.axial;
}

float GetUpliftLimit() {
  return ToInternalForce(IsCanada() ? 415 : 210, Imperial, Scale::Pound);
}

bool MarkUplift(const WMember& member, const WAnalysis& analysis, BearingResults& bearing) {
  constexpr float nothing = -0.001f;
  const bool lifted = std::ranges::any_of(
      member.data.loads, [&](const WLoad* load) { return load->GetMagnitude(WLoadEnd::Start) < nothing; });
  const bool limited = GetEdition().taperedJoistLimits && !lifted;
  bearing.upliftWarning = bearing.uplift = false;
  for (size_t i = 0; i < analysis.supports.size(); ++i) {
    const float uplift = analysis.supports[i].uplift;
    const bool tooMuch = limited && uplift < -GetUpliftLimit();
    bearing.upliftWarning |= uplift < nothing;
    bearing.uplift |= tooMuch;
    if (i < bearing.supports.size()) bearing.supports[i].uplift = tooMuch;
  }
  return bearing.uplift;
}
