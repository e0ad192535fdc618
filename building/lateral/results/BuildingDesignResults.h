#pragma once
// The results of a building design, in stored units. They are constant after the run and refer to the copy in
// `structure`: indices and values hold for that copy, whatever the user draws later.
#include <algorithm>
#include <array>
#include <memory>
#include <vector>

#include "building/lateral/RunFinding.h"
#include "building/lateral/RunLoads.h"
#include "building/lateral/results/AnchorageResults.h"
#include "building/lateral/results/Irregularities.h"
#include "building/lateral/results/LineResults.h"
#include "building/lateral/results/SeismicForces.h"
#include "building/lateral/results/StoreyResults.h"
#include "building/lateral/results/WallResults.h"

class WStructure;

enum class LateralOutcome : int { Done, Cancelled, Refused };

// US: redundancy factors rho, by direction and diaphragm.
class RedundancyFactors {
 public:
  float& operator()(int direction, WDiaphragmMode diaphragm) { return values_.at(direction)[Index(diaphragm)]; }
  float operator()(int direction, WDiaphragmMode diaphragm) const { return values_.at(direction)[Index(diaphragm)]; }
  float GetLargest() const { return std::max({values_[0][0], values_[0][1], values_[1][0], values_[1][1]}); }
  bool operator==(const RedundancyFactors&) const = default;

 private:
  static size_t Index(WDiaphragmMode diaphragm) { return diaphragm == WDiaphragmMode::Rigid ? 1 : 0; }
  std::array<std::array<float, 2>, 2> values_{{{1, 1}, {1, 1}}};
};

// The strength of a storey over that of the one above.
struct StoreyStrengthRatio {
  int level = 0, direction = 0;
  DesignRow row = DesignRow::SeismicSide1;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
  float strength = 0, above = 0, ratio = 0;
  float shear = 0, demand = 0;  // force on the storey; force over strength
  bool weak = false, permitted = true;
};

// Canada: strength over force in the second storey, divided by the same ratio in the first.
struct OvercapacityRatio {
  int direction = 0;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
  float ratio = 0;
  bool within = true;  // true: within the limits of the standard
};

// Walls for which the design found the same construction.
struct DesignGroup {
  WallConstruction construction = {};
  std::vector<std::string> standardWalls = {};  // library entries that these walls were made from
  bool cladding = false;                        // designed only for wind perpendicular to the wall
  std::vector<int> walls = {};
};

struct BuildingDesignResults {
  LateralOutcome outcome = LateralOutcome::Refused;
  bool designed = false;  // false: only forces were calculated
  bool passed = false;    // designed, with outcome Done and without failures
  RunFindings findings;
  // Storeys that drift too far under wind until the hold-downs are tightened again when the wood is dry. If there are
  // any, all results for the drift under wind are those after that. Empty: the gap below hold-downs counts.
  RunFindings untilTightened;

  SeismicForces seismic;
  RedundancyFactors redundancy;                              // redundancy factors that the design used
  RedundancyFactors foundRedundancy;                         // redundancy factors that the finished design requires
  std::vector<FoundIrregularity> irregularities;             // one entry for each kind and diaphragm
  std::array<IrregularitySummary, 2> irregularitySummaries;  // for flexible and for rigid diaphragms
  std::vector<StoreyStrengthRatio> storeyRatios;
  std::vector<OvercapacityRatio> overcapacity;
  float largestTorsion = 0;
  struct Possible {
    bool wind = true, seismic = true;
    bool operator[](WForceGroup group) const { return group == WForceGroup::Seismic ? seismic : wind; }
  } rigidPossible;

  std::vector<StoreyResults> storeys;  // [level - 1]
  std::vector<LineResults> lines;      // with the same indices as in `structure`
  std::vector<WallResults> walls;      // with the same indices as in `structure`
  std::vector<HolddownResult> holddowns;
  std::vector<RodResult> rods;
  std::vector<DragStrutResult> dragStruts;
  std::vector<PostResult> posts;
  std::vector<DesignGroup> groups;
  RunLoads loads;  // loads of the last cycle, for the views

  std::shared_ptr<const WStructure> structure;

  LineLevelResults& At(int line, int level) { return lines.at(line).levels.at(level - 1); }
  const LineLevelResults& At(int line, int level) const { return lines.at(line).levels.at(level - 1); }
};
