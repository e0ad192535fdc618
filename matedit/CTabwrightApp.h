#pragma once
#include <memory>

#include "common/app/ui/OXRWinApp.h"
#include "matedit/DatabaseLists.h"

// The editor for materials databases, and for the lists of databases that the programs of the suite use.
class CTabwrightApp : public OXRWinApp {
 public:
  explicit CTabwrightApp(const SuiteBuild& build);
  ~CTabwrightApp() override { Exit(); }
  static CTabwrightApp& Get();

  DatabaseLists& GetLists() { return *lists_; }
  // True if the standard databases may be changed. Whoever then marks databases
  // or records for use does so for all users.
  bool IsStandardMaintenance() const { return standardMaintenance_; }
  int GetActiveMask() const { return standardMaintenance_ ? 2 : 1; }
  // Returns the name of the file with the lists of active databases. The window shows it while no database is open.
  const std::string& GetListTitle() const;

  ProgramId GetProgramId() const override { return ProgramId::Tabwright; }
  int GetMainMenuId() const override { return 2; }
  int GetIniDesignCode() const override { return IsUSA() ? 1 : 0; }
  std::string GetProfileName() const override { return "DATABASE.INI"; }
  std::string GetFamilyIniName() const override { return "Fendral.ini"; }
  std::string GetIconPath() const override { return "tabwright/icons/tabwright.svg"; }
  void ShowWelcome() override {}

 protected:
  bool InitInstance() override;
  bool IsKnownOption(const std::string& word) const override { return IsMaintenanceWord(word); }
  void OnAppAbout() override;

 private:
  bool IsMaintenanceWord(const std::string& argument) const;
  bool IsMaintenanceAskedFor() const;

  SuiteBuild build_;
  std::unique_ptr<DatabaseLists> lists_;
  bool standardMaintenance_ = false;
};
