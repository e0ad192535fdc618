#pragma once
// The verdict on a designed building: what passed, what failed, and where. It comes from the run's findings alone, for
// the whole building; what the report shows of it changes nothing. Summary and closing message take it from here.
#include <string>
#include <vector>

#include "building/lateral/results/BuildingDesignResults.h"

enum class CheckedPart {
  ShearWalls,
  Sheathing,
  Nails,
  Holddowns,
  Compression,
  Drift,
  StoreyStrength,  // of a storey beside that of the next one
  Gypsum,          // Canada, as the next
  Irregularities,
};

// What a check found for the forces of one group, by one diaphragm.
struct CheckVerdict {
  CheckedPart part = CheckedPart::ShearWalls;
  WForceGroup group = WForceGroup::Wind;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;  // Both: it makes no difference

  enum class Outcome {
    Passed,
    Failed,
    NotNeeded,    // no force asks for it
    NotAnalysed,  // by this diaphragm
    NotChecked
  } outcome = Outcome::NotChecked;

  struct Remark {  // the same reason at several places
    std::string reason;
    struct Level {
      int level = 0;
      std::vector<std::string> names = {};  // of walls or lines; none: of the storey itself
    };
    std::vector<Level> levels = {};  // from the lowest
    bool failure = true;             // else a warning
  };
  std::vector<Remark> remarks = {};
};

// Why there are no results for rigid diaphragms under the forces of a group; empty where there are.
std::string DescribeMissingRigid(const BuildingDesignResults& results, WForceGroup group);

// In the order of the report, as far as the building has such loads and diaphragms.
std::vector<CheckVerdict> GetVerdicts(const BuildingDesignResults& results);
// Failures and warnings of no such check: of the building as a whole.
RunFindings GetGeneralFindings(const BuildingDesignResults& results);

// "Level 2: 2-1, 2-3"
std::string WriteLevel(const CheckVerdict::Remark::Level& level);
// The reason, and a line for each level.
std::string WriteRemark(const CheckVerdict::Remark& remark);
// A sentence for each kind of check that failed: on which levels, by which diaphragm, under which loads.
std::vector<std::string> SummariseFailures(const BuildingDesignResults& results);
// Likewise of drifts that are no failure; empty without any.
std::string SummariseDriftRemarks(const BuildingDesignResults& results);
// The whole design in one line, as the report and the closing message begin.
std::string DescribeVerdict(const BuildingDesignResults& results);
// Walls that others design or anchor: whoever reads that all walls pass must know of them. Empty without any.
std::string DescribeWallsOfOthers(const BuildingDesignResults& results);
// What the user is told when the run is over; empty for a design that passes without a warning.
// `ofLoads`: what was found in the loads that it was designed for.
std::string WriteClosingMessage(const BuildingDesignResults& results, const RunFindings& ofLoads = {});
