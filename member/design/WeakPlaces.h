#pragma once
// Remembers where the last sections of a search failed. The next section probably fails at the same place,
// and one check there can replace thousands.
#include <vector>

#include "member/checks/DesignRun.h"

struct WeakPlace {
  enum class Check { Bending, Shear, Deflection, Bearing };
  Check check = Check::Bending;
  int entry = 0;
  int span = 0;  // in a bearing check: index of the support
  bool operator==(const WeakPlace&) const = default;
};

class WeakPlaces {
 public:
  void Add(const WeakPlace& place);
  // Checks the candidate only at the places where earlier candidates failed. Returns true if it fails at one
  // of them, so that it needs no full check.
  bool RuleOut(const DesignRun& run, const DesignRules& rules, const Candidate& candidate);

 private:
  std::vector<WeakPlace> places_;  // the last place that ruled out a candidate comes first
};
