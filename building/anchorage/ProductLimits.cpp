#include "building/anchorage/ProductLimits.h"

#include <utility>

#include "common/units/FieldLimits.h"
#include "common/units/Lengths.h"
#include "common/units/Units.h"

QuantityField ProductLimits::Strength() {
  return LimitedField::Strength();
}

// Returns the limits of the displacement of a hold-down. In metric units it has two
// decimals, since tenths of a millimetre matter.
QuantityField ProductLimits::Movement() {
  QuantityField field = LimitedField::Movement();
  if (IsMetric()) field.style.precision = 2;
  return field;
}

// Returns the limits of the diameter of an anchor bolt. A value beyond them was entered in the wrong unit,
// in inches instead of millimetres or the reverse. With such a bolt the product file would later be read as
// one of the other country (US or Canada).
QuantityField ProductLimits::AnchorBolt() {
  QuantityField field = LimitedField::Measure();
  field.atLeast = Inches(0.25f), field.atMost = Inches(4);
  return field;
}

// Returns the limits of the diameter of a fastener, and of the distance of a bolt from the post. Both are above 0: a
// bolt without a diameter would never elongate, and no bolt stands within the post.
QuantityField ProductLimits::Fastener() {
  QuantityField field = LimitedField::Measure();
  field.atLeast = {}, field.above = 0;
  return field;
}

QuantityField ProductLimits::Size() {
  QuantityField field = LimitedField::Measure();
  field.style.precision = IsMetric() ? 2 : 3;
  return field;
}

namespace {

QuantityField LengthField(float inches, float mostInches) {
  return {.kind = Quantity::ShortLength, .atLeast = Inches(inches), .atMost = Inches(mostInches)};
}

}  // namespace

QuantityField TiedownLimits::Studs() {
  return {.atLeast = 1, .atMost = 6};
}
QuantityField TiedownLimits::Offset() {
  return LengthField(0, 9);
}
QuantityField TiedownLimits::BayWidth() {
  return LengthField(3, 16);
}
QuantityField TiedownLimits::RodShift() {
  return LengthField(-16, 16);
}
QuantityField TiedownLimits::BottomExtension() {
  return LengthField(0, 120);
}

std::string FindValueFault(const WHolddown& holddown) {
  using enum StoredLimits::Unset;
  StoredLimits limits("Hold-down " + holddown.name);
  limits.CheckCode("The anchor", static_cast<int>(holddown.anchor), 0, 1);
  if (holddown.anchor == HolddownAnchor::Bolt) {
    limits.Check("The diameter of the anchor bolt", holddown.boltDiameter, ProductLimits::AnchorBolt, Zero);
    limits.Check("The length of the anchor bolt", holddown.boltMaximumLength, LimitedField::Measure);
    limits.Check("The distance from the post to the anchor bolt", holddown.boltCentreLine, ProductLimits::Fastener,
                 Zero);
  }
  limits.Check("The diameter of the fasteners", holddown.fastenerDiameter, ProductLimits::Fastener, Zero);
  limits.Check("The number of fasteners", static_cast<float>(holddown.fastenerCount),
               [] { return QuantityField{.atLeast = 0, .atMost = ProductLimits::MostFasteners}; });
  for (const WHolddownDisplacement& post : holddown.displacements) {
    limits.Check("The depth of the post", post.studDepth, LimitedField::Measure);
    limits.Check("The width of the post", post.studWidth, LimitedField::Measure);
    limits.Check("The capacity", post.capacity, ProductLimits::Strength);
    limits.Check("The capacity on S-P-F", post.capacitySPF, ProductLimits::Strength);
    limits.Check("The displacement", post.displacement, ProductLimits::Movement);
    limits.Check("The displacement at strength level", post.displacementAtStrength, ProductLimits::Movement);
  }
  return limits.GetFault();
}

std::string FindValueFault(const WTiedownComponents& tiedown) {
  StoredLimits limits("Tie-down " + tiedown.name);
  const ITakeupDevice& device = tiedown.takeupDevice;
  const ITiedownRod& rod = tiedown.rod;
  const IBearingPlate& plate = tiedown.bearingPlate;
  const std::pair<const char*, float> sizes[] = {
      {"The smallest rod diameter for the take-up device", device.minRodDiameter},
      {"The largest rod diameter for the take-up device", device.maxRodDiameter},
      {"The width of the take-up device", device.width},
      {"The length of the take-up device", device.length},
      {"The shrinkage that the device takes up", device.maxShrinkageCompensation},
      {"The seating increment", device.seatingIncrement},
      {"The deflection of the take-up device", device.deflection},
      {"The diameter of the rod", rod.rodDiameter},
      {"The width of the plate", plate.width},
      {"The length of the plate", plate.length},
      {"The thickness of the plate", plate.thickness},
      {"The diameter of the hole in the plate", plate.holeDiameter}};
  for (const auto& [name, size] : sizes) limits.Check(name, size, ProductLimits::Size);
  const std::pair<const char*, float> strengths[] = {
      {"The allowable load of the take-up device", device.allowableLoad},
      {"The capacity of the rod", rod.tensionCapacity},
      {"The allowable load of the plate on D.Fir", plate.allowableLoadDF},
      {"The allowable load of the plate on S. Pine", plate.allowableLoadSP},
      {"The allowable load of the plate on Hem-Fir", plate.allowableLoadHF},
      {"The allowable load of the plate on S-P-F", plate.allowableLoadSPF}};
  for (const auto& [name, strength] : strengths) limits.Check(name, strength, ProductLimits::Strength);
  return limits.GetFault();
}

void CheckTiedownPlace(StoredLimits& limits, const WTiedownConfiguration& place) {
  limits.Check("The number of end studs", static_cast<float>(place.endStudCount), TiedownLimits::Studs);
  limits.Check("The number of studs on the inner side of the tie-down rod", static_cast<float>(place.farStudCount),
               TiedownLimits::Studs);
  limits.Check("The distance from the end of the wall to the end studs", place.offset, TiedownLimits::Offset);
  limits.Check("The width of the stud bay for the tie-down rod", place.bayWidth, TiedownLimits::BayWidth);
  limits.Check("The distance of the tie-down rod from the middle of its stud bay", place.rodShift,
               TiedownLimits::RodShift);
  limits.Check("The length of the tie-down rod below the wall", place.bottomExtension, TiedownLimits::BottomExtension);
}
