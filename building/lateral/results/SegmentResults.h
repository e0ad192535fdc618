#pragma once
// A full-height piece of a wall, as designed. Stored units.
#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <string>
#include <vector>

#include "building/lateral/ForceCase.h"

// What a deflection is computed for: sharing a line's force among its walls, or storey drift. In the US wind has a
// lower force for drift.
enum class DeflectionUse : int { Sharing = 0, Drift = 1 };
template <class T>
using ByUse = std::array<T, 2>;  // by DeflectionUse
template <class T>
using BySide = std::array<T, 2>;  // sheathed sides of a wall: 0 outside, 1 inside
template <class T>
using ByEnd = std::array<T, 2>;  // 0 start, 1 far end

// How far the end of a piece lifts under tension: the parts, and da, their sum.
struct EndDisplacement {
  float device = 0;  // elongation and slip of the hold-down, or of a rod and its take-up device
  float rod = 0, anchorSlip = 0, shrinkage = 0, crushing = 0, clearance = 0, extra = 0;
  float total = 0;
  float slack = 0;  // what of it comes as soon as the end is pulled, however weakly
  // What they follow from.
  std::string product;                 // the name of the hold-down; empty without one
  float tension = 0, compression = 0;  // at the lifted end, and at the pressed one
  float capacity = 0, atCapacity = 0;  // of the hold-down, and how far it gives way there
  float fastenerLoad = 0;              // of a bolt or nail between hold-down and studs
  bool slipOutOfTable = false;         // that exceeds the load of the slip formula
  float bearing = 0;                   // resistance of the plate under the pressed studs
  bool nailed = false;                 // Canada: the panels' nails hold the end, without a hold-down
  float nailStrength = 0;              // of one of them
};

enum class DeflectionEquation : int { None = 0, ThreeTerm = 1, FourTerm = 2, Stated = 3, PierAverage = 4 };

// Which sides the three-term equation counts where they are built differently.
enum class DeflectionSides : int { Both = 0, TwiceWeaker = 1, Stronger = 2 };

// The deflection of a piece with each value that its formula takes.
struct DeflectionSteps {
  DeflectionEquation equation = DeflectionEquation::None;
  float unitShear = 0;                  // at the level of the use; of a perforated wall its greatest
  BySide<float> sideShear{};            // what of it each side takes
  BySide<float> unblockedFactor{1, 1};  // US: the shear of a side over this deflects it; Canada: the total is over it
  float height = 0, length = 0;         // h and b
  float modulus = 0, chordArea = 0;     // E, A of the end studs
  BySide<float> panelStiffness{};       // Gvtv or Bv
  BySide<float> apparentStiffness{};    // Ga
  DeflectionSides sides = DeflectionSides::Both;
  int governingSide = -1;                // of them, where not both count
  BySide<float> nailLoad{}, nailSlip{};  // per nail, and en
  BySide<bool> slipOutOfTable{};         // the load per nail exceeds that of the slip formula
  float upperMoment = 0;                 // Canada: from the storeys above
  float bending = 0;                     // the terms
  BySide<float> shear{}, slip{};         // shear and slip of the four-term equation; v h / Ga of the other
  float lever = 0;                       // between the hold-downs
  float holddown = 0;                    // h da / lever
  EndDisplacement endDisplacement;       // da
  bool noPublishedValue = false;         // of a stiffness or a slip: there is no deflection then
  float total = 0;
  // The same once an end lifts that dead load only just holds down; and what of it doesn't grow with the force.
  float onceLifted = 0, constantOnceLifted = 0;
  std::vector<DeflectionSteps> piers;  // beside openings around which forces flow: the terms above are their means
};

struct SegmentEndForces {
  float tension = 0, compression = 0;  // magnitudes, after what dead load takes of them
  float shear = 0;  // what the piece's own shear adds to the tension, before dead load counts; negative: presses
  bool byStrength = false;  // Canada: that shear is what the piece can bear, whatever it has to
  float reserve = 0;        // of dead load beyond what holds the end down: it takes what more shear would lift
  float dead = 0;           // load that holds the end down, with its factor
  int holddown = -2;        // reference number of the product at the tension end; -2 none, -1 the default
  bool restrained = true;   // or held down by dead load alone
};

// Tension is positive. What rounding leaves where dead load just balances the overturning lifts nothing: hold-downs
// would give way under it.
inline void SetEndForce(SegmentEndForces& end, float total) {
  if (std::abs(total) < 1e-4f * std::abs(end.shear)) total = 0;
  end.tension = std::max(total, 0.0f);
  end.compression = std::max(-total, 0.0f);
}

// How the panels of a side buckle, O86 11.5.4; values per length are of the wall's length.
struct PanelBuckling {
  float longer = 0, shorter = 0;                     // a, b: of one panel
  float thickness = 0;                               // t
  float alongGrain = 0, acrossGrain = 0, shear = 0;  // Ba0, Ba90, Bv
  bool substituted = false;                          // these three are those of another panel, which is no stiffer
  float alpha = 0, eta = 0, coefficient = 0;         // Kpb
  float strength = 0, resistance = 0;                // vpb, and factored; 0: doesn't apply
};

// What is designed for, of a force once the ends have taken up their slack and of the one before. They are known to
// some 1 %: less is no difference.
inline float GetGreaterForce(float settled, float tight) {
  return std::abs(tight) > 1.01f * std::abs(settled) ? std::abs(tight) : std::abs(settled);
}

// By design row and diaphragm.
struct SegmentCase {
  bool counts = true;                                          // as a shear wall: aspect ratio, hold-downs
  float length = 0;                                            // sheathed length that counts
  float aspectRatio = 0;                                       // h/b
  float designShear = 0, deflectionShear = 0, driftShear = 0;  // unit shears
  float tightShear = 0;                                        // of design, while nothing is slack at the hold-downs
  float resistance = 0;                                        // per length, with all factors
  float force = 0, capacity = 0;                               // of the whole piece, the force once ends have moved
  float ratio = 0;                                             // under the greater shear; without a capacity 1e6
  BySide<float> aspectFactor{1, 1};                            // US: of slender pieces, among the other factors
  float holddownFactor = 1;                                    // Jhd
  float upliftRestraint = 0;                                   // Pij
  BySide<float> sideResistance{};                              // what each side has of it, before both are combined
  BySide<PanelBuckling> buckling;                              // Canada
  ByEnd<SegmentEndForces> ends;                                // of level Design
  ByEnd<SegmentEndForces> deflectionEnds;                      // of the forces that deflections are computed for
  ByUse<DeflectionSteps> deflection;
  float stiffness = 0;  // force over deflection

  float GetCountedLength() const { return counts ? length : 0; }
  float GetGreaterShear() const { return GetGreaterForce(designShear, tightShear); }
};

struct SegmentResults {
  int index = 0;
  float start = 0, end = 0;  // along the wall's line
  float height = 0;
  ByEnd<int> endStuds{2, 2};
  ByCase<SegmentCase> cases;

  float GetLength() const { return end - start; }
};
