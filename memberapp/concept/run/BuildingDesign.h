#pragma once
// Finds a section for each design group of a building. The weight that a member hands down is that of
// its group's final section, which is known only after the lowest level of the group. So the loads are
// handed down again until no weight changes.
#include <set>

#include "memberapp/concept/run/ColumnStance.h"
#include "memberapp/concept/run/GroupSizing.h"

struct SizedTask {
  MemberTask task;
  // The result of the design. Null if the user excluded the group from the design, or if the member has no loads.
  const SizedMember* sized = nullptr;
};
// A member that fails in bearing with the section of its group: either its own wood is crushed
// at a support, or the wood of the support.
struct FailedBearing {
  PlanItem member;
  FailedBearingRatio worst;
  MemberTask::Support support{};  // the support at which the bearing fails
};

// Members that would fail if an assumption of the design didn't hold, with the ratio that they would have.
struct WeakMembers {
  using Ratios = std::vector<std::pair<PlanItem, float>>;
  // Adds a member with this ratio to a list, or raises the ratio that it has there. Leaves out ratios up to 1.
  static void Note(Ratios& members, PlanItem member, float ratio);

  Ratios belowHangingJoists;  // beams that fail in shear if the joists hang on their sides
  Ratios belowWideJoists;     // members that fail if a joist that is far from the others lies where it loads them most
  Ratios meetingJoists;       // joists that meet others on a wall or beam, and fail if each has half of its width
  // Columns that pass if their load is eccentric along d, and fail if it is eccentric along b: the beams on them are
  // wider than b, or run in two directions.
  Ratios belowWiderBeams, belowCorners;
  // Canada: members that pass because their live load doesn't act together with snow, and that would fail if it did.
  std::set<PlanItem> apartFromSnow;
};

// A beam that needs more than half of a column's top, because the beam that meets it there needs less.
struct UnevenJoint {
  PlanItem beam, column;
  float length = 0;  // bearing length of the beam on the column
};

// The tasks of one item of the plan. A task is a single member with its loads. A beam is one task, but an area has a
// task for each joist that is designed, and a joist may have several load cases.
using SizedTasks = std::span<const SizedTask>;

// Returns the task that needs the strongest section. If a joist inside its area and an outer joist need the same
// section, and their ratios look alike in the report, returns the outer one: before an inner joist is opened as a
// document, the user is asked whether that is wanted.
const SizedTask& FindGoverningTask(SizedTasks tasks);
// Returns the outer joist on this side of its area, in its governing load case, or null if there is none.
const SizedTask* FindOuterJoist(SizedTasks tasks, JoistSide side);

class BuildingDesign {
 public:
  // Copies the plan, updates the supports of its members, and clears the sections of its design groups. Designs nothing
  // yet. The caller has to apply `settings` with an AppliedSettings object first.
  BuildingDesign(const ConceptPlan& plan, const WSSettings& settings, MErrorArray& log,
                 const ConceptProgress& progress);

  // The following functions return false if the user cancels. SizeGroups finds the sections of all groups. Before that,
  // each member was designed with a section of its own. CheckMembers designs it again with the section of its group.
  // FindSections is the first part of SizeGroups: it finds the sections and `failedBearings`, but no other weak
  // members.
  bool FindSections(int stageText);
  bool SizeGroups(int stageText);
  bool CheckMembers(int stageText);
  void ExplainGroups();
  bool Tell(int stageText);

  bool ListsOwnSections() const { return settings.preferences.MemberResults && settings.preferences.DesignByMember; }
  const GroupOutcome& GetOutcome(int group) const;  // returns the final section of a group
  // Returns the section with which this member is checked. This is the final one of its group, unless
  // `hasSectionOfLevel` is set: then it is the one that the group has on this level.
  const std::optional<WProduct>& GetSection(const MemberTask& task) const {
    return GetSection(task.record.group, task.record.level, task.hasSectionOfLevel);
  }
  // Returns the members of the plan from the top level down. Each has one or more tasks: a task is a single
  // column, stud, beam or joist with its loads.
  std::vector<SizedTasks> GetMembers() const;
  // Returns the members whose own weight isn't part of the loads, because no section was found.
  std::vector<PlanItem> FindWeightlessMembers() const;
  // Returns the members whose bearings can't be fully checked, because the size of a member below isn't known.
  std::vector<PlanItem> FindUncheckedBearings() const;
  bool LeansUnchecked(const MemberTask& task) const;
  // Returns the document of a single member, with the section of its design group. If the reports list a section for
  // each member instead, the document leaves the section open, and its own design finds it. `own`: the result for the
  // section that suits this member alone. If that section fails in bearing, the document gets it as chosen by the user.
  MemberContent MakeContent(const MemberTask& task, const SizedMember* own = nullptr) const;
  // Returns the columns of a level that have to be placed with their depth d along the beams on them or below them.
  std::vector<PlanItem> FindColumnsAlongBeams(int level) const;
  // Stores the sections that this design has found. They go into the design groups of the plan `target`.
  void StoreOutcomes(ConceptPlan& target) const;

