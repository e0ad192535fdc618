#pragma once
// The wind loads of a building: a piece for each surface, direction and case, then their magnitudes.
#include <set>

#include "building/generation/wind/DynamicGust.h"
#include "building/generation/wind/WindPressure.h"
#include "building/lateral/RunInput.h"
#include "building/structure/WStructure.h"

// Canada, flexible buildings: for winds N-S and E-W on each block. By direction the settings take the building as one.
std::vector<std::array<DynamicGust, 2>> GetDynamicGusts(const WStructure& structure,
                                                        const LayoutDesignSettings& settings);
WindCode GetWindCode(const LayoutDesignSettings& settings);
// For a block: it may answer gusts by itself.
WindConditions GetWindConditions(const WStructure& structure, const LayoutDesignSettings& settings, int block = 0);

// Why the procedure does not hold for the building: Failures. Its faces must be up to date.
RunFindings CheckWindProcedure(const WStructure& structure, const LayoutDesignSettings& settings, bool severalBlocks);
// Its warnings, for a building whose loads were made before; without what CheckGeneratedLoads tells.
RunFindings DoubtGeneratedWind(const WStructure& structure, const LayoutDesignSettings& settings, bool severalBlocks);

// Without magnitudes. Loads of type WindShear on walls, gables and roofs, by the sides and levels that are selected.
struct RoofWind {
  bool uncovered = false;    // none on what of a roof lies inside another block, where it would add to the force
  bool hipZones = false;     // as HipRoofs.h has them
  bool worstSlopes = false;  // as RoofPairs.h has them
};
void MakeMainWindLoads(WStructure& structure, const WLoadGenerationHistory& selection,
                       const LayoutDesignSettings& settings, const RoofWind& roofs = {});
// What lifts the roofs; the loads of other kinds leave it out.
void MakeRoofUplift(WStructure& structure, const WLoadGenerationHistory& selection,
                    const LayoutDesignSettings& settings, bool uncoveredRoofs = false);
// Pressures on exterior walls, out of their plane; on parts of an area, or on the smallest that the codes know.
void MakeCladdingLoads(WStructure& structure, const WLoadGenerationHistory& selection, float area = 0);

// Finds the magnitudes of generated wind loads that lack them, and the steps to those of all. In the US suction on
// roofs must not relieve the building of wind: such loads are reduced or deleted, in rounds until none is left.
struct WindMagnitudes {
  std::vector<WindPressureSteps> steps;
  std::set<int> relievedLevels;  // where the last round still found such suction: their wind is too small
};
WindMagnitudes ComputeWindMagnitudes(WStructure& structure, const LayoutDesignSettings& settings, int mostRounds = 100);

// The greatest share of the force on a level that suction on its roofs takes away.
float GetRoofRelief(const WStructure& structure);

// What surface a generated wind load stands on.
WindSurface GetWindSurface(const WWindLoad& load);
