#pragma once
#include "matedit/records/RecordDialog.h"
#include "matedit/records/ValueSheet.h"

// A section: its sizes, and what its type of material adds to them.
class DBSectionDlg : public RecordDialog {
 public:
  // Changes or shows a section of the selected grade, or makes a new one.
  DBSectionDlg(CTabwrightView& view, const DBSection* section);

  DBSection record;
  // The sizes by which the sections of a grade are sorted differ from those that it had.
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

  // Sizes as the user has typed them.
  struct Sizes {
    float b = 0, d = 0;                // mm
    float nominalB = 0, nominalD = 0;  // in
  };
  float ReadNumber(int control) const;  // 0 when the text is none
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
  std::string nominalB_, nominalD_;  // as shown
  SizeClass sizeClass_ = SizeClass::None;
  int layers_ = 0;
  bool mirroring_ = false;
};

// The thickness of the layer in the middle of a panel when its record gives none.
float CentreLayerThickness(const DBSection& section);
