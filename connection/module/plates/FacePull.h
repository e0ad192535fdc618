#pragma once
// What pulls a face plate off the girder: a pull-out load, and the moment of the gravity load, which stands off the
// girder's face by half the seat's length. The hanger turns about the foot of its face plates. kN and mm.

// The fasteners next to the side plate, which alone hold this; heights count from the foot.
struct PulledRow {
  int count = 0;
  float lowest = 0, spacing = 0;
  float GetHeight(int i) const { return lowest + static_cast<float>(i) * spacing; }
  float GetMiddle() const { return lowest + static_cast<float>(count - 1) / 2 * spacing; }
  // At which their pulls act together, as each grows with its height. 0 where none stands above the foot.
  float GetPullHeight() const;
};

// What presses on the girder there: the end of the seat, and a strip of face plate from the foot up.
struct PlateFoot {
  float seatEnd = 0;  // kN that the girder bears under it
  float strip = 0;    // kN per mm of height
};

// On the uppermost fastener of that row.
struct FastenerPull {
  int count = 0;      // of the row
  float all = 0;      // from both
  float gravity = 0;  // without the pull-out load
};

struct FacePull {
  FastenerPull onFasteners;
  float onPlate = 0;                     // at its weld
  float atFoot = 0, footResistance = 0;  // of the pair of forces that the moment makes with `onPlate`
  float GetFootRatio() const { return atFoot > 0 ? atFoot / footResistance : 0; }
};

// Infinite where no fastener stands above the foot. `above`: how far above the row's middle the pull-out load acts.
FacePull ComputeFacePull(const PulledRow& row, float moment, float pullout, const PlateFoot& foot, float above = 0);
