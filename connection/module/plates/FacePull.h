#pragma once
// Computes the forces that pull a face plate off the girder. They come from a pull-out load, and from the moment
// of the gravity load, which acts half the seat's length in front of the girder. The hanger rotates about the
// foot of its face plates. Units: kN and mm.
#include <algorithm>

// The fasteners next to the side plate, which alone resist the pull. Heights are
// measured from the foot of the face plate.
struct PulledRow {
  int count = 0;
  float lowest = 0, spacing = 0;
  float GetHeight(int i) const { return lowest + static_cast<float>(i) * spacing; }
  float GetMiddle() const { return lowest + static_cast<float>(count - 1) / 2 * spacing; }
  // Returns the height at which the resultant of the fasteners' pulls acts, if each pull is proportional to the height
  // of its fastener. Returns 0 if no fastener stands above the foot.
  float GetPullHeight() const;
};

// The hanger rotates about the foot of its face plates, and compresses the girder there. These are the girder's
// resistances to that: under the end of the seat, and under a strip of the face plate next to the side plate.
struct PlateFoot {
  float seatEnd = 0;  // greatest compression that the girder resists under the end of the seat, kN
  float strip = 0;    // greatest compression that it resists under the strip, kN per mm of the strip's height
};

// The pull on the uppermost of the fasteners next to the side plate.
struct FastenerPull {
  int count = 0;      // number of fasteners that are pulled
  float all = 0;      // pull from the pull-out load and from the moment of the gravity load
  float gravity = 0;  // pull from the moment of the gravity load alone
  // Returns the greater pull. If some fasteners are below the foot of the plate, a pull-out load may relieve the
  // uppermost one of the gravity load. But the pull-out load may also be absent.
  float GetGreatest() const { return std::max(all, gravity); }
};

struct FacePull {
  FastenerPull onFasteners;
  float onPlate = 0;  // total pull on the plate, at its weld
  // The moment of the load presses the lower end of the plate, its foot, against the wood. `atFoot`: the force there.
  // `footResistance`: the force that the wood resists. `pressesAtTop`: true if both are those of the upper end, where
  // a pull-out load presses the plate that acts below the fasteners.
  float atFoot = 0, footResistance = 0;
  bool pressesAtTop = false;
  float GetFootRatio() const { return atFoot > 0 ? atFoot / footResistance : 0; }
};

// Where the pull-out load acts on a face plate.
struct PulloutPlace {
  float above = 0;  // height of the load above the middle of the fasteners; negative: below it
  float toTop = 0;  // distance from the uppermost fastener to the plate's upper end
};

// Computes the pull on the plate and its fasteners. The result is infinite if no fastener stands above the foot.
FacePull ComputeFacePull(const PulledRow& row, float moment, float pullout, const PlateFoot& foot,
                         const PulloutPlace& place = {});
