#pragma once
// Progress of a run, and the user's wish to end it. Whoever starts the run puts a dialog behind it, or nothing.
#include <array>

// Also the number of the step's text.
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
};

class WProgress {
 public:
  virtual ~WProgress() = default;
  virtual void Show(RunStage /*stage*/, int /*level*/) {}
  // US: the redundancy factors that are designed with, by direction.
  virtual void ShowRedundancy(const std::array<float, 2>& /*factors*/) {}
  // By a share of the whole run. False when the user wants it to end.
  virtual bool Advance(float /*share*/) { return true; }
};
