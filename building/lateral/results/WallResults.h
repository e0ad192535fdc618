#pragma once
// Results of a wall for each design row and diaphragm, in stored units.
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "building/lateral/results/SegmentResults.h"
#include "building/walls/PieceLimits.h"
#include "building/walls/WPier.h"
#include "building/walls/WallConstruction.h"

enum class CheckStatus : int { NotChecked = 0, Passed = 2, Failed = 3 };

// The forces that a wall is designed for.
enum class DesignParts : int { Both = -2, None = -1, Shear = 0, OutOfPlane = 1 };
constexpr bool Includes(DesignParts parts, DesignParts part) {
  return part != DesignParts::None && (parts == part || parts == DesignParts::Both);
}

// How the strength of a wall follows from the strengths of its two sides.
enum class SideRule : int { Sum = 0, LargerOrTwiceSmaller = 1, Larger = 2, ByStiffness = 3 };

// The modes in which a nail can yield, with the letters of the standard.
enum class NailMode : int { None = 0, A, B, C, D, E, F, G };

// Strength of one nail between panel and framing, O86 12.9.4, and the unit shear that it
// gives a side. Newtons, millimetres, MPa.
struct NailShear {
  float diameter = 0, penetration = 0;
  float panelGravity = 0;
  float panelEmbedding = 0, framingEmbedding = 0, framingBending = 0, steelYield = 0;  // f1, f2, f3, fy
  std::array<float, 7> modes{};  // strength of the nail in the yield modes (a) to (g)
  NailMode governing = NailMode::None;
  float serviceFactor = 1;             // KSF
  float strength = 0, resistance = 0;  // nu; Nu = nu KD KSF
  float spacing = 0, unitShear = 0;    // s; vd = Nu / s
  float spacingFactor = 1;             // Js
};

// Conditions and corrections of a side's strength. The report prints a note for each.
enum class SideNote : unsigned {
  LightFraming = 0x1,        // US: less strength in framing with a specific gravity below 0.50
  WideFraming = 0x2,         // needs 3 in nominal framing at adjoining panel edges
  AsThickerPanel = 0x4,      // US: value of a 15/32 in panel, for close studs or panels laid across them
  LongNails = 0x8,           // US: 8 % less strength with 10d and 12d nails
  FramingAt50 = 0x10,        // Canada: nails at 50 mm need wide framing
  FramingAt75 = 0x20,        // Canada: thick nails at 75 mm need wide framing
  BothFaces = 0x40,          // closely nailed on both faces: panel joints must be offset, or the framing wide
  Osb = 0x80,                // OSB needs a panel mark
  MarkAgainstWind = 0x100,   // O86 since 2019: OSB marked W24, whose strength against wind isn't published
  ThickNails = 0x200,        // Canada, before 2019: nails over 3.66 mm, whose slip is taken as that of 3.66 mm
  BetweenDiameters = 0x400,  // Canada, before 2019: nails of 3.26 to 3.33 mm get the slip of 3.25 mm nails
  Gypsum = 0x800,
  PowerDriven = 0x1000,        // Canada, before 2014: factor Jn for the diameter of power-driven nails
  AsSoftwoodPlywood = 0x2000,  // Douglas fir plywood has the buckling values of other softwoods
  OverGypsum = 0x4000,         // Canada: gypsum board lies below the panel
  EstimatedBuckling = 0x8000,  // buckling limits OSB whose stiffness isn't published, but estimated
};
constexpr unsigned Bit(SideNote note) {
  return static_cast<unsigned>(note);
}

