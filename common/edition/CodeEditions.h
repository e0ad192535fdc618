#pragma once
// The editions of building codes and standards that belong together. Documents store their years. Lists in the
// settings, defaults and texts read these tables. For a new edition, see "Add an edition of a standard" in
// docs/contributing.md.
#include <span>
#include <string>

// US. Documents store the year of ASCE 7, and the other codes follow from it.
struct USCodes {
  int asce, ibc, tqr;
  bool strengthSnow;  // true: snow loads are at strength level, so that allowable stress design takes only 0.7 of them
};

// Canada. Documents store the years of O86 and NBC.
struct CanadianCodes {
  int o86, nbc;
  bool inMembrix, inTolvane, inBindero;  // the programs that offer them. Bindero has a list of the editions of O86 only
  bool inNewDocuments = false;
};

std::span<const USCodes> GetUSCodes();  // the newest first
std::span<const CanadianCodes> GetCanadianCodes();

// Returns the codes for a stored year of ASCE 7. If the table lacks this year, they are those of the edition before it.
const USCodes& FindUSCodes(int asce);
bool HasStrengthSnow(int asce);
// Returns the codes with which new Canadian documents begin.
const CanadianCodes& GetUsualCanadianCodes();

std::string GetCodesName(const USCodes& codes);                    // "IBC 2024 (TQR 2024, ASCE 7 2022)"
std::string GetCanadianCodesName(int o86Edition, int nbcEdition);  // "CSA O86-19 / NBC 2020"