  ConceptPlan plan;  // copy of the plan with updated supports
  const WSSettings& settings;
  // The section of each group after the design of each level, by level and group number. The design goes from the top
  // level down, and replaces the section of a group if its members on a lower level need a stronger one. Levels without
  // loaded members of the group are missing.
  std::vector<std::map<int, GroupOutcome>> outcomes;
  std::vector<int> bentAreas;                 // joist areas whose corners lie in no common plane
  std::vector<FailedBearing> failedBearings;  // members that fail in bearing, from the top level down
  WeakMembers weak;                           // with the sections of their groups
  // The results by member may list the section that suits each member alone. These members are weak with such sections,
  // or fail in bearing with a greater ratio than with those of their groups, since their supports may be narrower.
  WeakMembers weakAlone;
  WeakMembers::Ratios failedAlone;
  std::vector<UnevenJoint> unevenJoints;
  // Canada: columns below wider beams or corners whose load is only checked for eccentricity along their depth d.
  std::set<PlanItem> uncheckedAlongWidth;
  // Warnings about the sections of a design group with a user's own material, such as missing values. By group number.
  std::map<int, std::vector<std::string>> warningsOfOwnMaterials;
  // By group number: why no section passes, and which change would help. Groups of built-up beams with many plies are
  // listed too, if fewer plies pass with another setting. ExplainGroups finds these texts.
  std::map<int, std::string> explanations;
  LoadPath path;

 private:
  struct GroupWalk {
    GroupSizing sizing;
    int lowestLevel = 0;
    // Weight per length that the group's members hand down, one value for each level.
    std::vector<float> weights{};
  };
  using GroupWalks = std::map<int, GroupWalk>;
  std::optional<float> SizeGroup(int group, const std::vector<MemberTask>& tasks, GroupWalks& walks);
  bool ConcludeGroup(int group, GroupWalk& walk);
  void ResetGroups();
  void NoteLeaningProducts(int group, const std::vector<MemberTask>& tasks);
  void StartStage(int stageText);
  bool Step(const MemberTask& task);
  void AddFactoredReactions();
  const std::optional<WProduct>& GetSection(int group, int level, bool ofLevel) const;
  struct Size {
    float width = 0, depth = 0;
  };
  Size GetSize(int group, int level, bool ofLevel) const;
  Size GetSize(PlanItem member, bool ofLevel) const;
  Size GetSizeAlongBeams(PlanItem column, bool ofLevel) const;
  const IProduct* FindSection(const MemberTask& task) const;
  bool HasSection(PlanItem member, bool ofLevel) const;
  ColumnTop GetColumnTop(PlanItem column, bool ofLevel) const;
  ColumnStance FindStance(PlanItem column, bool ofLevel) const;
  bool StandsWithDepthAlong(PlanItem column, PlanItem beamBelow, bool ofLevel) const;
  const SizedMember* DesignAlongWidth(const MemberTask& column, const IProduct& section);
  std::optional<PlanItem> FindFailingBelowBeams(std::span<const MemberTask> columns, const IProduct& section,
                                                bool ofLevel);
  bool PassesBelowBeams(std::vector<MemberTask>& columns, const IProduct& section);
  bool PassesOnBeams(const std::vector<MemberTask>& columns, const IProduct& section);
  bool EnlargeColumns(int group);
  bool EnlargeColumns();
  void CheckColumnsAlongWidth();
  void FindUnevenJoints();
  void SetLowerSupport(const MemberTask& task, MemberTask::Support& beam) const;
  void SetSupportSizes(MemberTask& task) const;
  void SetSupportSizes(std::vector<SizedTask>& tasks);
  void SetSupportSizes();
  bool HasSectionsOfLevels() const;
  std::vector<SizedTask> MakeTasksOfLevels();
  FailedBearingRatio FindFailedBearing(const SizedTask& one);
  void FindFailedBearings();
  void FindBeamsBelowJoists(const std::vector<SizedTask>& tasks, WeakMembers& found);
  void FindMembersBelowWideJoists(const std::vector<SizedTask>& tasks, WeakMembers& found);
  void FindMeetingJoists(const std::vector<SizedTask>& tasks, WeakMembers& found);
  void FindMembersApartFromSnow(const std::vector<SizedTask>& tasks, WeakMembers& found);
  void FindWeakMembers(const std::vector<SizedTask>& tasks, WeakMembers& found);
  void ChooseOwnSection(SizedTask& one);
  void ChooseOwnSections();
  void CheckOwnSections();
  void FindWarningsOfOwnMaterials();
  std::string ExplainGroup(int group) const;

  const ConceptProgress& progress_;
  const std::function<bool()> goOn_ = [this] { return Tell(stage_); };
  MemberDesigner designer_;
  int stage_ = 0, done_ = 0, total_ = 0;
  bool cancelled_ = false;
  PlanItem current_;
  // The sections of the results by member, while members are checked with them. Empty: the members have the section of
  // their group.
  std::map<PlanItem, WProduct> ownSections_;
  std::map<PlanItem, ColumnTop> columnTops_;
  // By level and group number: the section from which on the beams on the columns of a group pass in bearing.
  std::map<std::pair<int, int>, WProduct> leastColumns_;
  std::vector<SizedTask> tasks_;        // tasks of the last iteration of SizeGroups
  std::map<int, GroupOutcome> finals_;  // results of the last iteration of SizeGroups, by group number
};
