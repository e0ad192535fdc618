#include "memberapp/concept/run/GroupSizing.h"

#include <tuple>

namespace {

auto GetOrder(const IProduct* product) {
  return std::tuple(product->GetWeightPerLength(), product->plies, -product->GetSection()->d, product->GetSection()->b);
}

}  // namespace

void GroupSizing::Add(const MemberTask& task) {
  members_.push_back({task, &designer_.Design(task)});
}

// None lighter than what the most demanding member, the first, needs; its own choice leads.
std::vector<const IProduct*> GroupSizing::ListSections() const {
  const IProduct* least = &*members_.front().alone->section;
  std::vector<const IProduct*> sections{least};
  for (const Member& member : members_) {
    for (const IProduct& section : member.alone->passing) {
      const auto isSame = [&](const IProduct* known) {
        return known->GetSection() == section.GetSection() && known->plies == section.plies;
      };
      if (section.GetWeightPerLength() >= least->GetWeightPerLength() && std::ranges::none_of(sections, isSame))
        sections.push_back(&section);
    }
  }
  std::ranges::stable_sort(std::span(sections).subspan(1), {}, GetOrder);
  return sections;
}

const SizedMember& GroupSizing::Check(const Member& member, const IProduct& section) {
  return member.alone->section->IsSameSelection(section) && member.alone->section->plies == section.plies
             ? *member.alone
             : designer_.Design(member.task, &section);
}

GroupOutcome GroupSizing::Describe(const IProduct& section) {
  GroupOutcome outcome;
  outcome.section.emplace(section);
  for (const Member& member : members_) {
    const SizedMember& sized = Check(member, section);
    outcome.passed &= sized.passed;
    outcome.withinStockLength &= sized.withinStockLength;
    outcome.withinVibrationLength &= sized.withinVibrationLength;
    if (outcome.criticalMember.empty() || sized.governing.ratio > outcome.governing.ratio) {
      outcome.criticalMember = member.task.record.name;
      outcome.governing = sized.governing;
      outcome.sectionPosition = sized.sectionPosition;
      outcome.weight = sized.weight;
    }
    if (sized.fireResistance < outcome.fireResistance) {
      outcome.criticalFireMember = member.task.record.name;
      outcome.fireResistance = sized.fireResistance;
    }
  }
  return outcome;
}

std::optional<GroupOutcome> GroupSizing::Choose(const std::function<bool()>& goOn) {
  GroupOutcome none;
  if (members_.empty()) return none;
  none.failed = true;
  none.passed = false;
  for (const Member& member : members_) none.weight = std::max(none.weight, member.alone->weight);
  if (!std::ranges::all_of(members_, [](const Member& member) { return member.alone->section.has_value(); }))
    return none;
  std::ranges::stable_sort(members_, std::greater(), [](const Member& member) {
    return std::pair(member.alone->section->GetWeightPerLength(), member.alone->governing.ratio);
  });
  // A search never answers with a section that fails: this one was given.
  if (!std::ranges::all_of(members_, [](const Member& member) { return member.alone->passed; }))
    return Describe(*members_.front().alone->section);

  for (const IProduct* section : ListSections()) {
    const auto failing = std::ranges::find_if(
        members_, [&](const Member& member) { return !goOn() || !Check(member, *section).passed; });
    if (!goOn()) return std::nullopt;
    if (failing == members_.end()) return Describe(*section);
    std::rotate(members_.begin(), failing, failing + 1);  // it is the likeliest to refuse the next one too
  }
  return none;
}
