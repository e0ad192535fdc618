#pragma once
// Makes the wind loads of a building for each surface, direction and load case, and finds their magnitudes.
#include <set>

#include "building/generation/wind/DynamicGust.h"
#include "building/generation/wind/WindPressure.h"
#include "building/lateral/RunInput.h"
#include "building/structure/WStructure.h"

// Canada: returns the gust factors of flexible buildings for each block, for wind N-S and E-W. For each direction the
// settings may treat the whole building as one block.
std::vector<std::array<DynamicGust, 2>> GetDynamicGusts(const WStructure& structure,
                                                        const LayoutDesignSettings& settings);
WindCode GetWindCode(const LayoutDesignSettings& settings);
// Returns the wind data of the site, with the code and the method for wind loads. `block`: in a flexible building
// each block may have another gust factor.
WindConditions GetWindConditions(const WStructure& structure, const LayoutDesignSettings& settings, int block = 0);

// Returns a Failure for each reason why the wind procedure doesn't hold for the building. The
// faces of the building must be up to date.
RunFindings CheckWindProcedure(const WStructure& structure, const LayoutDesignSettings& settings, bool severalBlocks);
// Returns warnings if the building has generated wind loads, but the wind procedure may not hold for it. Warnings that
// CheckGeneratedLoads reports are left out.
RunFindings DoubtGeneratedWind(const WStructure& structure, const LayoutDesignSettings& settings, bool severalBlocks);

// Which roof surfaces have wind loads, and with which slopes and zones.
struct RoofWind {
  bool uncovered = false;    // true: no wind on parts of a roof inside another block, where it would add to the force
  bool hipZones = false;     // true: hips have zones of their own, see HipRoofs.h
  bool worstSlopes = false;  // true: the worse slope counts for both sides, see RoofPairs.h
};
// Makes the wind loads on walls, gables and roofs, for the selected sides and levels. They have no magnitudes yet.
void MakeMainWindLoads(WStructure& structure, const WLoadGenerationHistory& selection,
                       const LayoutDesignSettings& settings, const RoofWind& roofs = {});
// Makes uplift loads of roofs, which the main wind loads don't contain.
void MakeRoofUplift(WStructure& structure, const WLoadGenerationHistory& selection,
                    const LayoutDesignSettings& settings, bool uncoveredRoofs = false);
// Makes wind loads on exterior walls, perpendicular to them, for the design of single components. `area`: the area of
// the component; 0: the smallest area in the code.
void MakeCladdingLoads(WStructure& structure, const WLoadGenerationHistory& selection, float area = 0);

// What ComputeWindMagnitudes returns: the calculation steps of all generated wind loads, and the
// levels whose roofs still relieve the building.
struct WindMagnitudes {
  std::vector<WindPressureSteps> steps;
  std::set<int> relievedLevels;  // levels on which roofs still relieve the building: their wind loads are too small
};
// Finds the magnitudes of generated wind loads that have none yet. US: suction on roofs may not relieve the building.
// Loads that do are reduced or deleted, and the check is repeated, at most `mostRounds` times.
WindMagnitudes ComputeWindMagnitudes(WStructure& structure, const LayoutDesignSettings& settings, int mostRounds = 100);

// Returns by which share suction on roofs reduces the wind force on the other
// surfaces: the greatest share of any level.
float GetRoofRelief(const WStructure& structure);

// Returns the kind of surface on which a generated wind load acts.
WindSurface GetWindSurface(const WWindLoad& load);
