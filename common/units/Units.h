#pragma once
// Country, unit systems and number formats: the values that hold for the whole process. They are set at start-up and
// changed for a scope through SetRevert, never otherwise.
#include <array>
#include <utility>

enum class REGION : int { Canada = 0, USA = 1, SecondUSA = 2 };
enum UNIT_SYSTEM : int { Imperial = 0, Metric = 1 };
enum class FRACTION_FORMAT : int { Decimal = 0, Fractions = 1 };
enum class TRUNCATION_STYLE : int { KeepZeros = 0, KeepOneDecimal = 1, RemoveZeros = 2 };
enum class VERSION_KIND : int { None = 0, Standard = 1, Expanded = 2, Internal = 3 };

// What kind of number a value is. Lengths come in two kinds: those shown in feet or metres and those in inches or mm.
// An area has no format of its own.
enum class Quantity : int { Length, Force, Stress, Moment, LineLoad, ShortLength, Spare, AreaLoad, Area };

// Base units (inch, millimetre, pound, newton) in one displayed unit; -n stands for 1/n.
using UNITS = int;
namespace Scale {
inline constexpr UNITS Inch = 1, Millimetre = 1, Pound = 1, Newton = 1, Foot = 12, Metre = 1000, Kip = 1000,
                       Kilonewton = 1000, Kilometre = 1000000, Mile = 63360;
}
using UnitScales = std::pair<UNITS, UNITS>;  // force scale, length scale

extern REGION Region;  // of the programs: fixed at start-up
inline bool IsCanada() {
  return Region == REGION::Canada;
}
inline bool IsUSA() {
  return Region != REGION::Canada;
}
inline bool IsSecondUSRegion() {
  return Region == REGION::SecondUSA;
}
inline REGION GetRegion() {
  return Region;
}

extern UNIT_SYSTEM DisplayUnitSystem;  // what the user reads and types
extern UNIT_SYSTEM StoredUnitSystem;   // what the model holds: inches and pounds, or millimetres and newtons
extern int StoredForceFactor;          // newtons in one stored force unit, under metric storage
inline bool IsMetric() {
  return DisplayUnitSystem == Metric;
}
inline bool IsMetricBasis() {
  return StoredUnitSystem == Metric;
}

extern VERSION_KIND VersionKind;

// How numbers are written. One value, so that a scope can change any of it and give all of it back.
struct NumberFormats {
  UNITS LengthScale = 1;
  UNITS ImperialLengthStyle =
      1;  // lengths in feet: 1 feet and inches, 12 decimal feet; in inches: 1 inches, 12 feet too
  UNITS ForceScale = 1000;
  UnitScales LineLoadScales{1000, 1000};
  UnitScales StressScales{1000, 1000};
  UnitScales AreaLoadScales{1, 1};
  UnitScales MomentScales{1000, 1000};
  FRACTION_FORMAT FractionFormat = FRACTION_FORMAT::Decimal;
  int FractionDenominator = 1;  // largest: 1 none, or a power of two up to 64
  TRUNCATION_STYLE TruncationStyle = TRUNCATION_STYLE::RemoveZeros;
  int LengthPrecision = 1;  // decimals
  int ForcePrecision = 2;
  int LineLoadPrecision = 2;
  int MomentPrecision = 2;
  int StressPrecision = 2;
  int AreaLoadPrecision = 2;
  int ZeroTextId = 11003;      // "(unknown)"; 11071 "None"
  bool ShowZeroAsText = true;  // a zero is written as that text
  bool ForceInchPart = false;  // 6' is written 6'-0"
};
extern NumberFormats Formats;

// What the format settings may overwrite: how each kind is written, by unit system.
struct UnitFormatCell {
  int decimals = 2;
  UnitScales scales{1, -1};
  FRACTION_FORMAT fractionFormat = FRACTION_FORMAT::Decimal;
  int fractionDenominator = 1;  // counts with fractions
};
using UnitFormatCells = std::array<std::array<UnitFormatCell, 8>, 2>;
extern UnitFormatCells UnitFormatTable;

// Loads the formats for the current display system. Lengths in feet or metres, or else in inches or millimetres.
void SetUnitFormats(bool longLengths);

// The state in which a program of that country starts: stored and displayed units, formats.
void StartUnits(REGION region);
