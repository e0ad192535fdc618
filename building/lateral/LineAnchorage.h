#pragma once
// Vertical forces at the ends of a shear line's walls, and those that go on to the level below. In
// stored units; positions are along the line.
#include <array>
#include <vector>

#include "building/lateral/ForceCase.h"

// Canada: why the end of a segment needs a hold-down that the user didn't ask for, or what reports add to its force.
enum class AnchorageNote : int {
  None = 0,
  ThickNails = 1,
  CloseNails = 2,
  PulledFromAbove = 3,  // the uplift from above exceeds the dead load
  NoShearValue = 4,     // no strength is published for the panels and nails of the wall
  StrongWall = 5,       // too weak without hold-downs, or too strong to be permitted without them
  NotAboveAnEnd = 6,    // no end of a wall stands below this end
  Proprietary = 11,
  WallCapacity = 12,  // only for lintels: the force follows from the strength of the wall above
};

// A load on its way down, spread along a wall, or a force at one place if `end` equals `start`.
// Dead loads act down, the other kinds up.
struct SpreadLoad {
  enum class Kind : int { Dead, Uplift, Shear };  // Shear: uplift along the segments of a perforated wall above
  Kind kind = Kind::Dead;
  float plane = 0;  // location of the wall that bears the load
  float start = 0, end = 0;
  float atStart = 0, atEnd = 0;  // force per length; for a force at one place: its size

  bool IsForce() const { return end <= start; }
};

// An end of a segment, or a post where a wall above ends and no wall end stands below.
struct AnchorPlace {
  int wall = -1, segment = -1;  // segment -1: a post within the wall; wall -1 as well: a post outside all walls
  int end = 0;                  // of the segment: 0 is its start
  float position = 0, plane = 0;

  // Vertical force from overturning; tension is positive.
  struct Overturning {
    float own = 0;    // overturning of the segment itself
    float above = 0;  // overturning of the levels above
    float GetSum() const { return own + above; }
  };
  Overturning overturning;     // the force that the wall is designed for
  Overturning asStrongAsWall;  // Canada: `overturning` if the wall gets all the force that it can resist
  bool byStrength = false;     // true: `overturning` is the force at which the wall reaches its strength
  float pull = 0;  // part of `above`: uplift along perforated walls above; may be absent, so it relieves no compression
  // Part of `overturning` that need not act, since the earthquake may cause less force: it relieves nothing.
  float surplus = 0;
  float deadAbove = 0;  // dead load at this end from above and from openings next to it
  float dead = 0;       // dead load of the segment at this end, without factor
  float uplift = 0;     // uplift by wind on the roof
  float reserve = 0;    // factored dead load that is left after it has held down the lifted end
  int fromLevel = 0;    // lowest level above whose walls bring force here; 0: none

  // Canada: what holds the end down without a hold-down: factored dead load less the uplift from above. `holdingAbove`:
  // the same without the dead load of this wall, and without the uplift of ends above that have no hold-down.
  float holding = 0, holdingAbove = 0;
  bool held = true;        // true: held by a hold-down; false: by dead load only
  bool heldAbove = false;  // true: a hold-down also restrains the uplift from above
  AnchorageNote note = AnchorageNote::None;

  // Load factors, and the force with all of them.
  float overturningFactor = 1;                     // Jx of the NBC, which reduces overturning moments
  float deadFactor = 1, upliftFactor = 1, ev = 0;  // ev: vertical seismic effect, as a share of dead load
  float total = 0;
  float overstrengthTotal = 0;

  bool IsPost() const { return segment < 0; }
};

// What the forces are used for: the strength of hold-downs, or the deflections that count for drift. TightStrength:
// strength again, for the forces while the hold-downs are tight, when short segments get more of a line's force.
// SharedWind: Canada, wind: the deflections by which the force of a line is shared among its walls. Drift is checked
// with another distribution of that force, so the ends get other forces.
enum class AnchorageUse : int { Strength = 0, Deflection = 1, TightStrength = 2, SharedWind = 3 };
// Returns the use whose forces decide how the force of a line is shared. US: the walls share the design wind.
constexpr AnchorageUse GetUseForSharing(DesignRow row, bool canada) {
  return IsSeismic(row) ? AnchorageUse::Deflection : canada ? AnchorageUse::SharedWind : AnchorageUse::Strength;
}
struct AnchoredForces {
  std::vector<AnchorPlace> places;
  std::vector<SpreadLoad> spread;  // loads that no end bears; they go on to the level below
};
struct LevelAnchorage {
  ByCase<std::array<AnchoredForces, 4>> forces;

  AnchoredForces& Get(DesignRow row, WDiaphragmMode diaphragm, AnchorageUse use) {
    return forces(row, diaphragm)[static_cast<size_t>(use)];
  }
  const AnchoredForces& Get(DesignRow row, WDiaphragmMode diaphragm, AnchorageUse use) const {
    return forces(row, diaphragm)[static_cast<size_t>(use)];
  }
};
