#pragma once
// Sizes the groups of a building. Every member hands down the weight of the section that its group has in the end,
// which is known only at the group's lowest level: so the building is walked again until no weight changes.
#include "memberapp/concept/run/GroupSizing.h"

struct SizedTask {
  MemberTask task;
  const SizedMember* sized = nullptr;  // null where nothing is designed: by request, or for lack of any load
};
// A member that crushes the wood below it, or is crushed itself, with the section of its group.
struct FailedBearing {
  PlanItem member;
  float ratio = 0;
};

using SizedTasks = std::span<const SizedTask>;  // of one member of the plan: the joists of an area, the studs of a wall

// The one that needs most. A joist within its area only where it needs clearly more than both outer ones.
const SizedTask& FindGoverningTask(SizedTasks tasks);
const SizedTask* FindOuterJoist(SizedTasks tasks, JoistSide side);  // in the case that governs it; null: there is none

class BuildingDesign {
 public:
  // The settings are those of the document, and applied.
  BuildingDesign(const ConceptPlan& plan, const WSSettings& settings, MErrorArray& log,
                 const ConceptProgress& progress);

  // Each is false when it was cancelled. The first leaves every member with the section that it needs for itself, the
  // second with that of its group.
  bool SizeGroups(int stageText);
  bool CheckMembers(int stageText);
  bool Tell(int stageText);

  bool ListsOwnSections() const { return settings.preferences.MemberResults && settings.preferences.DesignByMember; }
  const GroupOutcome& GetOutcome(int group) const;      // the final one
  std::vector<SizedTasks> GetMembers() const;           // from the top down
  std::vector<PlanItem> FindWeightlessMembers() const;  // whose own weight should go down, and is not known
  bool LeansUnchecked(const MemberTask& task) const;
  // `own`: its design with the section that it needs for itself.
  MemberContent MakeContent(const MemberTask& task, const SizedMember* own = nullptr) const;
  void StoreOutcomes(ConceptPlan& target) const;  // in its design groups

  ConceptPlan plan;  // with its supports brought up to date
  const WSSettings& settings;
  std::vector<std::map<int, GroupOutcome>> outcomes;  // by level, of the groups that have loaded members there
  std::vector<int> bentAreas;                         // joist areas that lie in no plane
  std::vector<FailedBearing> failedBearings;          // from the top down
  LoadPath path;

 private:
  struct GroupWalk {
    GroupSizing sizing;
    int lowestLevel = 0;
    std::vector<float> weights{};  // that were handed down, on each of its levels
  };
  using GroupWalks = std::map<int, GroupWalk>;
  std::optional<float> SizeGroup(int group, const std::vector<MemberTask>& tasks, GroupWalks& walks);
  bool ConcludeGroup(int group, GroupWalk& walk);
  void ResetGroups();
  void NoteLeaningProducts(int group, const std::vector<MemberTask>& tasks);
  void StartStage(int stageText);
  bool Step(const MemberTask& task);
  void AddFactoredReactions();
  void SetWidthsBelowColumns();
  void FindFailedBearings();

  const ConceptProgress& progress_;
  const std::function<bool()> goOn_ = [this] { return Tell(stage_); };
  MemberDesigner designer_;
  int stage_ = 0, done_ = 0, total_ = 0;
  bool cancelled_ = false;
  PlanItem current_;
  std::vector<SizedTask> tasks_;        // of the last walk, as the next
  std::map<int, GroupOutcome> finals_;  // by group
};
