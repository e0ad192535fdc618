#pragma once
#include "matedit/records/RecordDialog.h"
#include "matedit/records/ValueSheet.h"

// A grade: strengths and moduli. A grade of timbers may have a second set of values for its other class of sizes.
class DBGradeDlg : public RecordDialog {
 public:
  // Changes or shows a grade of the selected species, or makes a new one.
  DBGradeDlg(CTabwrightView& view, const DatabaseGrade* grade);

  DBGrade record;  // the set of values that is shown
  std::vector<DBGrade> GetSets() const;

 protected:
  bool OnInitDialog() override;
  void DoDataExchange(CDataExchange& exchange) override;
  bool Validate() override;

 private:
  bool IsUSGlulam() const { return IsUSA() && format_.materialType == MaterialType::Glulam; }
  bool IsChoiceOfSizesShown() const;
  bool HidesWeakAxis() const;
  bool CheckGravity();
  bool CheckLowModulus();
  void Load(const DBGrade& shown);
  void ShowFields();
  void ShowCaptions();
  void ShowNotes();
  void ShowGlulamChoice();
  void OnSizeClass(SizeClass chosen);
  void OnGlulamKind();

  const DatabaseGrade* const source_;
  std::vector<DBGrade> sets_;
  size_t shownSet_ = 0;
  const DatabaseFormat format_;
  ValueSheet<DBGrade> values_;
  int glulamLayup_ = 0;
  bool canContainWane_ = false;
};

// What a new grade of this type starts with.
DBGrade NewGrade(MaterialType type);
// Refuses the names of the other grades of the selected species.
std::vector<std::string> OtherGradeNames(const CTabwrightView& view, const DatabaseGrade* grade);
