#pragma once
// Designs the beams, columns, joists and studs of a building as documents of their own would be: with the loads that
// were entered on them and all that reaches them from above.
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
  int count = 1;       // of joists and studs that are alike and carry the same, this one among them
  RunResults results;  // with the report
  std::string notices;
  float uplift = 0;           // off one of its supports: the greatest, with its load factors
  int studsBelow = 0;         // lintels: on which each end has to bear
  std::string tooSmallBelow;  // what was found for its own loads, and doesn't suffice as a bearing

  bool Passed() const;               // nothing knows what holds it down, so it does not where it is lifted
  std::string DescribeName() const;  // with the number of those that are alike
};

struct FramingDesign {
  bool cancelled = false;  // by the user: all else is incomplete
  std::string refusal;     // why nothing was designed; empty when something was
  FramingLoads loads;
  std::vector<FramingMemberDesign> members;
  std::vector<LateralLoads> lateral;    // of shear walls: beside `loads`
  std::set<std::string> shearWalls;     // whose forces are not known, and that stand on what was designed
  std::vector<std::string> weightless;  // no section was found for them, so their own weight is in no load

  bool Passed() const;
  std::string Describe(bool faultsOnly = false) const;  // the verdicts and what is missing, for the user
};

// Told before each member, first while loads are taken down and then for its design; false cancels.
using FramingProgress = std::function<bool(const std::string& name)>;

struct FramingRunInput {
  std::string baseName = {};  // of the result files; empty writes none
  FramingProgress progress = {};
  std::shared_ptr<const BuildingDesignResults> walls =
      {};           // the design of this building's shear walls, if there is one
  int framed = -1;  // a member of the first part, a wall or joist area: it comes first
};

// Designs the joists of a joist area, the studs and lintels of a wall. The structure must be framed, as every structure
// of a program is that frames buildings.
FramingDesign DesignFraming(const LayoutContent& content, const LayoutSettings& settings,
                            const std::vector<FramingPart>& parts, const FramingRunInput& input = {});

// Without a design of members: only what stands on them.
FramingDesign TakeFramingLoadsDown(const LayoutContent& content, const LayoutSettings& settings,
                                   const FramingRunInput& input = {});

// All about the run, as text: the loads on the foundation, each member with its report.
std::string WriteFramingReport(const FramingDesign& design);

// What is selected in the plan: beams, columns, and the joists and studs of areas and walls. Without a selection all
// that the present action edits on the level.
std::vector<FramingPart> GetPartsToDesign(const LayoutContent& content, const LayoutSelection& selection);

// The document of one member. `carried`: beside what was entered on it.
MemberContent MakeMemberContent(const WMember& member, const CarriedLoads& carried, const WSSettings& settings);
