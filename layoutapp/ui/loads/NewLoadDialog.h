#pragma once
#include "common/ui/BoundField.h"
#include "layoutapp/choices/loads/NewLoad.h"
#include "platform/ui/Dialog.h"

// A dialog for a new load. OK adds the load to the building.
class NewLoadDialog : public CDialog {
 public:
  // `last`: the selected or last added load, or null. `listed`: the levels that the list of loads shows.
  NewLoadDialog(CWnd* parent, const LayoutInput& input, const WLoad* last, ShownLevels listed);

 protected:
  bool OnInitDialog() override;
  void OnOK() override;

 private:
  const LayoutInput& input_;
  NewLoad load_;
  BoundFields fields_{*this};
};
