#pragma once
// Finds the seismic base shear of a building by the equivalent static procedures. Directions: 0 N-S, 1 E-W.
#include "building/lateral/results/SeismicForces.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/WStructure.h"

struct SeismicBuilding {
  const WStructure& structure;  // contains the seismic weight of each storey
  const WSeismicSite& site;
  const WBuildingSite& place;
  const LayoutDesignSettings& settings;

  const WSeismicData& GetData() const { return site.GetData(); }
  float GetWeight() const;
};

// Returns the name of a site value that is needed and missing, or an empty text.
std::string FindMissingSeismicValue(const SeismicBuilding& building);

// The periods of the building in one direction, in seconds. `entered`: 0 if the program has to find the period.
struct SeismicPeriods {
  float approximate = 0, limit = 0, entered = 0, used = 0;
};
SeismicPeriods GetPeriods(const SeismicBuilding& building, int direction);

// Sets weight, periods and factors, then the base shear V by ASCE 7 12.8, UBC 1997 1630.2 or NBC 4.1.8.11.
SeismicBaseShear ComputeBaseShear(const SeismicBuilding& building, int direction);
void ComputeAsceShear(const SeismicBuilding& building, SeismicBaseShear& shear);
void ComputeUbcShear(const SeismicBuilding& building, SeismicBaseShear& shear);
void ComputeNbcShear(const SeismicBuilding& building, SeismicBaseShear& shear);
