#pragma once
// The Run of a concept: hands the loads down from the roof to the ground, sizes each design group and writes the
// reports; and the way of one member, with its loads, into beam or column mode.
#include <functional>
#include <map>
#include <optional>

#include "common/documents/ResultFiles.h"
#include "member/records/ConceptOutcome.h"
#include "memberapp/concept/ConceptContent.h"
#include "memberapp/concept/JoistAreas.h"
#include "memberapp/document/MemberContent.h"
#include "memberapp/document/Run.h"

class MErrorArray;

// Unfactored, downwards positive, by WMemberLoadType from Dead to Impact.
using LoadsByType = std::array<float, 9>;

// What a column or wall that stands on the ground passes on.
struct BaseReaction {
  LoadsByType total{};     // force
  LoadsByType peak{};      // a column: the same; a wall: the greatest force per length
  float factored = 0;      // the greatest of all load combinations, in the unit of `peak`
  float uplift = 0;        // the least of them, where that is negative
  LoadsByType reversed{};  // winds and earthquakes that press and lift: the most that acts against `peak`, in its unit
};

// What the design of one column, wall, beam or joist gave.
struct ConceptMemberResult {
  PlanItem item;
  std::optional<JoistSide> side;  // of a joist that is one of the outermost of its area
  std::string section;            // "2-2x10"; empty: none was found
  GoverningCheck governing;
  std::vector<float> ratios;  // see GetListedRatios
  float failedBearing = 0;    // see GetFailedBearingRatio
  bool passed = false;
};

struct LoadWithoutReceiver {
  std::string name;
  int level = 0;
  WMemberLoadType type = WMemberLoadType::Dead;
  float force = 0;  // the part of it that no member takes
};

struct ConceptResults {
  RunOutcome outcome = RunOutcome::NotRun;    // Done also where a group found no section: the report says so
  std::map<int, BaseReaction> baseReactions;  // by slot of `verticals`. Stale once the plan is edited: drop them then
  std::vector<ConceptMemberResult> members;
  std::vector<LoadWithoutReceiver> lostLoads;
  std::vector<PlanItem> weightless;  // members without a section: their own weight is in no load and no reaction
  // By ResultFile: DesignReport by group, CheckReport by member, Listing the materials. Empty: not available.
  std::array<std::string, 3> texts, paths;
  DesignMarks marks;    // of what was designed; whoever runs it sets them
  WSSettings settings;  // with which the reports were written, or read

  bool IsAvailable(ResultFile file) const { return !GetText(file).empty(); }
  const std::string& GetText(ResultFile file) const { return texts.at(static_cast<size_t>(file)); }
};

// Told before each member, with the text of the stage; false cancels.
using ConceptProgress = std::function<bool(const std::string& stage, int done, int total)>;

bool CanRunConcept(const ConceptContent& content);  // whether the command is enabled

// The design groups of the content keep the sections found; a refused run, or one cancelled while the groups are sized,
// changes nothing. `documentPath`: beside which the reports go; empty writes no file. Reasons and warnings go to the
// log, for the caller to show.
ConceptResults RunConcept(ConceptContent& content, const WSSettings& application, const std::string& documentPath,
                          MErrorArray& log, const ConceptProgress& progress = {});
// Puts the reports and marks of these results in the place of the old ones.
void SaveConceptResults(const ConceptContent& content, const WSSettings& application, const std::string& documentPath,
                        ConceptResults& results, MErrorArray& log);
// The reports that an earlier run left on the disk.
ConceptResults ReadConceptResults(const ConceptContent& content, const WSSettings& application,
                                  const std::string& documentPath);

// Why no member can be designed or taken over, as a whole message; empty when nothing is in the way.
std::string FindRunObstacle(const ConceptContent& content);

struct TakeOverOptions {
  JoistSide side = JoistSide::First;  // of a joist area with four corners
  // Is put where a joist within the area needs more than both outer ones; true takes that one.
  std::function<bool(const std::string& question)> takesInnerJoist{};
};
// The content of a beam or column document, with the concept's settings; the member's description is its name. It has
// the section of its group, unless the results list the members with their own. Nothing when cancelled or refused.
std::optional<MemberContent> TakeOverMember(const ConceptContent& content, const WSSettings& application,
                                            PlanItem member, const TakeOverOptions& options, MErrorArray& log,
                                            const ConceptProgress& progress = {});
