#pragma once
// Rules of the codes for storeys that rotate.
#include "building/lateral/LateralRun.h"

// Limits of the torsion ratio: ASCE 7 table 12.3-1, types 1a and 1b; NBC 4.1.8.11.(10), type 7.
inline constexpr float TorsionallyIrregular = 1.2f, ExtremelyIrregular = 1.4f, TorsionallySensitive = 1.7f;

// ASCE 7 12.12.1: true if drift is checked at the edges of the building, not at its centre of mass.
bool JudgesDriftAtEdges(const LateralRun& run, WDiaphragmMode diaphragm);

// The greatest torsion ratio that GetTorsionRatio returns.
inline constexpr float GreatestTorsion = 10;
// Returns the torsion ratio of a storey: the larger displacement of its two ends over the mean of both. The mean is
// small if one end moves against the force, and nearly 0 if the storey rotates on the spot.
float GetTorsionRatio(float low, float high);

// True if the torsion ratio is beyond the limit. While the program chooses walls, the limit is slightly lower: the same
// walls may rotate the building slightly more once the user enters them, and must not exceed the limit then.
bool TurnsBeyond(const LateralRun& run, float ratio, float limit);

// US: true if the building is irregular in torsion in either direction: `extreme` for irregularity 1b of ASCE 7 table
// 12.3-1, `any` for 1a or 1b. Computed irregularities always count. Those that the user has ticked count too, unless
// the program is to find them. If it can't, the building is assumed to have both.
struct TorsionalIrregularity {
  bool any = false, extreme = false;
};
TorsionalIrregularity FindTorsionalIrregularity(const LateralRun& run);

// ASCE 7 12.8.4.3: returns the amplification factor. Cases in which the code sets it to 1 are left to the caller.
float GetTorsionalAmplification(float ratio);

// The drifts of a floor count at the ends of the building, not at its last shear lines: ASCE 7 table 12.3-1, NBC
// 4.1.8.11.(10). The floor ends at the outer walls of the level, without the overhang of the roof. Returns the lower
// coordinate first. `lines`: from FindResistingLines, not empty.
std::array<float, 2> FindEnds(const LateralRun& run, int level, int direction, const std::vector<int>& lines);
// Returns the torsion ratio of a rigid floor under the forces of a row, after a pier was taken out.
struct LostPier;
float FindTorsionWithout(LateralRun& run, int level, int direction, DesignRow row, const LostPier& lost);

// US: true if a storey rotates more than it was designed for: it has become irregular, or its Ax is larger.
bool IsWorseThanDesigned(const StoreyResults::Torsion& torsion);
// Returns true if the last cycle found a new torsional irregularity. From then on the building is designed for it, and
// for the redundancy factor that it requires.
bool DesignForFoundIrregularity(LateralRun& run);
// Increases of the seismic force that earlier cycles required. IsUnneeded is true if the last cycle no
// longer requires one; LeaveOut removes it.
enum class SeismicIncrease { Redundancy, Torsion };
bool IsUnneeded(const LateralRun& run, SeismicIncrease increase, int direction);
void LeaveOut(LateralRun& run, SeismicIncrease increase, int direction);
