#include "common/settings/layout/HolddownSettings.h"

#include "common/units/UnitConversion.h"

namespace {

float Inches(float length) {
  return ToInternalLength(length, Imperial, Scale::Inch);
}

}  // namespace

HolddownSettings::HolddownSettings()
    : offset(Inches(1.5f)),
      addJoistDepth(IsCanada()),
      boltSlip(Inches(1.0f / 16)),
      spareLength(Inches(0.04f)),
      floorDepthAddend(Inches(4.5f)) {}

bool HolddownSettings::SubtractsOffsets() const {
  return subtractOffsets || IsUSA();
}
