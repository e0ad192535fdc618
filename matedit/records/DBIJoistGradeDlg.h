#pragma once
#include "matedit/records/RecordDialog.h"
#include "matedit/records/ValueSheet.h"

// The dialog for a series of I-joists: bearing lengths, and the resistances for them. Since file version 30 the
// resistances belong to the sections, whose dialog opens this one.
class DBIJoistGradeDlg : public RecordDialog {
 public:
  DBIJoistGradeDlg(CTabwrightView& view, const DatabaseGrade* grade, const DBSection* section = nullptr);

  std::vector<DBGrade> GetSets() const { return {record}; }
  DBGrade record;
  DBSection section;

 protected:
  bool OnInitDialog() override;
  void DoDataExchange(CDataExchange& exchange) override;
  bool Validate() override;

 private:
  bool ShowsIntermediate() const;
  void ShowFields();
  void SetTitle();

  const DatabaseGrade* const source_;
  const bool hasSection_;
  const DatabaseFormat format_;
  ValueSheet<DBGrade> lengths_;
  ValueSheet<DBGrade> gradeCapacities_;
  ValueSheet<DBSection> sectionCapacities_;
};
