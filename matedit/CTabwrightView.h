#pragma once
#include <memory>

#include "matedit/CMainFrame.h"
#include "matedit/CTabwrightDoc.h"
#include "matedit/DBDialog.h"
#include "platform/ui/View.h"

// Contains the main form and carries out the commands. Commands for files are in FileCommands.cpp and SaveCommands.cpp,
// those that change records in RecordCommands.cpp.
class CTabwrightView : public CView {
 public:
  CTabwrightView();

  CTabwrightDoc& GetDoc() const { return static_cast<CTabwrightDoc&>(*GetDocument()); }
  CMainFrame& GetFrame() const { return static_cast<CMainFrame&>(*GetParentFrame()); }
  DBDialog& GetForm() { return form_; }

  // The selected records of the open database, as positions in their lists; -1: none.
  int selectedSpecies = -1, selectedGrade = -1, selectedSection = -1;
  DatabaseSpecies* GetSelectedSpecies() const;
  DatabaseGrade* GetSelectedGrade() const;
  DBSection* GetSelectedSection() const;
  bool IsUsed(int useFlags) const;

  bool OpenDatabase(bool quiet);  // opens the selected database, or one that the user chooses; false if none was opened
  void OpenFile(const std::string& path);  // replaces the open database; asks first if it has changes
  bool ReadDatabase(const std::string& path, bool keepMemberType);
  void CloseDatabase();    // doesn't ask whether to save changes
  bool AskSaveDatabase();  // asks about changes; false if the user wants to keep the database open
  // Saves the lists of active databases if they have changed. Returns false if that failed and
  // the user doesn't want to lose the changes.
  bool AskSaveLists();
  void OnListDoubleClick(bool materials);

 protected:
  void OnCreate() override;

 private:
  // The commands of the File menu: new, open, save and so on.
  void OnNew();
  void CreateDatabase();
  void OnOpen() { OpenDatabase(false); }
  void OnSave() { SaveDatabase(); }
  bool CanSave() const;
  void OnSaveAs() { SaveDatabaseAs(""); }
  bool CanSaveAs() const { return GetDoc().databaseOpen && GetDoc().databaseEditable; }
  void OnCopy();
  bool LiesElsewhere() const;  // true if the open database is in a folder where the other programs don't find it
  void UseFromElsewhere();
  void OnClose();
  bool IsOpen() const { return GetDoc().databaseOpen; }
  void OnRecent(int id);

  bool SaveDatabase();
  // Saves the open database as `name`, or as the user chooses if `name` is empty. Returns false if it wasn't saved.
  bool SaveDatabaseAs(std::string name);
  std::string ChooseTarget(const std::string& name, DatabaseType type);
  bool SettleName(const std::string& path, DatabaseType type);
  void EnterLists(DatabaseType type);
  bool WriteTo(const std::string& path);
  void WriteAllLists();
  void ShowEditable(bool before);
  void ShowFileTitle();
  void AddRecent();

  // Commands that add, delete, change or show databases, species, grades and sections, and mark them for use.
  void OnAdd();
  bool CanAdd() const;
  void OnDelete();
  bool CanDelete() const;
  void OnModify();
  bool CanModify() const { return GetDoc().databaseEditable && CanView(); }
  void OnView();
  bool CanView() const;
  void OnUse() { CanIgnore() ? SetUse(true) : UseFromElsewhere(); }
  void OnIgnore() { SetUse(false); }
  bool CanUse() const { return CanIgnore() || LiesElsewhere(); }
  bool CanIgnore() const;

  void AddSpecies();
  void AddGrade(bool afterSpecies);
  void AddSection(bool afterGrade);
  void CreateDefaultSpecies(int row);
  void CreateDefaultGrade(int row);
  void CreateDefaultSection(int row);
  void ModifyMaterial();
  void ModifySpecies();
  void ModifyGrade();
  void ModifySection();
  void RenameMaterial();
  void InsertSection(const DBSection& section);
  template <class Record>
  bool DeleteRows(std::vector<Record>& records, DBDialog::List list, int oneText, int severalText);
  void SetUse(bool use);
  void SetMaterialUse(bool use);
  DBDialog::List GetChosenList() const;
  int CountSelected(DBDialog::List list) const { return form_.GetList(list).GetSelCount(); }
  void Changed() { GetDoc().SetModifiedFlag(); }

  DBDialog form_;
  // The place of the next new database in the list of active ones; -1: at the end of the list.
  int insertPosition_ = -1;
};
