#pragma once
// What follows from where a site lies.
#include "building/site/WBuildingSite.h"
#include "common/locations/CanadianLocations.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// Canada: the wind pressure and the spectral accelerations of the place by the edition of the code. What its tables
// don't give is 0, not known: from NBC 2020 the accelerations of all but a few places.
void FollowLocation(WBuildingSite& site, LocationIndex location, int nbcEdition);
// The accelerations alone: they follow the site class too from NBC 2020.
void FollowHazard(WSeismicData& seismic, LocationIndex location, int nbcEdition);
// Whether somebody has entered others than the code's tables have for the place and its site class.
bool IsHazardEntered(const WSeismicData& seismic, LocationIndex location);
// Whether the accelerations are those that NBC 2015 has for the place, as one finds them in reports of its time.
bool IsHazardOf2015(const WSeismicData& seismic, LocationIndex location);
// Accelerations of the more frequent earthquake depend on the importance; what was entered stays.
void FollowFrequentHazard(WSeismicData& seismic, Importance importance);

// US: Fa and Fv by class and accelerations, but for those that were entered. Canada: those of editions before 2015.
void FollowSiteClass(WSeismicData& seismic);
// US: Cd of the walls that R is of.
float GetUsualCd(const WSeismicData& seismic, size_t direction);
void FollowReduction(WSeismicData& seismic);

// Takes the method of the settings. Canada: only the method for buildings of any height has a dynamic procedure.
void FollowWindMethod(WWindData& wind, const LayoutDesignSettings& settings);

// What nobody enters, in files of older programs: importance factors, coefficients of soil and elevation.
void FollowCodesOfToday(WBuildingSite& site, const LayoutDesignSettings& settings);
