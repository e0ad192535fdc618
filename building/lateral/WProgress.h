#pragma once
// Reports the progress of a run, and tells it when the user cancels. The caller of the run shows a dialog, or nothing.
#include <array>

// The stages of a run. Each value is also the number of the text that names the stage.
enum class RunStage : int {
  Cancelling = 0,
  Initiating = 1,
  FlexibleForces = 2,
  FlexibleDesign = 3,
  FlexibleRedesign = 4,
  RigidForces = 5,
  RigidDesign = 6,
  RigidRedesign = 7,
  Reporting = 8,
  GravityLoads = 9,
  Checking = 10,
  Advising = 11,
};

class WProgress {
 public:
  virtual ~WProgress() = default;
  // Shows the stage that the run has reached, and the level on which it works; level 0: the whole building.
  virtual void Show(RunStage /*stage*/, int /*level*/) {}
  // US: shows the redundancy factors that the design uses, by direction.
  virtual void ShowRedundancy(const std::array<float, 2>& /*factors*/) {}
  // Adds a share of the whole run. Returns false if the user wants to cancel.
  virtual bool Advance(float /*share*/) { return true; }
};
