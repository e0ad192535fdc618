#pragma once
#include "common/ui/BoundField.h"
#include "memberapp/concept/groups/GroupsDraft.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/Help.h"

class WSConceptDoc;

// The design groups of the plan's mode, which must have one. The kind of the selected group chooses the controls.
class WSGroupsDialog : public CDialog {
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
  void FollowFloorLibrary();

  WSConceptDoc& document_;
  GroupsDraft draft_;
  BoundFields fields_{*this};
};
