#pragma once
// Walls are chosen for their own forces. Where a storey then leans too far, or is so weak or soft beside the next one
// that the code forbids it, its walls are built stronger or stiffer, if any construction suffices. So are those beside
// a wall that fails however it may be built: they take over a part of its force.
#include <optional>

#include "building/design/StrengthenWalls.h"

// What fails, once for each kind of force and diaphragm.
int CountFailures(const RunFindings& findings);

class StoreyStiffening {
 public:
  StoreyStiffening(LateralRun& run, StrongerBy means) : run_(run), means_(means) {}

  // After a last cycle: whether walls were changed, so that forces have to be found anew. They follow the stiffness of
  // walls, so this may take some rounds; at last the first of those that left the fewest failures is back.
  bool Change();
  bool HasStrengthened() const { return strengthened_; }  // a weak storey

 private:
  using Groups = std::vector<std::vector<DesignPlace>>;  // of designs that are built alike

  bool Stiffen(const Groups& groups);
  std::optional<WallConstruction> FindStiffer(const std::vector<DesignPlace>& places, const auto& getDemand);

  LateralRun& run_;
  const StrongerBy means_;              // of weak storeys
  std::vector<WallConstruction> best_;  // by group
  int rounds_ = 0, inVain_ = 0, fewest_ = 0;
  bool strengthened_ = false, ended_ = false;
};
