#pragma once
// Texts for the entries of a site in forms, logs and reports.
#include <string>

#include "building/site/WBuildingSite.h"
#include "common/settings/layout/LayoutDesignSettings.h"

// Returns the kind of code whose importance categories and factors apply: the
// site's design code, or 5 for wind by ASCE 7.
int GetSiteKind(const WBuildingSite& site);
// Returns the name of the design code, in Canada with the year of the edition.
std::string GetDesignCodeText(const WBuildingSite& site, int nbcEdition);
std::string GetImportanceText(const WBuildingSite& site);

std::string GetWindProcedureText(const LayoutDesignSettings& settings);
// Returns the text for an enclosure class. `brief`: a short text, which exists only from NBC 2015 on.
std::string GetOpeningsText(int openings, int nbcEdition, bool brief = false);
std::string GetExposureText(const WBuildingSite& site);  // exposure category, only in the US

std::string GetSeismicProcedureText(LoadStandard standard);
std::string GetSystemText(FrameSystem system);
std::string GetSiteClassText(SiteClass siteClass, bool named = false);
std::string GetIrregularityText(SiteIrregularity which);
// Returns the kind of structure, and its irregularities with their directions. `shape`: the
// text for a building without irregularities.
std::string GetIrregularityReport(const WSeismicData& data, const std::string& shape = "Regular");
