#pragma once
#include <map>

#include "matedit/records/RecordDialog.h"
#include "matedit/records/ValueSheet.h"

// The dialog for a grade: its strengths and moduli. Grades of timbers can have a
// second set of values for the other size class.
class DBGradeDlg : public RecordDialog {
 public:
  // `grade`: the grade to change or show; null creates a new one for the selected species.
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
  bool HasValuesOfOneWidth() const;
  bool CheckGravity();
  bool CheckLowModulus();
  void Load(const DBGrade& shown);
  void ShowFields();
  void ShowCaptions();
  void ShowNotes();
  void ShowGlulamChoice();
  void OnSizeClass(SizeClass chosen);
  void OnGlulamKind();
  void OnModulusTyped();

  const DatabaseGrade* const source_;
  std::vector<DBGrade> sets_;
  size_t shownSet_ = 0;
  const DatabaseFormat format_;
  ValueSheet<DBGrade> values_;
  int glulamLayup_ = 0;
  bool canContainWane_ = false;
  std::map<int, std::string> emptied_;  // moduli that were emptied as E changed: control and former text
};

// Returns the initial values of a new grade.
DBGrade NewGrade(MaterialType type);
// Returns the names that this grade can't have, since other grades of the selected species have them.
std::vector<std::string> OtherGradeNames(const CTabwrightView& view, const DatabaseGrade* grade);
