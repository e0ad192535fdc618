#include "common/units/Units.h"

REGION Region = REGION::USA;
UNIT_SYSTEM DisplayUnitSystem = Metric;
UNIT_SYSTEM StoredUnitSystem = Metric;
int StoredForceFactor = 1000;
VERSION_KIND VersionKind = VERSION_KIND::None;
NumberFormats Formats;

namespace {
constexpr auto Decimal = FRACTION_FORMAT::Decimal, Fractions = FRACTION_FORMAT::Fractions;
}

UnitFormatCells UnitFormatTable = {{{{{2, {12, -1}, Decimal, 4},
                                      {3, {1000, -1}},
                                      {2, {1, 1}},
                                      {2, {1, 12}},
                                      {1, {1, 12}},
                                      {3, {1, -1}, Fractions, 16},
                                      {1, {12, -1}},
                                      {1, {1, 12}}}},
                                    {{{2, {1000, -1}, Decimal, 4},
                                      {2, {1000, -1}},
                                      {1, {1, 1}},
                                      {2, {1000, 1000}},
                                      {2, {1000, 1000}},
                                      {0, {1, -1}, Fractions, 16},
                                      {1, {1000, 1000}},
                                      {2, {1000, 1000}}}}}};

void SetUnitFormats(bool longLengths) {
  const auto cell = [](Quantity kind) -> const UnitFormatCell& {
    return UnitFormatTable[DisplayUnitSystem][static_cast<int>(kind)];
  };
  const UnitFormatCell& length = cell(longLengths ? Quantity::Length : Quantity::ShortLength);
  Formats.LengthPrecision = length.decimals;
  Formats.LengthScale = length.scales.first;
  Formats.FractionFormat = length.fractionFormat;
  Formats.FractionDenominator = length.fractionFormat == Fractions ? length.fractionDenominator : 1;

  Formats.ForcePrecision = cell(Quantity::Force).decimals;
  Formats.ForceScale = cell(Quantity::Force).scales.first;
  Formats.LineLoadPrecision = cell(Quantity::LineLoad).decimals;
  Formats.LineLoadScales = cell(Quantity::LineLoad).scales;
  Formats.StressPrecision = cell(Quantity::Stress).decimals;
  Formats.StressScales = cell(Quantity::Stress).scales;
  Formats.AreaLoadPrecision = cell(Quantity::AreaLoad).decimals;
  Formats.AreaLoadScales = cell(Quantity::AreaLoad).scales;
  Formats.MomentPrecision = cell(Quantity::Moment).decimals;
  Formats.MomentScales = cell(Quantity::Moment).scales;
  if (!IsMetric() && Formats.ForceScale != Scale::Pound)
    Formats.MomentScales.first = Scale::Kip;  // moments are in kip-feet if forces are in kips
}

void StartUnits(REGION region) {
  Region = region;
  StoredUnitSystem = DisplayUnitSystem = IsCanada() ? Metric : Imperial;
  StoredForceFactor = 1;
  Formats = NumberFormats{};
  Formats.ShowZeroAsText = false;
  SetUnitFormats(true);
}
