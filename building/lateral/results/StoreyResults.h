#pragma once
// A storey: the analysis of its lateral forces, its drifts and its checks. Stored units.
#include <array>
#include <vector>

#include "building/lateral/ForceCase.h"

// How the force of a level went to its shear lines. Places are coordinates of the plan.
struct LevelAnalysis {
  ForceCase force;
  float total = 0;                     // F, with the sign of its side; of the level itself, and
  float ownForce = 0, upperForce = 0;  // from the levels above
  float loadCentre = 0;
  float rigidityCentre = 0;
  float rigidity = 0;                // Kt
  float torsionalRigidity = 0;       // J, of both directions together
  float inherentEccentricity = 0;    // e
  float accidentalEccentricity = 0;  // ea
  float amplification = 1;           // Ax on ea
  float plainEccentricity = 0;       // ea without it
  float checkedEccentricity = 0;     // that the check for torsion takes, also where ea is 0; seismic
  std::array<float, 2> torsion{};    // T-, T+
  bool combined = false;             // with the moment of the other direction
  float planDimension = 0;           // across the force, which ea is a share of
  float planStart = 0;               // where that begins
  struct Line {
    int line = -1;
    float rigidity = 0, location = 0;  // K, and where it stands
    float direct = 0;                  // force by rigidity
    std::array<float, 2> torsional{};  // by T-, by T+
    float total = 0;                   // direct with the torsional one that governs
    float lever = 0;                   // l, from the centre of the rigidities in its direction
  };
  std::vector<Line> lines;
};

// Where the loads of a case act on a level, as a coordinate of the plan.
struct LoadCentre {
  ForceCase force;
  float ownForce = 0, ownCentre = 0;  // of the level itself
  float total = 0, centre = 0;        // with the levels above
  double moment = 0;                  // of these about the origin; of a couple too, which has no centre
};

// How far a storey leans under one design row and diaphragm. Places are coordinates of the plan.
struct StoreyDrift {
  ForceCase force;
  bool ofGypsum = false;                    // Canada: only walls with gypsum board, which has a limit of its own
  int line = -1, wall = -1, segment = -1;   // that move furthest, or keep the drift from being known
  float amplification = 1, importance = 1;  // Cd or Rd Ro, and Ie; 1 for wind
  float constantPart = 0;                   // of hold-downs: not amplified
  float elastic = 0, amplified = 0;         // the whole of it
  bool atCentre = false;                    // the movement at the centre of mass is judged, not the largest
  float centreOfMass = 0;                   // US, as the next
  float constantAtCentre = 0, elasticAtCentre = 0, amplifiedAtCentre = 0, riseAtCentre = 0;
  float timesFurther = 1;  // as those lines an end of the building moves, which reaches far beyond them
  float rise = 0;  // how far the wall reaches above its storey, up to a shed roof: part of the height that limits drift
  float limit = 0;
  bool passed = false;

  float GetJudged() const { return atCentre ? amplifiedAtCentre : amplified * timesFurther; }
  float GetRatio() const { return limit > 0 ? amplified * timesFurther / limit : 0; }
  float GetRatioAtCentre() const { return limit > 0 ? amplifiedAtCentre / limit : 0; }
};

// Canada: what gypsum board takes of the storey's force.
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
  bool exceeded = false;    // the limit
  bool othersLack = false;  // what the limit leaves to other materials is more than they bear
  bool allLack = false;     // even together
};

// The outermost lines of a storey under the seismic force of one side, with the accidental eccentricity to one side.
struct TorsionCase {
  DesignRow row = DesignRow::SeismicSide1;
  bool positive = true;  // the eccentricity
  struct Edge {
    int line = -1;
    float force = 0;                                 // of the level of deflections
    float drift = 0;                                 // of the storey
    float displacement = 0;                          // from the ground
  } low, high;                                       // by their place in plan
  float average = 0, ratio = 1;                      // of the drifts, the larger over it
  float averageDisplacement = 0, amplification = 1;  // US: Ax
};

struct StoreyResults {
  std::vector<LevelAnalysis> levelAnalyses;
  std::vector<LoadCentre> loadCentres;
  std::vector<StoreyDrift> drifts;
  ByCase<std::array<GypsumShare, 2>> gypsum;   // [direction]
  ByCase<std::array<float, 2>> capacity;       // [direction], of its walls
  ByCase<std::array<float, 2>> capacityRatio;  // over the force
  ByCase<std::array<float, 2>> shear;          // the force in its walls
  struct Torsion {                             // seismic, rigid diaphragms
    float designed = 1, found = 1;             // largest drift over the average, in an earlier cycle and in the last
    float amplification = 1;                   // Ax that it is designed with
    float foundAmplification = 1;              // that the last cycle asks for
    float leastAmplification = 0;              // where an earlier last cycle has asked for more
    bool designedIrregular = false;            // an earlier cycle has shown it: accidental torsion was designed for
    bool checked = false, irregular = false, extreme = false;
    std::vector<TorsionCase> designedCases, foundCases;
  };
  std::array<Torsion, 2> torsion;  // [direction]
  struct Diaphragm {
    float force = 0, least = 0, greatest = 0, design = 0;  // Fpx and its limits
  };
  std::array<Diaphragm, 2> diaphragm;   // [direction]
  std::array<float, 2> systemLength{};  // [direction], of the shear walls

  const LevelAnalysis* FindAnalysis(const ForceCase& force) const {
    for (const LevelAnalysis& analysis : levelAnalyses)
      if (analysis.force == force) return &analysis;
    return nullptr;
  }
};
