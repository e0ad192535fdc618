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
  float loadCentre = 0, ownLoadCentre = 0;
  float rigidityCentre = 0;
  float rigidity = 0;                // Kt
  float torsionalRigidity = 0;       // J, of both directions together
  float inherentEccentricity = 0;    // e
  float accidentalEccentricity = 0;  // ea
  float amplification = 1;           // Ax on ea
  float plainEccentricity = 0;       // ea without it
  std::array<float, 2> torsion{};    // T-, T+
  bool combined = false;             // with the moment of the other direction
  float planDimension = 0;           // across the force, which ea is a share of
  struct Line {
    int line = -1;
    float rigidity = 0, location = 0;  // K, and where it stands
    float direct = 0;                  // force by rigidity
    std::array<float, 2> torsional{};  // by T-, by T+
    float total = 0;                   // direct with the torsional one that governs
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

struct StoreyDrift {
  ForceCase force;
  int line = -1, wall = -1, segment = -1;
  float constantPart = 0;  // of hold-downs: not amplified
  float elastic = 0, amplified = 0;
  float atCentreOfMass = 0;
  float limit = 0;
  bool passed = false;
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

struct StoreyResults {
  std::vector<LevelAnalysis> levelAnalyses;
  std::vector<LoadCentre> loadCentres;
  std::vector<StoreyDrift> drifts;
  ByCase<std::array<GypsumShare, 2>> gypsum;   // [direction]
  ByCase<std::array<float, 2>> capacity;       // [direction], of its walls
  ByCase<std::array<float, 2>> capacityRatio;  // over the force
  ByCase<std::array<float, 2>> shear;          // the force in its walls
  struct Torsion {                             // seismic
    float designed = 1, found = 1;             // largest drift over the average
    float amplification = 1;                   // Ax
    bool checked = false, irregular = false, extreme = false;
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
