#include "memberapp/transfer/TransferPurposes.h"

#include <algorithm>

#include "member/model/Wane.h"
#include "member/model/wmember/WMember.h"
#include "memberapp/document/MemberContent.h"
#include "memberapp/transfer/TransferFields.h"
#include "memberapp/transfer/TransferKeys.h"
#include "platform/core/Text.h"

namespace {

// Fields that are read for every member, and the members on whose design they have an effect.
struct Purpose {
  const char* keys;
  bool (*applies)(const MemberContent& content);
};
const WMemberData& DataOf(const MemberContent& content) {
  return content.GetMember().data;
}
// True for columns, which press on a plate or beam, and for beams with loads that may press above a support.
bool MayPressNearSupport(const WMember& member) {
  return member.IsColumnLike() ||
         std::ranges::any_of(member.data.loads, [](const WLoad* load) { return !load->IsFullLength(); });
}
constexpr Purpose purposes[] = {
    {"Sawn Lumber KL; KB if MfMr less than", [](const MemberContent&) { return IsCanada(); }},
    {"Temperature; Incising Factor MOE; Incising Factor Strength", [](const MemberContent&) { return IsUSA(); }},
    {"Incising Factor MOE; Incising Factor Strength", [](const MemberContent& from) { return DataOf(from).incised; }},
    {"Width From; Width To",  // panels are designed by strips
     [](const MemberContent& from) { return !(from.GetMember().IsSlab() && from.GetMember().IsCLT()); }},
    {"Permanent Deflection Limit; Sustained Live Load; Importance Category and Factor; Live and Snow Loads Come From "
     "Exterior Surface",
     [](const MemberContent&) { return IsCanada(); }},
    {"Unknown Bearing Length; Bearing Length Increment",
     [](const MemberContent& from) { return !from.GetMember().IsColumnLike(); }},
    {"Bearing Length Increment",
     [](const MemberContent& from) {
       const UnknownBearingRule rule = DataOf(from).unknownBearingRule;
       return rule == UnknownBearingRule::Rounded || rule == UnknownBearingRule::EndsRounded;
     }},
    {"Fire Protection; Fire Bearing Exposed",
     [](const MemberContent& from) { return from.GetMember().HasFireExposure(); }},
    {"Fire Membrane Plies; Fire Membrane Thickness; Fire Insulation; Fire Lath; Fire Plaster Finish; Fire Exterior "
     "Wall; "
     "Fire Concrete Topping; Fire NonLoad Bearing Wall; Fire Wire Mesh; Fire Metal Lath Strips; "
     "Fire Resilient Metal Channel Spacing",
     [](const MemberContent& from) { return DataOf(from).fireDesign.membrane != FireMembrane::None; }},
    {"Lateral Support Spacing Top; Lateral Support Spacing Bottom; Lateral Support Spacing In Width; Ke-Width",
     [](const MemberContent& from) { return !from.GetMember().IsSlab(); }},
    {"Wane", [](const MemberContent& from) { return CanHaveWane(from.GetMember()); }},
    {"Laminations Not Edge Bonded", [](const MemberContent&) { return IsUSA(); }},
    {"Panel Length", [](const MemberContent& from) { return !DataOf(from).inPlaneLoads.IsEmpty(); }},
    {"Crosslam Nonstructural Vibration Increase",
     [](const MemberContent& from) {
       return DataOf(from).usage == Usage::FloorPanel && from.GetMember().GetSupportCount() > 2;
     }},
    {"Subfloor; Subfloor Thickness",  // in the US, a subfloor only stiffens joists to which it is glued
     [](const MemberContent& from) { return IsCanada() || from.GetMember().joist->sheathing.compositeAction > 0; }},
    {"Pattern Load Check", [](const MemberContent& from) { return !from.GetMember().IsColumnLike(); }},
    {"Lower Support; Point Load Bearing Length; Point Load Bearing Width",  // O86 6.5.6.3
     [](const MemberContent& from) { return IsCanada() && MayPressNearSupport(from.GetMember()); }},
    {"Half Live Load in Combinations", [](const MemberContent& from) { return from.settings.gravity.IsLRFD(); }},
    {"Load Duration Factor Dead; Load Duration Factor Live; Load Duration Factor Snow; "
     "Load Duration Factor Construction; Load Duration Factor Wind; Load Duration Factor Impact",
     [](const MemberContent& from) {  // some editions design I-joists by ASD even if LRFD is chosen
       return !from.settings.gravity.IsLRFD() || from.GetMember().GetMaterialType() == MaterialType::IJoist;
     }},
};

bool Lists(const char* keys, const std::string& key) {
  return std::ranges::any_of(Split(keys, ';'), [&](const std::string& each) { return EqualNoCase(Trim(each), key); });
}

// True if the text says that the member doesn't have what the field is about.
bool SaysNone(const std::string& text) {
  double number = 1;
  return text.empty() || EqualNoCase(text, "FALSE") || EqualNoCase(text, "NO") || EqualNoCase(text, "None") ||
         (ParseNumber(text, number) && number == 0);
}

}  // namespace

void TellOfFieldsWithoutEffect(XmlNode section, const std::string& place, const MemberContent& content,
                               TransferLog& log) {
  constexpr const char* namesOfCaller = "BeamId; ColumnId";  // callers find their member in the answer by these names
  const TransferFields fields = TransferFields::Reading(section, log, place);
  for (XmlNode field : section.GetChildren()) {
    const std::string key = Trim(field.FindAttribute("name").value_or(""));
    if (!EqualNoCase(field.GetName(), "Field") || !IsTransferKey(section.GetName(), key) || Lists(namesOfCaller, key) ||
        SaysNone(Trim(field.FindAttribute("value").value_or(""))))
      continue;
    const auto read = log.read.find(ToUpper(place + "/" + key));
    const bool isRead = read != log.read.end(), hasChanged = isRead && read->second;
    const auto isUseless = [&](const Purpose& purpose) {
      return Lists(purpose.keys, key) && !purpose.applies(content);
    };
    if (!isRead || (hasChanged && std::ranges::any_of(purposes, isUseless))) fields.Tell(key, TransferDoubt::NoEffect);
  }
}
