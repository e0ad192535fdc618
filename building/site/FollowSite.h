#pragma once
// Updates the values that depend on an entry of a site when that entry changes. All such rules are here.
// Forms apply them to a draft of the site.
#include "building/site/SiteFacts.h"
#include "building/site/WSeismicSite.h"
#include "common/locations/CanadianLocations.h"

enum class SiteEntry {
  Settings,       // the codes and methods of the project
  Location,       // the place, only in Canada
  Accelerations,  // US: Ss, S1; Canada: Sa, PGA
  SiteClass,      // the site class and its options
  Importance,
  Ie,      // the importance factor for earthquakes, entered by the user
  System,  // US: bearing walls or building frame; Canada: material, structural system and row
  FlexibleBuilding,
  Elevation,
  Exposure,
  Period,  // the choice whether the program computes the period
};

// The data that FollowSite needs besides the site, to update the values that depend on an entry.
struct SiteBasis {
  const LayoutDesignSettings& settings;
  const SiteFacts& facts;  // facts about the building on the site
  LocationIndex location;  // only for Canada
};

void FollowSite(WBuildingSite& draft, SiteEntry changed, const SiteBasis& basis);

// Canada, from NBC 2020: true if the building may also be checked for the more frequent earthquake. That takes high or
// post-disaster importance, and a place with strong enough earthquakes.
bool OffersFrequentRun(const WBuildingSite& site, const LayoutDesignSettings& settings);
// Returns the probability that a stronger earthquake occurs within 50 years, as a text with percentage and years.
std::string GetProbability(SeismicRun earthquake, Importance importance);
// True if the user has to enter Fa or Fv, since the code's tables have no value.
bool NeedsEnteredFa(const WSeismicData& seismic);
bool NeedsEnteredFv(const WBuildingSite& site, const LayoutDesignSettings& settings);
// US: lets the code's tables determine Fa and Fv again if the soil has changed, if the user doesn't have to enter them
// any more, or if the entered value equals that of the table. Canada: if the importance has changed, removes entered
// accelerations of the frequent earthquake, whose probability depends on the importance.
void ReleaseCoefficients(WBuildingSite& draft, const WBuildingSite& before, const LayoutDesignSettings& settings);
// ShowEccentricity sets the usual eccentricity of the wind on a flexible building, which follows from the width of the
// building, to show it in a form. DropUsualEccentricity sets it back to 0, which means that the user has entered none.
void ShowEccentricity(WWindData& wind, const SiteFacts& facts);
void DropUsualEccentricity(WWindData& wind, const SiteFacts& facts);
// Reduces periods above the limit of the code to that limit. Returns true if any period was above it.
bool CapPeriods(WSeismicData& seismic, const SiteFacts& facts);
