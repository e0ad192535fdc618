#pragma once
#include "matedit/records/RecordDialog.h"

inline constexpr double poundsPerCubicFoot = 6365952;  // in one N/mm3

class DBSpeciesDlg : public RecordDialog {
 public:
  // Changes or shows a species of the open database, or makes a new one.
  DBSpeciesDlg(CTabwrightView& view, const DatabaseSpecies* species);

  DBSpecies record;

 protected:
  bool OnInitDialog() override;
  void DoDataExchange(CDataExchange& exchange) override;
  bool Validate() override;

 private:
  // The one number of a species: what it is, and what the number shown is to the stored one.
  struct Density {
    double scale;
    int decimals;
    CDataExchange::Range range;
    int caption, unit;  // texts; 0 none
    int prompt;         // text at the foot of the window
  };
  Density GetDensity() const;
  bool HasDensity() const;
  bool HasGroup() const;
  bool HasLetterGroup() const;
  void FillGroups();
  void SelectGroup(int code);
  void SuggestGroup();

  const DatabaseSpecies* const source_;
  const MaterialType type_;
  const int version_;
  double density_ = 0, shownDensity_ = 0;
  int suggestedGroup_ = 2;  // of a new Canadian species; Spruce-Pine-Fir, until its name says more
};
