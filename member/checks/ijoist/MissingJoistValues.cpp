#include "member/checks/ijoist/MissingJoistValues.h"

#include "common/edition/CustomerOptions.h"
#include "common/materials/DatabaseFormat.h"
#include "member/checks/ijoist/BearingTable.h"
#include "member/checks/ijoist/IJoistBearing.h"
#include "member/checks/ijoist/reinforcement/ReinforcementPlaces.h"
#include "member/checks/ijoist/reinforcement/ReinforcementStrength.h"
#include "member/model/WSupportingMember.h"
#include "member/model/joist/CompositeFloor.h"

namespace {

template <class Test>
bool HasBearing(const WMember& member, Test&& test) {
  const bool needed = member.GetSection() && NeedsWebStiffeners(*member.GetSection());
  for (int i = 0; i <= member.GetSpanCount(); ++i) {
    const WSupportingMember* at = member.GetSupportAt(i);
    if (!at || member.IsFreeEnd(i) || member.IsConnection(i)) continue;
    if (at->support.type == SupportType::Hanger && at->support.connection.design) continue;
    const BearingPlace place = member.IsEndSupport(i) ? BearingPlace::Exterior : BearingPlace::Interior;
    if (test(place, needed || at->support.webStiffeners == WebStiffeners::Present)) return true;
  }
  return false;
}

bool LacksBearingOfSeries(const WMember& member) {
  return BearsBySeries() && HasBearing(member, [&](BearingPlace place, bool stiffeners) {
           return !member.GetGrade() || !member.GetSection() ||
                  !FindSeriesBearing(*member.GetGrade(), member.GetSection()->d, place, stiffeners);
         });
}

bool LacksBearingOfTaper(const WMember& member) {
  const DBMaterial& material = *member.GetMaterial();
  const bool byFormula = BearsByFormula(material, member.GetGrade() ? DBGrade(*member.GetGrade()) : DBGrade());
  return (member.data.tapered || member.data.pitched) && ListsBearingsBySection(material) && !byFormula &&
         HasBearing(member, [](BearingPlace, bool) { return true; });
}

bool LacksPanelStrengths(const WMember& member) {
  if (!GetEdition().reinforcesJoists || HasReinforcementStrengths(member.iJoist.reinforcement)) return false;
  for (int span = 0; span < member.GetSpanCount(); ++span)
    if (member.GetSpanKind(span) != SpanKind::Ordinary &&
        FitsEnteredReinforcement(member.GetSpanLength(span) / member.GetSlopeCosine()))
      return true;
  return false;
}

}  // namespace

MissingJoistValues FindMissingJoistValues(const WMember& member, const WGravityDesignSettings& gravity,
                                          bool checksBearings) {
  using enum MissingJoistValues;
  if (member.GetMaterialType() != MaterialType::IJoist) return None;
  if (GetCompositeFloor(member, gravity).source == CompositeFloor::Source::ListedStiffness) return CompositeStiffness;
  if (checksBearings && LacksBearingOfSeries(member)) return BearingOfSeries;
  if (checksBearings && LacksBearingOfTaper(member)) return BearingOfTaper;
  return member.joist && LacksPanelStrengths(member) ? PanelStrengths : None;
}
