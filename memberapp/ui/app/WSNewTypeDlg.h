#pragma once
#include <vector>

#include "common/documents/ResultFiles.h"
#include "platform/ui/Dialog.h"

class WSDocTemplate;

namespace NewTypeForm {
enum : int { Form = 30721, List = 100 };
}

// Asks what to create: a project, or a document of one of the kinds.
class WSNewTypeDlg : public CDialog {
 public:
  WSNewTypeDlg(std::vector<WSDocTemplate*> templates, DocumentKind proposed, CWnd* parent);
  DocumentKind GetChosenKind() const { return chosen_; }  // None: a project

 protected:
  bool OnInitDialog() override;
  void OnOK() override;

 private:
  std::vector<WSDocTemplate*> templates_;
  DocumentKind chosen_;
};
