#include "memberapp/ui/input/floors/JoistCommands.h"

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "memberapp/choices/floors/EditionFloors.h"
#include "memberapp/choices/floors/IJoistDetails.h"
#include "memberapp/ui/app/MemberViews.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "memberapp/ui/input/floors/FloorDialogs.h"

namespace {

CWnd* GetParent() {
  return &WSApp::Get().GetMainFrame();
}

// Lets the user choose and edit floor assemblies. The joist's own sheathing stays as it is: it counts
// again if the joist becomes one of lumber.
void EditFloorAssembly(WSMemberDoc& document) {
  WMember& member = document.GetMember();
  const WFloor* named = GetFloorAssemblies().Find(member.iJoist.floorName);
  WFloor before = named ? *named : WFloor();  // a copy, since the dialog may replace the library
  before.name = member.iJoist.floorName;
  WSFloorDlg dialog(member.iJoist, IJoistOwner::Of(member), GetParent());
  if (dialog.DoModal() != IDOK) return;
  if (member.iJoist.floorName == before.name) return;
  MemberInput input(document.GetContent(), WSApp::Get().GetSettings(), document.inputSelection);
  input.defaults = &WSApp::Get().GetDefaultMembers();
  if (ListsFloorsByNumber(member)) TakeFloor(input, &before);
  document.ContentChanged(nullptr, MemberHint::DetailsChanged);
  if (!input.notices.empty()) TellUser(input.GetMessage());
}

}  // namespace

void EditFloorDetails(WSMemberDoc& document) {
  const WMember& member = document.GetMember();
  if (UsesLibraryFloor(member, document.GetContent().settings.gravity)) return EditFloorAssembly(document);
  if (!GetEdition().floorLibrary && UsesEditionIJoistData(member.GetMaterialType())) return EditIJoistDetails(document);
  RunMemberDialog(MemberDialogRole::Details, document);
}

void EditIJoistDetails(WSMemberDoc& document) {
  WMember& member = document.GetMember();
  WIJoist joist = GetIJoistWithSupports(member);
  WSIJoistDlg dialog(joist, IJoistOwner::Of(member), document.GetContent().settings.gravity, GetParent());
  dialog.editMemberDetails = [&] { RunMemberDialog(MemberDialogRole::Details, document); };
  if (dialog.DoModal() != IDOK) return;
  if (!dialog.HasChanged()) return;
  SetIJoistWithSupports(member, joist);
  document.ContentChanged(nullptr, MemberHint::DetailsChanged);
}

void EditReinforcement(WSMemberDoc& document) {
  WReinforcementDlg dialog(document.GetMember().iJoist.reinforcement, GetParent());
  if (dialog.DoModal() == IDOK && dialog.HasChanged()) document.ContentChanged(nullptr, MemberHint::DetailsChanged);
}
