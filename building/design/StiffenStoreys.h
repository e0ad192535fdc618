#pragma once
// Strengthens or stiffens walls after they were chosen for their own forces. This is needed where a storey
// drifts too far, or where it is weaker or less stiff than the storey above and ASCE 7 12.3.3.1, LTRP
// 4.1.8 or NBC 4.1.8.10 forbids that. It also helps next to a wall that fails with every construction:
// stiffer neighbours resist a part of its force.
#include <optional>

#include "building/design/StrengthenWalls.h"

// Returns the number of failures. A failure under several kinds of force or diaphragm counts once for each.
int CountFailures(const RunFindings& findings);

class StoreyStiffening {
 public:
  StoreyStiffening(LateralRun& run, StrongerBy means) : run_(run), means_(means) {}

  // Changes the walls of storeys that drift too far or are too weak. Returns true if walls were changed: then run the
  // last cycle of the design again, since forces follow the stiffness of walls. Call this after each run of the last
  // cycle, until it returns false. If some checks still fail when the search ends, the walls get back the constructions
  // with which the fewest checks failed.
  bool Change();
  bool HasStrengthened() const { return strengthened_; }  // true if a weak storey got stronger walls

 private:
  using Groups = std::vector<std::vector<DesignPlace>>;  // each group has the designs of walls that are built alike

  bool Stiffen(const Groups& groups);
  std::optional<WallConstruction> FindStiffer(const std::vector<DesignPlace>& places, const auto& getDemand);

  LateralRun& run_;
  // Whether weak storeys first get closer nails or thicker panels.
  const StrongerBy means_;
  std::vector<WallConstruction> best_;  // constructions with the fewest failures, by group
  int rounds_ = 0, inVain_ = 0, fewest_ = 0;
  bool strengthened_ = false, ended_ = false;
};
