// Loads and openings follow the member's length, spacing and size.
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/document/MemberServices.h"

namespace {

void CheckWebOpenings(MemberInput& input) {
  if (const std::string message = DropHolesThatDoNotFit(input.GetMember()); !message.empty()) input.Tell(message);
}

void FitLoadsToMember(MemberInput& input) {
  WMember& member = input.GetMember();
  const bool spans = input.HasChanged(MemberChange::Spans), size = input.HasChanged(MemberChange::Size);
  if (spans || input.HasChanged(MemberChange::Usage))
    for (const bool defaultLoads : {true, false}) member.PrepareLoads({.markedOnly = defaultLoads});
  if (input.HasChanged(MemberChange::Spacing)) MatchTributaryWidthsAndTell(member);
  if (member.IsColumnLike()) {
    if (size) LimitLoadedFace(member);
    if (size || input.HasChanged(MemberChange::Plies) || input.HasChanged(MemberChange::Settings))
      member.UpdateColumnLoads(false, input.settings.gravity);
  } else {
    if (spans || size) PlaceReinforcedOpening(member, WindowPlacement::Place);
    if (spans || size || input.HasChanged(MemberChange::Loads)) CheckWebOpenings(input);
  }
}

}  // namespace

const InputSubject LoadFitting{[](const MemberInput&) { return FieldStates(); }, nullptr, FitLoadsToMember};
