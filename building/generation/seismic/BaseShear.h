#pragma once
// The force with which an earthquake shakes a building, by the equivalent static procedures. Directions: 0 N-S, 1 E-W.
#include "building/lateral/results/SeismicForces.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/WStructure.h"

struct SeismicBuilding {
  const WStructure& structure;  // its storeys know their weights
  const WSeismicSite& site;
  const WBuildingSite& place;
  const LayoutDesignSettings& settings;

  const WSeismicData& GetData() const { return site.GetData(); }
  float GetWeight() const;
};

// What has to be known of the site and is not; empty: nothing.
std::string FindMissingSeismicValue(const SeismicBuilding& building);

// The periods of a direction, in seconds. `entered`: 0 where the program finds it.
struct SeismicPeriods {
  float approximate = 0, limit = 0, entered = 0, used = 0;
};
SeismicPeriods GetPeriods(const SeismicBuilding& building, int direction);

// Weight, periods and factors, then V by ASCE 7 12.8, UBC 1997 1630.2 or NBC 4.1.8.11.
SeismicBaseShear ComputeBaseShear(const SeismicBuilding& building, int direction);
void ComputeAsceShear(const SeismicBuilding& building, SeismicBaseShear& shear);
void ComputeUbcShear(const SeismicBuilding& building, SeismicBaseShear& shear);
void ComputeNbcShear(const SeismicBuilding& building, SeismicBaseShear& shear);
