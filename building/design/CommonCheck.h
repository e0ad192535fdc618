#pragma once
// Walls that are built alike need one construction for all of their forces. This class checks whether a construction
// resists the forces on each of these walls.
#include "building/capacity/WallSearch.h"
#include "building/forces/BuiltAlike.h"

// True if the user left the sheathing, the nails or the stud spacing of a wall for the design to choose.
bool IsOpen(const WallConstruction& entered);

// Returns the construction that the user entered for the walls at `places`. Some of its values may have been left open.
// If the user entered different materials for these walls, returns the entry of a wall that has the materials of `now`.
WallConstruction GetEntered(const LateralRun& run, const std::vector<DesignPlace>& places, const WallConstruction& now);

// Returns `entered`, but with the panels of `now` on each side whose panel thickness was left open. A search then
// changes only the nails and the studs there.
WallConstruction KeepPanels(const WallConstruction& entered, const WallConstruction& now);

inline constexpr float NoLimit = std::numeric_limits<float>::max();

class CommonCheck {
 public:
  // What a wall has to meet in addition to resisting its own force.
  struct Demand {
    float strength = 1;                  // required strength, as a multiple of the present one
    const StoreyDrift* drift = nullptr;  // drift of the wall's storey; null: the deflection isn't limited
    float movement = 0;                  // greatest permitted deflection of the wall's segments, if `drift` is given
    // Which deflection `movement` limits: that for the drift, or that by which the force of a line is shared.
    DeflectionUse use = DeflectionUse::Drift;
  };
  using GetDemand = std::function<Demand(const DesignPlace&)>;

  CommonCheck(LateralRun& run, const std::vector<DesignPlace>& places, const GetDemand& getDemand = {});

  // Checks the construction under the forces on all of the walls. Stops at the first wall that fails with a rating
  // (ConstructionVerdict::worst) of `limit` or more, since the caller has no use for such a construction.
  ConstructionVerdict Judge(const WallConstruction& construction, float limit);

 private:
  struct Own {
    DesignPlace place;
    WallCheck check;
    WallConstruction construction;
    float leastCapacity = 0;
    const StoreyDrift* drift = nullptr;
    float greatestMovement = 0;
    DeflectionUse use = DeflectionUse::Drift;
  };
  float GetMovement(const Own& own);

  LateralRun& run_;
  std::vector<Own> checks_;
  size_t hardest_ = 0;
};

// Returns a stronger or stiffer construction for the walls at `places`, which are built alike. Closer nails are tried
// before thicker panels. If no construction passes with the present hold-downs, also tries hold-downs at more ends of
// the walls, where the design may add them. If none passes at all, returns the one with the lowest rating
// (ConstructionVerdict::worst), which fails least. Returns nothing if no rating is below `limit`.
std::optional<WallConstruction> FindStronger(LateralRun& run, const std::vector<DesignPlace>& places,
                                             const CommonCheck::GetDemand& getDemand, WallConstruction entered,
                                             const WallConstruction& now, float limit);
