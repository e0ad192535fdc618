#include "memberapp/concept/run/GroupSizing.h"

GroupOutcome GroupOutcome::NoSection() {
  GroupOutcome outcome;
  outcome.failed = true;
  outcome.passed = false;
  return outcome;
}

void GroupOutcome::Add(const std::string& member, const SizedMember& sized) {
  fireRatingLowered |= sized.fireRatingLowered;
  withinStockLength &= sized.withinStockLength;
  withinVibrationLength &= sized.withinVibrationLength;
  if (criticalMember.empty() || std::pair(!sized.passed, sized.governing.ratio) > std::pair(!passed, governing.ratio)) {
    passed = sized.passed;
    criticalMember = member;
    governing = sized.governing;
    sectionPosition = sized.sectionPosition;
    weight = sized.weight;
  }
  passesInFire &= sized.passesInFire;
  const float ratioInFire = sized.ratios.at(FireRatioColumn);
  if (criticalFireMember.empty() ||
      std::pair(-sized.fireResistance, ratioInFire) > std::pair(-fireResistance, fireRatio)) {
    criticalFireMember = member;
    fireResistance = sized.fireResistance;
    fireRatio = ratioInFire;
  }
}

float FindRatioBelowJoist(MemberDesigner& designer, const MemberTask& task, const IProduct& section) {
  if (task.loadsBelowJoist.empty()) return 0;
  const SizedMember& even = designer.Design(task, &section);
  if (!even.passed) return 0;
  const SizedMember& below = designer.Design(designer.PlaceBelowJoist(task), &section);
  const FailedBearingRatio& failed = below.failedBearing;
  const bool failsAnyway = even.failedBearing.ratio > 0 && failed.support == even.failedBearing.support;
  return std::max(below.governing.ratio, failsAnyway ? 0 : failed.ratio);
}

void GroupSizing::Add(const MemberTask& task) {
  members_.push_back({task, &designer_.Design(task)});
}

const SizedMember& GroupSizing::Check(const Member& member, const IProduct& section) {
  return member.alone->section->IsSameSelection(section) ? *member.alone : designer_.Design(member.task, &section);
}

bool GroupSizing::ServesAll(const IProduct& section, const std::function<bool()>& goOn) {
  const auto failing =
      std::ranges::find_if(members_, [&](const Member& member) { return !goOn() || !Check(member, section).passed; });
  if (failing == members_.end()) return true;
  // A member that has failed with one section will probably fail with the next one too. So it is checked first.
  std::rotate(members_.begin(), failing, failing + 1);
  return false;
}

GroupOutcome GroupSizing::Describe(const IProduct& section) {
  GroupOutcome outcome;
  outcome.section.emplace(section);
  for (const Member& member : members_) outcome.Add(member.task.record.name, Check(member, section));
  return outcome;
}

std::optional<GroupOutcome> GroupSizing::FindHeavier(const IProduct& last, const Condition& suits,
                                                     const std::function<bool()>& goOn) {
  const float weight = last.GetWeightPerLength();
  for (const WProduct& section : designer_.ListSections(members_.front().task)) {
    if (section.GetWeightPerLength() <= weight) continue;
    if (!goOn()) return std::nullopt;
    if (ServesAll(section, goOn) && suits(section)) return Describe(section);
  }
  return std::nullopt;
}

bool GroupSizing::PassesBelowJoists(const IProduct& section) const {
  return std::ranges::all_of(
      members_, [&](const Member& member) { return FindRatioBelowJoist(designer_, member.task, section) <= 1; });
}

std::optional<GroupOutcome> GroupSizing::Choose(const std::function<bool()>& goOn, const IProduct* least) {
  std::optional<GroupOutcome> chosen = ChooseForEvenLoads(goOn, least);
  if (!chosen || !chosen->section || !chosen->passed || PassesBelowJoists(*chosen->section)) return chosen;
  const auto suits = [&](const IProduct& section) { return PassesBelowJoists(section); };
  std::optional<GroupOutcome> stronger = FindHeavier(*chosen->section, suits, goOn);
  return stronger ? stronger : goOn() ? chosen : std::nullopt;
}

std::optional<GroupOutcome> GroupSizing::ChooseForEvenLoads(const std::function<bool()>& goOn, const IProduct* least) {
  if (!std::ranges::all_of(members_, [](const Member& member) { return member.alone->section.has_value(); }))
    return GroupOutcome::NoSection();
  std::ranges::stable_sort(members_, std::greater(), [](const Member& member) {
    return std::pair(member.alone->section->GetWeightPerLength(), member.alone->governing.ratio);
  });
  const IProduct& first = least ? *least : *members_.front().alone->section;
  // A search returns only sections that pass. So if a member fails with its section, the user has given this section.
  const bool givenFails = !std::ranges::all_of(members_, [](const Member& member) { return member.alone->passed; });
  if (givenFails || ServesAll(first, goOn)) return Describe(first);

  const float lightest = first.GetWeightPerLength();
  for (const WProduct& section : designer_.ListSections(members_.front().task)) {
    if (least ? section.GetWeightPerLength() <= lightest : section.GetWeightPerLength() < lightest) continue;
    if (!goOn()) return std::nullopt;
    if (ServesAll(section, goOn)) return Describe(section);
  }
  return goOn() ? std::optional(GroupOutcome::NoSection()) : std::nullopt;
}
