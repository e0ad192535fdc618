#pragma once
// Results of a shear line on one level, in stored units.
#include <array>
#include <vector>

#include "building/lateral/results/WallResults.h"

struct LineLevelResults {
  // The stretch from outer wall to outer wall. The diaphragm brings force to the line along all
  // of it, even where the line has no walls.
  float start = 0, length = 0;
  float wallLength = 0;  // total length of the line's shear walls
  // Length of all segments that resist force, by WForceGroup.
  std::array<float, 2> sheathedLength{};
  // Sheathed length for strength, by WForceGroup: narrow segments count with less than their length.
  std::array<float, 2> effectiveLength{};
  ByCase<float> force;                // total force on the line
  ByCase<WLateralCase> forceCase;     // lateral case that causes the force
  ByCase<WLoadPattern> forcePattern;  // load pattern that causes the force
  ByCase<float> unitShear;            // force over sheathed length
  ByCase<float> diaphragmShear;       // force over `length`
  ByCase<float> collectorForce;
  // Design pressure on cladding: [0 suction, 1 the larger of pressure and suction][WLoadEnd]. End is
  // the end zone, Start is the interior zone.
  std::array<std::array<float, 2>, 2> claddingPressure{};
  ByCase<float> outOfPlaneForce, anchorageForce;  // US: seismic forces perpendicular to the walls, per length
  ByCase<ByUse<bool>> notConverged;               // true: no stable way was found to share the force among the walls
  std::optional<ByCase<WallDesign>> design;       // only if the line is designed as one wall

  float GetSheathedLength(DesignRow row) const { return sheathedLength[static_cast<size_t>(GetGroup(row))]; }
  float GetEffectiveLength(DesignRow row) const { return effectiveLength[static_cast<size_t>(GetGroup(row))]; }
};

struct LineResults {
  std::vector<LineLevelResults> levels;  // [level - 1]
  // The seismic forces of the line on one level with accidental eccentricity to both sides, for the torsion results.
  struct SeismicTorsion {
    int side = -1;  // 0: the positive eccentricity governs; 1: the negative one
    float governing = 0, opposite = 0;
  };
  std::vector<std::array<SeismicTorsion, 2>> torsion;  // [level - 1][side from which the force acts]
};

// The design row with the larger force.
struct GoverningRow {
  DesignRow row = DesignRow::SeismicSide1;
  bool shared = false;  // true: another design row has the same force
};
// Returns the design row that governs if `question` is GoverningWind, GoverningSeismic or Governing. Any
// other case returns its own row. `windToSeismic`: the design setting by which wind forces are divided
// before they are compared with seismic forces.
GoverningRow FindGoverningRow(const LineLevelResults& line, WLateralCase question, WDiaphragmMode diaphragm,
                              float windToSeismic);
