#pragma once
#include "platform/ui/Dialog.h"

class CAboutDlg : public CDialog {
 public:
  explicit CAboutDlg(CWnd* parent) : CDialog(100, parent) {}

 protected:
  bool OnInitDialog() override;
};
