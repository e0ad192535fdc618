#pragma once
#include "matedit/records/RecordDialog.h"
#include "matedit/records/ValueSheet.h"

bool IsTimber(const DBSection& section);  // true for sawn wood thicker than lumber
bool HasNoValues(const DBGrade& set);     // true for a set of values that the user has left empty

// The dialog for a section: its sizes, and values that depend on the type of material.
class DBSectionDlg : public RecordDialog {
 public:
  // `section`: the section to change or show; null creates a new one for the selected grade.
  DBSectionDlg(CTabwrightView& view, const DBSection* section);

  DBSection record;
  // True if the sizes by which sections are sorted have changed.
  bool IsMoved() const;

 protected:
  bool OnInitDialog() override;
  void DoDataExchange(CDataExchange& exchange) override;
  bool Validate() override;

 private:
  bool IsType(MaterialType type) const { return format_.materialType == type; }
  bool IsUSSCL() const { return IsUSA() && IsType(MaterialType::SCL); }
  bool IsPanel() const;
  bool HasAlternates() const;

  void ShowFields();
  void ShowCaptions();
  void ShowPanel();
  void ChooseFieldPrompts();

  // The sizes in the input fields.
  struct Sizes {
    float b = 0, d = 0;                // actual size in mm
    float nominalB = 0, nominalD = 0;  // nominal size in inches
  };
  float ReadNumber(int control) const;  // 0 if the text isn't a number
  Sizes ReadSizes() const;
  bool CheckSizes(const Sizes& sizes);
  bool CheckUnique(const Sizes& sizes);
  bool ChooseSizeClass(const Sizes& sizes);
  void OnActualTyped(int control);
  void OnNominalTyped(int control);
  void OnBearingCapacity();

  const DBSection* const source_;
  const DatabaseFormat format_;
  ValueSheet<DBSection> values_;
  std::string nominalB_, nominalD_;  // the nominal sizes as the fields show them
  SizeClass sizeClass_ = SizeClass::None;
  int layers_ = 0;
  bool mirroring_ = false;
};

// Returns the thickness of the middle layer of a panel if the section doesn't store it.
float CentreLayerThickness(const DBSection& section);
