#pragma once
// A site's entries as forms, logs and reports name them.
#include <string>

#include "building/site/WBuildingSite.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// The kind of code whose importance categories and factors hold: the site's design code, 5 for winds by ASCE 7.
int GetSiteKind(const WBuildingSite& site);
// Canada: with the year of the edition.
std::string GetDesignCodeText(const WBuildingSite& site, int nbcEdition);
std::string GetImportanceText(const WBuildingSite& site);

std::string GetWindProcedureText(const LayoutDesignSettings& settings);
std::string GetOpeningsText(int openings, int nbcEdition, bool brief = false);  // brief from NBC 2015
std::string GetExposureText(const WBuildingSite& site);                         // US

std::string GetSeismicProcedureText(LoadStandard standard);
std::string GetSystemText(FrameSystem system);
std::string GetSiteClassText(SiteClass siteClass, bool named = false);
std::string GetIrregularityText(SiteIrregularity which);
// "SFRS = Bearing wall structure", and what is irregular in which direction. `shape`: of a building for which the
// site's data name nothing.
std::string GetIrregularityReport(const WSeismicData& data, const std::string& shape = "Regular");
