#pragma once
#include "matedit/records/RecordDialog.h"

inline constexpr int AddFirstSpecies = 239;  // result of the dialog: the user wants to add a species

// The dialog for the name and type of a database. In rename mode only the name can be changed.
class DBMaterialDlg : public RecordDialog {
 public:
  enum Mode { New, Modify, Rename };
  DBMaterialDlg(CTabwrightView& view, Mode mode, DatabaseType memberType);

  // A copy of a standard database can be renamed, though its original is read-only.
  bool IsEditable() const override { return mode_ == Rename || RecordDialog::IsEditable(); }

  DBMaterial record;
  // Returns the file name that the user entered for a new database, or nothing if the user left the field empty.
  std::string GetGivenFileName() const;

 protected:
  bool OnInitDialog() override;
  void DoDataExchange(CDataExchange& exchange) override;
  bool Validate() override;

 private:
  void OnNameTyped();
  void OnFileNameTyped();
  void OnTypeChosen(int prompt);
  void SuggestVariation(std::string_view usual);

  std::string fileName_;
  const Mode mode_;
  const DatabaseType memberType_;
};
