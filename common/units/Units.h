#pragma once
// Country, unit systems and number formats for the whole process. They are set when a program starts. Afterwards they
// may only be changed for a scope, by SetRevert.
#include <array>
#include <utility>

enum class REGION : int { Canada = 0, USA = 1, SecondUSA = 2 };
enum UNIT_SYSTEM : int { Imperial = 0, Metric = 1 };
enum class FRACTION_FORMAT : int { Decimal = 0, Fractions = 1 };
enum class TRUNCATION_STYLE : int { KeepZeros = 0, KeepOneDecimal = 1, RemoveZeros = 2 };
enum class VERSION_KIND : int { None = 0, Standard = 1, Expanded = 2, Internal = 3 };

// The kind of quantity, which determines its unit and format. Length is shown in feet or metres, ShortLength in inches
// or millimetres. Area has no format of its own.
enum class Quantity : int { Length, Force, Stress, Moment, LineLoad, ShortLength, Spare, AreaLoad, Area };

// The number of base units (inch, millimetre, pound, newton) in one displayed unit. -n means 1/n.
using UNITS = int;
namespace Scale {
inline constexpr UNITS Inch = 1, Millimetre = 1, Pound = 1, Newton = 1, Foot = 12, Metre = 1000, Kip = 1000,
                       Kilonewton = 1000, Kilometre = 1000000, Mile = 63360;
}
using UnitScales = std::pair<UNITS, UNITS>;  // scale of the force unit and of the length unit

extern REGION Region;  // country of the program, fixed at its start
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

extern UNIT_SYSTEM DisplayUnitSystem;  // for what the user reads and types
extern UNIT_SYSTEM StoredUnitSystem;   // for the model: inches and pounds, or millimetres and newtons
extern int StoredForceFactor;          // newtons per stored force unit, if the stored units are metric
inline bool IsMetric() {
  return DisplayUnitSystem == Metric;
}
inline bool IsMetricBasis() {
  return StoredUnitSystem == Metric;
}

extern VERSION_KIND VersionKind;

// The formats in which numbers are written. They are a single value, so that a
// scope can change and restore them together.
struct NumberFormats {
  UNITS LengthScale = 1;
  UNITS ImperialLengthStyle =
      1;  // 1: lengths in feet are written as 5'-6", in inches as 66"; 12: in feet as 5.5, in inches as 5'-6"
  UNITS ForceScale = 1000;
  UnitScales LineLoadScales{1000, 1000};
  UnitScales StressScales{1000, 1000};
  UnitScales AreaLoadScales{1, 1};
  UnitScales MomentScales{1000, 1000};
  FRACTION_FORMAT FractionFormat = FRACTION_FORMAT::Decimal;
  int FractionDenominator = 1;  // largest denominator of fractions, a power of two up to 64; 1: no fractions
  TRUNCATION_STYLE TruncationStyle = TRUNCATION_STYLE::RemoveZeros;
  int LengthPrecision = 1;  // number of decimals
  int ForcePrecision = 2;
  int LineLoadPrecision = 2;
  int MomentPrecision = 2;
  int StressPrecision = 2;
  int AreaLoadPrecision = 2;
  int ZeroTextId = 11003;      // number of the text: 11003 "(unknown)", 11071 "None"
  bool ShowZeroAsText = true;  // write the text of ZeroTextId in place of 0
  bool ForceInchPart = false;  // write 6'-0" in place of 6'
};
extern NumberFormats Formats;

// The format of one kind of quantity in one unit system. The format settings may change it.
struct UnitFormatCell {
  int decimals = 2;
  UnitScales scales{1, -1};
  FRACTION_FORMAT fractionFormat = FRACTION_FORMAT::Decimal;
  int fractionDenominator = 1;  // only for fractions
};
using UnitFormatCells = std::array<std::array<UnitFormatCell, 8>, 2>;
extern UnitFormatCells UnitFormatTable;

// Loads the formats for the current display units. `longLengths`: lengths are in feet or
// metres, otherwise in inches or millimetres.
void SetUnitFormats(bool longLengths);

// Sets the state in which a program of this country starts: stored units, display units and formats.
void StartUnits(REGION region);
