#include "memberapp/report/notes/RoofLoads.h"

#include <algorithm>

#include "common/edition/EditionRules.h"
#include "common/units/AreaLoads.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Text.h"

float FindMissingRoofLoad(const RoofLoads& loads, float rise, const WGravityDesignSettings& gravity) {
  const float openFrame = Psf(5);
  // ASCE 7 4.8.2, NBC table 4.1.5.3
  const float least = IsUSA() ? Psf(20 * std::clamp(1.2f - 0.05f * 12 * rise, 0.6f, 1.0f)) : Kilopascals(1);
  const float snow = gravity.ASCEEdition >= 2022 ? 0.7f * loads.snow : loads.snow;  // there it is at strength level
  const float borne = std::max(loads.live, snow);
  // In the US wood bears more of that load than of snow, which lasts longer.
  const float enough = least * (IsUSA() ? 0.85f : 0.99f);
  return loads.dead > openFrame && loads.snow > 0 && borne < enough ? least : 0;  // ceilings bear no snow
}

std::string DescribeMissingRoofLoad(float load) {
  return IsUSA() ? Format("%.0f psf at least (ASCE 7 4.8)", InPsf(load)) : "1.0 kPa at least (NBC table 4.1.5.3)";
}
