#include "member/design/input/FireExposure.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "member/model/FireApplicability.h"
#include "member/model/Membrane.h"

namespace {

FireMethod ChooseMethod(const WMember& member, const WGravityDesignSettings& settings) {
  if (!settings.FireRatingCheck || GetCustomer().noPrimaryDatabase || !member.GetMaterial()) return FireMethod::None;
  if (member.data.fireDesign.exposedSides <= 0) {
    const bool framed = member.AllowsMembraneProtection() && member.data.fireDesign.membrane != FireMembrane::None;
    return framed && IsFireDesignApplicable(member, settings) ? FireMethod::Assembly : FireMethod::None;
  }
  if (IsFireDesignApplicable(member, settings)) return FireMethod::ResidualSection;
  return IsFireCheckable(member, settings) ? FireMethod::LoadRatio : FireMethod::Unrated;
}

// As many as were entered, or all of them when it is not said which.
std::array<bool, 4> GetExposedSides(const WMember& member) {
  WMember updated(member);
  updated.UpdateFireSides();
  const std::array<bool, 4>& sides = updated.data.fireDesign.exposed;
  if (std::ranges::count(sides, true) >= updated.data.fireDesign.exposedSides) return sides;
  return {true, true, true, true};
}

}  // namespace

float GetMembraneTime(const WMember& member, FireSide side, const WGravityDesignSettings& settings) {
  const BoardProtection boards = member.data.fireDesign.sideProtection[static_cast<size_t>(side)];
  if (boards < BoardProtection::OneThin || boards > BoardProtection::TwoThick) return 0;
  const int row = static_cast<int>(boards) - 1;
  constexpr float us[] = {25, 40, 50, 80}, canada[] = {15, 30, 40, 60}, canada2024[] = {30, 40, 40, 80};
  if (IsUSA()) return us[row];
  if (boards == BoardProtection::TwoThin && member.IsCLT() && HasO86FireDesign(settings)) return 60;
  const bool by2024 = settings.O86Version > 2023 || (GetCustomer().o86FireOption && settings.UseO862024Fire);
  return (by2024 ? canada2024 : canada)[row];
}

FireExposure DescribeFire(const WMember& member, const WGravityDesignSettings& settings) {
  FireExposure fire;
  fire.method = ChooseMethod(member, settings);
  if (fire.method == FireMethod::None || fire.method == FireMethod::Unrated) return fire;
  const WFireDesign& entered = member.data.fireDesign;
  fire.minutes = entered.requiredMinutes;
  // Whoever gives the section answers for joints that stay closed; a search offers no such section.
  fire.ratesPlies = fire.method == FireMethod::Assembly || (IsUSA() && !member.IsSectionUnknown());
  if (fire.method == FireMethod::Assembly) {
    fire.assemblyMinutes = [framing = DescribeFraming(member), entered](const DBSection& section) mutable {
      framing.width = section.b;
      framing.depth = section.d;
      return SelectMembrane(framing, entered).minutes.value_or(0);  // beyond the limits of the method: none
    };
    return fire;
  }
  fire.exposedSides = entered.exposedSides;
  fire.sides = GetExposedSides(member);
  fire.bearingAtEndsExposed = entered.bearingExposedAtEnd;
  for (FireSide side : {FireSide::Bottom, FireSide::Top, FireSide::Right, FireSide::Left})
    fire.protection[static_cast<size_t>(side)] = GetMembraneTime(member, side, settings);
  return fire;
}
