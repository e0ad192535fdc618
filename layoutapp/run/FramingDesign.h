#pragma once
// Designs the beams, columns, joists and studs of a building as if each had a document of its own. The loads are those
// that were entered on the member, and all that reach it from above.
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "building/loadpath/LoadsDown.h"
#include "common/errors/MError.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/document/LayoutSelection.h"
#include "layoutapp/run/WallForcesDown.h"
#include "memberapp/document/MemberContent.h"
#include "memberapp/document/Run.h"

struct FramingMemberDesign {
  FramingPart part;
  std::string name;
  int count = 1;       // number of joists or studs that are alike, including this one
  RunResults results;  // results of the member's design, including its report
  std::string notices;
  float uplift = 0;           // greatest factored uplift at a support
  int studsBelow = 0;         // for lintels: studs that are needed below each end
  std::string tooSmallBelow;  // names of supports that are too small for the member to bear on

  bool Passed() const;               // false also with uplift, since the fastening isn't known
  std::string DescribeName() const;  // returns the name, and the number of members that are like it
};

struct FramingDesign {
  bool cancelled = false;  // true: stopped by the user, and everything else is incomplete
  std::string refusal;     // why nothing was designed; empty when something was
  FramingLoads loads;
  std::vector<FramingMemberDesign> members;
  std::vector<LateralLoads> lateral;    // wind and seismic forces of shear walls, not in `loads`
  std::set<std::string> shearWalls;     // shear walls that stand on the designed members, if their forces aren't known
  std::vector<std::string> weightless;  // members without a section, whose weight no load includes

  bool Passed() const;
  std::string Describe(bool faultsOnly = false) const;  // the verdicts and what is missing, for the user
};

// Called before each member, first while loads are taken down and then for its design. Returns false to cancel.
using FramingProgress = std::function<bool(const std::string& name)>;

struct FramingRunInput {
  std::string baseName = {};  // path of the result files without extension; empty: none are written
  FramingProgress progress = {};
  std::shared_ptr<const BuildingDesignResults> walls =
      {};           // the design of this building's shear walls, if there is one
  int framed = -1;  // index of the selected stud or joist in the first part: it is designed first
};

// Designs members: in a joist area its joists, in a wall its studs and lintels. The structure must have framing, which
// it always has in a program that frames buildings.
FramingDesign DesignFraming(const LayoutContent& content, const LayoutSettings& settings,
                            const std::vector<FramingPart>& parts, const FramingRunInput& input = {});

// Returns the loads that the framing of the building brings down to the foundation. Designs no members.
FramingDesign TakeFramingLoadsDown(const LayoutContent& content, const LayoutSettings& settings,
                                   const FramingRunInput& input = {});

// Returns the report of a run: the loads on the foundation, and each member with its own report.
std::string WriteFramingReport(const FramingDesign& design);

// Returns the beams, columns, joist areas and walls that are selected in the plan. Without a selection, returns
// everything on the level that the current action edits.
std::vector<FramingPart> GetPartsToDesign(const LayoutContent& content, const LayoutSelection& selection);

// Returns the document of one member. `carried`: loads from above, in addition to those that were entered on it.
MemberContent MakeMemberContent(const WMember& member, const CarriedLoads& carried, const WSSettings& settings);
