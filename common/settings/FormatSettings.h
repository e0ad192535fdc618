#pragma once
#include "common/units/Units.h"

class CArchive;
class Profile;

// How numbers and pages are shown.
struct WFormatSettings {
  static constexpr int Schema = 1;
  WFormatSettings();  // sets the defaults of the program's country and edition

  // Documents store UnitSystem and UseSixteenths. All other format settings are only in the profile.
  UNIT_SYSTEM UnitSystem = Metric;
  bool UseSixteenths = true;
  UNITS LengthUnits = Scale::Foot;  // imperial display: inches or feet
  UNITS ForceUnits = Scale::Pound;  // imperial display: pounds or kips
  FRACTION_FORMAT SectionFormat = FRACTION_FORMAT::Fractions;
  FRACTION_FORMAT DistanceFormat = FRACTION_FORMAT::Decimal;
  enum Use { Results = 0, Diagrams = 1 };
  enum Medium { Printer = 0, Screen = 1 };
  int FontSizes[2][2] = {{10, 10}, {10, 10}};  // in points, by Use and Medium
  bool PrintToFit = false;
  bool Fractions = false;

  bool operator==(const WFormatSettings&) const = default;
  int GetFontSize(Use use, Medium medium) const { return FontSizes[use][medium]; }

  void Apply() const;  // makes these formats those of the running program
  // Returns the formats in which a document shows lengths. `length`: Quantity::ShortLength for sizes and spacings
  // (inches, mm), Quantity::Length for distances (feet, m).
  NumberFormats GetFormats(Quantity length) const;

  void Serialize(CArchive& archive);
  void SaveToProfile(Profile& profile) const;
  void LoadFromProfile(const Profile& profile);
};
