#pragma once
// How much bracing the rules require, depending on the weight of the building, the site and the storeys above.
#include <optional>

#include "building/bracing/BracedBands.h"

// Dead loads per area, kPa.
struct ConstructionLoads {
  float floor = 0, exteriorWall = 0, partition = 0, roof = 0;
};
ConstructionLoads GetConstructionLoads(const LayoutParts& settings);

// Returns 0 for normal weight, 1 for heavy construction, or 2 to 25 for the veneer that clads the storey; nothing
// if the loads are too heavy for the rules.
std::optional<int> ClassifyConstructionCase(int veneer, bool byLength, int level, const ConstructionLoads& loads);

// Returns the construction case of the lowest storey, in the direction with the heavier veneer.
std::optional<int> GetBuildingConstruction(const WStructure& structure, const LayoutParts& settings);
// Returns how many levels a building may have under these rules, including a basement.
int GetMostBracedLevels(const WStructure& structure, const LayoutParts& settings);

// A storey, as the rules classify it. The functions below return nothing if the rules don't permit such a storey.
struct StoreyBracing {
  std::optional<int> construction;  // case from ClassifyConstructionCase; empty: too heavy for the rules
  int storeysAbove = 0;
  float Sa = 0;  // spectral acceleration Sa(0.2) of the site in g
};
StoreyBracing DescribeStorey(const WStructure& structure, const LayoutParts& settings, int level, int veneer = 0);
// Returns the share of a band's length that its panels have to brace.
std::optional<float> GetRequiredBandRatio(const StoreyBracing& storey, BandSheathing sheathing);
std::optional<int> GetRequiredPanelGrade(const StoreyBracing& storey);
// Returns the share of a band's length that its panels have to brace by the rule for low openings. This rule
// may help a band that doesn't reach the share from GetRequiredBandRatio. `openingShare`: height of the
// openings divided by the height of the wall.
std::optional<float> GetRatioByOpenings(const StoreyBracing& storey, float openingShare);

enum class BracingForce : int { Wind = 0, Seismic = 1 };

// Factors for the length of panels that a band needs, each from its own table. Lengths are in metres.
float GetTerrainFactor(bool openTerrain, int storeys);
float GetStoreyBase(BracingForce force, int storeysAbove);
float GetRoofHeightFactor(float roofHeight, int storeysAbove);
float GetBandSpacingFactor(BracingForce force, float spacing);
float GetBandCountFactor(BracingForce force, int bands);
// Returns the factor for the bracing designation of the panels, which mustn't be NoDesignation.
float GetPanelDesignationFactor(BracingForce force, int designation);
float GetWeightFactor(float dimension, int construction, int storeysAbove, const ConstructionLoads& loads);
float GetSeismicDimensionFactorA(float dimension);
float GetSeismicDimensionFactorB(float dimension);
float GetContinuityFactor(bool continuous);

struct WBracingFactors {
  // Factors that only count against wind.
  float terrain = 1, velocityPressure = 0, roofHeight = 1;
  // Factors that only count against earthquakes.
  float seismicValue = 0, weight = 1, dimensionA = 0, dimensionB = 0, areaLoad = 0;
  float storeyBase = 0, continuity = 1, spacing = 1, bandCount = 1, panelType = 1, unblocked = 1;
  bool halve = false;  // true: gypsum board on both sides halves the length
};
// Return the length of panels in metres that a band needs against wind, and against earthquakes.
float GetWindBracedLength(const WBracingFactors& factors);
float GetSeismicBracedLength(const WBracingFactors& factors);

// Returns the greatest permitted distance between bands in stored units, or 0 if the rules don't cover the site.
// `basement`: true if level 1 is a basement.
float GetMaxBandSpacing(int level, bool basement, bool byLength, float Sa, float windPressure);
