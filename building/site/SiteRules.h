#pragma once
// Rules by which values of a site follow from its location and the codes.
#include "building/site/WBuildingSite.h"
#include "common/locations/CanadianLocations.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// Canada: sets the wind pressure and the spectral accelerations of the place by the edition of the code.
// Values that the tables of the edition don't have become 0, which means not known. From NBC 2020 the tables
// have accelerations for only a few places.
void FollowLocation(WBuildingSite& site, LocationIndex location, int nbcEdition);
// Sets the spectral accelerations of the place, but not its wind pressure. From
// NBC 2020 they depend on the site class too.
void FollowHazard(WSeismicData& seismic, LocationIndex location, int nbcEdition);
// True if the user has entered other accelerations than the code's tables have for the place and its site class.
bool IsHazardEntered(const WSeismicData& seismic, LocationIndex location);
// True if the accelerations are those of NBC 2015 for the place, which are found in reports of that time.
bool IsHazardOf2015(const WSeismicData& seismic, LocationIndex location);
// Sets the accelerations of the more frequent earthquake, which depend on the importance. Entered ones stay.
void FollowFrequentHazard(WSeismicData& seismic, Importance importance);

// Sets Fa and Fv by site class and accelerations, unless they were entered. Canada uses them before NBC 2015.
void FollowSiteClass(WSeismicData& seismic);
// US: returns Cd of the light-frame walls that have the R of this direction.
float GetUsualCd(const WSeismicData& seismic, size_t direction);
void FollowReduction(WSeismicData& seismic);

// Sets the wind method to that of the settings. Canada: only the method for
// buildings of any height has a dynamic procedure.
void FollowWindMethod(WWindData& wind, const LayoutDesignSettings& settings);

// Updates values that nobody enters, in files of older programs: importance
// factors, coefficients of soil and elevation.
void FollowCodesOfToday(WBuildingSite& site, const LayoutDesignSettings& settings);
