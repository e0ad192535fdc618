#pragma once
// Returns the strengths of glulam at one opening under one combination, by the standard of the country. The strengths
// don't include factors for size, volume and lateral stability, which are checked for the whole beam.
#include "member/checks/DesignRun.h"

class GlulamAtHole {
 public:
  struct Value {
    float value = 0, duration = 1;  // `value` includes all factors, also `duration` (KD or CD)
  };

  GlulamAtHole(const DesignRun& run, const Candidate& candidate, int entry, int span)
      : run_(run), candidate_(candidate), entry_(entry), span_(span) {}

  // Returns the shear force that the gross section resists. `notched`: the opening counts as a notch.
  Value ResistShear(const WeightedPoint& shear, bool notched) const;
  Value BendingStrength(const WeightedPoint& moment) const;
  Value TensionStrength(const WeightedPoint& shear, const WeightedPoint& moment) const;  // perpendicular to grain

 private:
  float GetDuration(LoadEffect effect, const WeightedPoint& at) const;

  const DesignRun& run_;
  const Candidate& candidate_;
  const int entry_, span_;
};
