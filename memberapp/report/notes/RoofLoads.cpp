#include "memberapp/report/notes/RoofLoads.h"

#include <algorithm>

#include "common/edition/CodeEditions.h"
#include "common/edition/EditionRules.h"
#include "common/units/AreaLoads.h"
#include "common/units/UnitConversion.h"
#include "member/model/wmember/WMember.h"
#include "platform/core/Text.h"

// Returns R1 of ASCE 7 4.8.2: the share of the live load that remains if a member carries a large area.
static float GetShareByArea(float area) {
  const float foot = ToInternalLength(1, Imperial, Scale::Foot);
  return std::clamp(1.2f - 0.001f * area / (foot * foot), 0.6f, 1.0f);
}

float FindMissingRoofLoad(const RoofLoads& loads, float rise, const WGravityDesignSettings& gravity) {
  const float openFrame = Psf(5);
  // The reduction for large areas and steep roofs follows ASCE 7 4.8.2. The Canadian load is that of NBC table 4.1.5.3.
  const float share = GetShareByArea(loads.borneArea) * std::clamp(1.2f - 0.05f * 12 * rise, 0.6f, 1.0f);
  const float least = IsUSA() ? Psf(20 * std::max(share, 0.6f)) : Kilopascals(1);
  // From ASCE 7-22 on, snow loads are entered at strength level. The load at service level is 0.7 of that.
  const float snow = HasStrengthSnow(gravity.ASCEEdition) ? 0.7f * loads.snow : loads.snow;
  const float borne = std::max(loads.live, snow);
  // US: wood resists less under snow than under a live load on the roof, which acts for a shorter time. So a member
  // that resists the snow load also resists a somewhat greater live load: 85% of the least live load are enough.
  const float enough = least * (IsUSA() ? 0.85f : 0.99f);
  // A member without snow load carries a ceiling, and one with hardly any dead load an
  // open frame: neither needs a roof live load.
  return loads.dead > openFrame && loads.snow > 0 && borne < enough ? least : 0;
}

std::string DescribeMissingRoofLoad(float load, bool onBeam) {
  if (IsCanada()) return "1.0 kPa at least (NBC table 4.1.5.3)";
  return Format("%.0f psf at least%s (ASCE 7 4.8)", InPsf(load), onBeam ? ", less for steep roofs" : "");
}
