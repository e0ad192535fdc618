#pragma once
#include "matedit/records/RecordDialog.h"

inline constexpr double poundsPerCubicFoot = 6365952;  // 1 N/mm3 in lb/ft3

class DBSpeciesDlg : public RecordDialog {
 public:
  // `species`: the species to change or show; null creates a new one in the open database.
  DBSpeciesDlg(CTabwrightView& view, const DatabaseSpecies* species);

  DBSpecies record;

 protected:
  bool OnInitDialog() override;
  void DoDataExchange(CDataExchange& exchange) override;
  bool Validate() override;

 private:
  // How the density of a species is shown. For I-joists it is the modulus of the flanges instead.
  struct Density {
    double scale;
    int decimals;
    CDataExchange::Range range;
    int caption, unit;  // numbers of the texts for caption and unit; 0: none
    int prompt;         // number of the hint in the status bar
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
  int suggestedGroup_ = 2;  // for a new Canadian species: Spruce-Pine-Fir, until the name suggests another group
};
