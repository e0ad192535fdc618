#include "member/design/Reactions.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"

SectionReactions GetSectionReactions(const WAnalysis& analysis, const DesignCurves& curves, float weight) {
  SectionReactions reactions{analysis.supports, analysis.axial};
  for (size_t i = 0; i < reactions.supports.size(); ++i) {
    SupportReactions& support = reactions.supports[i];
    support.selfWeight = support.unitSelfWeight * weight;
    support.selfWeightUnfactored = support.unitSelfWeightUnfactored * weight;
    support.maximum = support.uplift = 0;
    support.maximumEntry = support.upliftEntry = -1;
    for (size_t entry = 1; entry < curves.size(); ++entry) {
      const float reaction = curves[entry].reactions[i].Total(weight);
      if (reaction > support.maximum) support.maximum = reaction, support.maximumEntry = static_cast<int>(entry);
      if (reaction < support.uplift) support.uplift = reaction, support.upliftEntry = static_cast<int>(entry);
    }
  }
  AxialReactions& axial = reactions.axial;
  axial.dead = axial.byLoadType[0] + axial.unitSelfWeight * weight;
  axial.maximum = axial.uplift = 0;
  for (size_t entry = 1; entry < curves.size(); ++entry) {
    const float compression = -curves[entry].axialForce.Total(weight);
    axial.maximum = std::max(axial.maximum, compression);
    axial.uplift = std::min(axial.uplift, compression);
  }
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
