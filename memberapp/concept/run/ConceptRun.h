#pragma once
// Runs the design of a whole building in concept mode: hands the loads down from the roof to the
// ground, finds a section for each design group and writes the reports. Can also open a single member
// with its loads as a document of its own.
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

// Unfactored loads by WMemberLoadType, from Dead to Impact. Downward loads are positive.
using LoadsByType = std::array<float, 9>;

// The loads that a column or wall hands down to the ground.
struct BaseReaction {
  LoadsByType total{};  // forces of the whole column or wall
  LoadsByType peak{};   // of a column: its force; of a wall: the greatest force per length; uplift is negative
  float factored = 0;   // greatest factored load of all load combinations, in the unit of `peak`
  float uplift = 0;     // lowest factored load of all load combinations, if it is negative
  // For winds and earthquakes that act in both directions: the greatest load opposite to `peak`, in the same unit.
  LoadsByType reversed{};
};

// The design results of one column, wall, beam or joist.
struct ConceptMemberResult {
  PlanItem item;
  // For a joist at the edge of its area: which edge. Empty for all other members.
  std::optional<JoistSide> side;
  std::string section;  // as in 2-2x10; empty: none was found
  GoverningCheck governing;
  std::vector<float> ratios;  // design ratios, in the order of the columns in the report by member
  float failedBearing = 0;    // greatest ratio of the bearings; 0 if none of them fails
  bool passed = false;
};

struct LoadWithoutReceiver {
  std::string name;
  int level = 0;
  WMemberLoadType type = WMemberLoadType::Dead;
  float force = 0;  // the part of the load that no member carries
};

struct ConceptResults {
  // RunOutcome::Done if the design is complete, even if it found no section for some groups: the report then says so.
  RunOutcome outcome = RunOutcome::NotRun;
  // Reactions of columns and walls, by their slot in ConceptPlan::verticals. The reactions become invalid when the
  // plan is edited, and have to be deleted then.
  std::map<int, BaseReaction> baseReactions;
  std::vector<ConceptMemberResult> members;
  std::vector<LoadWithoutReceiver> lostLoads;
  std::vector<PlanItem> weightless;  // members without a section: no load or reaction includes their own weight
  // The texts and the paths of the reports, by ResultFile: DesignReport lists results by group, CheckReport by member,
  // and Listing contains the materials. Empty: there is no such report.
  std::array<std::string, 3> texts, paths;
  // These marks show for which plan the results are valid. RunConcept leaves them empty, and the document sets them.
  DesignMarks marks;
  WSSettings settings;  // the settings, such as units, for which the reports are valid

  bool IsAvailable(ResultFile file) const { return !GetText(file).empty(); }
  const std::string& GetText(ResultFile file) const { return texts.at(static_cast<size_t>(file)); }
};

// Called before each member with the text of the present stage. Returns false to cancel the run.
using ConceptProgress = std::function<bool(const std::string& stage, int done, int total)>;

bool CanRunConcept(const ConceptContent& content);  // true: the Run command is enabled

// Designs the building and stores the sections in the design groups of `content`. Nothing changes if the run is
// refused, or cancelled while groups are being sized. `documentPath`: the reports are saved next to this file; empty:
// no files are written. Reasons and warnings go to `log`, and the caller shows them.
ConceptResults RunConcept(ConceptContent& content, const WSSettings& application, const std::string& documentPath,
                          MErrorArray& log, const ConceptProgress& progress = {});
// Saves the reports of these results in place of earlier ones, with the marks that show for which plan they are valid.
void SaveConceptResults(const ConceptContent& content, const WSSettings& application, const std::string& documentPath,
                        ConceptResults& results, MErrorArray& log);
// Reads the reports that an earlier run saved.
ConceptResults ReadConceptResults(const ConceptContent& content, const WSSettings& application,
                                  const std::string& documentPath);

// Returns a message that says why no member can be designed or opened as a document; empty if nothing prevents it.
std::string FindRunObstacle(const ConceptContent& content);

struct TakeOverOptions {
  // For a joist area with four corners: which of its two outer joists the document contains.
  JoistSide side = JoistSide::First;
  // Called if a joist inside the area needs a stronger section than both outer ones. Asks the user which joist the new
  // document shall contain: true for the inner joist, false for the outer joist on `side`.
  std::function<bool(const std::string& question)> takesInnerJoist{};
};
// Returns the content of a Beam or Column document for one member of the plan. The document has the settings of the
// concept, the member's name as its description, and the section of the member's group. If the reports list a section
// for each member, the document has that one. Returns nothing if the user cancels or the member can't be designed.
std::optional<MemberContent> TakeOverMember(const ConceptContent& content, const WSSettings& application,
                                            PlanItem member, const TakeOverOptions& options, MErrorArray& log,
                                            const ConceptProgress& progress = {});
