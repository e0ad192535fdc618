#pragma once
#include <memory>

#include "common/app/ui/OXRWinApp.h"
#include "layoutapp/files/LayoutWorkspace.h"

class WLDocTemplate;
class WLDocument;
class WLMainFrame;
class WStepHelpDlg;

// Tolvane with its windows. One building is open at a time.
class WLApp : public OXRWinApp {
 public:
  explicit WLApp(const SuiteBuild& build, ProgramId program = ProgramId::Tolvane);
  ~WLApp() override;
  static WLApp& Get();

  WLMainFrame& GetMainFrame() const;
  LayoutWorkspace& GetWorkspace() const { return *workspace_; }
  WLDocument* GetDocument() const;  // null: no building is open

  std::string GetWorkingFolder() const;  // folder of the open building, or else of the last one

  void OnFileNew() override;
  void OnFileOpen() override;
  // Opens a building from a file. The building that is open now is closed only after the new one was read completely.
  CDocument* OpenDocumentFile(const std::string& path) override;

  // Makes the program read and write numbers in the units of the open building.
  void ApplySettings() const;
  void ShowStepHelp();

  ProgramId GetProgramId() const override { return program_; }
  int GetMainMenuId() const override;
  std::string GetFamilyIniName() const override { return "lateral.ini"; }
  // Returns the folder with the texts of the windows. Other programs that have Tolvane's windows use it too.
  std::string GetTextFolder() const override { return "tolvane"; }
  std::string_view GetPartnerProgram() const override { return "membrix"; }
  std::string GetIconPath() const override { return "tolvane/icons/tolvane.svg"; }
  CodesInForce GetCodesInForce() const override;
  std::string GetFileVersionText() const override;
  int GetUpdateCheckSetting() const override;
  void SetUpdateCheckSetting(int setting) override;

 protected:
  bool InitInstance() override;
  int ExitInstance() override;
  bool IsKnownOption(const std::string& word) const override;
  std::string GetUsage() const override;

 private:
  void AddHelpCommands();
  void OpenBackup(LayoutWorkspace::Backup which);

  SuiteBuild build_;
  ProgramId program_;  // one of the programs that share Tolvane's windows
  std::unique_ptr<LayoutWorkspace> workspace_;
  std::unique_ptr<WStepHelpDlg> stepHelp_;
};
