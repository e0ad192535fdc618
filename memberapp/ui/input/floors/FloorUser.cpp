#include "memberapp/ui/input/floors/FloorUser.h"

#include <algorithm>

#include "memberapp/choices/floors/EditionFloors.h"
#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "platform/core/AskUser.h"

namespace {

bool NamesItsFloor(const WMember& member) {
  return ListsFloorsByNumber(member) ||
         (member.GetMaterialType() == MaterialType::IJoist && member.joist && !member.HasOwnFloor());
}

// Updates the floor that a document names. The file of the document contains a copy of this floor. So if the floor has
// changed, the document counts as changed too.
void FollowLibrary(WSMemberDoc& document, const WFloorArray& before, const std::map<std::string, std::string>& newNames,
                   const std::string& substitute) {
  std::string& name = document.GetMember().iJoist.floorName;
  const WFloor* old = before.Find(name);
  if (newNames.contains(name)) name = newNames.at(name);
  if (!GetFloorAssemblies().Find(name)) name = substitute;
  if (ListsFloorsByNumber(document.GetMember())) TakeSubfloorOfFloor(document.GetMember());
  const bool changed = !old || !old->IsEqual(*GetFloorAssemblies().Find(name));
  if (changed && NamesItsFloor(document.GetMember()))
    document.ContentChanged(nullptr, MemberHint::MemberChanged);
  else
    document.UpdateAllViews(nullptr, MemberHint::MemberChanged);
}

}  // namespace

bool IsFloorInUse(const std::string& name) {
  const WSApp& app = WSApp::Get();
  return std::ranges::any_of(app.GetDocuments(), [&](WSDocument* document) {
    if (const auto* user = dynamic_cast<FloorUser*>(document)) return user->UsesFloor(name);
    const auto* beam = dynamic_cast<WSMemberDoc*>(document);
    return beam && beam != app.GetCurrentMemberDocument() && NamesItsFloor(beam->GetMember()) &&
           beam->GetMember().iJoist.floorName == name;
  });
}

void ReplaceFloorLibrary(WFloorArray library, const std::map<std::string, std::string>& newNames,
                         const std::string& substitute) {
  const WFloorArray before = std::exchange(GetFloorAssemblies(), std::move(library));
  for (WSDocument* document : WSApp::Get().GetDocuments()) {
    if (auto* user = dynamic_cast<FloorUser*>(document)) user->FollowFloors(before, newNames);
    if (auto* beam = dynamic_cast<WSBeamDoc*>(document)) FollowLibrary(*beam, before, newNames, substitute);
  }
  TellFailures([] { WSApp::Get().GetWorkspace().SaveFloorLibrary(); });
}
