#pragma once
#include "cleanup/DataFolderList.h"
#include "platform/ui/Dialog.h"

// The dialog in which a user chooses a program version and deletes its data files.
class CScrubbelDlg : public CDialog {
 public:
  CScrubbelDlg();
  int GetExitCode() const {
    return exitCode_;
  }  // the system's error number if a folder couldn't be deleted, which ends the program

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
