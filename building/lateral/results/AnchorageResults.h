#pragma once
// Results for hold-downs, tie-down rods, drag struts and posts, in stored units. Positions are plan coordinates.
#include <array>
#include <string>
#include <vector>

#include "building/anchorage/WHolddown.h"
#include "building/lateral/LineAnchorage.h"
#include "building/lateral/results/SegmentResults.h"
#include "building/lateral/results/WallResults.h"

// The vertical force at the end of a wall or next to an opening, for one design row and diaphragm.
struct HolddownResult {
  DesignRow row = DesignRow::SeismicSide1;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
  int level = 0, line = -1, wall = -1;
  int opening = -1;  // the opening next to the force; -1: at an end of the wall
  WEndSide end = WEndSide::Unset;
  float x = 0, y = 0;
  bool lintel = false;              // true: the force comes from above and acts on a lintel
  bool ofPost = false;              // true: a post that has to resist the overstrength of a wall which ends above
  int fromLevel = 0;                // upper level where the force arises; 0: this level
  int product = -2;                 // number of the hold-down; -1: the default, -2: none
  std::string model = {};           // name of the product
  WHolddownDisplacement post = {};  // published capacity and displacement of the hold-down on posts of this size
  // Components of the force with their load factors: total = shear + carried +
  // uplift - dead + vertical. Tension is positive.
  float shear = 0, carried = 0;  // from overturning of this wall, and of walls above
  float dead = 0, uplift = 0;
  float vertical = 0;           // vertical seismic effect Ev
  float overturningFactor = 1;  // Jx of the NBC, which reduces overturning moments
  float total = 0;
  float overstrengthTotal = 0;
  bool governs = false;
  bool tight = false;  // true: the force before hold-downs take up their slack; it is larger than the force afterwards
  struct Check {
    float demand = 0, capacity = 0, ratio = 0;
    CheckStatus status = CheckStatus::NotChecked;
    enum class Missing : int {
      None = 0,
      NoProduct,
      NoCapacity,
      NoWall,
      SmallPost,    // the hold-down needs more end studs
      ShallowPost,  // the hold-down needs deeper end studs
      LightWood     // no capacity for lumber that is lighter than Douglas fir
    } missing = Missing::None;
  };
  Check tension, compression;
  float plateBearing = 0;  // strength of the plate under the end studs; the studs themselves may resist less
  bool held = true;        // true: held by a hold-down or rod; false (Canada): by dead load and nails only
  AnchorageNote note = AnchorageNote::None;

  // Returns the force to design for. Lintels and posts that support a wall which ends above them have
  // to resist its overstrength in earthquakes.
  float GetForce() const { return lintel || ofPost ? overstrengthTotal : total; }
  bool StudsGovern() const { return compression.capacity > 0 && compression.capacity < plateBearing; }
};

struct RodResult {
  int run = -1, level = 0;
  DesignRow row = DesignRow::SeismicSide1;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
  HolddownResult::Check rod, takeUpDevice, plate;
};

// The axial force where a wall adjoins an opening or a gap. Tension is positive.
struct DragStrutResult {
  int level = 0, line = -1, wall = -1;
  int opening = -1;                 // the opening at whose edge the force acts; -1: at an end of the wall
  WEndSide edge = WEndSide::Unset;  // Unset: below the end of an upper wall
  float x = 0, y = 0;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
  std::array<float, 4> force{};      // axial force by DesignRow
  std::array<float, 4> strap{};      // by DesignRow: force in the straps of a force-transfer wall
  std::array<float, 4> lineForce{};  // by DesignRow: force of the line, or of its collectors if larger
  // Perforated walls, by DesignRow: the forces if one segment after the other has its largest
  // possible shear. The worst of them is in `force`.
  std::array<std::vector<float>, 4> trials{};
  // By DesignRow: how many times greater `force` is than without the increases for
  // collectors, strong walls and earthquakes.
  std::array<float, 4> factor{1, 1, 1, 1};
  bool overstrength = false;
  // Number of a note in the report. 9 (Canada): the strut is designed for 1.2 times the seismic force,
  // since the capacity of the walls gives less.
  int note = 0;
};

// A post under a concentrated force from above.
struct PostResult {
  int level = 0, line = -1, wall = -1;
  float position = 0;  // position along the line
  float x = 0, y = 0;
  float bottom = 0, top = 0;  // elevations; above an opening the post rests on the lintel
  float force = 0;            // largest compression from above
  float pull = 0;             // largest tension from hold-downs above
  // What causes the two forces.
  WForceGroup forceGroup = WForceGroup::Seismic, pullGroup = WForceGroup::Seismic;
};
