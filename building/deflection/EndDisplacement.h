#pragma once
// How far the end of a piece lifts off under tension: da, with each of its parts. Stored units.
#include "building/anchorage/WHolddown.h"
#include "building/anchorage/WTiedownComponents.h"
#include "building/lateral/results/SegmentResults.h"
#include "common/settings/layout/HolddownSettings.h"

// What the wood and the storey add, whatever holds the end.
struct LiftConditions {
  const HolddownSettings& settings;
  float tension = 0, compression = 0;  // at the lifted end, and at the pressed one
  bool lifts = false;                  // takes up what is slack, even without tension
  bool tight = false;                  // before it does: nothing moves but under force
  float bearing = 0;                   // resistance of the plate under the pressed studs
  float rodPlateBearing = 0;           // and under the plate of a rod
  float shrinkageLength = 0;           // wood across the grain, of the storey
  float moistureLoss = 0;              // as a fraction
  bool dry = true;                     // the lumber, when it is nailed
  int o86Edition = -1;
};

struct HeldByHolddown {
  const WHolddown& product;
  float capacity = 0, displacement = 0;  // on these studs; 0: not made for them
  float force = 0;                       // of the level that both are for
  float boltLength = 0;                  // through the floor
  bool throughFloor = false;             // two of them, one above and one below the floor
};
EndDisplacement GetEndDisplacement(const HeldByHolddown& held, const LiftConditions& conditions);

EndDisplacement GetEndDisplacement(const WTiedownComponents& held, float rodLength, const LiftConditions& conditions);

// Canada, without a hold-down: the nails along the bottom plate hold what dead load does not, O86 11.7.1.2.
struct HeldByNails {
  float overturning = 0, dead = 0;  // v h and what rests there
  float length = 0;
  float diameter = 0, spacing = 0, strength = 0;  // of a nail
  float moistureFactor = 1;                       // Km
};
float GetEndDisplacement(const HeldByNails& held);

// Under the studs, by the share of the plate's resistance that they use.
float GetCrushing(float share);
