#pragma once
// Finds the lightest section with which all members of a design group pass.
#include "member/results/MemberDesignData.h"
#include "memberapp/concept/run/MemberDesigner.h"

// The section of a design group, and how its members pass with it. A building is designed from the roof to the ground,
// since each level carries the loads of those above. So after each level, this result covers more members of the group.
struct GroupOutcome {
  std::optional<WProduct> section;
  bool failed = false;  // no section passes for all its loaded members
  bool passed = true;   // false if no section passes, or if a section that the user has given fails
  int sectionPosition = -1;
  float weight = 0;  // own weight per length; 0 if there is no section
  std::string criticalMember;
  GoverningCheck governing;
  std::string criticalFireMember;
  float fireResistance = UnlimitedFireMinutes;
  float fireRatio = 0;
  bool passesInFire = true, fireRatingLowered = false;
  bool withinStockLength = true, withinVibrationLength = true;

  static GroupOutcome NoSection();
  // Adds the result of a member for the section. The outcome keeps the result of the member that governs.
  void Add(const std::string& member, const SizedMember& sized);
};

// Returns the ratio of load to resistance if a single joist lies right above this member. Returns 0 if the joists above
// are so close that their load is even, or if the member fails even then. Bearings that fail under an even load are
// left out.
float FindRatioBelowJoist(MemberDesigner& designer, const MemberTask& task, const IProduct& section);

class GroupSizing {
 public:
  explicit GroupSizing(MemberDesigner& designer) : designer_(designer) {}

  // A condition that the design prefers the section to meet, in addition to the strength of the members.
  using Condition = std::function<bool(const IProduct& section)>;

  void Add(const MemberTask& task);
  // Chooses the section for all members added so far. `least`: the result is this section or a heavier one. `goOn`:
  // called between the checks; if it returns false, Choose returns nothing.
  std::optional<GroupOutcome> Choose(const std::function<bool()>& goOn, const IProduct* least = nullptr);
  // Returns the lightest section above `last` that meets the condition, and with which all members pass. Returns
  // nothing if there is none, or if `goOn` returns false.
  std::optional<GroupOutcome> FindHeavier(const IProduct& last, const Condition& suits,
                                          const std::function<bool()>& goOn);
  // Returns whether all members also pass if one of the joists above, which are far apart, lies right above them.
  bool PassesBelowJoists(const IProduct& section) const;

 private:
  struct Member {
    MemberTask task;
    // The design of this member without the others of its group: the lightest section that it needs.
    const SizedMember* alone;
  };
  bool ServesAll(const IProduct& section, const std::function<bool()>& goOn);
  const SizedMember& Check(const Member& member, const IProduct& section);
  GroupOutcome Describe(const IProduct& section);
  std::optional<GroupOutcome> ChooseForEvenLoads(const std::function<bool()>& goOn, const IProduct* least);

  MemberDesigner& designer_;
  std::vector<Member> members_;
};
