#pragma once
// One section for all members of a design group: the lightest with which every one of them passes.
#include "member/results/MemberDesignData.h"
#include "memberapp/concept/run/MemberDesigner.h"

// A group as it stands after the levels that have been walked.
struct GroupOutcome {
  std::optional<WProduct> section;
  bool failed = false;  // it has loaded members, and no section serves them all
  bool passed = true;   // false also where the section is given and fails
  int sectionPosition = -1;
  float weight = 0;  // per length; none without a section
  std::string criticalMember;
  GoverningCheck governing;
  std::string criticalFireMember;
  float fireResistance = UnlimitedFireMinutes;
  float fireRatio = 0;
  bool passesInFire = true, fireRatingLowered = false;
  bool withinStockLength = true, withinVibrationLength = true;

  static GroupOutcome NoSection();
};

class GroupSizing {
 public:
  explicit GroupSizing(MemberDesigner& designer) : designer_(designer) {}

  void Add(const MemberTask& task);
  // For all that were added. `least`: that section or a heavier one. `goOn` is asked between the checks; nothing when
  // it says no.
  std::optional<GroupOutcome> Choose(const std::function<bool()>& goOn, const IProduct* least = nullptr);

 private:
  struct Member {
    MemberTask task;
    const SizedMember* alone;  // with the section that it needs for itself
  };
  bool ServesAll(const IProduct& section, const std::function<bool()>& goOn);
  const SizedMember& Check(const Member& member, const IProduct& section);
  GroupOutcome Describe(const IProduct& section);

  MemberDesigner& designer_;
  std::vector<Member> members_;
};
