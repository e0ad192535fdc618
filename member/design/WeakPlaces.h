#pragma once
// Where the last sections of a search failed. The next one probably fails there too, which one check shows in place of
// thousands.
#include <vector>

#include "member/checks/DesignRun.h"

struct WeakPlace {
  enum class Check { Bending, Shear, Deflection, Bearing };
  Check check = Check::Bending;
  int entry = 0;
  int span = 0;  // Bearing: the support
  bool operator==(const WeakPlace&) const = default;
};

class WeakPlaces {
 public:
  void Add(const WeakPlace& place);
  // True only where all checks together would fail too.
  bool RuleOut(const DesignRun& run, const DesignRules& rules, const Candidate& candidate);

 private:
  std::vector<WeakPlace> places_;  // the one that was of use last stands first
};