struct SideDesign {
  std::optional<SideExclusion> excluded;  // why the side has no strength; empty if it has
  bool noPublishedValue = false;
  float tableValue = 0;  // unit capacity before factors
  float speciesFactor = 1, unblockedFactor = 1, aspectFactor = 1, otherFactors = 1;
  float diameterFactor = 1;  // Canada, before 2014: Jn, included in `otherFactors`
  // Strength per length with all factors of this side but `aspectFactor`, before
  // any reduction for hold-downs or buckling.
  float capacity = 0;
  float plainCapacity = 0;  // Canada: `capacity` without KD and KSF, which limits walls without hold-downs
  NailShear nail;           // strength of one nail, only in Canada and from 2014
  // True: the nail has no strength, since the panel is too thin or the nail isn't deep enough in the stud (O86 12.9.2).
  bool thinPanel = false, shortPenetration = false;
  bool brittle = false;  // the mode that governs in earthquakes isn't ductile
  bool buckles = false;  // in earthquakes panels buckle before nails yield
  unsigned notes = 0;    // bits of SideNote
};

// Check of the sheathing of an exterior wall under wind pressure.
struct CladdingDesign {
  std::array<float, 2> pressure{};  // wind pressure in the interior zone and in the end zones
  bool noPublishedValue = false;
  float capacity = 0;                 // strength of the sheathing, as force per area
  std::array<float, 2> withdrawal{};  // force on one nail: interior zone, end zone
  float withdrawalCapacity = 0;
  bool headGoverns = false;  // US: the nail's head pulls through the panel before its point leaves the stud
  std::array<float, 2> pressureRatio{}, withdrawalRatio{};  // 1e6 without a capacity
  float wetFactor = 1, temperatureFactor = 1;               // CM, Ct
};

// One trial for a perforated wall: one segment has the largest unit shear that it
// can have, and the others carry the rest.
struct PerforatedTrial {
  int segment = 0;
  float unitShear = 0, maximum = 0, others = 0;
};

struct WallDesign {
  bool made = false;
  WallConstruction construction;  // with the values that the design chose
  DesignParts parts = DesignParts::None;
  int group = -1;  // index in the results' `groups` of equal designs; -1: none
  bool governsGroup = false;
  CheckStatus shear = CheckStatus::NotChecked, outOfPlane = CheckStatus::NotChecked,
              withdrawal = CheckStatus::NotChecked;
  SideRule sideRule = SideRule::Sum;
  BySide<SideDesign> sides;
  float force = 0;                        // force on the whole wall
  float unitShear = 0, maxUnitShear = 0;  // v, vmax
  // Force-transfer walls: unit strength of the pier that has `maxUnitShear`. The ratio of the wall is
  // `maxUnitShear` over this strength. 0 for other walls.
  float partStrength = 0;
  float unitCapacity = 0, capacity = 0;  // strength per length, and of the whole wall
  float perforationFactor = 1;           // Co
  float ratio = 0;
  int governingSegment = 0;
  float resistance = 0, holddownFactor = 1;  // strength of the governing segment per length, and its Jhd
  float woodSum = 0, gypsumSum = 0;  // Canada: sum of the capacities of sides with wood panels, and with gypsum board
  bool shortPenetration = false;     // Canada: nails less than five diameters deep in the stud don't count
  bool limited = false;              // US: strength lowered to the limit for perforated walls
  bool needsHolddowns = false;       // Canada: the wall's strength is only permitted with hold-downs (O86 11.4.5)
  CladdingDesign cladding;
  std::vector<PerforatedTrial> trials;
  unsigned notes = 0;

  bool HasFailed() const {
    return shear == CheckStatus::Failed || outOfPlane == CheckStatus::Failed || withdrawal == CheckStatus::Failed;
  }
};

// Returns the index under which piers store their forces for a design row and diaphragm.
constexpr int GetPierCase(DesignRow row, WDiaphragmMode diaphragm) {
  return static_cast<int>(row) + (diaphragm == WDiaphragmMode::Rigid ? 4 : 0);
}

struct WallResults {
  std::vector<SegmentResults> segments;
  WWallPiers piers;                   // of force-transfer walls
  ByCase<std::vector<float>> across;  // vertical force that passes each opening, due to walls above
  ByCase<WallDesign> designs;
  WallDesign cladding;            // design for wind, of an exterior wall that is no shear wall
  ByCase<float> rigidityFactors;  // rigidity per length

  // True if any segment is sheathed and long enough to resist force.
  bool HasCountedSegment() const;
};
