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

// One nail between panel and framing, O86 12.9.4, and what a side has of it. Newtons, millimetres, MPa.
struct NailShear {
  float diameter = 0, penetration = 0;
  float panelGravity = 0;
  float panelEmbedding = 0, framingEmbedding = 0, framingBending = 0, steelYield = 0;  // f1, f2, f3, fy
  std::array<float, 7> modes{};                                                        // (a) to (g)
  NailMode governing = NailMode::None;
  float serviceFactor = 1;             // KSF
  float strength = 0, resistance = 0;  // nu; Nu = nu KD KSF
  float spacing = 0, unitShear = 0;    // s; vd = Nu / s
  float spacingFactor = 1;             // Js
};

// What a value depends on or was changed by; the report prints a note for each.
enum class SideNote : unsigned {
  LightFraming = 0x1,        // US: specific gravity below 0.50
  WideFraming = 0x2,         // 3 in nominal at adjoining panel edges
  AsThickerPanel = 0x4,      // US: with the value of 15/32 in, on close studs or with its length across them
  LongNails = 0x8,           // US: 10d and 12d
  FramingAt50 = 0x10,        // Canada: nails at 50 mm ask for wide framing
  FramingAt75 = 0x20,        // thick nails at 75 mm, likewise
  BothFaces = 0x40,          // joints of the two faces are offset, or the framing is wide
  Osb = 0x80,                // needs a panel mark
  MarkAgainstWind = 0x100,   // O86 of 2019: OSB marked W24 under wind
  ThickNails = 0x200,        // Canada, before 2019: above 3.66 mm
  BetweenDiameters = 0x400,  // likewise: 3.26 to 3.33 mm
  Gypsum = 0x800,
  PowerDriven = 0x1000,        // Canada, before 2014
  AsSoftwoodPlywood = 0x2000,  // Douglas fir plywood buckles as that of other softwoods
  OverGypsum = 0x4000,         // Canada: gypsum board lies below the panel
};
constexpr unsigned Bit(SideNote note) {
  return static_cast<unsigned>(note);
}

struct SideDesign {
  std::optional<SideExclusion> excluded;  // why it counts nothing
  bool noPublishedValue = false;
  float tableValue = 0;  // unit capacity before factors
  float speciesFactor = 1, unblockedFactor = 1, aspectFactor = 1, otherFactors = 1;
  float diameterFactor = 1;  // Canada, before 2014: Jn, which is among the other ones
  float capacity = 0;  // per length, with them but for the aspect factor and what hold-downs and buckling leave of it
  float plainCapacity = 0;  // Canada: without KD and KSF, which walls without hold-downs are limited by
  NailShear nail;           // Canada, from 2014
  bool thinPanel = false, shortPenetration = false;  // for the nail, which then holds nothing (O86 12.9.2)
  bool brittle = false;                              // a mode governs against earthquakes that is not ductile
  bool buckles = false;                              // likewise: panels buckle first
  unsigned notes = 0;                                // of SideNote
};

// Wind on the sheathing of an exterior wall.
struct CladdingDesign {
  std::array<float, 2> pressure{};  // interior zone, end zone
  bool noPublishedValue = false;
  float capacity = 0;                 // of the sheathing, force per area
  std::array<float, 2> withdrawal{};  // of one nail, interior and end zone
  float withdrawalCapacity = 0;
  bool headGoverns = false;  // US: the panel lets go of the nail's head before the stud lets go of its point
  std::array<float, 2> pressureRatio{}, withdrawalRatio{};  // without a capacity 1e6
  float wetFactor = 1, temperatureFactor = 1;               // CM, Ct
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
  // Force transfer around openings: the strength of the part whose unit shear is vmax, which make the ratio. Else 0.
  float partStrength = 0;
  float unitCapacity = 0, capacity = 0;  // per length, of the whole wall
  float perforationFactor = 1;           // Co
  float ratio = 0;
  int governingSegment = 0;
  float resistance = 0, holddownFactor = 1;  // of the governing piece, per length; Jhd
  float woodSum = 0, gypsumSum = 0;          // Canada: side capacities by material
  bool shortPenetration = false;             // Canada: nails left out that reach less than five diameters into the stud
  bool limited = false;                      // US: capped as a perforated wall
  bool needsHolddowns = false;               // Canada: too strong to stand without (O86 11.4.5)
  CladdingDesign cladding;
  std::vector<PerforatedTrial> trials;
  unsigned notes = 0;

  bool HasFailed() const {
    return shear == CheckStatus::Failed || outOfPlane == CheckStatus::Failed || withdrawal == CheckStatus::Failed;
  }
};

// Where the piers of a wall keep the forces of a design row.
constexpr int GetPierCase(DesignRow row, WDiaphragmMode diaphragm) {
  return static_cast<int>(row) + (diaphragm == WDiaphragmMode::Rigid ? 4 : 0);
}

struct WallResults {
  std::vector<SegmentResults> segments;
  WWallPiers piers;                   // of force-transfer walls
  ByCase<std::vector<float>> across;  // what walls above bring down across each of their openings
  ByCase<WallDesign> designs;
  WallDesign cladding;            // of an outer wall that is no shear wall, for the wind on it
  ByCase<float> rigidityFactors;  // per length

  // Whether any segment is long enough, and sheathed, to resist some force.
  bool HasCountedSegment() const;
};
