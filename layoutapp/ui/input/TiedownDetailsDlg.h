#pragma once
#include "common/ui/BoundField.h"
#include "layoutapp/choices/walls/TiedownDetails.h"
#include "platform/ui/Dialog.h"

class WLDocument;

// "Tie-down": the studs and the rod at one place.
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

// Shows it, and puts what was accepted into the building; at this end also into the other selected walls.
void EditTiedownOf(WLDocument& document, const TiedownEdit& edit, std::optional<size_t> wallEnd = {});
