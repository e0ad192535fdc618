#pragma once
// Makes dead loads and building masses from the weights of surfaces, and finds the weight of each storey.
#include "building/lateral/LoadGenerationOptions.h"
#include "building/lateral/RunFinding.h"
#include "building/lateral/RunLoads.h"
#include "building/structure/PlanRect.h"
#include "building/structure/WStructure.h"
#include "common/settings/layout/LayoutParts.h"

struct GravityChoice {
  const WLoadGenerationPreferences& preferences;
  float snowShare = 0;  // share of the snow load that counts as seismic weight
  LateralCode code = LateralCode::US;
};

// False for US buildings in seismic category A, whose lateral forces are a share of the dead load alone: ASCE 7 1.4.2.
bool CountsSnow(const WBuildingSite& site, const LayoutDesignSettings& settings);
// Returns the share of the entered snow load that counts as seismic weight. Canada: the share includes the importance
// factor for snow, since the user enters the snow load without this factor. NBC 4.1.8.2 and 4.1.6.2.
float GetSeismicSnowShare(const WBuildingSite& site, const LayoutParts& settings);
// Returns the least snow load that counts as seismic weight. In Canada any snow load counts.
float GetLeastSeismicSnow();
// Returns the snow load per area that counts as seismic weight: ASCE 7 12.7.2, NBC 4.1.8.2.
float GetSeismicSnow(const GravityChoice& choice);

// True if snow has to count as seismic weight, but the building has no masses from snow.
bool LacksSnow(const WStructure& structure, const WLoadGenerationPreferences& preferences,
               const LayoutDesignSettings& settings);
RunFinding TellOfMissingSnow(const WLoadGenerationPreferences& preferences);
// Returns a warning for floors, exterior walls and roofs without weight.
RunFindings TellOfMissingWeights(const WStructure& structure, const WLoadGenerationPreferences& preferences);
// Returns a warning if dead loads that the user entered for walls are left out, because
// the weight of these walls isn't selected.
RunFindings TellOfMissingDeadLoads(const WStructure& structure, const WLoadGenerationPreferences& preferences);

// Returns the areas of a level that carry weight: its floors, and the ceilings under roofs.
std::vector<PlanRect> GetWeightAreas(const WStructure& structure, int level);

// Makes the building masses from surfaces anew and deletes those generated before. Floors, ceilings and roofs have
// loads for each direction: the pair of edges along x carries the whole weight, and so does the pair along y.
void MakeSurfaceLoads(WStructure& structure, const GravityChoice& choice);
// Makes the dead loads of walls on the shear lines on which they stand.
void MakeWallDeadLoads(WStructure& structure, const WLoadGenerationPreferences& preferences);
// Makes the dead loads and masses anew for walls that were moved, added or deleted since `before`,
// and distributes the seismic loads by the new weight. Returns false if no wall has changed.
// `forDead` and `forMasses`: the wall weights to use.
bool FollowWalls(const WStructure& before, WStructure& structure, const WLoadGenerationPreferences& forDead,
                 const WLoadGenerationPreferences& forMasses);

// Finds how the weight of a level lies along x (on the south face) and along y (on the
// west face). Each face has the whole weight.
void MakeWeightProfile(const WStructure& structure, int level, std::array<RunLoads::Face, 4>& faces);
// Adds seismic loads that are distributed like the weight in `profile`. Each load is that weight multiplied by `share`.
void AddSeismicLoads(WStructure& structure, const WLoadArray& profile, float share);
// Distributes generated seismic loads by the new weight after it has changed since `before`.
// Loads that the user edited stay as they are.
void SpreadSeismicLoadsAnew(const WStructure& before, WStructure& structure);
float GetWeight(const WStructure& structure, int level);
// Returns the weight that comes from one kind of surface; None: the masses that the user entered.
float GetWeightFrom(const WStructure& structure, int level, WLoadSource source);
// Returns the live loads on a level. They don't count as seismic weight, but add to P-delta effects.
float GetLiveWeight(const WStructure& structure, int level);
