#include "member/design/input/FireExposure.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/units/UnitConversion.h"
#include "member/model/EditionMembers.h"
#include "member/model/FireApplicability.h"
#include "member/model/Membrane.h"

namespace {

FireMethod ChooseMethod(const WMember& member, const WGravityDesignSettings& settings) {
  if (!settings.FireRatingCheck || GetEdition().noFireDesign || !member.GetMaterial()) return FireMethod::None;
  if (member.data.fireDesign.exposedSides <= 0) {
    const bool framed = member.AllowsMembraneProtection() && member.data.fireDesign.membrane != FireMembrane::None;
    return framed && IsFireDesignApplicable(member, settings) ? FireMethod::Assembly : FireMethod::None;
  }
  if (IsFireDesignApplicable(member, settings)) return FireMethod::ResidualSection;
  return IsFireCheckable(member, settings) ? FireMethod::LoadRatio : FireMethod::Unrated;
}

// Returns the sides that are exposed to fire. The user enters how many sides these are, and marks them. If fewer sides
// are marked than entered, it isn't known which ones burn, so all sides count as exposed. They also do if only edges of
// a panel are marked: these adjoin other panels, so a fire reaches the panel through a face.
std::array<bool, 4> GetExposedSides(const WMember& member) {
  WMember updated(member);
  updated.UpdateFireSides();
  const std::array<bool, 4>& sides = updated.data.fireDesign.exposed;
  const auto& [bottom, top, right, left] = sides;
  const bool faceBurns = !member.IsSlab() || bottom || top;
  if (faceBurns && std::ranges::count(sides, true) >= updated.data.fireDesign.exposedSides) return sides;
  return {true, true, true, true};
}

// Sets the least width and depth that have to remain after a fire. In Canada these are 35 mm for each
// exposed side (O86 B.4): the left and the right side count for the width, the bottom and the top for the
// depth. The US has no such limit, except in an edition with its own fire rules. That edition only considers
// how many sides are exposed, not which ones.
void SetLeastSection(const WMember& member, const WGravityDesignSettings& settings, FireExposure& fire) {
  const float forEachSide = ToInternalLength(35, Metric, Scale::Millimetre);
  int acrossWidth = 0, acrossDepth = 0;
  if (EditionHas(EditionTrait::OwnFireRules) && member.IsGlulamSlab()) {
    acrossWidth = acrossDepth = 1;
    fire.thinLaminationsCount = true;
  } else if (EditionHas(EditionTrait::OwnFireRules)) {
    const bool layered = member.IsCLT() && (IsCanada() || settings.FireMethod == 0);
    acrossWidth = fire.exposedSides >= 3 ? 2 : 1;
    acrossDepth = fire.exposedSides >= (layered ? 3 : 4) ? 2 : 1;
  } else if (IsCanada()) {
    acrossWidth = fire.IsExposed(FireSide::Right) + fire.IsExposed(FireSide::Left);
    acrossDepth = fire.IsExposed(FireSide::Bottom) + fire.IsExposed(FireSide::Top);
    if (member.IsGlulamSlab()) std::swap(acrossWidth, acrossDepth);  // the section's width is the thickness of the slab
  }
  fire.leastWidth = forEachSide * static_cast<float>(acrossWidth);
  fire.leastDepth = forEachSide * static_cast<float>(acrossDepth);
}

}  // namespace

float GetMembraneTime(const WMember& member, FireSide side, const WGravityDesignSettings& settings) {
  const BoardProtection boards = member.data.fireDesign.sideProtection[static_cast<size_t>(side)];
  if (boards < BoardProtection::OneThin || boards > BoardProtection::TwoThick) return 0;
  const int row = static_cast<int>(boards) - 1;
  // The minutes for which type X boards protect the wood: one thin board, one thick, two thin, two thick. US: IBC table
  // 722.7.1(2).
  constexpr float us[] = {25, 40, 50, 80}, canada[] = {15, 30, 40, 60}, canada2024[] = {30, 40, 40, 80};
  if (IsUSA()) return us[row];
  if (boards == BoardProtection::TwoThin && member.IsCLT() && HasO86FireDesign(settings)) return 60;
  const bool by2024 = settings.O86Version > 2023 || (GetEdition().o86Fire2024 && settings.UseO862024Fire);
  return (by2024 ? canada2024 : canada)[row];
}

FireExposure DescribeFire(const WMember& member, const WGravityDesignSettings& settings) {
  FireExposure fire;
  fire.method = ChooseMethod(member, settings);
  if (fire.method == FireMethod::None || fire.method == FireMethod::Unrated) return fire;
  const WFireDesign& entered = member.data.fireDesign;
  fire.minutes = entered.requiredMinutes;
  // A section of several plies has a fire resistance only if the user has entered it: the user is then responsible for
  // joints that stay closed in the fire. A search doesn't offer such sections.
  const bool mayHavePlies = IsUSA() || IsPemroseLamMember(member);
  fire.ratesPlies = fire.method == FireMethod::Assembly || (mayHavePlies && !member.IsSectionUnknown());
  if (fire.method == FireMethod::Assembly) {
    fire.assemblyMinutes = [framing = DescribeFraming(member), entered](const DBSection& section) mutable {
      framing.width = section.b;
      framing.depth = section.d;
      // 0 if the framing is beyond the limits of the component additive method.
      return SelectMembrane(framing, entered).minutes.value_or(0);
    };
    return fire;
  }
  fire.exposedSides = entered.exposedSides;
  fire.sides = GetExposedSides(member);
  fire.unprotectedJoints = member.data.jointProtection != PanelJoint::Protected;
  SetLeastSection(member, settings, fire);
  fire.bearingAtEndsExposed = entered.bearingExposedAtEnd;
  for (FireSide side : {FireSide::Bottom, FireSide::Top, FireSide::Right, FireSide::Left})
    fire.protection[static_cast<size_t>(side)] = GetMembraneTime(member, side, settings);
  return fire;
}
