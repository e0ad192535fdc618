#pragma once
// Hold-downs, tie-down rods, drag struts and posts. Stored units; places are coordinates of the plan.
#include <array>
#include <string>
#include <vector>

#include "building/anchorage/WHolddown.h"
#include "building/lateral/LineAnchorage.h"
#include "building/lateral/results/SegmentResults.h"
#include "building/lateral/results/WallResults.h"

// The force at the end of a wall or beside an opening, for one design row and diaphragm.
struct HolddownResult {
  DesignRow row = DesignRow::SeismicSide1;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
  int level = 0, line = -1, wall = -1;
  int opening = -1;  // beside which it stands; -1 at an end of the wall
  WEndSide end = WEndSide::Unset;
  float x = 0, y = 0;
  bool lintel = false;              // a force from above over the opening, see `GetForce`
  bool ofPost = false;              // no wall stands there, and a post is pressed: likewise
  int fromLevel = 0;                // where the force arises, when that is a level above
  int product = -2;                 // reference number; -1 the default, -2 none
  std::string model = {};           // name of the product
  WHolddownDisplacement post = {};  // what its maker tells of such a post
  // The parts, with their factors: total = shear + carried + uplift - dead + vertical. Tension is positive.
  float shear = 0, carried = 0;  // overturning of the wall, and of those above
  float dead = 0, uplift = 0;
  float vertical = 0;           // Ev
  float overturningFactor = 1;  // Jx
  float total = 0;
  float overstrengthTotal = 0;
  bool governs = false;
  bool tight = false;  // while nothing is loose at the hold-downs of the line, as that asks more of this one
  struct Check {
    float demand = 0, capacity = 0, ratio = 0;
    CheckStatus status = CheckStatus::NotChecked;
    enum class Missing : int {
      None = 0,
      NoProduct,
      NoCapacity,
      NoWall,
      SmallPost,    // the hold-down is made for more end studs
      ShallowPost,  // for deeper ones
      LightWood     // it has no capacity for lumber that is lighter than Douglas fir
    } missing = Missing::None;
  };
  Check tension, compression;
  float plateBearing = 0;  // of the plate under the end studs; these bear less where the capacity is lower
  bool held = true;        // by a device; Canada: else by dead load and nails alone
  AnchorageNote note = AnchorageNote::None;

  // What bears walls that do not go on below has to bear their overstrength in earthquakes.
  float GetForce() const { return lintel || ofPost ? overstrengthTotal : total; }
  bool StudsGovern() const { return compression.capacity > 0 && compression.capacity < plateBearing; }
};

struct RodResult {
  int run = -1, level = 0;
  DesignRow row = DesignRow::SeismicSide1;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
  HolddownResult::Check rod, takeUpDevice, plate;
};

// The axial force where a wall hands over to an opening or a gap; tension is positive.
struct DragStrutResult {
  int level = 0, line = -1, wall = -1;
  int opening = -1;                 // at whose edge it stands; -1 at an end of the wall
  WEndSide edge = WEndSide::Unset;  // unset: below the end of a wall above
  float x = 0, y = 0;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
  std::array<float, 4> force{};      // by DesignRow
  std::array<float, 4> strap{};      // likewise, of a wall around whose openings forces are transferred
  std::array<float, 4> lineForce{};  // likewise; that of collectors where it is larger
  // Likewise, of perforated walls: for each of their trials, of which `force` is the worst.
  std::array<std::vector<float>, 4> trials{};
  // What the forces are multiplied by, when the line's force leaves them: for collectors, strong walls, earthquakes.
  std::array<float, 4> factor{1, 1, 1, 1};
  bool overstrength = false;
  int note = 0;  // 9: Canada, 1.2 times the force against earthquakes, which is more than by the wall's capacity
};

// A post under a concentrated force from above.
struct PostResult {
  int level = 0, line = -1, wall = -1;
  float position = 0;  // along the line
  float x = 0, y = 0;
  float bottom = 0, top = 0;  // elevations; over an opening it stands on the lintel
  float force = 0;            // the largest from above
  float pull = 0;             // the largest of hold-downs above
};
