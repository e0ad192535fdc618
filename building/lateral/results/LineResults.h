#pragma once
// A shear line on one level. Stored units.
#include <array>
#include <vector>

#include "building/lateral/results/WallResults.h"

struct LineLevelResults {
  // From outer wall to outer wall across the line: the diaphragm gives it force there, also beside its own walls.
  float start = 0, length = 0;
  float wallLength = 0;                    // of its shear walls
  std::array<float, 2> sheathedLength{};   // that counts, by WForceGroup, as it is built
  std::array<float, 2> effectiveLength{};  // what of it gives strength
  ByCase<float> force;                     // on the line
  ByCase<WLateralCase> forceCase;          // the lateral case that it comes from, and
  ByCase<WLoadPattern> forcePattern;       // its pattern
  ByCase<float> unitShear;                 // over the sheathed length
  ByCase<float> diaphragmShear;            // over the length
  ByCase<float> collectorForce;
  // Factored, by WLoadEnd: End the end zone, Start the interior. Suction alone, then the largest of either side.
  std::array<std::array<float, 2>, 2> claddingPressure{};
  ByCase<float> outOfPlaneForce, anchorageForce;  // US, seismic
  ByCase<ByUse<bool>> notConverged;               // the sharing of the force among its walls
  std::optional<ByCase<WallDesign>> design;       // when the line is designed as one wall

  float GetSheathedLength(DesignRow row) const { return sheathedLength[static_cast<size_t>(GetGroup(row))]; }
  float GetEffectiveLength(DesignRow row) const { return effectiveLength[static_cast<size_t>(GetGroup(row))]; }
};

struct LineResults {
  std::vector<LineLevelResults> levels;  // [level - 1]
  // What the seismic forces of the line were with either accidental eccentricity, by level; for torsion.
  struct SeismicTorsion {
    int side = -1;  // 0 the positive eccentricity governs, 1 the negative
    float governing = 0, opposite = 0;
  };
  std::vector<std::array<SeismicTorsion, 2>> torsion;  // [level - 1][0 side 0, 1 side 1]
};

// Which row governs a question: GoverningWind, GoverningSeismic or Governing. Other cases answer themselves.
// `windToSeismic`: of the design settings; wind forces are compared after division by it.
struct GoverningRow {
  DesignRow row = DesignRow::SeismicSide1;
  bool shared = false;  // another row has the same force
};
GoverningRow FindGoverningRow(const LineLevelResults& line, WLateralCase question, WDiaphragmMode diaphragm,
                              float windToSeismic);
