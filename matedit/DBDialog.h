#pragma once
#include "common/materials/MaterialCodes.h"
#include "platform/ui/Controls.h"
#include "platform/ui/Dialog.h"

class CMainFrame;
class CTabwrightDoc;
class CTabwrightView;
struct CatalogueNode;

// The form that fills the main window: the databases of one kind of member, and the species, grades and sections of
// the open one. It tells the view what is selected.
class DBDialog : public CDialog {
 public:
  enum List { Species = 108, Grades = 104, Sections = 105, Materials = 109 };

  explicit DBDialog(CTabwrightView& view);

  DatabaseType memberType;
  bool showsCustom;  // databases that users made, instead of the standard ones

  // The row to select, or -1 for none. Those below are emptied.
  void FillMaterialList(int row);
  void FillSpeciesList(int row);
  void FillGradeList(int row);
  void FillSectionList(int row);

  void SelectMaterialRow(int row);
  int GetSelectedMaterialRow() const { return selectedMaterialRow_; }
  CatalogueNode* GetSelectedMaterial() const;  // null when there is none
  CatalogueNode& GetMaterialAt(int row) const;
  void ShowMemberType(DatabaseType type);
  static std::string GetMemberTypeName(DatabaseType type);  // "Beams"; empty for kinds without files of their own
  void ShowDatabaseType(bool custom);

  void UpdateListHeadings(MaterialType type);  // None: no material
  void SetUsedMark(List list, int row, bool used);
  CListCtrl& GetList(List list) const { return Control<CListCtrl>(list); }

 protected:
  bool OnInitDialog() override;

 private:
  void OnDatabaseType();
  void OnMemberType();
  bool LeaveDatabase();  // asks, and closes it; false when the user stays with it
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
