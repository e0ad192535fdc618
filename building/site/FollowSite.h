#pragma once
// What follows when one of a site's entries changes: the only place that derives. The form edits a draft.
#include "building/site/SiteFacts.h"
#include "building/site/WSeismicSite.h"
#include "common/locations/CanadianLocations.h"

enum class SiteEntry {
  Settings,       // the codes and methods of the project
  Location,       // Canada
  Accelerations,  // Ss, S1; Sa, PGA
  SiteClass,      // and its options
  Importance,
  Ie,      // typed
  System,  // US: bearing walls or building frame; Canada: material, structural system and row
  FlexibleBuilding,
  Elevation,
  Exposure,
  Period,  // whether the program finds it
};

// What the rules go by.
struct SiteBasis {
  const LayoutDesignSettings& settings;
  const SiteFacts& facts;  // of the building
  LocationIndex location;  // Canada
};

void FollowSite(WBuildingSite& draft, SiteEntry changed, const SiteBasis& basis);

// Canada, from 2020: high and post-disaster buildings may be checked for the more frequent earthquake too.
bool OffersFrequentRun(const WBuildingSite& site, const LayoutDesignSettings& settings);
// How rare they are: "5% in 50 years".
std::string GetProbability(SeismicRun earthquake, Importance importance);
// Coefficients that only the user knows, as the code's tables give none.
bool NeedsEnteredFa(const WSeismicData& seismic);
bool NeedsEnteredFv(const WBuildingSite& site, const LayoutDesignSettings& settings);
// An entry that soil or importance no longer ask for, or that never was another than the table's, gives way to it.
void ReleaseCoefficients(WBuildingSite& draft, const WBuildingSite& before, const LayoutDesignSettings& settings);
// The eccentricity of a flexible building is a length. While nobody has entered one the site holds none, as it follows
// the building's width; a form shows it all the same.
void ShowEccentricity(WWindData& wind, const SiteFacts& facts);
void DropUsualEccentricity(WWindData& wind, const SiteFacts& facts);
// Periods above the code's limit come down to it. False when none was.
bool CapPeriods(WSeismicData& seismic, const SiteFacts& facts);
