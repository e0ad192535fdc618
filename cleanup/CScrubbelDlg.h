#pragma once
#include "cleanup/DataFolderList.h"
#include "platform/ui/Dialog.h"

// Chooses a program version and removes its data files.
class CScrubbelDlg : public CDialog {
 public:
  CScrubbelDlg();
  int GetExitCode() const {
    return exitCode_;
  }  // the system's error number when a removal failed, which ends the program

 protected:
  bool OnInitDialog() override;
  void OnOK() override { OnRemoveDataFiles(); }
  void DoDataExchange(CDataExchange& exchange) override;

 private:
  void OnRemoveDataFiles();
  void OnAbout();
  void ShowFolders();

  DataFolderList folders_;
  int selected_ = -1;
  bool currentUserOnly_ = false;
  int exitCode_ = 0;
};
