#pragma once
#include "common/ui/BoundField.h"
#include "layoutapp/choices/framing/MemberVertices.h"
#include "platform/ui/Dialog.h"

class WLDocument;

// A dialog for corner points. It stays open if a place is refused.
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

void EditVertices(WLDocument& document);  // does nothing unless exactly one part is selected
