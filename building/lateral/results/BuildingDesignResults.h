#pragma once
// What a building design found. Constant once the run is over, with the structure that was designed: positions and
// values hold for that copy, whatever is drawn since. Stored units.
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

// Redundancy, US: rho by direction and diaphragm.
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
  float shear = 0, demand = 0;  // the storey's force, and over its strength
  bool weak = false, permitted = true;
};

// Canada: the over-capacity of the second storey over that of the first.
struct OvercapacityRatio {
  int direction = 0;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;
  float ratio = 0;
  bool within = true;  // what the standard admits
};

// Walls that came out alike.
struct DesignGroup {
  WallConstruction construction = {};
  std::vector<std::string> standardWalls = {};  // of the library, that its walls were made from
  bool cladding = false;                        // designed for out-of-plane wind alone
  std::vector<int> walls = {};
};

struct BuildingDesignResults {
  LateralOutcome outcome = LateralOutcome::Refused;
  bool designed = false;  // forces alone otherwise
  bool passed = false;    // designed, Done and no finding of severity Failure
  RunFindings findings;

  SeismicForces seismic;
  RedundancyFactors redundancy;                              // designed with
  RedundancyFactors foundRedundancy;                         // that the design calls for
  std::vector<FoundIrregularity> irregularities;             // each kind for each diaphragm
  std::array<IrregularitySummary, 2> irregularitySummaries;  // flexible, rigid
  std::vector<StoreyStrengthRatio> storeyRatios;
  std::vector<OvercapacityRatio> overcapacity;
  float largestTorsion = 0;
  struct Possible {
    bool wind = true, seismic = true;
    bool operator[](WForceGroup group) const { return group == WForceGroup::Seismic ? seismic : wind; }
  } rigidPossible;

  std::vector<StoreyResults> storeys;  // [level - 1]
  std::vector<LineResults> lines;      // as the structure's
  std::vector<WallResults> walls;      // likewise
  std::vector<HolddownResult> holddowns;
  std::vector<RodResult> rods;
  std::vector<DragStrutResult> dragStruts;
  std::vector<PostResult> posts;
  std::vector<DesignGroup> groups;
  RunLoads loads;  // for the views

  std::shared_ptr<const WStructure> structure;

  LineLevelResults& At(int line, int level) { return lines.at(line).levels.at(level - 1); }
  const LineLevelResults& At(int line, int level) const { return lines.at(line).levels.at(level - 1); }
};
