#pragma once
// Results of a full-height wall segment, in stored units.
#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <string>
#include <vector>

#include "building/lateral/ForceCase.h"

// What a deflection is calculated for: to share the force of a line among its walls, or to find the storey drift. Both
// are the same in earthquakes. Under wind, drift is that of the service wind, which lifts fewer wall ends.
enum class DeflectionUse : int { Sharing = 0, Drift = 1 };
template <class T>
using ByUse = std::array<T, 2>;  // by DeflectionUse
template <class T>
using BySide = std::array<T, 2>;  // sheathed sides of a wall: 0 outside, 1 inside
template <class T>
using ByEnd = std::array<T, 2>;  // 0: start, 1: end

// How far the end of a segment lifts under tension: the components, and their sum da.
struct EndDisplacement {
  float device = 0;  // elongation and slip of the hold-down, or of a rod and its take-up device
  float rod = 0, anchorSlip = 0, shrinkage = 0, crushing = 0, clearance = 0, extra = 0;
  float total = 0;
  float slack = 0;    // part that occurs under any tension, however small
  float assumed = 0;  // movement of a hold-down for which nothing is published; the wall fails
  // The values from which the parts of this displacement were calculated.
  std::string product;                 // name of the hold-down; empty if there is none
  float tension = 0, compression = 0;  // at the lifted end, and at the compressed end
  float capacity = 0, atCapacity = 0;  // capacity of the hold-down, and its elongation at that force
  float fastenerLoad = 0;              // force on each bolt or nail between hold-down and studs
  bool slipOutOfTable = false;         // the fastener load is beyond the range of the slip formula
  float bearing = 0;                   // resistance of the plate under the compressed studs
  bool nailed = false;                 // Canada: nails of the panels restrain the end, without a hold-down
  float nailStrength = 0;              // strength of one panel nail that restrains the end
};

enum class DeflectionEquation : int { None = 0, ThreeTerm = 1, FourTerm = 2, Stated = 3, PierAverage = 4 };

// The sides that the three-term equation counts if they are built differently.
enum class DeflectionSides : int { Both = 0, TwiceWeaker = 1, Stronger = 2 };

// The deflection of a segment, with each value in its formula.
struct DeflectionSteps {
  DeflectionEquation equation = DeflectionEquation::None;
  float unitShear = 0;        // unit shear that causes this deflection; perforated wall: the largest
  BySide<float> sideShear{};  // share of the unit shear that each side resists
  // Unblocked panels: divides the shear of a side (US) or the total deflection (Canada).
  BySide<float> unblockedFactor{1, 1};
  float height = 0, length = 0;       // h and b
  float modulus = 0, chordArea = 0;   // E, A of the end studs
  BySide<float> panelStiffness{};     // Gvtv or Bv
  BySide<float> apparentStiffness{};  // Ga
  DeflectionSides sides = DeflectionSides::Both;
  int governingSide = -1;                // the side that counts, if only one does
  BySide<float> nailLoad{}, nailSlip{};  // load of each nail, and its slip en
  BySide<bool> slipOutOfTable{};         // the load of a nail is beyond the range of the slip formula
  float upperMoment = 0;                 // Canada: moment from the storeys above
  float bending = 0;                     // bending term of the deflection equation
  BySide<float> shear{}, slip{};         // terms of the four-term equation; three-term: `shear` is v h / Ga
  float lever = 0;                       // distance between the hold-downs
  float holddown = 0;                    // hold-down term of the deflection equation, h da / lever
  EndDisplacement endDisplacement;       // da
  bool noPublishedValue = false;         // a stiffness or slip isn't published: there is no deflection
  float total = 0;
  // Dead load only just holds down an end of the segment. `onceLifted`: the total deflection after this end has lifted.
  // `constantOnceLifted`: the part of that deflection that doesn't grow with the force.
  float onceLifted = 0, constantOnceLifted = 0;
  // Force-transfer walls: the deflections of the piers next to openings. The terms of the segment are their means.
  std::vector<DeflectionSteps> piers;
};

