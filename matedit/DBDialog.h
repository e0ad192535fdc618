#pragma once
#include "common/materials/MaterialCodes.h"
#include "platform/ui/Controls.h"
#include "platform/ui/Dialog.h"

class CMainFrame;
class CTabwrightDoc;
class CTabwrightView;
struct CatalogueNode;

// The form in the main window: the databases for one kind of member, and the species, grades and sections of the open
// database. It informs the view of each selection.
class DBDialog : public CDialog {
 public:
  enum List { Species = 108, Grades = 104, Sections = 105, Materials = 109 };

  explicit DBDialog(CTabwrightView& view);

  DatabaseType memberType;
  bool showsCustom;  // true: shows the databases of users; false: the standard ones

  // `row`: the row to select, or -1. The lists to the right of the filled one become empty.
  void FillMaterialList(int row);
  void FillSpeciesList(int row);
  void FillGradeList(int row);
  void FillSectionList(int row);

  void SelectMaterialRow(int row);
  int GetSelectedMaterialRow() const { return selectedMaterialRow_; }
  CatalogueNode* GetSelectedMaterial() const;  // null if no database is selected
  CatalogueNode& GetMaterialAt(int row) const;
  void ShowMemberType(DatabaseType type);
  // Returns the text for a kind of member, like "Beams", or an empty one if there are no files for this kind.
  static std::string GetMemberTypeName(DatabaseType type);
  void ShowDatabaseType(bool custom);

  // Adapts the headings of the lists to the material of the open database; None if no database is open.
  void UpdateListHeadings(MaterialType type);
  void SetUsedMark(List list, int row, bool used);
  CListCtrl& GetList(List list) const { return Control<CListCtrl>(list); }

 protected:
  bool OnInitDialog() override;

 private:
  void OnDatabaseType();
  void OnMemberType();
  // Closes the open database, after asking whether to save changes. Returns false if the user wants to keep it open.
  bool LeaveDatabase();
  void OnMaterialSelected();
  void OnSpeciesSelected();
  void OnGradeSelected();
  void OnSectionSelected();
  void LeaveListsBelow(List list);
  void ShowSelectionPrompt(int list);
  void SelectOrForget(List list, int row, int& selected, void (DBDialog::*handler)());
  void AddMember(const std::string& name, List list, int useFlags);

  CTabwrightDoc& GetDoc() const;
  CMainFrame& GetFrame() const;

  CTabwrightView& view_;
  int selectedMaterialRow_ = -1;
};
