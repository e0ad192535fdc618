// Places the window of a joist: a reinforced opening in its web, with which the I-joists of one
// edition are made. Each joist has only one.
#include <algorithm>
#include <optional>

#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"
#include "member/checks/openings/WebHoles.h"
#include "memberapp/document/MemberServices.h"
#include "platform/core/AskUser.h"

namespace {

// Returns the part of a span's length that lies over the bearings at its ends.
float GetBearingAllowance(const WMember& member, int span) {
  const auto length = [&](bool inside) {
    const float entered = member.iJoist.bearingLengths[inside];
    // The grade lists the length for interior supports first, and WIJoist lists it second.
    return entered > 0 ? entered : member.GetGrade()->bearingLength[!inside][0];
  };
  return span > 0 ? length(true) : length(false) + length(true) / 2;
}

// Returns where the centre of the reinforced opening has to be. This is its old place if the opening still fits there.
// Otherwise it is the middle of the first span with enough room. Returns nothing if no span has enough room.
std::optional<float> FindWindowCentre(const WMember& member, float width, float oldCentre) {
  std::optional<float> first;
  for (int span = 0; span < member.GetSpanCount(); ++span) {
    const float reach = (width + GetBearingAllowance(member, span)) / 2;
    const float start = member.GetSpanStart(span), end = member.GetSpanEnd(span);
    if (member.GetSpanKind(span) != SpanKind::Ordinary || end - start < 2 * reach + DefaultTolerance) continue;
    if (start < oldCentre - reach && end > oldCentre + reach) return oldCentre;
    if (!first) first = (start + end) / 2;
  }
  return first;
}

float GetWindowHeight(const DBSection& section) {
  const float flanges = 2 * section.flangeThickness;
  return section.d - (flanges > 0 ? flanges : ToInternalLength(3, Imperial, Scale::Inch));
}

}  // namespace

bool PlaceReinforcedOpening(WMember& member, WindowPlacement mode) {
  if (!GetEdition().placesWindows) return true;
  const WLoadArray old = member.data.loads.FindByMemberLoadType(WMemberLoadType::ReinforcedOpening);
  if (old.IsEmpty() && mode != WindowPlacement::Place) return true;
  const std::string name = old.IsEmpty() ? "Opening1" : old.GetAt(0)->GetName();
  const float oldCentre = old.IsEmpty() ? 0 : old.GetAt(0)->GetStart();
  WLoad* window = mode == WindowPlacement::Move ? old[0] : nullptr;
  for (const WLoad* load : old)
    if (load != window) member.data.loads.Delete(load);

  if (member.GetSpanCount() < 1) return false;
  const float width = member.GetGrade() ? member.GetGrade()->windowLength : 0;
  const SectionEntry* section = member.GetSection();
  if (member.GetMaterialType() != MaterialType::IJoist || width <= 0 || !section || section->windowVr <= 0) return true;
  const std::optional<float> centre = FindWindowCentre(member, width, oldCentre);
  if (!centre) return false;

  if (!window) window = member.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  window->SetName(name);
  window->SetMemberLoadType(WMemberLoadType::ReinforcedOpening);
  window->SetDistribution(WDistribution::RectangularOpening);
  window->SetMagnitudes(width, GetWindowHeight(*section));
  window->SetCentreHeight(section->d / 2);
  window->SetStart(*centre);
  window->SetEnd(*centre);
  window->SetLocations(*centre, *centre);
  const std::vector<std::string> removed = RemoveInvalidWebHoles(member);
  if (!removed.empty()) TellUser(DescribeRemovedWebHoles(member, removed));
  return true;
}
