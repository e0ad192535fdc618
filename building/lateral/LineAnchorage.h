#pragma once
// Vertical forces at the ends of a shear line's walls, and what they hand down to the level below. Stored units, places
// along the line.
#include <array>
#include <vector>

#include "building/lateral/ForceCase.h"

// Canada: why the end of a piece needs a hold-down that was not asked for, and what else is told of its force.
enum class AnchorageNote : int {
  None = 0,
  ThickNails = 1,
  CloseNails = 2,
  PulledFromAbove = 3,  // more than dead load holds down
  NoShearValue = 4,     // none is published for the panels and nails of the wall
  StrongWall = 5,       // without hold-downs it would be too weak, or is too strong to go without
  NotAboveAnEnd = 6,    // no end of a wall stands below
  Proprietary = 11,
  WallCapacity = 12,  // of a lintel: the strength of the wall above makes the force
};

// A load on its way down, spread along a wall or, with equal ends, at one place. Dead loads act down, the others up.
struct SpreadLoad {
  enum class Kind : int { Dead, Uplift, Shear };  // Shear: what pulls at the pieces of a perforated wall above
  Kind kind = Kind::Dead;
  float plane = 0;  // of the wall that it stands on
  float start = 0, end = 0;
  float atStart = 0, atEnd = 0;  // per length; a force at one place

  bool IsForce() const { return end <= start; }
};

// The end of a piece; or a post, where walls above end and none stands below.
struct AnchorPlace {
  int wall = -1, segment = -1;  // segment -1: a post, in the wall or beside all walls
  int end = 0;                  // of the piece: 0 its start
  float position = 0, plane = 0;

  // Tension is positive. Dead load without factors.
  struct Overturning {
    float own = 0;    // of the piece itself
    float above = 0;  // of the levels above
    float GetSum() const { return own + above; }
  };
  Overturning overturning;     // that the wall is designed for
  Overturning asStrongAsWall;  // the same; Canada: when walls get all the force that they can resist, where that counts
  bool byStrength = false;     // `overturning`, too, is that: it doesn't follow the force of the wall
  float pull = 0;              // of `above`: what perforated walls above pull all along, which need not act
  float surplus = 0;           // of `overturning`: what walls have beyond statics, which need not act
  float deadAbove = 0;         // that rests there: from above, and of openings beside
  float dead = 0;              // of the piece
  float uplift = 0;
  float reserve = 0;  // of dead load, with its factor, beyond what holds a lifted end down
  int fromLevel = 0;  // the lowest level above that hands force down to it

  // Canada: what holds the end down without any device, dead load with its factor less the pull from above; and the
  // same without the dead load of the wall, and without the pull of ends above that have no hold-down.
  float holding = 0, holdingAbove = 0;
  bool held = true;        // by a device; else by dead load alone
  bool heldAbove = false;  // so is what pulls from above
  AnchorageNote note = AnchorageNote::None;

  // Combined.
  float overturningFactor = 1;                     // Jx
  float deadFactor = 1, upliftFactor = 1, ev = 0;  // ev: of the dead load, added to or taken from its factor
  float total = 0;
  float overstrengthTotal = 0;

  bool IsPost() const { return segment < 0; }
};

// By what the forces are for: the strength of hold-downs, deflections, or again strength, while nothing has shrunk and
// no bolt hole gives way: short pieces then have more of a line's force.
enum class AnchorageUse : int { Strength = 0, Deflection = 1, TightStrength = 2 };
struct AnchoredForces {
  std::vector<AnchorPlace> places;
  std::vector<SpreadLoad> spread;  // that no end bears: it stands on the level below
};
struct LevelAnchorage {
  ByCase<std::array<AnchoredForces, 3>> forces;

  AnchoredForces& Get(DesignRow row, WDiaphragmMode diaphragm, AnchorageUse use) {
    return forces(row, diaphragm)[static_cast<size_t>(use)];
  }
  const AnchoredForces& Get(DesignRow row, WDiaphragmMode diaphragm, AnchorageUse use) const {
    return forces(row, diaphragm)[static_cast<size_t>(use)];
  }
};
