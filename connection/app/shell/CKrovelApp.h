#pragma once
// Bindero, the program that designs connections: its start, its settings, and the commands that need no document.
#include "common/app/ui/OXRWinApp.h"
#include "connection/app/views/CKrovelDoc.h"

class CKrovelApp : public OXRWinApp {
 public:
  explicit CKrovelApp(const SuiteBuild& build);
  ~CKrovelApp() override;

  ProgramId GetProgramId() const override { return ProgramId::Bindero; }
  int GetMainMenuId() const override;
  int GetIniDesignCode() const override;
  std::string GetFamilyIniName() const override { return "Krovel!.ini"; }
  CodesInForce GetCodesInForce() const override;
  std::string GetIconPath() const override;
  int GetUpdateCheckSetting() const override;
  void SetUpdateCheckSetting(int setting) override;

  // Both commands replace the active document: they first close it, and do
  // nothing else if the user wants to keep it open.
  void OnFileNew() override;
  void OnFileOpen() override;

 protected:
  bool InitInstance() override;

 private:
  void AddSettingsCommands();
  void AddHelpCommands();
  bool LoadSettings();
  bool CloseActiveDocument();
  void WriteSetting(const char* section, const char* key, int value);
  void BroadcastSettings();
  void OnUnits();
  void OnDesignStandard();
  void ToggleOutputOption(int option);
  void OnChooseFont(CFont& font, const char* section, bool fixedPitchOnly);

  SuiteBuild build_;
  BinderoSettings settings_;
  BinderoAppearance appearance_;
};
