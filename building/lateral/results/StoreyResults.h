#pragma once
// Results of a storey: the analysis of its lateral forces, its drifts and its checks. Stored units.
#include <array>
#include <vector>

#include "building/lateral/ForceCase.h"

// How the shear lines share the force of a level. Positions are plan coordinates.
struct LevelAnalysis {
  ForceCase force;
  float total = 0;                     // F; its sign shows the direction
  float ownForce = 0, upperForce = 0;  // forces from this level, and from the levels above
  float loadCentre = 0;
  float rigidityCentre = 0;
  float rigidity = 0;                // Kt
  float torsionalRigidity = 0;       // J, from lines in both directions
  float inherentEccentricity = 0;    // e
  float accidentalEccentricity = 0;  // ea
  float amplification = 1;           // Ax, which multiplies ea
  float plainEccentricity = 0;       // ea without Ax
  float checkedEccentricity = 0;     // seismic: for the check of torsion, even if ea is 0
  std::array<float, 2> torsion{};    // torsional moments T- and T+
  bool combined = false;             // torsion includes the moment of forces in the other direction
  // Those forces, towards Side1, that act together with T- and with T+, and the centre of rigidity of their lines.
  std::array<float, 2> across{};
  float acrossCentre = 0;
  float planDimension = 0;  // perpendicular to the force; ea is a share of this
  float planStart = 0;      // coordinate where `planDimension` begins
  struct Line {
    int line = -1;
    float rigidity = 0, location = 0;  // K, and the coordinate of the line
    float direct = 0;                  // share of the force by rigidity
    std::array<float, 2> torsional{};  // force due to the moment T-, and due to T+
    float total = 0;                   // direct force with the torsional force that governs
    float lever = 0;                   // l, distance from the centre of rigidity of this direction
  };
  std::vector<Line> lines;
};

// The centre of the loads on a level in one load case, as a plan coordinate.
struct LoadCentre {
  ForceCase force;
  float ownForce = 0, ownCentre = 0;  // force and centre of the loads on this level only
  float total = 0, centre = 0;        // force and centre with the loads from the levels above
  double moment = 0;                  // moment of `total` about the origin; a couple has a moment, but no centre
};

// The drift of a storey under one design row and diaphragm. Positions are plan coordinates.
struct StoreyDrift {
  ForceCase force;
  bool ofGypsum = false;                    // Canada: drift of walls with gypsum board, which has its own limit
  int line = -1, wall = -1, segment = -1;   // the segment that moves furthest, or whose drift is unknown
  float amplification = 1, importance = 1;  // Cd or Rd Ro, and Ie; 1 for wind
  float constantPart = 0;                   // part due to hold-downs, which isn't amplified
  float elastic = 0, amplified = 0;         // total drift, without and with amplification
  bool atCentre = false;                    // the drift at the centre of mass is judged, not the largest one
  float centreOfMass = 0;                   // US: plan coordinate; the four values below are for this place
  float constantAtCentre = 0, elasticAtCentre = 0, amplifiedAtCentre = 0, riseAtCentre = 0;
  float timesFurther = 1;  // an end of the building beyond the outermost lines moves this many times as far
  float rise = 0;          // height of the wall above its storey, up to a shed roof; raises the drift limit
  float limit = 0;
  bool passed = false;
  float lackingForWeight = 1;  // how many times as stiff the storey has to become to resist P-delta

  float GetJudged() const { return atCentre ? amplifiedAtCentre : amplified * timesFurther; }
  float GetRatio() const { return limit > 0 ? amplified * timesFurther / limit : 0; }
  float GetRatioAtCentre() const { return limit > 0 ? amplifiedAtCentre / limit : 0; }
};

// Canada: the share of a storey's force that gypsum board resists.
struct GypsumShare {
  enum class Applicability : int {
    Applies = 0,
    ManyStoreys,
    HighStorey,
    IgnoredSeismic,
    IgnoredWind,
    Damp,
    UnitFactors
  };
  Applicability state = Applicability::Applies;
  float force = 0, gypsumForce = 0, share = 0, limit = 0;  // share and limit in percent
  float gypsumResistance = 0, otherResistance = 0;
  bool exceeded = false;    // the share exceeds the limit
  bool othersLack = false;  // other materials can't resist what the limit leaves to them
  bool allLack = false;     // all materials together can't resist the force
};

// Drifts of the outermost lines of a storey, under the seismic force from one side
// with accidental eccentricity to one side.
struct TorsionCase {
  DesignRow row = DesignRow::SeismicSide1;
  bool positive = true;  // true if the accidental eccentricity is positive
  struct Edge {
    int line = -1;
    float force = 0;             // the force that deflections are calculated with
    float drift = 0;             // drift within the storey
    float displacement = 0;      // displacement relative to the ground
  } low, high;                   // the lines with the lowest and highest coordinate
  float average = 0, ratio = 1;  // mean drift of the two outermost lines; larger drift over this mean
  float averageDisplacement = 0, amplification = 1;  // US: mean displacement of the two outermost lines, and Ax
};

struct StoreyResults {
  std::vector<LevelAnalysis> levelAnalyses;
  std::vector<LoadCentre> loadCentres;
  std::vector<StoreyDrift> drifts;
  ByCase<std::array<GypsumShare, 2>> gypsum;   // [direction]
  ByCase<std::array<float, 2>> capacity;       // [direction], sum of the shear walls
  ByCase<std::array<float, 2>> capacityRatio;  // [direction], capacity over force
  ByCase<std::array<float, 2>> shear;          // [direction], force on the shear walls
  struct Torsion {                             // torsion in earthquakes, under rigid diaphragms
    float designed = 1, found = 1;   // ratio of the largest drift to the mean, in an earlier cycle and in the last
    float amplification = 1;         // Ax that the design uses
    float foundAmplification = 1;    // Ax that the last cycle requires
    float leastAmplification = 0;    // Ax that an earlier design required in its last cycle; 0: none
    bool designedIrregular = false;  // irregular in an earlier cycle, so designed for accidental torsion
    bool checked = false, irregular = false, extreme = false;
    std::vector<TorsionCase> designedCases, foundCases;
  };
  std::array<Torsion, 2> torsion;  // [direction]
  struct Diaphragm {
    float force = 0, least = 0, greatest = 0, design = 0;  // Fpx and its limits
  };
  std::array<Diaphragm, 2> diaphragm;   // [direction]
  std::array<float, 2> systemLength{};  // [direction], from the first to the last shear wall

  const LevelAnalysis* FindAnalysis(const ForceCase& force) const {
    for (const LevelAnalysis& analysis : levelAnalyses)
      if (analysis.force == force) return &analysis;
    return nullptr;
  }
};
