// Adapts loads and openings to the member's length, spacing and size.
#include <algorithm>

#include "common/text/NameList.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/document/MemberServices.h"

namespace {

void CheckWebOpenings(MemberInput& input) {
  if (const std::string message = DropHolesThatDoNotFit(input.GetMember()); !message.empty()) input.Tell(message);
}

// True if the load ends where the user has entered, and not with the member.
bool HasOwnEnd(const WLoad& load) {
  return !load.IsFullLength() && load.GetShapeCode() != WLoadShape::Axial && !IsOpeningType(load.GetMemberLoadType());
}

void FitLoadsToLength(MemberInput& input) {
  constexpr int movedLoads = 27133;
  struct Place {
    const WLoad* load;
    std::string name;
    float end;
  };
  WMember& member = input.GetMember();
  std::vector<Place> before;
  for (const WLoad* load : member.GetAllLoads()) before.push_back({load, load->GetName(), load->GetEnd()});
  for (const bool defaultLoads : {true, false}) member.PrepareLoads({.markedOnly = defaultLoads});
  const WLoadArray kept = member.GetAllLoads();
  std::string removed, moved;
  for (const auto& [load, name, end] : before) {
    const bool isGone = kept.IndexOf(load) < 0;
    if (!isGone && (!HasOwnEnd(*load) || load->GetEnd() >= end - DefaultTolerance)) continue;
    std::string& names = isGone ? removed : moved;
    AppendName(names, name);
  }
  if (!removed.empty()) input.Tell(Format(LoadText(DocumentText::LoadsBeyondMember), removed));
  if (!moved.empty()) input.Tell(Format(LoadText(movedLoads), moved));
}

void FitLoadsToMember(MemberInput& input) {
  WMember& member = input.GetMember();
  const bool spans = input.HasChanged(MemberChange::Spans), size = input.HasChanged(MemberChange::Size);
  if (spans || input.HasChanged(MemberChange::Usage)) FitLoadsToLength(input);
  if (input.HasChanged(MemberChange::Spacing)) MatchTributaryWidthsAndTell(member);
  if (member.IsColumnLike()) {
    if (size) LimitLoadedFaceAndTell(input);
    if (size || input.HasChanged(MemberChange::Plies) || input.HasChanged(MemberChange::Settings))
      UpdateEccentricities(input);
  } else {
    if (spans || size) PlaceReinforcedOpening(member, WindowPlacement::Place);
    if (spans || size || input.HasChanged(MemberChange::Loads)) CheckWebOpenings(input);
  }
}

}  // namespace

void TellLoadsThatStay(MemberInput& input, float from) {
  constexpr int stayingLoads = 27147;
  const WMember& member = input.GetMember();
  const float length = member.GetLoadLength();
  std::string names;
  for (const WLoad* load : member.GetAllLoads()) {
    const float end = std::max(load->GetStart(), load->GetEnd());
    if (!HasOwnEnd(*load) || end < from - DefaultTolerance || end > length + DefaultTolerance) continue;
    AppendName(names, load->GetName());
  }
  if (!names.empty()) input.Tell(Format(LoadText(stayingLoads), names));
}

const InputSubject LoadFitting{[](const MemberInput&) { return FieldStates(); }, nullptr, FitLoadsToMember};
