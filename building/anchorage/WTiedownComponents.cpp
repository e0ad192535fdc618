#include "building/anchorage/WTiedownComponents.h"

#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"
#include "platform/core/Archive.h"

namespace {

// Sizes of the nuts and plate washers of standard rods, in inches.
constexpr struct {
  float diameter;
  RodHardware sizes;
} standardRods[] = {
    {0.375f, {0.794f, 0.359375f, 1.75f, 0.25f}}, {0.5f, {1.01f, 0.484375f, 2.0f, 0.25f}},
    {0.625f, {1.227f, 0.609375f, 2.5f, 0.315f}}, {0.75f, {1.443f, 0.734375f, 2.75f, 0.315f}},
    {0.875f, {1.66f, 0.859375f, 3.0f, 0.375f}},  {1.0f, {1.876f, 0.984375f, 3.5f, 0.375f}},
    {1.125f, {2.093f, 1.09375f, 3.75f, 0.5f}},   {1.25f, {2.309f, 1.21875f, 4.0f, 0.5f}},
    {1.375f, {2.526f, 1.34375f, 4.25f, 0.575f}}, {1.5f, {2.742f, 1.46875f, 4.5f, 0.575f}},
    {1.75f, {3.175f, 1.71875f, 4.75f, 0.625f}},  {2.0f, {3.608f, 1.96875f, 5.0f, 0.625f}},
};
constexpr float diameterTolerance = 0.005f;

}  // namespace

void ITakeupDevice::Serialize(CArchive& archive) {
  archive& modelNumber& minRodDiameter& maxRodDiameter& width& length& maxShrinkageCompensation;
  archive& allowableLoad& seatingIncrement& deflection& checkCompatibility;
}

void ITiedownRod::Serialize(CArchive& archive) {
  archive& modelNumber& rodDiameter& tensionCapacity;
}

void IBearingPlate::Serialize(CArchive& archive) {
  archive& modelNumber& width& length& thickness& holeDiameter;
  archive& allowableLoadDF& allowableLoadSP& allowableLoadHF& allowableLoadSPF;
}

void WTiedownComponents::Serialize(CArchive& archive) {
  WOverturningRestraint::Serialize(archive);
  takeupDevice.Serialize(archive);
  bearingPlate.Serialize(archive);
  rod.Serialize(archive);
}

RodHardware GetRodHardware(float rodDiameter) {
  for (const auto& [diameter, sizes] : standardRods) {
    if (!AreEqual(rodDiameter, Inches(diameter), Inches(diameterTolerance))) continue;
    return {Inches(sizes.nutWidth), Inches(sizes.nutThickness), Inches(sizes.washerWidth),
            Inches(sizes.washerThickness)};
  }
  return {};
}
