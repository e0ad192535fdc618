#pragma once
#include "common/ui/BoundField.h"
#include "layoutapp/choices/framing/MemberVertices.h"
#include "platform/ui/Dialog.h"

class WLDocument;

// A dialog for the corner points of a member or area. The dialog stays open if a place is refused.
class WLMemberVerticesDlg : public CDialog {
 public:
  WLMemberVerticesDlg(CWnd* parent, const LayoutInput& input, const FramingPart& part);

 protected:
  bool OnInitDialog() override;
  void OnOK() override;

 private:
  LayoutEditor& editor_;
  MemberVertices vertices_;
  BoundFields fields_{*this};
};

// Shows the corner points of the selected part in a dialog. Does nothing unless exactly one part is selected.
void EditVertices(WLDocument& document);
