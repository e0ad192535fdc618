#include "memberapp/ui/loads/WSBeamDetailsDlg.h"

#include "common/edition/CustomerOptions.h"
#include "memberapp/choices/loads/LoadControls.h"
#include "memberapp/choices/loads/MemberDetails.h"
#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "platform/core/StringTable.h"
#include "platform/ui/Help.h"

namespace {

enum DetailsFormId : int { BeamFire = 19, ColumnFire = 24, ClassicFloor = 28, CanadianFloor = 1592, USFloor = 9080 };

int ChooseForm(const WMember& member) {
  if (!HasFloorDetails(member)) return member.IsColumnLike() ? ColumnFire : BeamFire;
  return !GetEdition().floorLibrary ? ClassicFloor : IsCanada() ? CanadianFloor : USFloor;
}

}  // namespace

WSBeamDetailsDlg::WSBeamDetailsDlg(WSMemberDoc& document)
    : WSBeamDetailsDlg(document.GetMember(), document.GetDocumentSettings(), &document) {}

WSBeamDetailsDlg::WSBeamDetailsDlg(WMember& member, WSSavedSettings& settings)
    : WSBeamDetailsDlg(member, settings, nullptr) {}

WSBeamDetailsDlg::WSBeamDetailsDlg(WMember& member, WSSavedSettings& settings, WSMemberDoc* document)
    : CDialog(ChooseForm(member)),
      document_(document),
      member_(member),
      settings_(settings),
      subject_(!HasFloorDetails(member) ? FireDetails
               : document               ? FloorDetails
                                        : GroupFloorDetails),
      edited_(member.Clone()),
      editedSettings_(settings) {
  On(DetailsForm::SaveOptions, Notify::Clicked, &WSBeamDetailsDlg::OnSaveAsDefaults);
  fields_.Add({.describe = [this] { return subject_.describe(GetInput()); },
               .apply =
                   [this](const FieldEntry& entry) {
                     MemberInput input = GetInput();
                     const Refusal refusal = subject_.apply(input, entry);
                     subject_.follow(input);
                     return refusal;
                   }});
}

WSBeamDetailsDlg::~WSBeamDetailsDlg() = default;

MemberInput WSBeamDetailsDlg::GetInput() {
  return {*edited_, editedSettings_, WSApp::Get().GetSettings(), selection_};
}

bool WSBeamDetailsDlg::OnInitDialog() {
  MemberInput input = GetInput();
  if (HasFloorDetails(member_) && GetEdition().floorLibrary) SetWindowText(LoadText(GetFloorDetailsTitle(input)));
  subject_.follow(input);
  fields_.Show();
  return true;
}

bool WSBeamDetailsDlg::OnHelpInfo(int) {
  return ShowHelp(HasFloorDetails(member_) ? "supports" : "members");
}

void WSBeamDetailsDlg::OnOK() {
  if (!fields_.Commit()) return;
  member_.joist = edited_->joist;
  if (member_.joist && HasFloorDetails(member_)) member_.joist->floorConfirmed = true;
  member_.data.vibrationIncrease = edited_->data.vibrationIncrease;
  member_.data.fireDesign = edited_->data.fireDesign;
  settings_ = editedSettings_;
  if (document_) document_->ContentChanged(nullptr, MemberHint::DetailsChanged);
  EndDialog(IDOK);
}

void WSBeamDetailsDlg::OnSaveAsDefaults() {
  if (!fields_.Commit()) return;
  MemberWorkspace& workspace = WSApp::Get().GetWorkspace();
  workspace.LoadDefaultMembers();
  workspace.defaultMembers.TakeFloorOptions(*edited_);
  workspace.SaveAsDefault(
      [this](WSSettings& defaults) { defaults.gravity.SpanAdjustment = editedSettings_.gravity.SpanAdjustment; });
  workspace.SaveDefaultMembers();
}