struct SegmentEndForces {
  float tension = 0, compression = 0;  // magnitudes, after relief by dead load
  float shear = 0;          // tension that the segment's own shear adds, without dead load; negative: compression
  float above = 0;          // tension that the overturning of the storeys above adds; negative: compression
  bool byStrength = false;  // Canada: `shear` is calculated from the segment's strength, not from its force
  float reserve = 0;        // dead load that is left to resist uplift if the shear increases
  float dead = 0;           // factored load that holds the end down
  int holddown = -2;        // number of the hold-down at the tension end; -2: none, -1: the default
  bool restrained = true;   // true: restrained by a hold-down; false: by dead load only
};

// Stores a total force, positive in tension. If dead load just balances overturning, rounding leaves a tiny force,
// which counts as 0: otherwise hold-downs would elongate under it.
inline void SetEndForce(SegmentEndForces& end, float total) {
  if (std::abs(total) < 1e-4f * std::abs(end.shear)) total = 0;
  end.tension = std::max(total, 0.0f);
  end.compression = std::max(-total, 0.0f);
}

// Buckling of the panels on one side, O86 11.5.4. Values per length refer to the length of the wall.
struct PanelBuckling {
  float longer = 0, shorter = 0;                     // a, b: sides of one panel
  float thickness = 0;                               // t
  float alongGrain = 0, acrossGrain = 0, shear = 0;  // stiffnesses of the panel: axial Ba0 and Ba90, shear Bv
  bool substituted = false;                          // Ba0, Ba90 and Bv are those of another panel, which is no stiffer
  float alpha = 0, eta = 0, coefficient = 0;  // `coefficient`: buckling coefficient Kpb, found from alpha and eta
  float strength = 0, resistance = 0;         // vpb, unfactored and factored; 0: panels needn't be checked for buckling
};

// Returns the force to design for: the larger of the force after hold-downs have taken up their slack and the force
// before. Both are accurate to about 1 %, so smaller differences don't count.
inline float GetGreaterForce(float settled, float tight) {
  return std::abs(tight) > 1.01f * std::abs(settled) ? std::abs(tight) : std::abs(settled);
}

// Results of a segment for one design row and diaphragm.
struct SegmentCase {
  bool counts = true;     // true: the aspect ratio and the hold-downs let the segment count as a shear wall
  float length = 0;       // sheathed length that resists force
  float aspectRatio = 0;  // h/b
  float designShear = 0, deflectionShear = 0, driftShear = 0;  // unit shears
  float tightShear = 0;                                        // design shear while the hold-downs are tight
  float resistance = 0;                                        // strength per length, with all factors
  float force = 0, capacity = 0;     // for the whole segment; `force` acts when the hold-downs are slack
  float ratio = 0;                   // larger unit shear (design or tight) over `resistance`; 1e6 if that is 0
  BySide<float> aspectFactor{1, 1};  // US: for slender segments; included in `resistance`
  float holddownFactor = 1;          // Jhd: below 1 if hold-downs don't restrain the uplift
  float upliftRestraint = 0;         // Pij: the uplift that dead load restrains at the end
  BySide<float> sideResistance{};    // resistance of each side alone
  BySide<PanelBuckling> buckling;    // buckling of the panels on each side, only in Canada
  ByEnd<SegmentEndForces> ends;      // forces at both ends, for the design
  ByUse<ByEnd<SegmentEndForces>> deflectionEnds;  // forces at both ends, for deflections
  ByUse<DeflectionSteps> deflection;
  float stiffness = 0;  // force over deflection

  float GetCountedLength() const { return counts ? length : 0; }
  float GetGreaterShear() const { return GetGreaterForce(designShear, tightShear); }
};

struct SegmentResults {
  int index = 0;
  float start = 0, end = 0;  // coordinates along the wall's line
  float height = 0;
  ByEnd<int> endStuds{2, 2};
  ByCase<SegmentCase> cases;

  float GetLength() const { return end - start; }
};
