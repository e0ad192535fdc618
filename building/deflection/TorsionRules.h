#pragma once
// What the turning of storeys means under the codes.
#include "building/lateral/LateralRun.h"

// ASCE 7 table 12.3-1, types 1a and 1b; NBC 4.1.8.11.(10), type 7.
inline constexpr float TorsionallyIrregular = 1.2f, ExtremelyIrregular = 1.4f, TorsionallySensitive = 1.7f;

// ASCE 7 12.12.1: drifts are those at the building's edges, not at the centre of mass.
bool JudgesDriftAtEdges(const LateralRun& run, WDiaphragmMode diaphragm);

// The largest movement of a storey's ends over their mean. A side that swings back makes the mean smaller; a storey
// that all but turns on the spot has the greatest ratio that is told.
inline constexpr float GreatestTorsion = 10;
float GetTorsionRatio(float low, float high);

// Whether the building has to be designed for it. Walls that are entered as they were designed turn it by next to
// nothing more or less. So that it isn't beyond a limit only then, it is a little earlier while walls are chosen.
bool TurnsBeyond(const LateralRun& run, float ratio, float limit);

// US: irregularities 1a and 1b of ASCE 7 table 12.3-1, which a building has in whichever direction it turns. What was
// computed always counts, and what the user has ticked adds to it. Where nothing was computed he answers for it; the
// building has both where the program was to find them.
struct TorsionalIrregularity {
  bool any = false, extreme = false;
};
TorsionalIrregularity FindTorsionalIrregularity(const LateralRun& run);

// ASCE 7 12.8.4.3, without the cases in which it is 1.
float GetTorsionalAmplification(float ratio);

// A rigid diaphragm moves as one. Where the building reaches far beyond its outermost shear lines on either side, both
// its ends count, as in one whose front is open. Low places first; with the sign of the forces, or against them.
struct EndMovements {
  std::array<double, 2> lines{}, ends{};
};
// In the direction of `along`, under the forces of `analysis`: of the same row, or across it, which turn the building.
EndMovements FindEndMovements(const LateralRun& run, int level, const LevelAnalysis& along,
                              const LevelAnalysis& analysis, double torsion);
