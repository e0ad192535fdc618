#include "common/settings/SettingLimits.h"

#include "common/units/FieldLimits.h"
#include "common/units/Lengths.h"
#include "common/units/UnitConversion.h"

namespace SettingLimits {

// Returns the limits of the creep factor on permanent loads. 1 means no creep, and 0 would leave out the permanent
// loads. The smallest factor is 0.5, since the IBC counts half of the permanent loads.
QuantityField Creep() {
  return {.atLeast = 0.5f, .atMost = 100};
}
QuantityField LoadDuration() {
  return {.atLeast = 0.1f, .atMost = 5};
}
QuantityField LeastBearing() {
  return {.kind = Quantity::ShortLength, .atLeast = 0, .atMost = Inches(12)};
}
QuantityField SpanAdjustment() {
  return {.atLeast = -100, .atMost = 100};
}
QuantityField BendRatio() {
  return {.atLeast = 0, .atMost = 1};
}

namespace {

// Returns the field with its lower limit changed in the US: the value must be above 0 there.
QuantityField AboveZeroInUS(QuantityField field) {
  if (IsUSA()) field.atLeast = {}, field.above = 0;
  return field;
}

}  // namespace

QuantityField LineTolerance() {
  return AboveZeroInUS(LimitedField::Measure());
}
QuantityField LevelOffset() {
  return AboveZeroInUS({.style = {.precision = 2}, .atLeast = 0, .atMost = 100});
}
QuantityField CapacityFactor() {
  return {.style = {.precision = 2}, .atLeast = 0, .atMost = LimitedField::MostCapacityFactor};
}
QuantityField HeightOverDrift() {
  return {.atLeast = 1, .atMost = 10000, .whole = true};
}
QuantityField SeismicLoads() {
  return {.atLeast = 0.7f, .atMost = 10};
}
QuantityField ResistingDeadLoad() {
  return {.atLeast = 0, .atMost = 0.6f};
}

QuantityField DeadLoadFactor() {
  return {.style = {.precision = 3}, .atLeast = 0, .atMost = 1000};
}
QuantityField ShrinkingPart() {
  return {.style = {.precision = 3}, .atLeast = 0, .atMost = 10};
}

QuantityField WallThickness() {
  const auto inches = [](float length) { return ToInternalLength(length, Imperial, Scale::Inch); };
  const auto millimetres = [](float length) { return ToInternalLength(length, Metric, Scale::Millimetre); };
  const bool metric = IsMetricBasis();
  return {.kind = Quantity::ShortLength,
          .atLeast = metric ? millimetres(12) : inches(0.5f),
          .atMost = metric ? millimetres(610) : inches(24)};
}
QuantityField RoofSlope() {
  return {.style = {.precision = 1}, .atLeast = 0, .atMost = 89};
}

}  // namespace SettingLimits
