#pragma once
// What steps ask of one another's subjects. Each belongs to the folder named.
#include <optional>

#include "building/lateral/LateralRun.h"

struct WBuildingSite;

// forces: loads of the model onto faces and lines; nearest line where none stands at the load. -1 without any.
void AssignLoadsTo(RunLoads& loads, const WStructure& structure, const LayoutDesignSettings& settings,
                   RunFindings& findings);
int FindLineOfLoad(const WStructure& structure, const WLoad& load);

// forces: the force on a line that governs a design row on a level, as it pushes to the row's side.
std::optional<WLoad> FindLineForce(const RunLoads::Line& line, int level, DesignRow row, WDiaphragmMode diaphragm);

// forces: where a line stands on a level: the mean of its shear walls, by their lengths; the lines that resist forces
// of a direction and group there, from low to high locations.
float GetLineLocation(const LateralRun& run, int line, int level);
std::vector<int> FindResistingLines(const LateralRun& run, int direction, int level, WForceGroup group);

// forces: dead loads on the walls of a level, which hold them down: what the walls weigh themselves, or what stands on
// them.
enum class DeadLoadOf : bool { Walls, Others };
float GetDeadLoadOnWalls(const LateralRun& run, int level, DeadLoadOf which);

// forces: how far a building may reach beyond the outermost line that holds it before that is told, or counts.
float GetUsualReach();

// forces: shares a force of a rigid diaphragm among the lines. The load's centres and moment are filled by the caller.
LevelAnalysis AnalyseForce(LateralRun& run, int level, const LoadCentre& loads);

// forces: makes profiles that don't overlap of the loads of a level, force kind and stage, one for each type, side,
// case, pattern, diaphragm and group. They join the list as loads of the next stage, in place of those made there
// before. Dead loads and uplift keep the group "both": they belong to every case.
struct LoadAssembly {
  int level = 0;
  WForceKind forceKind = WForceKind::Intensity;
  WLoadStage from = WLoadStage::Given, to = WLoadStage::Assembled;
  WDiaphragmMode diaphragm = WDiaphragmMode::Both;  // Both: all
};
void AssembleLoads(WLoadArray& loads, const LoadAssembly& what);

// forces: shares the force of a line among the pieces of its walls and writes their unit shears.
// Strength and stiffness as they stand; rigidity: the walls' factors of the last design.
enum class SegmentSharing : int { ByLength, ByStrength, ByStiffness, ByRigidity };
void DistributeForceToSegments(LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm,
                               SegmentSharing sharing, std::optional<float> givenForce = {});

// forces: a force or unit shear of level Design at that of deflections. `redundancy`: rho, which is in it.
float ToDeflectionLevel(const LateralRun& run, WForceGroup group, float value, float redundancy = 1);

// capacity: strength per length of a piece with all factors, of the wall as designed; the hold-down effect factor Jhd.
struct SegmentResistance {
  float unitResistance = 0;
  float holddownFactor = 1;
  float upliftRestraint = 0;  // Pij
  bool excluded = false;
};
SegmentResistance GetSegmentResistance(const LateralRun& run, int wall, int segment, const WallDesign& design,
                                       DesignRow row, WDiaphragmMode diaphragm);

// deflection: Ga of a sheathed side, 0 when it has no strength.
float GetSideApparentStiffness(const LateralRun& run, int wall, const WallDesign& design, int side, DesignRow row);

// deflection: whether pieces have the unit shears now that they bear while nothing is loose at their hold-downs.
bool HasTightShears(const LateralRun& run, HolddownState holddowns = HolddownState::Loose);

// deflection, ASCE 7 table 12.12-1, footnote c: nothing limits the drift of one storey in earthquakes whose interior
// walls and cladding follow it, as long as the weight above doesn't topple it.
bool MayDriftFreely(const LateralRun& run);

// deflection, US: whether a storey turns more than it was designed for: it is irregular and was not, or Ax is larger.
bool IsWorseThanDesigned(const StoreyResults::Torsion& torsion);
// Whether the last cycle has found a torsional irregularity: from then on the building is designed for it, and for the
// redundancy factor that it asks for.
bool DesignForFoundIrregularity(LateralRun& run);
// What earlier cycles have asked for, and the last one no longer does.
enum class SeismicIncrease { Redundancy, Torsion };
bool IsUnneeded(const LateralRun& run, SeismicIncrease increase, int direction);
void LeaveOut(LateralRun& run, SeismicIncrease increase, int direction);

// deflection: what the plate under the studs at the end of a piece bears, across its grain.
float GetEndStudBearing(const LateralRun& run, int wall, int segment, int end, WForceGroup group);

// forces: how the end of a piece is kept from lifting.
struct PieceEndRestraint {
  bool holddown = false;      // else by dead load alone
  float upliftRestraint = 0;  // Pij: what dead load holds down there
  AnchorageNote note = AnchorageNote::None;
  float gable = 0;  // without a hold-down: how far above the wall the force of the roof comes to it
};
PieceEndRestraint GetPieceEndRestraint(const LateralRun& run, int wall, int segment, int end, DesignRow row,
                                       WDiaphragmMode diaphragm);

// generation: the seismic force of the building and its storeys, from its weights.
SeismicForces ComputeSeismicForces(const WStructure& structure, const WBuildingSite& site,
                                   const LayoutDesignSettings& settings, SeismicRun earthquake, RunFindings& findings);
