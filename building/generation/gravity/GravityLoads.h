#pragma once
// Dead loads, snow and live loads of a building from what its surfaces weigh, and the weights of its storeys.
#include "building/lateral/LoadGenerationOptions.h"
#include "building/lateral/RunFinding.h"
#include "building/lateral/RunLoads.h"
#include "building/structure/PlanRect.h"
#include "building/structure/WStructure.h"
#include "common/settings/layout/LayoutParts.h"

struct GravityChoice {
  const WLoadGenerationPreferences& preferences;
  float snowShare = 0;  // of the snow that counts as weight
  LateralCode code = LateralCode::US;
};

// US, category A: lateral forces are a share of the dead load alone, ASCE 7 1.4.2.
bool CountsSnow(const WBuildingSite& site, const LayoutDesignSettings& settings);
// The share of the entered snow load that shakes. In Canada the importance of the building is in the load that the code
// means, not in the one of a place: NBC 4.1.8.2 and 4.1.6.2.
float GetSeismicSnowShare(const WBuildingSite& site, const LayoutParts& settings);
// From where on snow counts as weight: in Canada from the least on.
float GetLeastSeismicSnow();
// The snow that an earthquake shakes, as a load per area. ASCE 7 12.7.2, NBC 4.1.8.2.
float GetSeismicSnow(const GravityChoice& choice);

// No weight comes from snow of which a part counts.
bool LacksSnow(const WStructure& structure, const WLoadGenerationPreferences& preferences,
               const LayoutDesignSettings& settings);
RunFinding TellOfMissingSnow(const WLoadGenerationPreferences& preferences);
// Floors, outer walls or roofs that were not chosen to weigh anything.
RunFindings TellOfMissingWeights(const WStructure& structure, const WLoadGenerationPreferences& preferences);

// The floors of a level, and its ceilings where blocks end, as the weight on them is found.
std::vector<PlanRect> GetWeightAreas(const WStructure& structure, int level);

// Each takes the place of the loads that it made before. Floors, ceilings and roofs stand in the list once for each
// direction: the pair of edges along x carries the whole surface, and so does the pair along y.
void MakeSurfaceLoads(WStructure& structure, const GravityChoice& choice);
// Dead loads that the walls bring to their own lines.
void MakeWallDeadLoads(WStructure& structure, const WLoadGenerationPreferences& preferences);
// What was generated for walls that have moved, come or gone since `before`, and seismic loads with their weight. False
// when none have. What was chosen about walls for dead loads, and for masses.
bool FollowWalls(const WStructure& before, WStructure& structure, const WLoadGenerationPreferences& forDead,
                 const WLoadGenerationPreferences& forMasses);

// The weight of a level along x on its south face, along y on its west face: all of it on either.
void MakeWeightProfile(const WStructure& structure, int level, std::array<RunLoads::Face, 4>& faces);
// Seismic loads that lie as this weight does; `share`: of it.
void AddSeismicLoads(WStructure& structure, const WLoadArray& profile, float share);
// Has those that were generated follow the weight, which has changed since `before`. What a user made of them stays.
void SpreadSeismicLoadsAnew(const WStructure& before, WStructure& structure);
float GetWeight(const WStructure& structure, int level);
// What of it comes from one kind of surface. None: what the user entered.
float GetWeightFrom(const WStructure& structure, int level, WLoadSource source);
// The weight of the live loads on a level: no earthquake shakes them, but they push a storey that leans.
float GetLiveWeight(const WStructure& structure, int level);
