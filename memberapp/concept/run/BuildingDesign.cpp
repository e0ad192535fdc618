#include "memberapp/concept/run/BuildingDesign.h"

#include "member/records/DesignGroupValues.h"
#include "member/results/MemberDesignData.h"
#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/concept/PlanSupports.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/run/ColumnTops.h"
#include "memberapp/concept/run/Decks.h"
#include "memberapp/concept/run/GroupRemedies.h"
#include "memberapp/concept/run/WideJoists.h"
#include "platform/core/StringTable.h"

const SizedTask& FindGoverningTask(SizedTasks tasks) {
  return *std::ranges::max_element(tasks, {}, [](const SizedTask& one) {
    // A difference between ratios that isn't visible with two decimals.
    constexpr float unseen = 0.005f;
    if (!one.sized) return std::tuple(false, 0.0f, 0.0f);
    const auto& section = one.sized->section;
    return std::tuple(
        !one.sized->passed, section ? section->GetWeightPerLength() : 0,
        std::max(one.sized->governing.ratio, one.sized->failedBearing.ratio) + (one.task.side ? unseen : 0));
  });
}

const SizedTask* FindOuterJoist(SizedTasks tasks, JoistSide side) {
  const auto isOnSide = [&](const SizedTask& one) { return one.task.side == side; };
  const auto first = std::ranges::find_if(tasks, isOnSide);
  return first == tasks.end() ? nullptr : &FindGoverningTask({first, std::find_if_not(first, tasks.end(), isOnSide)});
}

