#pragma once
// Lets a design try something that may turn out worse.
#include "building/lateral/LateralRun.h"

// Keeps the results, the loads and the forces of rigid diaphragms that a run has now. Puts them all back at the end of
// the attempt, unless the caller accepts what the attempt has found.
class Attempt {
 public:
  explicit Attempt(LateralRun& run);
  ~Attempt();
  Attempt(const Attempt&) = delete;
  Attempt& operator=(const Attempt&) = delete;

  void Accept() { accepted_ = true; }

 private:
  LateralRun& run_;
  BuildingDesignResults results_;
  RunLoads loads_;
  LateralRun::LineForces shares_, otherShares_;
  std::vector<ByCase<float>> tightForces_;
  bool accepted_ = false;
};
