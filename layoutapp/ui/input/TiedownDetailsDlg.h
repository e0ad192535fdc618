#pragma once
#include "common/ui/BoundField.h"
#include "layoutapp/choices/walls/TiedownDetails.h"
#include "platform/ui/Dialog.h"

class WLDocument;

// A dialog for the tie-down rod, and the studs next to it, at one end of a wall or side of an opening.
class TiedownDetailsDlg : public CDialog {
 public:
  TiedownDetailsDlg(CWnd* parent, const WStructure& structure, const TiedownEdit& edit);
  const TiedownEdit& GetEdit() const { return details_.GetEdit(); }

 protected:
  bool OnInitDialog() override;
  void OnOK() override;

 private:
  TiedownDetails details_;
  BoundFields fields_{*this};
};

// Shows the dialog, and stores the accepted data in the building. `wallEnd`: the other selected
// walls get the same configuration at this end.
void EditTiedownOf(WLDocument& document, const TiedownEdit& edit, std::optional<size_t> wallEnd = {});
