#pragma once
// How long a building takes to sway, in seconds, by its height. Directions: 0 N-S, 1 E-W.
#include "building/site/SiteFacts.h"
#include "building/structure/WStructure.h"

struct LayoutDesignSettings;

float GetHeightAboveBase(const WStructure& structure);         // to the middle of the highest roof, from the foundation
float GetLevelHeight(const WStructure& structure, int level);  // of the level's top, from the same place
// The smallest distance between two shear lines that resist the direction and face each other; 0 without such lines.
float GetShearLineSpacing(const WStructure& structure, int direction);
// ASCE 7 12.8.2.1; NBC 4.1.8.11.(3).
float GetApproximatePeriod(const WStructure& structure, int direction, const WBuildingSite& site,
                           const LayoutDesignSettings& settings);
// The longest that the code admits, whatever a user knows of the building.
float GetPeriodUpperLimit(const WStructure& structure, int direction, const WBuildingSite& site,
                          const LayoutDesignSettings& settings);
// That forces are found with: an entered one up to its limit, and the approximate one where none is entered.
float ChoosePeriod(float entered, float approximate, float limit);

// NBC 4.1.8.11.(3) and (4): how the two follow from the building's height hn in metres, the number N of its storeys or
// the distance L between its shear lines.
struct PeriodFormula {
  float perHeight = 0, exponent = 1, perStorey = 0, perDistance = 0;
  const char *text = "", *clause = "";
};
struct PeriodLimit {
  float multiple = 1;  // of the period without the roof's share
  const char* clause = "";
};
const PeriodFormula& GetPeriodFormula(const WStructure& structure, const WBuildingSite& site,
                                      const LayoutDesignSettings& settings);
PeriodLimit GetPeriodLimit(const WBuildingSite& site);

// All that the rules of the site ask of the building.
SiteFacts GetSiteFacts(const WStructure& structure, const WBuildingSite& site, const LayoutDesignSettings& settings);
