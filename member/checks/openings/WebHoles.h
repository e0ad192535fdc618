#pragma once
// Openings in the webs of I-joists and in glulam, and the rules for their position.
#include <memory>
#include <string>
#include <vector>

#include "common/loads/WLoadArray.h"
#include "member/checks/openings/DesignedHole.h"

class WMember;
struct DBSection;

// True for openings, which are stored among the loads of a member. The positions in the functions below are those of
// the analysis, so the loads have to be placed first (WMember::PlaceLoadsForAnalysis).
bool IsWebHole(const WLoad& load);
std::vector<const WLoad*> GetWebHoles(const WMember& member);
// Returns the indexes of the openings in GetWebHoles, in their order along the member.
std::vector<size_t> OrderWebHoles(const WMember& member);

// Returns an opening with its position in plan. DescribeWebHoles returns all openings of
// the member, with positions along the slope.
DesignedHole DescribeWebHole(const WLoad& load);
std::vector<DesignedHole> DescribeWebHoles(const WMember& member);
float GetDistanceFromMemberEnd(const WMember& member, const WLoad& opening);  // to the centre of the opening
HoleRuleSet GetHoleRuleSet(const WMember& member);  // None: no rule covers openings in this member
HoleSite DescribeHoleSite(const WMember& member);
std::shared_ptr<const DesignedOpenings> DescribeOpenings(const WMember& member);  // null if the member has no openings

// True if a hole is so small that it doesn't reduce the shear resistance of a joist, and doesn't split a beam.
bool IsSmallHole(HoleRuleSet rules, const DesignedHole& hole);
int CountLargeWebHoles(const WMember& member);
inline bool HasLargeWebHole(const WMember& member) {
  return CountLargeWebHoles(member) > 0;
}
// True for a small hole in a zone of low stress. Under uniform loads it is allowed, whatever the other rules say.
bool IsSmallOpening(const HoleSite& site, const DesignedHole& hole, const std::vector<DesignedHole>& others);
// True if all openings of industrial glulam are small, with at most one in 5 ft.
// Otherwise they reduce the stiffness of the beam.
bool AreOpeningsSmall(const HoleSite& site, const std::vector<DesignedHole>& holes);
bool AreOpeningsSmall(const WMember& member);

// Returns the least distance between the edge of an opening in an I-joist and a
// point load; 0 if the maker has no such rule.
float GetPointLoadClearance(HoleRuleSet rules);

struct HoleOptions {
  bool ignoreSpacing = false;  // doesn't check the distance to other holes
  // True: bearing lengths that are neither entered nor designed count as 0. Otherwise they have a long default, and a
  // hole that fits the shorter bearings of an earlier design would seem too near to them.
  bool shortestBearings = false;
};
// Returns 0 if the hole may be there, otherwise the number of the text that explains the first broken rule.
int CheckWebHole(const HoleSite& site, const DesignedHole& hole, const std::vector<DesignedHole>& others,
                 const HoleOptions& options = {});
// Returns 0 if this hole of the member is allowed, otherwise the number of the
// text that explains the first broken rule.
int CheckWebHole(const WMember& member, const WLoad& hole, const HoleOptions& options = {});
// Returns the text that explains a rule for holes, with lengths in the units of the display.
std::string DescribeHoleRule(int text);
std::vector<DesignedHole> HolesBeside(const std::vector<DesignedHole>& holes, const DesignedHole& one);

// Removes the holes that aren't allowed any more after a change of the member, and returns their names.
std::vector<std::string> RemoveInvalidWebHoles(WMember& member);
std::string DescribeRemovedWebHoles(const WMember& member, const std::vector<std::string>& names);

// Copies the positions of the openings from the designed copy of a member to the
// member itself, where reports look for them.
void TakeHolePlaces(WMember& member, const WMember& designed);

// Returns the largest height of a hole between the flanges.
float GetHoleClearDepth(const DBSection& section);
// Sets the height of duct chases to that of the web where they lie; to 0 while the section isn't known.
void SetDuctChaseHeights(WMember& member);

// Returns the number of the opening that has an edge or its centre at this position; 0 if there is none. Numbers begin
// with 1, in the order of the member's list.
int FindSpecialLoadAt(const WMember& member, float position);
