#include "layoutapp/document/NewBuilding.h"

#include "building/site/FollowSite.h"
#include "building/site/SiteRules.h"
#include "building/structure/StoreyEdits.h"

void BeginBuilding(LayoutContent& content) {
  const LayoutSavedSettings& settings = content.settings;
  content.generationPreferences = WLoadGenerationPreferences(settings.buildingDefaults.gravity);
  content.generationPreferences.gravityKinds[static_cast<size_t>(GravityKind::Live)] = settings.design.pDelta;
  // ASCE 7 12.7.2 counts a part of the snow load as mass if the snow load is large enough.
  // Older US files have this option switched off.
  content.generationPreferences.gravityKinds[static_cast<size_t>(GravityKind::Snow)] = true;
  ResetStoreys(content.structure, GetStoreyDefaults(settings.buildingDefaults, settings.holddowns));
  ApplySiteDefaults(content.structure.site, settings, true);
}

void ApplySiteDefaults(WBuildingSite& site, const LayoutParts& settings, bool isNew) {
  site.designCode = settings.design.designCode;
  FollowWindMethod(site.wind, settings.design);
  site.seismic.standard = settings.design.seismicStandard;
  constexpr float essential = 1.5f;
  // Older files may have this importance category, although only UBC 1997 has it.
  if (site.designCode != LateralCode::UBC && site.general.importance == Importance::Hazardous)
    site.general.importance = site.seismic.Ie >= essential ? Importance::PostDisaster : Importance::High;
  if (!isNew) return;
  const BuildingDefaults& defaults = settings.buildingDefaults;
  site.general.importance = static_cast<Importance>(defaults.importance);
  if (IsUSA()) {
    site.wind.speed = defaults.windSpeed;
    site.wind.exposure = defaults.exposure;
    site.seismic.zone = defaults.seismicSite;  // only older codes use zones
  }
  site.seismic.R.fill(GetDefaultR(site));
  if (IsUSA()) site.seismic.Cd.fill(GetLightFrameFactors(site.seismic.system, false).Cd);
  const SiteFacts nothingBuilt;
  for (const SiteEntry entry : {SiteEntry::Importance, SiteEntry::Location, SiteEntry::SiteClass}) {
    if (entry != SiteEntry::Location || IsCanada())
      FollowSite(site, entry, {settings.design, nothingBuilt, defaults.location});
  }
}
