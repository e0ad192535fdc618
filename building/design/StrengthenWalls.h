#pragma once
// Walls are chosen for the forces of earlier cycles, and each for one case at a time. Where the last cycle finds that
// one fails, another construction is sought that bears all its forces as they have settled.
#include <optional>

#include "building/forces/BuiltAlike.h"

class WallStrengthening {
 public:
  // For a level, while its storey is designed: walls that have to be like one above wait for the end of the cycle,
  // which then runs again as a whole (level 0).
  explicit WallStrengthening(LateralRun& run, int level = 0);

  // Whether a wall was changed, so that forces have to be found anew. They follow the stiffness of walls, so this may
  // take some rounds; at last the one that left the fewest failures is back.
  bool Change();

 private:
  struct Group {
    std::vector<DesignPlace> alike, loaded;  // all that share the construction, and those whose forces are known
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

// After a last cycle: where a storey is weaker than the next one and may not be, its walls get the first construction
// that makes up for it. Whether any was found.
enum class StrongerBy { CloserNails, ThickerPanels };  // what is tried first
bool StrengthenWeakStoreys(LateralRun& run, StrongerBy means);
