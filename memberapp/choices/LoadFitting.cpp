// Loads and openings follow the member's length, spacing and size.
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/document/MemberServices.h"

namespace {

void CheckWebOpenings(MemberInput& input) {
  if (const std::string message = DropHolesThatDoNotFit(input.GetMember()); !message.empty()) input.Tell(message);
}

void FitLoadsToLength(MemberInput& input) {
  constexpr int loadsBeyondEnd = 27129;
  WMember& member = input.GetMember();
  std::vector<std::pair<const WLoad*, std::string>> names;
  for (const WLoad* load : member.GetAllLoads()) names.emplace_back(load, load->GetName());
  for (const bool defaultLoads : {true, false}) member.PrepareLoads({.markedOnly = defaultLoads});
  const WLoadArray kept = member.GetAllLoads();
  std::string removed;
  for (const auto& [load, name] : names)
    if (kept.IndexOf(load) < 0) removed += (removed.empty() ? "" : ", ") + name;
  if (!removed.empty()) input.Tell(Format(LoadText(loadsBeyondEnd), removed));
}

void FitLoadsToMember(MemberInput& input) {
  WMember& member = input.GetMember();
  const bool spans = input.HasChanged(MemberChange::Spans), size = input.HasChanged(MemberChange::Size);
  if (spans || input.HasChanged(MemberChange::Usage)) FitLoadsToLength(input);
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
