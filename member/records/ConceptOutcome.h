#pragma once
// What the design of a building keeps of each member: the section of its group, and a line in the listing.
#include "member/model/wmember/WMember.h"
#include "member/records/DesignGroupRecord.h"

struct GoverningCheck {
  GoverningCriterion criterion = GoverningCriterion::Bending;
  float ratio = 0;
  bool inFire = false;  // among the combinations for a fire
};
GoverningCheck FindGoverningCheck(const WProduct& product, float requiredFireMinutes);
const std::string& GetCriterionText(GoverningCriterion criterion);

// All members of a group get the section of the one that needs most. True when this member is that one now; the group
// then carries its name.
bool UpdateDesignGroup(DesignGroupRecord& group, const WMember& member);

struct ListingLine {
  std::string member, group, section;
  bool withSection = false;    // long form
  bool withVibration = false;  // column for it
};
// 80 characters: names, ratios, what governs.
std::string MakeListingLine(const ListingLine& line, const WProduct& product, float requiredFireMinutes);
