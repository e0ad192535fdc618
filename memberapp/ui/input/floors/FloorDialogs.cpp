#include "memberapp/ui/input/floors/FloorDialogs.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "memberapp/choices/floors/FloorControls.h"
#include "memberapp/choices/floors/IJoistDetails.h"
#include "memberapp/choices/floors/ReinforcementInput.h"
#include "memberapp/ui/input/floors/FloorUser.h"
#include "platform/core/AskUser.h"

WSFieldDialog::WSFieldDialog(int form, CWnd* parent) : CDialog(form, parent) {
  fields_.Add(
      {.describe = [this] { return Describe(); }, .apply = [this](const FieldEntry& entry) { return Apply(entry); }});
}

bool WSFieldDialog::OnInitDialog() {
  ShowFields();
  return CDialog::OnInitDialog();
}

void WSFieldDialog::OnOK() {
  if (CommitFields() && Accept()) CDialog::OnOK();
}

// --- The dialog for floor assemblies ---

WSFloorDlg::WSFloorDlg(WIJoist& joist, const IJoistOwner& owner, CWnd* parent)
    : WSFieldDialog(FloorForm::Form, parent), joist_(joist), owner_(owner), draft_(GetFloorAssemblies(), joist, owner) {
  draft_.isInUse = IsFloorInUse;
}

bool WSFloorDlg::OnInitDialog() {
  if (owner_.HasOwnFloor()) SetWindowText("Sheathing Information");
  return WSFieldDialog::OnInitDialog();
}

bool WSFloorDlg::Accept() {
  if (const Refusal refusal = draft_.CheckFloorNames()) {
    if (!refusal->empty()) TellUser(*refusal);
    return false;
  }
  const WFloor& floor = GetCurrentFloor();
  if (owner_.HasOwnFloor()) {
    floorsChanged_ = !joist_.ownFloor.IsEqual(floor);
    joist_.ownFloor = floor;
    return true;
  }
  WFloorArray library = draft_.GetLibrary();
  floorsChanged_ = !std::ranges::equal(library, GetFloorAssemblies(), &WFloor::IsEqual);
  if (floorsChanged_) ReplaceFloorLibrary(std::move(library), draft_.GetNewNames(), floor.name);
  joist_.floorName = floor.name;
  return true;
}

// --- The dialog for an I-joist ---

WSIJoistDlg::WSIJoistDlg(WIJoist& joist, const IJoistOwner& owner, const WGravityDesignSettings& settings, CWnd* parent)
    : WSFieldDialog(IJoistForm::Form, parent),
      source_(joist),
      working_(joist),
      owner_(owner),
      byAssembly_(DesignsByFloorAssembly(settings)) {
  if (working_.floorName.empty() && !owner.HasOwnFloor() && !GetFloorAssemblies().empty())
    working_.floorName = GetFloorAssemblies().front().name;
  if (owner.usage == Usage::RoofPurlin || owner.usage == Usage::MultiMember ||
      (GetEdition().joistHeaders && joist.header))
    working_.loadSharing = false;
  On(IJoistForm::EditFloor, Notify::Clicked, &WSIJoistDlg::OnEditFloorTypes);
}

FieldStates WSIJoistDlg::Describe() const {
  return DescribeIJoist(working_, owner_, byAssembly_);
}

Refusal WSIJoistDlg::Apply(const FieldEntry& entry) {
  return ApplyIJoist(working_, owner_, entry);
}

bool WSIJoistDlg::Accept() {
  changed_ = changed_ || !source_.IsSameInput(working_, owner_.HasOwnFloor());
  source_ = working_;
  return true;
}

// Opens the floor assembly of the joist. In the standard edition a joist without one has its sheathing in the
// member's details, which are opened instead.
void WSIJoistDlg::OnEditFloorTypes() {
  if (!CommitFields()) return;
  const CustomerOptions& customer = GetEdition();
  if (!byAssembly_ || (owner_.HasOwnFloor() && customer.compositeWithOwnSheathing && editMemberDetails)) {
    if (customer.groupsEditMemberDetails && editMemberDetails) editMemberDetails();
    return;
  }
  WSFloorDlg dialog(working_, owner_, this);
  if (dialog.DoModal() != IDOK) return;
  changed_ = changed_ || dialog.HaveFloorsChanged();
  ShowFields();
}

// --- The dialog for the reinforcement of an I-joist ---

WReinforcementDlg::WReinforcementDlg(WReinforcement& reinforcement, CWnd* parent)
    : WSFieldDialog(IsCanada() ? ReinforcementForm::CanadianForm : ReinforcementForm::USForm, parent),
      source_(reinforcement),
      working_(reinforcement) {}

bool WReinforcementDlg::OnInitDialog() {
  if (const std::string notice = FitToDialog(working_); !notice.empty()) TellUser(notice, Severity::Information);
  return WSFieldDialog::OnInitDialog();
}

FieldStates WReinforcementDlg::Describe() const {
  return DescribeReinforcement(working_);
}

Refusal WReinforcementDlg::Apply(const FieldEntry& entry) {
  std::string notice;
  const Refusal refusal = ApplyReinforcement(working_, entry, notice);
  if (!notice.empty()) {
    ShowFields();
    TellUser(notice, Severity::Information);
  }
  return refusal;
}

bool WReinforcementDlg::Accept() {
  changed_ = source_.Differs(working_);
  source_ = working_;
  return true;
}
