#pragma once
#include "common/ui/BoundField.h"
#include "memberapp/concept/groups/LevelsDraft.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/Help.h"

class WSConceptDoc;

// "Floor and Roof Levels": adds, moves and deletes levels, and chooses the one that the plan shows.
class WSLevelsDlg : public CDialog {
 public:
  explicit WSLevelsDlg(WSConceptDoc& document);

 protected:
  bool OnHelpInfo(int) override { return ShowHelp("groups"); }
  bool OnInitDialog() override;
  void OnOK() override;

 private:
  void FocusElevation();

  WSConceptDoc& document_;
  LevelsDraft draft_;
  BoundFields fields_{*this};
};
