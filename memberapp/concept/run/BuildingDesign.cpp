#include "memberapp/concept/run/BuildingDesign.h"

#include "member/records/FromRecords.h"
#include "memberapp/concept/PlanSupports.h"
#include "platform/core/StringTable.h"

BuildingDesign::BuildingDesign(const ConceptPlan& source, const WSSettings& settings, MErrorArray& log,
                               const ConceptProgress& progress)
    : plan(source),
      settings(settings),
      outcomes(source.levels.size()),
      progress_(progress),
      designer_(plan, settings, log) {
  UpdatePlanSupports(plan);
  ResetGroups();
  total_ = plan.beams.GetCount() + plan.verticals.GetCount() + plan.joistAreas.GetCount();
  if (ListsGroupSections()) total_ *= 2;
  const PlanIndex index(plan);
  for (int slot : plan.joistAreas.Slots()) {
    if (IsQuadPlanar(GetJoistAreaCorners(index, plan.joistAreas[slot]))) continue;
    bentAreas.push_back(slot);
    plan.groups[plan.joistAreas[slot].group].planar = false;
  }
}

void BuildingDesign::ResetGroups() {
  for (int slot : plan.groups.Slots()) {
    DesignGroupRecord& group = plan.groups[slot];
    group.width = group.depth = group.governingRatio = 0;
    group.plies = 1;
    group.section = -1;
    group.governingCriterion = GoverningCriterion::None;
    group.designFailed = group.onSlope = group.fireGoverns = false;
    group.planar = group.lengthWithinLimit = group.withinVibrationLength = true;
    group.criticalMember = NoSlot;
    group.fireResistance = UnlimitedFireMinutes;
  }
}

bool BuildingDesign::Tell(int stageText) const {
  return !progress_ || progress_(LoadText(stageText), done_, total_);
}

bool BuildingDesign::Step(const MemberTask& task) {
  if (std::exchange(current_, task.item) != task.item) ++done_;
  return Tell(stage_);
}

bool BuildingDesign::Walk(int stageText, std::optional<PlanItem> until, const SizeGroup& size) {
  stage_ = stageText;
  current_ = {};
  walked_.clear();
  reached.clear();
  LoadPath walked = HandLoadsDown(plan, [&](int group, const std::vector<MemberTask>& tasks) -> std::optional<float> {
    std::ranges::copy_if(tasks, back_inserter(reached), [&](const MemberTask& task) { return task.item == until; });
    if (!reached.empty()) return std::nullopt;
    std::vector<MemberTask> loaded = tasks;
    if (settings.analysis.ManualSelfWeight)
      std::erase_if(loaded, [](const MemberTask& task) { return task.loads.empty(); });
    return size(group, loaded);
  });
  if (!walked.complete) return !reached.empty();
  for (auto& [slot, reaction] : walked.baseReactions) std::tie(reaction.factored, reaction.uplift) = factored_[slot];
  path = std::move(walked);
  members = std::move(walked_);
  return true;
}

void BuildingDesign::NoteSlopedPanels(int slot, const std::vector<MemberTask>& tasks) {
  DesignGroupRecord& group = plan.groups[slot];
  const MaterialEntry* material =
      GetMaterialData().FindMaterialOfMember(MapUsageToDatabaseType(group.kind), {.material = group.materialName});
  if (GetPlanItemKind(group.kind) != PlanItemKind::JoistArea || material->materialType != MaterialType::CLT) return;
  const PlanIndex index(plan);
  const auto isWeight = [](const LOAD& load) { return load.loadType != LoadCode::Wind; };
  for (const MemberTask& task : tasks)
    group.onSlope |= std::ranges::any_of(task.loads, isWeight) &&
                     GetJoistField(index, plan.joistAreas[task.item.slot]).GetCrossSlopeCosine() < 1;
}

void BuildingDesign::AddFactoredReactions(const std::vector<MemberTask>& tasks, const GroupOutcome& outcome) {
  for (const MemberTask& task : tasks) {
    if (!task.onGround) continue;
    const float width = task.item.kind == PlanItemKind::Wall ? GetCarriedWidth(plan.groups[task.record.group]) : 1;
    const SizedMember& sized = designer_.Design(task, outcome.section ? &*outcome.section : nullptr);
    factored_[task.item.slot] = {sized.baseReaction / width, sized.baseUplift / width};
  }
}

bool BuildingDesign::SizeGroups(int stageText, std::optional<PlanItem> until) {
  std::map<int, GroupSizing> groups;
  return Walk(stageText, until, [&](int group, const std::vector<MemberTask>& tasks) -> std::optional<float> {
    if (tasks.empty()) return 0.0f;
    NoteSlopedPanels(group, tasks);
    GroupSizing& sizing = groups.try_emplace(group, designer_).first->second;
    for (const MemberTask& task : tasks) {
      if (!Step(task)) return std::nullopt;
      walked_.push_back({task, &designer_.Design(task)});
      if (plan.groups[group].designed) sizing.Add(task);
    }
    std::optional<GroupOutcome> outcome = sizing.Choose([&] { return Tell(stage_); });
    if (!outcome) return std::nullopt;
    if (!plan.groups[group].designed) outcome->weight = walked_.back().sized->weight;
    AddFactoredReactions(tasks, *outcome);
    return (outcomes[tasks.front().record.level][group] = *outcome).weight;
  });
}

bool BuildingDesign::CheckMembers(int stageText, std::optional<PlanItem> until) {
  return Walk(stageText, until, [&](int group, const std::vector<MemberTask>& tasks) -> std::optional<float> {
    const GroupOutcome& outcome = GetOutcome(group);
    for (const MemberTask& task : tasks) {
      if (!Step(task)) return std::nullopt;
      walked_.push_back({task, &designer_.Design(task, outcome.section ? &*outcome.section : nullptr)});
    }
    AddFactoredReactions(tasks, outcome);
    return outcome.weight;
  });
}

const GroupOutcome& BuildingDesign::GetOutcome(int group) const {
  static const GroupOutcome unloaded;
  for (const auto& level : outcomes)
    if (level.contains(group)) return level.at(group);
  return unloaded;
}

MemberContent BuildingDesign::MakeContent(const MemberTask& task, bool withGroupSection) const {
  const auto& section = GetOutcome(task.record.group).section;
  return designer_.MakeContent(task, withGroupSection && section ? &*section : nullptr);
}

void BuildingDesign::StoreOutcomes(ConceptPlan& target) const {
  for (int slot : plan.groups.Slots()) {
    DesignGroupRecord& group = target.groups[slot] = plan.groups[slot];
    const GroupOutcome& outcome = GetOutcome(slot);
    group.designFailed = outcome.failed;
    if (!outcome.section) continue;
    group.width = outcome.section->GetSection()->b;
    group.depth = outcome.section->GetSection()->d;
    group.plies = std::max(outcome.section->plies, 1);
    group.section = outcome.sectionPosition;
    group.governingRatio = outcome.governing.ratio;
    group.governingCriterion = outcome.governing.criterion;
    group.fireGoverns = outcome.governing.inFire;
    group.fireResistance = outcome.fireResistance;
    group.lengthWithinLimit = outcome.withinStockLength;
    group.withinVibrationLength = outcome.withinVibrationLength;
  }
}
