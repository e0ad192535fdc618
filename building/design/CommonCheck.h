#pragma once
// One construction under all forces of the designs that have to share it.
#include "building/capacity/WallSearch.h"
#include "building/forces/BuiltAlike.h"

// Whether the design may choose anything of it but hold-downs.
bool IsOpen(const WallConstruction& entered);

// What was left open of the construction that the designs share now. Walls of one group may have been drawn of
// different materials: it is that of one of them.
WallConstruction GetEntered(const LateralRun& run, const std::vector<DesignPlace>& places, const WallConstruction& now);

// `entered`, with the panels as thick as they are now where that was left open.
WallConstruction KeepPanels(const WallConstruction& entered, const WallConstruction& now);

inline constexpr float NoLimit = std::numeric_limits<float>::max();

class CommonCheck {
 public:
  // What is asked of a wall besides bearing its own force.
  struct Demand {
    float strength = 1;                  // how many times as strong as it is now it has to be
    const StoreyDrift* drift = nullptr;  // of its storey: then its pieces may move only so far
    float movement = 0;
  };
  using GetDemand = std::function<Demand(const DesignPlace&)>;

  CommonCheck(LateralRun& run, const std::vector<DesignPlace>& places, const GetDemand& getDemand = {});

  // A construction that reaches the limit is judged by the first reason alone.
  ConstructionVerdict Judge(const WallConstruction& construction, float limit);

 private:
  struct Own {
    DesignPlace place;
    WallCheck check;
    WallConstruction construction;
    float leastCapacity = 0;
    const StoreyDrift* drift = nullptr;
    float greatestMovement = 0;
  };
  float GetMovement(const Own& own);

  LateralRun& run_;
  std::vector<Own> checks_;
  size_t hardest_ = 0;
};

// For a wall that needs more than it has now: closer nails come before thicker panels.
struct StrongerConstruction {
  std::optional<WallConstruction> found = {};  // nothing that comes below the limit
  bool passes = false;
  float worst = NoLimit;
};
StrongerConstruction FindStronger(CommonCheck& check, const WallConstruction& entered, const WallConstruction& now,
                                  const LayoutDesignSettings& settings, float limit);
