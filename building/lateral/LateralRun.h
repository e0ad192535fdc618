#pragma once
// A building design while it runs. Its steps are free functions on it; nothing else holds state between them.
#include <map>
#include <vector>

#include "building/lateral/RunInput.h"
#include "building/lateral/RunLoads.h"
#include "building/lateral/WProgress.h"
#include "building/lateral/results/BuildingDesignResults.h"
#include "building/structure/LevelOutline.h"

// Hold-downs as they are once the wood has shrunk and bolts have play in their holes, or as they were built.
enum class HolddownState : bool { Loose, Tight };

struct RunMoment {
  int cycle = 0;              // 0 to 3
  int pass = 0;               // of the diaphragm, from 1; 0 outside
  bool designing = false;     // walls, not only forces
  bool choosesWalls = false;  // or some of them; else all were entered as they are to be built
  bool lastCycle = false;     // with the final redundancy and torsion
  bool finalPass = false;
  bool redesign = false;  // from the second pass on, or in the last cycle
  RunStage stage = RunStage::Initiating;
};

struct LateralRun {
  LateralRun(const WStructure& structure, const DesignInput& input, WProgress& progress);

  BuildingDesignResults results;  // of it only designs, statuses, rigidity, redundancy and torsion outlive a cycle
  const WStructure& structure;    // the results' copy
  const std::vector<LevelOutline> outlines;  // of its levels, from the lowest
  const DesignInput& input;
  WProgress& progress;
  RunMoment now;
  RunLoads loads;  // new in each cycle
  // Rigid diaphragms: forces by load case and line, as the last analysis of a level gave them, and of another state in
  // which it may come to rest. The last pass gives lines the larger ones.
  using LineForces = std::vector<std::map<int, double>>;
  LineForces shares, otherShares;
  // By line, while the hold-downs on a level are tight; empty: as much as when they are loose.
  std::vector<ByCase<float>> tightForces;
  const bool canada;
  const int seismicCategory;  // of the site

  int GetLevelCount() const { return static_cast<int>(results.storeys.size()); }
  const LayoutDesignSettings& Settings() const { return input.settings.design; }
  // Whether the forces of a diaphragm are found; of the other one nothing is known.
  bool IsAnalysed(WForceGroup group, WDiaphragmMode diaphragm) const;
  LineLevelResults& At(int line, int level) { return results.At(line, level); }
  // Positions of the shear lines that resist forces of a direction.
  std::vector<int> GetLines(int direction) const;
  // Positions of the line's walls on a level; of its shear walls.
  const std::vector<int>& GetWalls(int line, int level) const { return GetStretch(line, level).walls; }
  const std::vector<int>& GetShearWalls(int line, int level) const { return GetStretch(line, level).shearWalls; }
  int GetLineOf(int wall) const { return linesOfWalls_[static_cast<size_t>(wall)]; }  // -1 for a wall on none
  // Where a line stands on a level: the mean of its shear walls, by their lengths.
  float GetLocation(int line, int level) const { return GetStretch(line, level).location; }
  PieceRules GetPieceRules(int line, int level) const;  // of a wall on that line
  void Fail(RunFinding finding);
  void Warn(RunFinding finding);

 private:
  struct Stretch {  // of a line, on one level
    std::vector<int> walls, shearWalls;
    float location = 0;
  };
  Stretch MakeStretch(const WShearLine& line, int level) const;
  const Stretch& GetStretch(int line, int level) const;  // on a level that isn't there: without walls

  std::vector<std::vector<Stretch>> stretches_;  // [line][level], from 0; the last one is above the building
  std::vector<int> linesOfWalls_;
};
