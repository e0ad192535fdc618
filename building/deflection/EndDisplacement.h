#pragma once
// Computes da, by which the end of a segment lifts under tension, and each of its parts. Stored units.
#include "building/anchorage/WHolddown.h"
#include "building/anchorage/WTiedownComponents.h"
#include "building/lateral/results/SegmentResults.h"
#include "common/settings/layout/HolddownSettings.h"

// What the displacement of an end depends on, besides the hold-down or rod.
struct LiftConditions {
  const HolddownSettings& settings;
  float tension = 0, compression = 0;  // tension at the end that lifts, compression at the other end
  bool lifts = false;                  // true: the end lifts and takes up its slack, even without tension
  bool tight = false;                  // true: there is no slack, as nothing has shrunk and bolts fill their holes
  bool tightenedAgain = false;         // true: hold-downs were tightened again after the wood had shrunk
  float bearing = 0;                   // resistance of the plate under the studs in compression
  float rodPlateBearing = 0;           // resistance of the wood under the bearing plate of a rod
  float shrinkageLength = 0;           // depth of wood that shrinks in this storey
  float moistureLoss = 0;              // decrease of the moisture content, as a fraction
  bool dry = true;                     // true: the lumber is dry when it is nailed
  int o86Edition = -1;
};

struct HeldByHolddown {
  const WHolddown& product;
  // Published values of the hold-down on the end studs of this wall; 0: nothing is published for them.
  float capacity = 0, displacement = 0;
  float force = 0;            // tension in the hold-down, at the level (allowable or strength) of `capacity`
  float boltLength = 0;       // of the bolt through the floor
  bool throughFloor = false;  // true: a hold-down above the floor and another below
};
EndDisplacement GetEndDisplacement(const HeldByHolddown& held, const LiftConditions& conditions);
// Returns the diameter of the anchor bolt: 5/8 in if the product has none.
float GetAnchorBoltDiameter(const WHolddown& product);

EndDisplacement GetEndDisplacement(const WTiedownComponents& held, float rodLength, const LiftConditions& conditions);

// Canada, an end without a hold-down: the nails along the bottom plate resist the uplift
// that exceeds the dead load, O86 11.7.1.2.
struct HeldByNails {
  float overturning = 0, dead = 0;  // uplift v h, and the dead load that reduces it
  float length = 0;
  float diameter = 0, spacing = 0, strength = 0;  // diameter, spacing and strength of the nails
  float moistureFactor = 1;                       // Km, for moisture
};
float GetEndDisplacement(const HeldByNails& held);

// Returns how far studs crush the plate under them. `share`: the compression over the resistance of the plate.
float GetCrushing(float share);
