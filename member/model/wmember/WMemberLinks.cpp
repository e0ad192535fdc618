// Links between members of a building that bear on one another. Each of the two members has
// a WContact at the place where they touch.
#include <algorithm>

#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/WSupportingMember.h"

void SortContacts(std::vector<WContact>& contacts) {
  std::ranges::stable_sort(contacts, {}, [](const WContact& contact) { return contact.GetPositionOnMember(false); });
}

void WMember::AttachToSupport(WMember& support, const WPoint& point, const WPoint& offset) {
  const auto contactOf = [](WMember& member, WMember& partner, const WPoint& at, ContactRole role) {
    WContact contact;
    contact.member = &member;
    contact.partner = &partner;
    contact.point = at;
    contact.role = role;
    contact.vertical = member.IsColumnLike();
    return contact;
  };
  contacts.push_back(contactOf(*this, support, point, ContactRole::Bears));
  support.contacts.push_back(contactOf(support, *this, point + offset, ContactRole::Carries));
  if (std::ranges::find(carryingMembers, &support) == carryingMembers.end()) carryingMembers.push_back(&support);
}

std::vector<WMember*> WMember::GetSupportedMembers() const {
  std::vector<WMember*> carried;
  for (const WContact& contact : contacts)
    if (contact.role == ContactRole::Carries && contact.partner) carried.push_back(contact.partner);
  return carried;
}

const WContact* WMember::FindContactWith(const WMember& other) const {
  const auto found = std::ranges::find(contacts, &other, &WContact::partner);
  return found == contacts.end() ? nullptr : &*found;
}
float WMember::GetContactPositionWith(const WMember& other, bool inPlan) const {
  const WContact* contact = FindContactWith(other);
  return contact ? contact->GetPositionOnMember(inPlan) : WContact::NotOnMember;
}
WPoint WMember::GetContactPointWith(const WMember& other) const {
  const WContact* contact = FindContactWith(other);
  return contact ? contact->point : WPoint();
}

void WMember::UnlinkContacts() {
  for (WContact& contact : contacts) {
    if (!contact.partner) continue;
    for (WContact& theirs : contact.partner->contacts)
      if (theirs.partner == this) theirs.partner = nullptr;
    contact.partner = nullptr;
  }
}

// Removes the contacts between this member and those that carry it, from both sides.
void WMember::ClearSupports() {
  for (WMember* carrying : carryingMembers) {
    std::erase_if(contacts, [&](const WContact& contact) { return contact.partner == carrying; });
    std::erase_if(carrying->contacts, [&](const WContact& contact) { return contact.partner == this; });
  }
  carryingMembers.clear();
}

void WMember::RemoveFromModel() {
  for (WMember* carried : GetSupportedMembers()) std::erase(carried->carryingMembers, this);
  ClearSupports();
  UnlinkContacts();
}

// Moves the contacts of a sloped member, which are the places where it touches other members, to its elevation there. A
// contact at the elevation of one end of the member stays, since it is taken to be at that end.
void WMember::UpdateContactElevations() {
  for (WContact& contact : contacts)
    if (!AreEqual(contact.point.z, GetPoint1().z) && !AreEqual(contact.point.z, GetPoint2().z))
      contact.point.z = GetElevationAt(contact.point.x, contact.point.y);
}

// Sets the storeys of the upper and the lower end of the member. `storeyElevations`: elevation of the
// floor of each storey, from the lowest up.
void WMember::AssignLevels(const std::vector<float>& storeyElevations) {
  const float margin = ToInternalLength(25, Metric, Scale::Millimetre);
  const auto assign = [&](float elevation, int& level) {
    for (int i = static_cast<int>(std::ssize(storeyElevations)); i >= 1; --i)
      if (elevation > storeyElevations[i - 1] + margin) return void(level = i);
  };
  assign(GetUpperPoint().z, data.topLevel);
  assign(GetLowerPoint().z, data.bottomLevel);
}

void WMember::UpdateBearingLevel() {
  data.bearingLevel = 0;
  for (const WMember* carrying : carryingMembers) data.bearingLevel = std::max(data.bearingLevel, carrying->data.level);
}
