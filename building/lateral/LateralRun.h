#pragma once
// The state of a building design while it runs. Its steps are free functions that keep no state of their own.
#include <map>
#include <memory>
#include <tuple>
#include <vector>

#include "building/lateral/RunInput.h"
#include "building/lateral/RunLoads.h"
#include "building/lateral/WProgress.h"
#include "building/lateral/results/BuildingDesignResults.h"
#include "building/structure/LevelOutline.h"

// The state of the hold-downs. Loose: the wood has shrunk and bolts have play
// in their holes. Tight: as they were built.
enum class HolddownState : bool { Loose, Tight };

struct RunMoment {
  int cycle = 0;              // design cycle, 0 to 3
  int pass = 0;               // pass for the present diaphragm, from 1; 0: between diaphragms
  bool designing = false;     // true: designs walls; false: finds only forces
  bool choosesWalls = false;  // true: some walls are left to the design; false: all constructions were entered
  bool lastCycle = false;     // true: this cycle has the final redundancy and torsion
  bool finalPass = false;
  bool redesign = false;  // true from the second pass on, and in the last cycle
  RunStage stage = RunStage::Initiating;
};

class RigidFloor;

struct LateralRun {
  LateralRun(const WStructure& structure, const DesignInput& input, WProgress& progress);

  BuildingDesignResults results;             // only designs, statuses, rigidity, redundancy and torsion outlive a cycle
  const WStructure& structure;               // the copy of the building that `results` keeps
  const std::vector<LevelOutline> outlines;  // outlines of the levels in plan, the lowest first
  const DesignInput& input;
  WProgress& progress;
  RunMoment now;
  RunLoads loads;  // made anew in each cycle
  // Rigid diaphragms: the force of each line, by load case. `shares`: from the last analysis of a level.
  // `otherShares`: from other distributions of stiffness at which the analysis could have settled too. In the
  // last pass each line gets the larger force.
  using LineForces = std::vector<std::map<int, double>>;
  LineForces shares, otherShares;
  // Forces by line while the hold-downs of a level are tight; empty: the same as with loose ones.
  std::vector<ByCase<float>> tightForces;
  // Rigid diaphragms: the floor above each level, as the last pass of the level found it.
  std::vector<std::shared_ptr<RigidFloor>> floors;
  const bool canada;
  const int seismicCategory;  // seismic category of the site

  int GetLevelCount() const { return static_cast<int>(results.storeys.size()); }
  const LayoutDesignSettings& Settings() const { return input.settings.design; }
  // True if forces are found for this diaphragm.
  bool IsAnalysed(WForceGroup group, WDiaphragmMode diaphragm) const;
  LineLevelResults& At(int line, int level) { return results.At(line, level); }
  // Returns the positions of the shear lines that resist forces in a direction.
  std::vector<int> GetLines(int direction) const;
  // Return the positions of a line's walls on a level: all of them, or the shear walls.
  const std::vector<int>& GetWalls(int line, int level) const { return GetStretch(line, level).walls; }
  const std::vector<int>& GetShearWalls(int line, int level) const { return GetStretch(line, level).shearWalls; }
  int GetLineOf(int wall) const { return linesOfWalls_[static_cast<size_t>(wall)]; }  // -1: the wall is on no line
  // Returns the location of a line on a level: the mean of its shear walls, weighted by their lengths.
  float GetLocation(int line, int level) const { return GetStretch(line, level).location; }
  // Returns the height of the gable above a stretch of the wall, which it finds only once.
  float GetGableHeight(const WShearWall& wall, float start, float end, bool inWind) const;
  PieceRules GetPieceRules(int line, int level) const;  // returns the rules for the segments of walls on this line
  void Fail(RunFinding finding);
  void Warn(RunFinding finding);

 private:
  struct Stretch {  // the part of a line on one level
    std::vector<int> walls, shearWalls;
    float location = 0;
  };
  Stretch MakeStretch(const WShearLine& line, int level) const;
  const Stretch& GetStretch(int line, int level) const;  // returns a part without walls if the level doesn't exist

  std::vector<std::vector<Stretch>> stretches_;  // [line][level], from level 0 to the one above the roof
  std::vector<int> linesOfWalls_;
  mutable std::map<std::tuple<const WShearWall*, float, float, bool>, float> gables_;
};

// True if the segments now also have separate unit shears for tight hold-downs.
bool HasTightShears(const LateralRun& run, HolddownState holddowns = HolddownState::Loose);
// Converts a force or unit shear for strength to the one that causes deflections, without load factors.
// `redundancy`: the factor rho that `value` includes.
float ToDeflectionLevel(const LateralRun& run, WForceGroup group, float value, float redundancy = 1);
