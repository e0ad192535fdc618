#pragma once
#include "common/ui/BoundField.h"
#include "layoutapp/choices/framing/MemberVertices.h"
#include "platform/ui/Dialog.h"

class WLDocument;

// "Corner Points": a refused place leaves it open.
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

void EditVertices(WLDocument& document);  // of what is selected alone
