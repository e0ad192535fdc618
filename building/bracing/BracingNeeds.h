#pragma once
// How much bracing the rules ask for, by the weight of the building, the site and the storeys above.
#include <optional>

#include "building/bracing/BracedBands.h"

// Dead loads per area, kPa.
struct ConstructionLoads {
  float floor = 0, exteriorWall = 0, partition = 0, roof = 0;
};
ConstructionLoads GetConstructionLoads(const LayoutParts& settings);

// 0 normal weight, 1 heavy, 2 to 25 the veneer that clads the storey; none: too heavy for the rules.
std::optional<int> ClassifyConstructionCase(int veneer, bool byLength, int level, const ConstructionLoads& loads);

// The construction case of the lowest storey, in the direction whose veneer weighs more.
std::optional<int> GetBuildingConstruction(const WStructure& structure, const LayoutParts& settings);
int GetMostBracedLevels(const WStructure& structure, const LayoutParts& settings);  // a basement is one of them

// What the rules know of a storey. None as an answer: they don't permit it.
struct StoreyBracing {
  std::optional<int> construction;  // of ClassifyConstructionCase
  int storeysAbove = 0;
  float Sa = 0;  // Sa(0.2), g
};
StoreyBracing DescribeStorey(const WStructure& structure, const LayoutParts& settings, int level, int veneer = 0);
std::optional<float> GetRequiredBandRatio(const StoreyBracing& storey, BandSheathing sheathing);
std::optional<int> GetRequiredPanelGrade(const StoreyBracing& storey);
// Where that ratio isn't reached: by how high the openings are, as a share of the wall's height.
std::optional<float> GetRatioByOpenings(const StoreyBracing& storey, float openingShare);

enum class BracingForce : int { Wind = 0, Seismic = 1 };

// Factors of the length that a band needs, each by its table. Lengths in metres.
float GetTerrainFactor(bool openTerrain, int storeys);
float GetStoreyBase(BracingForce force, int storeysAbove);
float GetRoofHeightFactor(float roofHeight, int storeysAbove);
float GetBandSpacingFactor(BracingForce force, float spacing);
float GetBandCountFactor(BracingForce force, int bands);
float GetPanelDesignationFactor(BracingForce force, int designation);  // of one that has one
float GetWeightFactor(float dimension, int construction, int storeysAbove, const ConstructionLoads& loads);
float GetSeismicDimensionFactorA(float dimension);
float GetSeismicDimensionFactorB(float dimension);
float GetContinuityFactor(bool continuous);

struct WBracingFactors {
  float terrain = 1, velocityPressure = 0, roofHeight = 1;                           // wind
  float seismicValue = 0, weight = 1, dimensionA = 0, dimensionB = 0, areaLoad = 0;  // earthquakes
  float storeyBase = 0, continuity = 1, spacing = 1, bandCount = 1, panelType = 1, unblocked = 1;
  bool halve = false;  // gypsum on both sides
};
float GetWindBracedLength(const WBracingFactors& factors);     // m
float GetSeismicBracedLength(const WBracingFactors& factors);  // m

// Stored length; 0: the site is beyond the rules. `basement`: level 1 is one.
float GetMaxBandSpacing(int level, bool basement, bool byLength, float Sa, float windPressure);
