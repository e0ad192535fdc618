#include "memberapp/ui/concept/WSGroupsDialog.h"

#include "common/base/SetRevert.h"
#include "common/materials/DatabaseFormat.h"
#include "memberapp/concept/PlanSupports.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/groups/GroupTexts.h"
#include "memberapp/ui/concept/WSConceptDoc.h"
#include "memberapp/ui/input/floors/FloorDialogs.h"
#include "memberapp/ui/loads/WSBeamDetailsDlg.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"

WSGroupsDialog::WSGroupsDialog(WSConceptDoc& document)
    : CDialog(GroupsForm::Form),
      document_(document),
      draft_(document.GetContent().plan, document.GetSettings(), document.GetEditor().GetGroupToEdit()) {
  On(GroupsForm::Details, Notify::Clicked, &WSGroupsDialog::OnFloorDetails);
  for (const int button : {GroupsForm::Add, GroupsForm::Rename, GroupsForm::Delete})
    On(button, Notify::Clicked, [this, button] {
      if (fields_.Commit()) fields_.Enter({button});
    });
  AddSubject(&GroupsDraft::DescribeList, &GroupsDraft::ApplyList);
  AddSubject(&GroupsDraft::DescribeProduct, &GroupsDraft::ApplyProduct);
  AddSubject(&GroupsDraft::DescribeCriteria, &GroupsDraft::ApplyCriteria);
}

void WSGroupsDialog::AddSubject(FieldStates (GroupsDraft::*describe)() const,
                                Refusal (GroupsDraft::*apply)(const FieldEntry&)) {
  fields_.Add({.describe = [this, describe] { return (draft_.*describe)(); },
               .apply = [this, apply](const FieldEntry& entry) { return (draft_.*apply)(entry); }});
}

bool WSGroupsDialog::OnInitDialog() {
  SetWindowText(draft_.GetTitle());
  fields_.Show();
  if (const std::string missing = FindMissingProduct(draft_.GetGroup()); !missing.empty()) TellUser(missing);
  return true;
}

void WSGroupsDialog::OnFloorDetails() {
  if (!fields_.Commit()) return;
  const SetRevert following(document_.groupsOnScreen, this);
  if (draft_.GetGroup().iJoist && UsesIJoistProductData(MaterialType::IJoist))
    EditIJoist();
  else if (draft_.GetGroup().iJoist && DesignsByFloorAssembly(draft_.settings.gravity))
    EditFloorAssembly();
  else
    EditFloor();
  fields_.Show();
}

void WSGroupsDialog::EditIJoist() {
  const std::unique_ptr<WMember> member = draft_.MakeMember();
  IJoistOwner owner = IJoistOwner::Of(*member);
  owner.isDesignGroup = true;
  WSIJoistDlg dialog(member->iJoist, owner, draft_.settings.gravity, this);
  dialog.editMemberDetails = [this] { EditFloor(); };
  if (dialog.DoModal() == IDOK) TakeIJoist(member->iJoist);
}

void WSGroupsDialog::EditFloorAssembly() {
  const std::unique_ptr<WMember> member = draft_.MakeMember();
  WSFloorDlg dialog(member->iJoist, IJoistOwner::Of(*member), this);
  if (dialog.DoModal() == IDOK) TakeIJoist(member->iJoist);
}

void WSGroupsDialog::TakeIJoist(const WIJoist& joist) {
  if (const Refusal refusal = draft_.TakeIJoist(joist)) TellUser(*refusal);
}

bool WSGroupsDialog::UsesFloor(const std::string& name) const {
  return HasGroupOnFloor(draft_.plan, name);
}

void WSGroupsDialog::FollowFloors(const WFloorArray&, const std::map<std::string, std::string>& newNames) {
  draft_.RenameFloors(newNames);
}

void WSGroupsDialog::EditFloor() {
  const std::unique_ptr<WMember> joist = draft_.MakeMember();
  WSSavedSettings settings = draft_.settings.GetSaved();
  if (WSBeamDetailsDlg(*joist, settings).DoModal() != IDOK) return;
  draft_.settings.gravity = settings.gravity;
  draft_.TakeFloor(*joist);
}

void WSGroupsDialog::OnOK() {
  if (!fields_.Commit()) return;
  if (draft_.HasNewName() &&
      AskUser({LoadText(GroupText::GroupNotTaken), Severity::Warning, Buttons::OkCancel}) != Answer::Ok)
    return Control<CWnd>(GroupsForm::Name).SetFocus();
  if (draft_.changed) {
    UpdatePlanSupports(draft_.plan);
    document_.GetDocumentSettings().gravity = draft_.settings.gravity;
    document_.ReplacePlan(draft_.plan, document_.GetEditor().GetLevel());
  }
  EndDialog(IDOK);
}
