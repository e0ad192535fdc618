#pragma once
// The two walks through a building: the first sizes its groups, the second checks each member with its group's section.
#include "memberapp/concept/run/GroupSizing.h"

struct SizedTask {
  MemberTask task;
  const SizedMember* sized;
};

class BuildingDesign {
 public:
  // The settings are those of the document, and applied.
  BuildingDesign(const ConceptPlan& plan, const WSSettings& settings, MErrorArray& log,
                 const ConceptProgress& progress);

  // Each is false when it was cancelled. `until`: the walk ends with that member's group, and the answer is true.
  bool SizeGroups(int stageText, std::optional<PlanItem> until = {});
  bool CheckMembers(int stageText, std::optional<PlanItem> until = {});
  bool ListsGroupSections() const { return settings.preferences.MemberResults && !settings.preferences.DesignByMember; }
  bool Tell(int stageText) const;

  const GroupOutcome& GetOutcome(int group) const;  // the final one
  MemberContent MakeContent(const MemberTask& task, bool withGroupSection) const;
  void StoreOutcomes(ConceptPlan& target) const;  // in its design groups

  ConceptPlan plan;  // with its supports brought up to date
  const WSSettings& settings;
  std::vector<std::map<int, GroupOutcome>> outcomes;  // by level, of the groups that have members there
  std::vector<int> bentAreas;                         // joist areas that lie in no plane
  std::vector<SizedTask> members;                     // of the last complete walk, as the next; from the top down
  LoadPath path;
  std::vector<MemberTask> reached;  // the tasks of the member at which a walk was to end

 private:
  using SizeGroup = std::function<std::optional<float>(int group, const std::vector<MemberTask>& loaded)>;
  bool Walk(int stageText, std::optional<PlanItem> until, const SizeGroup& size);
  void ResetGroups();
  void NoteSlopedPanels(int group, const std::vector<MemberTask>& tasks);
  bool Step(const MemberTask& task);
  void AddFactoredReactions(const std::vector<MemberTask>& tasks, const GroupOutcome& outcome);

  const ConceptProgress& progress_;
  MemberDesigner designer_;
  int stage_ = 0, done_ = 0, total_ = 0;
  PlanItem current_;
  std::vector<SizedTask> walked_;
  std::map<int, std::pair<float, float>> factored_;  // greatest base reactions of the walk, and uplift
};
