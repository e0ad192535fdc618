#pragma once
#include "matedit/records/RecordDialog.h"

inline constexpr int AddFirstSpecies = 239;  // result

// The head of a database: its name and type. In rename mode only the name can be changed, and not be left as it is.
class DBMaterialDlg : public RecordDialog {
 public:
  enum Mode { New, Modify, Rename };
  DBMaterialDlg(CTabwrightView& view, Mode mode, DatabaseType memberType);

  DBMaterial record;
  std::string GetGivenFileName() const;  // of a new database; empty where the user gave none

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
