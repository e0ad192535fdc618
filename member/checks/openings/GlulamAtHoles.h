#pragma once
// The strengths of glulam at one opening under one combination, by the standard of the country. They hold for the
// section itself: size, volume and lateral stability are matters of the whole beam.
#include "member/checks/DesignRun.h"

class GlulamAtHole {
 public:
  struct Value {
    float value = 0, duration = 1;  // with all its factors; KD or CD among them
  };

  GlulamAtHole(const DesignRun& run, const Candidate& candidate, int entry, int span)
      : run_(run), candidate_(candidate), entry_(entry), span_(span) {}

  // A force, of the gross section. `notched`: the opening counts as a notch.
  Value ResistShear(const WeightedPoint& shear, bool notched) const;
  Value BendingStrength(const WeightedPoint& moment) const;
  Value TensionStrength(const WeightedPoint& shear, const WeightedPoint& moment) const;  // across the grain

 private:
  float GetDuration(LoadEffect effect, const WeightedPoint& at) const;

  const DesignRun& run_;
  const Candidate& candidate_;
  const int entry_, span_;
};