BuildingDesign::BuildingDesign(const ConceptPlan& source, const WSSettings& settings, MErrorArray& log,
                               const ConceptProgress& progress)
    : plan(source),
      settings(settings),
      outcomes(source.levels.size()),
      progress_(progress),
      designer_(plan, settings, log) {
  UpdatePlanSupports(plan);
  columnTops_ = FindColumnTops(plan);
  ResetGroups();
  total_ = plan.beams.GetCount() + plan.verticals.GetCount() + plan.joistAreas.GetCount();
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

bool BuildingDesign::Tell(int stageText) {
  cancelled_ = cancelled_ || (progress_ && !progress_(LoadText(stageText), done_, total_));
  return !cancelled_;
}

bool BuildingDesign::Step(const MemberTask& task) {
  if (std::exchange(current_, task.item) != task.item) ++done_;
  return Tell(stage_);
}

void BuildingDesign::StartStage(int stageText) {
  stage_ = stageText;
  done_ = 0;
  current_ = {};
}

// True if the section can't be checked because the member is tilted: I-joists, steel and CLT have resistances for
// upright members only. False for the load cases with wind. Wind acts perpendicular to the roof and other loads act
// vertically, but the analysis can only turn all loads or none. So a joist is designed upright with wind.
bool BuildingDesign::LeansUnchecked(const MemberTask& task) const {
  const DesignGroupRecord& group = plan.groups[task.record.group];
  if (!group.designed || task.record.orientationAngle <= 0.001f || task.loads.empty()) return false;
  const MaterialType type = FindGroupMaterial(group)->materialType;
  return type == MaterialType::IJoist || type == MaterialType::Steel || type == MaterialType::CLT;
}

void BuildingDesign::NoteLeaningProducts(int slot, const std::vector<MemberTask>& tasks) {
  for (const MemberTask& task : tasks) plan.groups[slot].onSlope |= LeansUnchecked(task);
}

void BuildingDesign::AddFactoredReactions() {
  for (const auto& [task, own] : tasks_) {
    if (!task.onGround) continue;
    const auto& section = GetOutcome(task.record.group).section;
    const SizedMember sized =
        own && section ? designer_.Design(task, &*section) : designer_.AnalyzeWithoutSection(task);
    const float width = task.item.kind == PlanItemKind::Wall ? GetCarriedWidth(plan.groups[task.record.group]) : 1;
    BaseReaction& reaction = path.baseReactions.at(task.item.slot);
    reaction.factored = std::max(reaction.factored, sized.baseReaction / width);
    reaction.uplift = std::min(reaction.uplift, sized.baseUplift / width);
  }
}

// The design goes from the top level down. On each level, the section of a group is replaced if the members there need
// a stronger one. Returns the section after the last level, or with `ofLevel`, the one after this level, which the
// results list for it.
const std::optional<WProduct>& BuildingDesign::GetSection(int group, int level, bool ofLevel) const {
  if (ofLevel)
    if (const auto found = outcomes[level].find(group); found != outcomes[level].end()) return found->second.section;
  return GetOutcome(group).section;
}

static std::pair<float, float> GetWidthAndDepth(const IProduct& section) {
  const DBSection ply = *section.GetSection();
  return {ply.b * static_cast<float>(std::max(section.plies, 1)), ply.d};
}

// Returns the size of the group's section with all its plies. Without a section, returns the size that the user
// has fixed, or 0 if the user left it or the number of plies open.
BuildingDesign::Size BuildingDesign::GetSize(int slot, int level, bool ofLevel) const {
  if (const auto& section = GetSection(slot, level, ofLevel)) {
    const auto [width, depth] = GetWidthAndDepth(*section);
    return {width, depth};
  }
  const DesignGroupRecord& group = plan.groups[slot];
  const auto fixed = [](float from, float to) { return AreEqual(from, to) ? from : 0; };
  const int plies = !group.builtUp ? 1 : group.pliesFrom == group.pliesTo ? std::max(group.pliesFrom, 0) : 0;
  return {static_cast<float>(plies) * fixed(group.widthFrom, group.widthTo), fixed(group.depthFrom, group.depthTo)};
}

BuildingDesign::Size BuildingDesign::GetSize(PlanItem member, bool ofLevel) const {
  const auto own = ownSections_.find(member);
  if (own == ownSections_.end()) return GetSize(plan.GetGroup(member), plan.GetLevel(member), ofLevel);
  const auto [width, depth] = GetWidthAndDepth(own->second);
  return {width, depth};
}

// Returns the section with which the bearings of a member are checked, or null if there is none.
const IProduct* BuildingDesign::FindSection(const MemberTask& task) const {
  if (const auto own = ownSections_.find(task.item); own != ownSections_.end()) return &own->second;
  const auto& section = GetSection(task);
  return section ? &*section : nullptr;
}

bool BuildingDesign::HasSection(PlanItem member, bool ofLevel) const {
  return ownSections_.contains(member) || GetSection(plan.GetGroup(member), plan.GetLevel(member), ofLevel);
}

// `task` rests on a beam. Sets `beam.lower`, the size of the member below this beam. Canada: this size only
// counts if the lower member is at most as far from `task` as the beam is deep, since the beam is then compressed
// between the two (O86 6.5.6.3). If `task` is a column, a size of the lower member that isn't smaller than that
// of the column has no effect, and is set to 0.
void BuildingDesign::SetLowerSupport(const MemberTask& task, MemberTask::Support& beam) const {
  const double reach = std::max<double>(beam.depth, GetPlanTolerance()) + GetPlanResolution() / 10;
  const auto getLesser = [](float one, float other) {
    return one > 0 && other > 0 ? std::min(one, other) : one + other;
  };
  Size above = GetSize(task.item, task.hasSectionOfLevel);
  if (beam.depthAlongBeam) std::swap(above.width, above.depth);
  beam.lower.reset();
  for (const auto& [member, distance] : beam.ofBeam) {
    if (distance > reach) continue;
    const bool onBeam = member.kind == PlanItemKind::Beam;
    const Size size =
        onBeam ? GetSize(member, task.hasSectionOfLevel) : GetSizeAlongBeams(member, task.hasSectionOfLevel);
    WLowerSupport lower{size.width, onBeam ? 0 : size.depth};
    if (task.item.kind == PlanItemKind::Column) {
      if (above.width > 0 && lower.length >= above.width) lower.length = 0;
      if (above.depth > 0 && lower.width >= above.depth) lower.width = 0;
    } else if (beam.width > 0) {
      lower.width = std::min(lower.width, beam.width);
    }
    const WLowerSupport other = beam.lower.value_or(WLowerSupport());
    beam.lower = {getLesser(lower.length, other.length), getLesser(lower.width, other.width)};
  }
}

// Limits the bearings of a member to the sizes of the members on which it bears. The plan doesn't say whether joists
// hang from a beam or lie on it: the design assumes that they lie on it.
void BuildingDesign::SetSupportSizes(MemberTask& task) const {
  using enum PlanItemKind;
  const PlanItemKind above = task.item.kind;
  if (above == Wall) return;
  for (MemberTask::Support& below : task.supports) {
    if (below.group == NoSlot) continue;
    const PlanItemKind kind = GetPlanItemKind(plan.GetGroupKind(below.group));
    if (kind != Beam && kind != (above == Beam ? Column : above == JoistArea ? Wall : Beam)) continue;
    const MaterialEntry* material = FindGroupMaterial(plan.groups[below.group]);
    // A steel column has a cap plate, which is as long as the beam needs. So the size
    // of the column doesn't limit the bearing.
    if (kind == Column && material && material->materialType == MaterialType::Steel) continue;
    const Size size = kind == Column ? GetSizeAlongBeams(below.member, task.hasSectionOfLevel)
                                     : GetSize(below.member, task.hasSectionOfLevel);
    below.width = size.width;
    below.depth = size.depth;
    below.lacksSize = (kind != Wall && !(size.width > 0)) || (kind != Beam && !(size.depth > 0));
    below.depthAlongBeam =
        above == Column && kind == Beam && StandsWithDepthAlong(task.item, below.member, task.hasSectionOfLevel);
    if (kind == Beam) SetLowerSupport(task, below);
  }
}

void BuildingDesign::SetSupportSizes(std::vector<SizedTask>& tasks) {
  std::vector<BearingBeam> beams;
  for (auto& [task, own] : tasks) {
    SetSupportSizes(task);
    if (task.item.kind == PlanItemKind::Beam && FindGroupMaterial(plan.groups[task.record.group]))
      beams.push_back({task, own ? FindSection(task) : nullptr});
  }
  ShareColumnTops(plan, designer_, beams);
}

// A design group may have different sections on several levels: the reports list one for each level, and one that
// suffices for the whole group. Returns false if these are the same for all groups. They differ, too, if a group has no
// section that suffices for all its levels, but one for its upper levels.
bool BuildingDesign::HasSectionsOfLevels() const {
  return std::ranges::any_of(tasks_, [&](const SizedTask& one) {
    const auto &final = GetOutcome(one.task.record.group).section,
               &listed = GetSection(one.task.record.group, one.task.record.level, true);
    return listed && !(final && final->IsSameSelection(*listed));
  });
}

// Returns the tasks with the sections of their levels, or nothing if these are the same as those of the groups.
std::vector<SizedTask> BuildingDesign::MakeTasksOfLevels() {
  if (!HasSectionsOfLevels()) return {};
  std::vector<SizedTask> ofLevels = tasks_;
  for (SizedTask& one : ofLevels) one.task.hasSectionOfLevel = true;
  SetSupportSizes(ofLevels);
  return ofLevels;
}

// Sets the sizes of supports once all sections are known. The bearings have to suffice for the section of the group
// and for that of the level.
void BuildingDesign::SetSupportSizes() {
  std::vector<SizedTask> ofLevels = MakeTasksOfLevels();
  SetSupportSizes(tasks_);
  for (size_t i = 0; i < tasks_.size(); ++i) {
    auto& [task, own] = tasks_[i];
    if (!ofLevels.empty() && (FindFailedBearing(ofLevels[i]).ratio > FindFailedBearing(tasks_[i]).ratio ||
                              (!FindSection(task) && FindSection(ofLevels[i].task))))
      task = std::move(ofLevels[i].task);
    if (own && (task.item.kind == PlanItemKind::Column || (ListsOwnSections() && task.item.kind != PlanItemKind::Wall)))
      own = &designer_.Design(task);
  }
}

FailedBearingRatio BuildingDesign::FindFailedBearing(const SizedTask& one) {
  const IProduct* section = FindSection(one.task);
  const DesignGroupRecord& group = plan.groups[one.task.record.group];
  if (!one.sized || !section || !group.planar || group.onSlope) return {};
  return designer_.Design(one.task, section).failedBearing;
}

// Finds members whose bearing fails with the section of their design group. The search for this section ignores
// bearing: instead of a larger section, a longer bearing may help too.
void BuildingDesign::FindFailedBearings() {
  for (const SizedTask& one : tasks_) {
    const FailedBearingRatio failed = FindFailedBearing(one);
    if (failed.ratio <= 0) continue;
    if (failedBearings.empty() || failedBearings.back().member != one.task.item)
      failedBearings.push_back({one.task.item, {}});
    if (failed.ratio > failedBearings.back().worst.ratio)
      failedBearings.back() = {one.task.item, failed, one.task.supports.at(failed.support)};
  }
}

void WeakMembers::Note(Ratios& members, PlanItem member, float ratio) {
  if (!(ratio > 1)) return;
  const auto known = std::ranges::find(members, member, &std::pair<PlanItem, float>::first);
  if (known == members.end())
    members.emplace_back(member, ratio);
  else
    known->second = std::max(known->second, ratio);
}

void BuildingDesign::FindBeamsBelowJoists(const std::vector<SizedTask>& tasks, WeakMembers& found) {
  const PlanIndex index(plan);
  std::set<PlanItem> withJoists;
  for (const int slot : plan.joistAreas.Slots())
    for (const PlanItem support : GetJoistAreaSupports(index, plan.joistAreas[slot])) withJoists.insert(support);
  for (const SizedTask& one : tasks) {
    const IProduct* section = FindSection(one.task);
    if (one.task.item.kind == PlanItemKind::Beam && one.sized && section && withJoists.contains(one.task.item))
      WeakMembers::Note(found.belowHangingJoists, one.task.item, designer_.Design(one.task, section).shearIfJoistsHang);
  }
}

// Finds members that fail if joists that are far apart press on them at single places. A joist may lie anywhere on a
// beam, so the places that may govern are tried one by one. Leaves out bearings that fail anyway, since the results
// name them already.
void BuildingDesign::FindMembersBelowWideJoists(const std::vector<SizedTask>& tasks, WeakMembers& found) {
  for (const SizedTask& one : tasks) {
    const IProduct* section = FindSection(one.task);
    if (!one.sized || !section) continue;
    const SizedMember& even = designer_.Design(one.task, section);
    if (!even.passed) continue;
    float ratio = FindRatioBelowJoist(designer_, one.task, *section);
    const auto load = [&](std::vector<LOAD> loads) -> const SizedMember& {
      MemberTask task = one.task;
      task.loads = std::move(loads);
      const SizedMember& loaded = designer_.Design(task, section);
      ratio = std::max(ratio, loaded.governing.ratio);
      return loaded;
    };
    if (one.task.item.kind == PlanItemKind::Beam) {
      for (const SingleJoistPlace& place : ListJoistPlaces(one.task, section->GetSection()->d)) {
        const CarriedLoads joists = PlaceJoists(one.task.carried, one.task.record, place);
        const std::vector<BearingOutcome>& bearings = load(MakeBendingLoads(joists, one.task.record)).bearings;
        for (size_t i = 0; i < bearings.size(); ++i)
          if (!place.besideSupport && even.bearings.at(i).ratio <= 1) ratio = std::max(ratio, bearings[i].ratio);
      }
    }
    WeakMembers::Note(found.belowWideJoists, one.task.item, ratio);
  }
}

// The joists of two areas may end on the same wall or beam. The design assumes that they lap there or hang on the beam.
// Finds joists that fail if they end on top of it, so that each bears on half of its width.
void BuildingDesign::FindMeetingJoists(const std::vector<SizedTask>& tasks, WeakMembers& found) {
  for (const SizedTask& one : tasks) {
    if (std::ranges::none_of(one.task.supports, &MemberTask::Support::isShared) || FindFailedBearing(one).ratio > 0)
      continue;
    SizedTask halved = one;
    for (MemberTask::Support& below : halved.task.supports) {
      if (!below.isShared) continue;
      below.width /= 2;
      below.depth /= 2;
      if (below.lower) below.lower->width /= 2;
    }
    WeakMembers::Note(found.meetingJoists, one.task.item, FindFailedBearing(halved).ratio);
  }
}

// Finds members that pass only because live load doesn't act together with snow on the top level, which counts as a
// roof. It may be a floor instead, if the user entered the snow of the roof above as a load on beams. So this function
// designs the members that carry both loads again, with both acting together. Live loads that are no greater than those
// of roofs are left out, since they most likely do act on a roof. Decks are left out too.
void BuildingDesign::FindMembersApartFromSnow(const std::vector<SizedTask>& tasks, WeakMembers& found) {
  const auto isApart = [&](const MemberTask& task) {
    const auto isLive = [&](const LOAD& load) { return designer_.IsApartFromSnow(task, load); };
    return std::ranges::any_of(task.loads, isLive) &&
           std::ranges::count(task.loads, LoadCode::Snow, &LOAD::loadType) > 0;
  };
  if (std::ranges::none_of(tasks, isApart, &SizedTask::task)) return;
  const std::set<PlanItem> ofDecks = FindMembersOfDecks(plan);
  std::vector<MemberTask> apart;
  HandLoadsDown(
      plan,
      [&](int group, const std::vector<MemberTask>& members) {
        std::ranges::copy_if(members, std::back_inserter(apart), isApart);
        return std::optional(GetOutcome(group).weight);
      },
      false);
  for (MemberTask& task : apart) {
    if (ofDecks.contains(task.item)) continue;
    const auto known = std::ranges::find(tasks, task.item, [](const SizedTask& one) { return one.task.item; });
    task.supports = known->task.supports;
    task.hasSectionOfLevel = known->task.hasSectionOfLevel;
    task.combinesLiveWithSnow = true;
    const IProduct* section = FindSection(task);
    if (!known->sized || !section) continue;
    const SizedMember& together = designer_.Design(task, section);
    if (!together.passed || together.failedBearing.ratio > 0) found.apartFromSnow.insert(task.item);
  }
}

void BuildingDesign::FindWeakMembers(const std::vector<SizedTask>& tasks, WeakMembers& found) {
  FindBeamsBelowJoists(tasks, found);
  FindMembersBelowWideJoists(tasks, found);
  FindMeetingJoists(tasks, found);
  FindMembersApartFromSnow(tasks, found);
}

// Finds the section for one member in the results by member: the lightest one that passes, also below a single joist of
// those that are far apart. The load of a column may also be eccentric along its width. If no section passes then, the
// member keeps the one that passes otherwise.
void BuildingDesign::ChooseOwnSection(SizedTask& one) {
  auto& [task, own] = one;
  if (!own || !own->section || !own->passed) return;
  const bool isColumn = task.item.kind == PlanItemKind::Column;
  const auto designAlongWidth = [&](const IProduct& section) {
    if (isColumn) ownSections_.insert_or_assign(task.item, WProduct(section));
    return isColumn ? DesignAlongWidth(task, section) : nullptr;
  };
  const auto suits = [&](const IProduct& section) {
    const SizedMember* alongWidth = designAlongWidth(section);
    return (!alongWidth || alongWidth->passed) && FindRatioBelowJoist(designer_, task, section) <= 1;
  };
  if (isColumn) task.record.loadedFace = plan.verticals[task.item.slot].loadedFace;
  own = &designer_.Design(task);
  if (!suits(*own->section)) {
    GroupSizing sizing(designer_);
    sizing.Add(task);
    if (const auto found = sizing.FindHeavier(*own->section, suits, goOn_))
      own = &designer_.Design(task, &*found->section), task.hasHeavierSection = true;
  }
  // A search stops at the first bearing that fails. The results list the worst one.
  if (own->failedBearing.ratio > 0) own = &designer_.Design(task, &*own->section);
  const SizedMember* alongWidth = designAlongWidth(*own->section);
  if (!alongWidth || !alongWidth->passed || alongWidth->governing.ratio <= own->governing.ratio) return;
  task = MemberDesigner::LoadAlongWidth(task);
  own = alongWidth;
  const auto& lightest = designer_.Design(task).section;
  task.hasHeavierSection |= !lightest || !lightest->IsSameSelection(*own->section);
}

void BuildingDesign::ChooseOwnSections() {
  // How a column stands depends on the widths of the beams on it, so the columns come last.
  for (const bool columns : {false, true}) {
    for (SizedTask& one : tasks_)
      if ((one.task.item.kind == PlanItemKind::Column) == columns) ChooseOwnSection(one);
    for (SizedTasks member : GetMembers())
      if (const SizedMember* sized = FindGoverningTask(member).sized; sized && sized->section)
        ownSections_.insert_or_assign(member.front().task.item, *sized->section);
  }
}

// Checks the members with the sections that suit each of them alone, if the results by member list these.
void BuildingDesign::CheckOwnSections() {
  if (!ListsOwnSections()) return;
  ChooseOwnSections();
  std::vector<SizedTask> tasks = tasks_;
  SetSupportSizes(tasks);
  for (const SizedTask& one : tasks) {
    const auto known = std::ranges::find(failedBearings, one.task.item, &FailedBearing::member);
    const float ratio = FindFailedBearing(one).ratio;
    if (known == failedBearings.end() || ratio > known->worst.ratio)
      WeakMembers::Note(failedAlone, one.task.item, ratio);
  }
  FindWeakMembers(tasks, weakAlone);
  ownSections_.clear();
}

void BuildingDesign::FindWarningsOfOwnMaterials() {
  for (const SizedTask& one : tasks_) {
    const int group = one.task.record.group;
    const MaterialEntry* material = FindGroupMaterial(plan.groups[group]);
    const auto& section = GetSection(one.task);
    if (!material || !material->custom || !one.sized || !section) continue;
    std::vector<std::string>& known = warningsOfOwnMaterials[group];
    for (const std::string& warning : designer_.Design(one.task, &*section).warnings)
      if (!std::ranges::count(known, warning)) known.push_back(warning);
  }
}

std::string BuildingDesign::ExplainGroup(int slot) const {
  constexpr int usualPlies = 3;
  const GroupOutcome& outcome = GetOutcome(slot);
  const bool hasManyPlies = outcome.passed && outcome.section && outcome.section->plies > usualPlies;
  if (outcome.passed && !hasManyPlies) return {};
  std::vector<MemberTask> members;
  std::string reason;
  for (const auto& [task, own] : tasks_) {
    if (!own || task.record.group != slot) continue;
    members.push_back(task);
    if (reason.empty() && !(own->section && own->passed)) reason = designer_.DescribeStrongest(task);
  }
  const GroupRemedies remedies(plan, settings, slot, std::move(members), goOn_);
  if (hasManyPlies) {
    const std::optional<WProduct> section = remedies.FindWithFullWidth();
    if (!section || section->plies >= outcome.section->plies) return {};
    return Format(LoadText(ConceptText::FewerPlies), GetSectionText(*section, plan.GetGroupKind(slot)));
  }
  std::string changes;
  for (const std::string& change : remedies.List()) changes += (changes.empty() ? "" : ", or ") + change;
  const int noRemedy =
      MayDesignAgain(plan) && !cancelled_ ? ConceptText::NoGroupRemedy : ConceptText::UntriedGroupRemedy;
  return reason + (reason.empty() ? "" : " ") +
         (changes.empty() ? LoadText(noRemedy) : Format(LoadText(ConceptText::GroupRemedy), changes));
}

void BuildingDesign::ExplainGroups() {
  for (const int slot : plan.groups.Slots()) {
    const DesignGroupRecord& group = plan.groups[slot];
    if (!group.designed || !group.planar || group.onSlope || !finals_.contains(slot)) continue;
    if (std::string text = ExplainGroup(slot); !text.empty()) explanations.emplace(slot, std::move(text));
  }
}

// Designs the members of one group on one level. Returns their own weight per
// length, with which they load the members below.
std::optional<float> BuildingDesign::SizeGroup(int group, const std::vector<MemberTask>& tasks, GroupWalks& walks) {
  const bool designed = plan.groups[group].designed;
  const auto isLoaded = [&](const MemberTask& task) {
    return !task.loads.empty() || !settings.analysis.ManualSelfWeight;
  };
  for (const MemberTask& task : tasks) {
    if (!Step(task)) return std::nullopt;
    tasks_.push_back({task, designed && isLoaded(task) ? &designer_.Design(task) : nullptr});
  }
  if (std::ranges::none_of(tasks, isLoaded)) return 0.0f;
  const int level = tasks.front().record.level;
  GroupOutcome& outcome = outcomes[level][group];
  if (!designed) return 0.0f;

  NoteLeaningProducts(group, tasks);
  GroupWalk& walk = walks.try_emplace(group, GroupWalk{GroupSizing(designer_)}).first->second;
  for (const MemberTask& task : tasks)
    if (isLoaded(task)) walk.sizing.Add(task);
  const auto least = leastColumns_.find({level, group});
  const std::optional<GroupOutcome> chosen =
      walk.sizing.Choose(goOn_, least == leastColumns_.end() ? nullptr : &least->second);
  if (!chosen) return std::nullopt;
  outcome = *chosen;
  walk.lowestLevel = level;
  return walk.weights.emplace_back(finals_.contains(group) ? finals_.at(group).weight : outcome.weight);
}

// Stores the section of a design group after the loads were handed down through all levels. Returns false if the
// user cancels. The weight of a section changes the loads below, so the loads are handed down again until no
// weight changes. From the second time on the section never gets lighter, and a group without a section stays
// without one. Otherwise two sections could alternate forever: the weight of the heavier one may relieve a
// cantilever, so that the lighter one passes again.
bool BuildingDesign::ConcludeGroup(int group, GroupWalk& walk) {
  GroupOutcome& outcome = outcomes[walk.lowestLevel].at(group);
  const GroupOutcome& earlier = GetOutcome(group);
  if (earlier.failed) outcome = GroupOutcome::NoSection();
  if (earlier.section && outcome.section &&
      outcome.section->GetWeightPerLength() <= earlier.section->GetWeightPerLength()) {
    const std::optional<GroupOutcome> kept = walk.sizing.Choose(goOn_, &*earlier.section);
    if (!kept) return false;
    outcome = *kept;
    if (outcome.section && outcome.section->IsSameSelection(*earlier.section)) outcome.weight = earlier.weight;
  }
  finals_[group] = outcome;
  return true;
}

// Finds the sections of all groups, and the bearings that fail with them.
bool BuildingDesign::FindSections(int stageText) {
  for (bool settled = false; !settled;) {
    StartStage(stageText);
    tasks_.clear();
    GroupWalks walks;
    path = HandLoadsDown(plan, [&](int group, const auto& tasks) { return SizeGroup(group, tasks, walks); });
    if (!path.complete) return false;
    settled = true;
    for (auto& [group, walk] : walks) {
      if (!ConcludeGroup(group, walk)) return false;
      settled &= std::ranges::count(walk.weights, GetOutcome(group).weight) == std::ssize(walk.weights);
    }
    settled = settled && !EnlargeColumns();
  }
  if (!Tell(stage_)) return false;
  AddFactoredReactions();
  SetSupportSizes();
  CheckColumnsAlongWidth();
  FindFailedBearings();
  return true;
}

bool BuildingDesign::SizeGroups(int stageText) {
  if (!FindSections(stageText)) return false;
  FindWeakMembers(tasks_, weak);
  FindWeakMembers(MakeTasksOfLevels(), weak);
  FindUnevenJoints();
  CheckOwnSections();
  FindWarningsOfOwnMaterials();
  return true;
}

bool BuildingDesign::CheckMembers(int stageText) {
  StartStage(stageText);
  std::vector<SizedTask> checked = tasks_;
  for (auto& [task, sized] : checked) {
    if (!Step(task)) return false;
    if (const auto& section = GetSection(task); sized && section) sized = &designer_.Design(task, &*section);
  }
  tasks_ = std::move(checked);
  return true;
}

const GroupOutcome& BuildingDesign::GetOutcome(int group) const {
  static const GroupOutcome notDesigned;
  const auto found = finals_.find(group);
  return found == finals_.end() ? notDesigned : found->second;
}

std::vector<SizedTasks> BuildingDesign::GetMembers() const {
  std::vector<SizedTasks> members;
  for (auto first = tasks_.begin(); first != tasks_.end(); first += std::ssize(members.back())) {
    const auto isOfNext = [&](const SizedTask& one) { return one.task.item != first->task.item; };
    members.emplace_back(first, std::find_if(first, tasks_.end(), isOfNext));
  }
  return members;
}

std::vector<PlanItem> BuildingDesign::FindWeightlessMembers() const {
  std::vector<PlanItem> items;
  if (settings.analysis.ManualSelfWeight) return items;
  for (SizedTasks member : GetMembers())
    if (const MemberTask& task = member.front().task; !GetOutcome(task.record.group).section)
      items.push_back(task.item);
  return items;
}

std::vector<PlanItem> BuildingDesign::FindUncheckedBearings() const {
  const auto isUnchecked = [&](const SizedTask& one) {
    return one.sized && FindSection(one.task) &&
           std::ranges::any_of(one.task.supports, &MemberTask::Support::lacksSize);
  };
  std::vector<PlanItem> items;
  for (SizedTasks member : GetMembers())
    if (std::ranges::any_of(member, isUnchecked)) items.push_back(member.front().task.item);
  return items;
}

MemberContent BuildingDesign::MakeContent(const MemberTask& task, const SizedMember* own) const {
  const auto& section = GetSection(task);
  if (section && !ListsOwnSections()) return designer_.MakeContent(task, &*section);
  if (!ListsOwnSections() || !own || !own->section) return designer_.MakeContent(task, nullptr);
  // The new document gets the section that was found for this member. If that section fails in bearing, it is entered
  // as chosen by the user: a search in the document also checks bearing, and would replace it.
  const bool isFixed = own->failedBearing.ratio > 0 || task.hasHeavierSection;
  return designer_.MakeContent(task, isFixed ? &*own->section : nullptr);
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
