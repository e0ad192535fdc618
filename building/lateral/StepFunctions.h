#pragma once
// Functions that steps of several folders share. Each comment begins with the folder that defines the function.
#include <optional>

#include "building/lateral/LateralRun.h"

struct WBuildingSite;

// forces: assigns the loads of the model to faces and shear lines. FindLineOfLoad returns the line at the load, else
// the nearest one, or -1 if there are no lines.
void AssignLoadsTo(RunLoads& loads, const WStructure& structure, const LayoutDesignSettings& settings,
                   RunFindings& findings);
int FindLineOfLoad(const WStructure& structure, const WLoad& load);

// forces: returns the governing force on a line for a design row on a level. It is positive or negative depending on
// the side from which the forces of that row act.
std::optional<WLoad> FindLineForce(const RunLoads::Line& line, int level, DesignRow row, WDiaphragmMode diaphragm);

// forces: GetLineLocation returns the location of a line on a level: the mean of its shear walls, weighted by length.
// FindResistingLines returns the lines that resist forces of a direction and group on a level, ordered by location.
float GetLineLocation(const LateralRun& run, int line, int level);
std::vector<int> FindResistingLines(const LateralRun& run, int direction, int level, WForceGroup group);

// Which dead load holds down the walls of a level: their own weight, or the loads on them.
enum class DeadLoadOf : bool { Walls, Others };
// forces: returns the dead load of this kind that holds down the walls of a level.
float GetDeadLoadOnWalls(const LateralRun& run, int level, DeadLoadOf which);

// forces: returns how far buildings usually reach beyond their outermost shear line.
// The effects of such a reach are neglected.
float GetUsualReach();

// forces: shares a force on a rigid diaphragm among the shear lines. The caller
// sets the centres and the moment in `loads`.
LevelAnalysis AnalyseForce(LateralRun& run, int level, const LoadCentre& loads);

// The loads that AssembleLoads merges: those of one level, force kind and stage.
struct LoadAssembly {
  int level = 0;
  WForceKind forceKind = WForceKind::Intensity;
  WLoadStage from = WLoadStage::Given, to = WLoadStage::Assembled;
  WDiaphragmMode diaphragm = WDiaphragmMode::Both;  // merges the loads for this diaphragm; Both: all loads
};
// forces: merges loads into profiles that don't overlap: one for each type, side, case, pattern, diaphragm and group.
// These are added to the list as loads of the next stage, and replace the earlier loads of that stage. Dead loads and
// uplift belong to the group Both, since they act in every case.
void AssembleLoads(WLoadArray& loads, const LoadAssembly& what);

// How the force of a line is shared among segments. ByStrength and ByStiffness use the present values of the segments,
// ByRigidity the factors of the last design.
enum class SegmentSharing : int { ByLength, ByStrength, ByStiffness, ByRigidity };
// forces: shares the force of a line among the segments of its walls, and writes their unit shears.
void DistributeForceToSegments(LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm,
                               SegmentSharing sharing, std::optional<float> givenForce = {});

// forces: converts a force or unit shear for strength to the one that causes deflections, without load factors.
// `redundancy`: the factor rho that `value` includes.
float ToDeflectionLevel(const LateralRun& run, WForceGroup group, float value, float redundancy = 1);

// The strength of a segment per length with all factors, as designed, and its hold-down factor Jhd.
struct SegmentResistance {
  float unitResistance = 0;
  float holddownFactor = 1;
  float upliftRestraint = 0;  // Pij: the uplift that dead load restrains at the end of the segment
  bool excluded = false;
};
// capacity: returns the strength of a segment.
SegmentResistance GetSegmentResistance(const LateralRun& run, int wall, int segment, const WallDesign& design,
                                       DesignRow row, WDiaphragmMode diaphragm);

// deflection: returns the apparent stiffness Ga of a sheathed side, or 0 if the side has no strength.
float GetSideApparentStiffness(const LateralRun& run, int wall, const WallDesign& design, int side, DesignRow row);

// deflection: true if the segments now also have separate unit shears for tight hold-downs.
bool HasTightShears(const LateralRun& run, HolddownState holddowns = HolddownState::Loose);

// deflection: true if drift has no limit in earthquakes. ASCE 7 table 12.12-1, footnote c: this holds for one storey
// whose interior walls and cladding can follow the drift, unless P-delta makes it unstable.
bool MayDriftFreely(const LateralRun& run);

// deflection, US: true if a storey rotates more than it was designed for: it has become irregular, or its Ax is larger.
bool IsWorseThanDesigned(const StoreyResults::Torsion& torsion);
// Returns true if the last cycle found a new torsional irregularity. From then on the building is designed for it, and
// for the redundancy factor that it requires.
bool DesignForFoundIrregularity(LateralRun& run);
// Increases of the seismic force that earlier cycles required. IsUnneeded is true if the last cycle no
// longer requires one; LeaveOut removes it.
enum class SeismicIncrease { Redundancy, Torsion };
bool IsUnneeded(const LateralRun& run, SeismicIncrease increase, int direction);
void LeaveOut(LateralRun& run, SeismicIncrease increase, int direction);

// deflection: returns the compression that the plate under the end studs of a
// segment resists, perpendicular to its grain.
float GetEndStudBearing(const LateralRun& run, int wall, int segment, int end, WForceGroup group);

// forces: what keeps the end of a segment from lifting.
struct PieceEndRestraint {
  bool holddown = false;      // false: dead load only
  float upliftRestraint = 0;  // Pij: the uplift that dead load restrains at this end
  AnchorageNote note = AnchorageNote::None;
  float gable = 0;  // without a hold-down: height above the wall at which the force of the roof acts
};
PieceEndRestraint GetPieceEndRestraint(const LateralRun& run, int wall, int segment, int end, DesignRow row,
                                       WDiaphragmMode diaphragm);

// generation: returns the seismic forces of the building and its storeys, which follow from their weights.
SeismicForces ComputeSeismicForces(const WStructure& structure, const WBuildingSite& site,
                                   const LayoutDesignSettings& settings, SeismicRun earthquake, RunFindings& findings);
