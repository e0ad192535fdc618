#include "building/walls/EndForceOffset.h"

#include <algorithm>

#include "common/settings/layout/HolddownSettings.h"
#include "common/units/UnitConversion.h"

float GetEndForceOffset(const EndForcePlace& place, const HolddownSettings& settings) {
  if (place.proprietary || !settings.autoOffset) return settings.offset;
  const float stud = std::max(ToInternalLength(1.5f, Imperial, Scale::Inch), place.studWidth);
  if (place.end.restraint == EndRestraint::Tiedown) {
    const WTiedownConfiguration& rod = place.end.tiedown;
    const float bay = static_cast<float>(rod.endStudCount) * stud + rod.offset;
    if (place.compressed) return bay + rod.bayWidth + static_cast<float>(rod.farStudCount) * stud / 2;
    return bay + rod.rodShift + rod.bayWidth / 2;
  }
  const float studs = static_cast<float>(place.end.endStuds > 0 ? place.end.endStuds : 2) * stud;
  if (place.compressed) return studs / 2;
  if (place.heldByDeadLoad) return studs + ToInternalLength(2, Imperial, Scale::Inch);
  return studs + (place.holddown ? place.holddown->GetBoltCentreLine() : 0);
}
