#pragma once
// Replaces walls that fail in the last cycle. Walls were chosen for the forces of earlier cycles, and for one load case
// at a time. This class looks for a construction that resists all present forces.
#include <optional>

#include "building/forces/BuiltAlike.h"

class WallStrengthening {
 public:
  // Level 1 or higher: takes the groups of equal walls whose highest wall is on `level`, the storey that is being
  // designed. Level 0: takes the groups that reach over several storeys, once all storeys are designed. If their walls
  // change, the whole cycle has to run again.
  explicit WallStrengthening(LateralRun& run, int level = 0);

  // Returns true if a wall was changed, so that forces have to be calculated again. Forces follow the stiffness of
  // walls, so this may take several rounds. The final round restores the constructions that left the fewest failures.
  bool Change();

 private:
  struct Group {
    // All designs of the group, and those of them whose forces are known: the forces on lower
    // storeys are only calculated after this storey.
    std::vector<DesignPlace> alike, loaded;
    std::vector<WallConstruction> tried;
    WallConstruction best;
  };

  int CountFailures() const;
  bool Change(Group& group);
  std::optional<WallConstruction> Search(const Group& group, const WallConstruction& entered) const;

  LateralRun& run_;
  std::vector<Group> groups_;
  int rounds_ = 0, fewest_ = -1;
  bool ended_ = false;
};

// What StrengthenWeakStoreys tries first to make a wall stronger.
enum class StrongerBy { CloserNails, ThickerPanels };
// Strengthens storeys that are weaker than the one above although ASCE 7 12.3.3.1, LTRP 4.1.8 or NBC 4.1.8.10 forbids
// that: their walls get the first construction that is strong enough. Returns true if any wall was changed. Call this
// after the last cycle of the design has run, since it uses the strengths of storeys from that cycle.
bool StrengthenWeakStoreys(LateralRun& run, StrongerBy means);
