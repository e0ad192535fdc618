#include "memberapp/report/notes/RoofLoads.h"

#include <algorithm>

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

bool BearsRoofAlone(const WMember& member) {
  using enum WMemberLoadType;
  const Usage usage = member.data.usage;
  if (usage == Usage::RoofJoist || usage == Usage::RoofPanel || usage == Usage::RoofBeam) return true;
  if (usage != Usage::Beam) return false;
  bool ofRoof = false;
  for (const WLoad* load : member.data.loads) {
    const WMemberLoadType type = load->GetMemberLoadType();
    const bool isLive =
        type == Live || type == ConcentratedLive || type == (IsUSA() ? StorageLiveUS : StorageLiveCanada);
    if (isLive && !load->GetExteriorSurface()) return false;
    ofRoof |= type == Snow || (IsUSA() && type == RoofLive) || isLive;
  }
  return ofRoof;
}

float FindMissingRoofLoad(const RoofLoads& loads, float rise, const WGravityDesignSettings& gravity) {
  const float openFrame = Psf(5);
  // ASCE 7 4.8.2, NBC table 4.1.5.3
  const float share = GetShareByArea(loads.borneArea) * std::clamp(1.2f - 0.05f * 12 * rise, 0.6f, 1.0f);
  const float least = IsUSA() ? Psf(20 * std::max(share, 0.6f)) : Kilopascals(1);
  const float snow = gravity.ASCEEdition >= 2022 ? 0.7f * loads.snow : loads.snow;  // from 2022 on at strength level
  const float borne = std::max(loads.live, snow);
  // In the US wood resists more of that live load than of snow, which lasts longer.
  const float enough = least * (IsUSA() ? 0.85f : 0.99f);
  return loads.dead > openFrame && loads.snow > 0 && borne < enough ? least : 0;  // ceilings carry no snow
}

std::string DescribeMissingRoofLoad(float load, bool onBeam) {
  if (IsCanada()) return "1.0 kPa at least (NBC table 4.1.5.3)";
  return Format("%.0f psf at least%s (ASCE 7 4.8)", InPsf(load), onBeam ? ", less below steep roofs" : "");
}
