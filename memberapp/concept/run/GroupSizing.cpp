#include "memberapp/concept/run/GroupSizing.h"

GroupOutcome GroupOutcome::NoSection() {
  GroupOutcome outcome;
  outcome.failed = true;
  outcome.passed = false;
  return outcome;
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
  for (const Member& member : members_) {
    const SizedMember& sized = Check(member, section);
    outcome.fireRatingLowered |= sized.fireRatingLowered;
    outcome.withinStockLength &= sized.withinStockLength;
    outcome.withinVibrationLength &= sized.withinVibrationLength;
    if (outcome.criticalMember.empty() ||
        std::pair(!sized.passed, sized.governing.ratio) > std::pair(!outcome.passed, outcome.governing.ratio)) {
      outcome.passed = sized.passed;
      outcome.criticalMember = member.task.record.name;
      outcome.governing = sized.governing;
      outcome.sectionPosition = sized.sectionPosition;
      outcome.weight = sized.weight;
    }
    outcome.passesInFire &= sized.passesInFire;
    const float fireRatio = sized.ratios.at(FireRatioColumn);
    if (outcome.criticalFireMember.empty() ||
        std::pair(-sized.fireResistance, fireRatio) > std::pair(-outcome.fireResistance, outcome.fireRatio)) {
      outcome.criticalFireMember = member.task.record.name;
      outcome.fireResistance = sized.fireResistance;
      outcome.fireRatio = fireRatio;
    }
  }
  return outcome;
}

std::optional<GroupOutcome> GroupSizing::Choose(const std::function<bool()>& goOn, const IProduct* least) {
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
