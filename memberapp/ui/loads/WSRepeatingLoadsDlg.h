#pragma once
// Adds a row of equal point loads, or of points of interest, to the member of a load input.
#include "memberapp/choices/loads/LoadInput.h"
#include "platform/ui/Dialog.h"

class WSRepeatingLoadsDlg : public CDialog {
 public:
  WSRepeatingLoadsDlg(LoadInput& input, CWnd* owner);

 protected:
  bool OnInitDialog() override;
  void DoDataExchange(CDataExchange& exchange) override;
  void OnOK() override;

 private:
  LoadInput& input_;
  RepeatingLoads row_;
};
