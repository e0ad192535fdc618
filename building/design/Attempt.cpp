#include "building/design/Attempt.h"

Attempt::Attempt(LateralRun& run)
    : run_(run),
      results_(run.results),
      loads_(run.loads),
      shares_(run.shares),
      otherShares_(run.otherShares),
      tightForces_(run.tightForces) {}

Attempt::~Attempt() {
  if (accepted_) return;
  run_.results = std::move(results_);
  run_.loads = std::move(loads_);
  run_.shares = std::move(shares_);
  run_.otherShares = std::move(otherShares_);
  run_.tightForces = std::move(tightForces_);
}
