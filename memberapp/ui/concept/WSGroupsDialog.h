#pragma once
#include "common/ui/BoundField.h"
#include "memberapp/concept/groups/GroupsDraft.h"
#include "memberapp/ui/input/floors/FloorUser.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/Help.h"

class WSConceptDoc;

// Edits the design groups of the plan's current mode; there must be at least one. The controls
// depend on the kind of the selected group.
class WSGroupsDialog : public CDialog, public FloorUser {
 public:
  explicit WSGroupsDialog(WSConceptDoc& document);

 protected:
  bool OnHelpInfo(int) override { return ShowHelp("groups"); }
  bool OnInitDialog() override;
  void OnOK() override;

 private:
  void AddSubject(FieldStates (GroupsDraft::*describe)() const, Refusal (GroupsDraft::*apply)(const FieldEntry&));
  void OnFloorDetails();
  void EditFloor();
  void EditIJoist();
  void EditFloorAssembly();
  void TakeIJoist(const WIJoist& joist);
  // True if one of the groups that this dialog edits has the floor with this name. The user can change the library of
  // floors while the dialog is open, and must not delete a floor that the edited groups refer to.
  bool UsesFloor(const std::string& name) const override;
  void FollowFloors(const WFloorArray& before, const std::map<std::string, std::string>& newNames) override;

  WSConceptDoc& document_;
  GroupsDraft draft_;
  BoundFields fields_{*this};
};
