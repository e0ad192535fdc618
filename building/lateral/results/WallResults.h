#pragma once
// A shear wall as designed, for each design row and diaphragm. Stored units.
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "building/lateral/results/SegmentResults.h"
#include "building/walls/PieceLimits.h"
#include "building/walls/WPier.h"
#include "building/walls/WallConstruction.h"

enum class CheckStatus : int { NotChecked = 0, Passed = 2, Failed = 3 };

// What a wall of a line is designed for.
enum class DesignParts : int { Both = -2, None = -1, Shear = 0, OutOfPlane = 1 };
constexpr bool Includes(DesignParts parts, DesignParts part) {
  return part != DesignParts::None && (parts == part || parts == DesignParts::Both);
}

// How the strengths of the two sides make that of the wall.
enum class SideRule : int { Sum = 0, LargerOrTwiceSmaller = 1, Larger = 2, ByStiffness = 3 };

// How the nails of a side yield, as in the standard.
enum class NailMode : int { None = 0, A, B, C, D, E, F, G };

struct SideDesign {
  std::optional<SideExclusion> excluded;  // why it counts nothing
  bool noPublishedValue = false;
  float tableValue = 0;  // unit capacity before factors
  float speciesFactor = 1, unblockedFactor = 1, aspectFactor = 1;
  float capacity = 0;       // per length, with them
  float panelBuckling = 0;  // per length, Canada
  NailMode nailMode = NailMode::None;
  float nailResistance = 0;  // of one nail, Canada
  unsigned notes = 0;        // notes of the table
};

// Wind on the sheathing of an exterior wall.
struct CladdingDesign {
  std::array<float, 2> pressure{};    // interior zone, end zone
  float capacity = 0;                 // of the sheathing, force per area
  std::array<float, 2> withdrawal{};  // of one nail, interior and end zone
  float withdrawalCapacity = 0;
  float wetFactor = 1, temperatureFactor = 1;  // CM, Ct
};

// A trial of a perforated wall: the largest unit shear in one piece, the others carry the rest.
struct PerforatedTrial {
  int segment = 0;
  float unitShear = 0, maximum = 0, others = 0;
};

struct WallDesign {
  bool made = false;
  WallConstruction construction;  // complete, as designed
  DesignParts parts = DesignParts::None;
  int group = -1;  // of equal designs, in the results' groups
  bool governsGroup = false;
  CheckStatus shear = CheckStatus::NotChecked, outOfPlane = CheckStatus::NotChecked,
              withdrawal = CheckStatus::NotChecked;
  SideRule sideRule = SideRule::Sum;
  BySide<SideDesign> sides;
  float force = 0;                        // of the whole wall
  float unitShear = 0, maxUnitShear = 0;  // v, vmax
  float unitCapacity = 0, capacity = 0;   // per length, of the whole wall
  float perforationFactor = 1;            // Co
  float ratio = 0;
  int governingSegment = 0;
  float resistance = 0, holddownFactor = 1;  // of the governing piece; Jhd
  float woodSum = 0, gypsumSum = 0;          // Canada: side capacities by material
  bool shortPenetration = false;             // Canada: nails left out that reach less than five diameters into the stud
  bool limited = false;                      // US: capped as a perforated wall
  CladdingDesign cladding;
  std::vector<PerforatedTrial> trials;
  unsigned notes = 0;

  bool passedBefore = false;  // in an earlier cycle, and no longer in the last

  bool HasFailed() const {
    return shear == CheckStatus::Failed || outOfPlane == CheckStatus::Failed || withdrawal == CheckStatus::Failed;
  }
};

struct WallResults {
  std::vector<SegmentResults> segments;
  WWallPiers piers;  // of force-transfer walls
  ByCase<WallDesign> designs;
  ByCase<float> rigidityFactors;  // per length
};
