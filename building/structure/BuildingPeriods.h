#pragma once
// Fundamental periods of a building in seconds, and the heights that they depend on. Directions of force: 0 N-S, 1 E-W.
#include "building/site/SiteFacts.h"
#include "building/structure/WStructure.h"

struct LayoutDesignSettings;

float GetHeightAboveBase(const WStructure& structure);  // from the foundation to the mean height of the highest roof
float GetLevelHeight(const WStructure& structure, int level);  // from the foundation to the top of the level
// Returns the smallest distance between two shear lines that resist this direction and overlap along their
// length, or 0 if there are no such lines.
float GetShearLineSpacing(const WStructure& structure, int direction);
// Returns the period by the empirical formula of the code: ASCE 7 12.8.2.1; NBC 4.1.8.11.(3).
float GetApproximatePeriod(const WStructure& structure, int direction, const WBuildingSite& site,
                           const LayoutDesignSettings& settings);
// Returns the longest period that the code allows for seismic forces, even if a user enters a longer one.
float GetPeriodUpperLimit(const WStructure& structure, int direction, const WBuildingSite& site,
                          const LayoutDesignSettings& settings);
// Returns the period for seismic forces: the entered one, but at most `limit`, or `approximate` if none is entered.
float ChoosePeriod(float entered, float approximate, float limit);

// NBC 4.1.8.11.(3) and (4): the factors of the empirical period formula. Variables are the building's height hn in
// metres, the number N of its storeys and the distance L between its shear lines.
struct PeriodFormula {
  float perHeight = 0, exponent = 1, perStorey = 0, perDistance = 0;
  const char *text = "", *clause = "";
};
struct PeriodLimit {
  // The upper limit of the period is this many times the period by the empirical
  // formula without the term for a flexible roof.
  float multiple = 1;
  const char* clause = "";
};
const PeriodFormula& GetPeriodFormula(const WStructure& structure, const WBuildingSite& site,
                                      const LayoutDesignSettings& settings);
PeriodLimit GetPeriodLimit(const WBuildingSite& site);

// Collects the facts about the building that the rules for its site depend on.
SiteFacts GetSiteFacts(const WStructure& structure, const WBuildingSite& site, const LayoutDesignSettings& settings);
