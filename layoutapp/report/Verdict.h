#pragma once
// The verdict on a designed building: what passed, what failed, and where. It depends only on the run's findings, and
// is for the whole building, whatever the report shows of it. Summary and closing message use it.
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
  StoreyStrength,  // the strength of a storey, compared with that of the next storey
  Gypsum,          // Canada: the share of the seismic force that gypsum board resists
  // Canada: irregularities that the code forbids
  Irregularities,
};

// The result of a check for one kind of force and one kind of diaphragm.
struct CheckVerdict {
  CheckedPart part = CheckedPart::ShearWalls;
  WForceGroup group = WForceGroup::Wind;
  WDiaphragmMode diaphragm = WDiaphragmMode::Flexible;  // Both: the result doesn't depend on the diaphragm

  enum class Outcome {
    Passed,
    Failed,
    NotNeeded,    // there is no force that requires this check
    NotAnalysed,  // there was no analysis with this kind of diaphragm
    NotChecked
  } outcome = Outcome::NotChecked;

  struct Remark {  // a failure or warning, with all places that have it
    std::string reason;
    struct Level {
      int level = 0;
      std::vector<std::string> names = {};  // names of walls or lines; empty: the remark is about the whole storey
    };
    std::vector<Level> levels = {};  // from the lowest level to the highest
    bool failure = true;             // true: a failure; false: a warning
  };
  std::vector<Remark> remarks = {};
};

// Returns why there are no results for rigid diaphragms under the forces of a group; empty if there are some.
std::string DescribeMissingRigid(const BuildingDesignResults& results, WForceGroup group);

// Returns the verdicts in the order of the report, for the loads and diaphragms that the building has.
std::vector<CheckVerdict> GetVerdicts(const BuildingDesignResults& results);
// Returns the failures and warnings that concern the whole building, and belong to none of the checks in GetVerdicts.
RunFindings GetGeneralFindings(const BuildingDesignResults& results);

// "Level 2: 2-1, 2-3"
std::string WriteLevel(const CheckVerdict::Remark::Level& level);
// Writes the reason for a failure or warning, and then a line for each level that has it.
std::string WriteRemark(const CheckVerdict::Remark& remark);
// Writes a sentence for each kind of check that failed: on which levels, with which diaphragm, under which loads.
std::vector<std::string> SummariseFailures(const BuildingDesignResults& results);
// Writes a sentence on large drifts that are no failure, in the form of SummariseFailures; empty if there are none.
std::string SummariseDriftRemarks(const BuildingDesignResults& results);
// Describes the whole design in one line, with which the report and the closing message begin.
std::string DescribeVerdict(const BuildingDesignResults& results);
// Describes walls that others design or anchor: whoever reads that all walls pass must know of them. Empty without any.
std::string DescribeWallsOfOthers(const BuildingDesignResults& results);
// Returns the message to the user after the run; empty for a design that passes without a warning. `ofLoads`: findings
// in the loads that the building was designed for.
std::string WriteClosingMessage(const BuildingDesignResults& results, const RunFindings& ofLoads = {});
