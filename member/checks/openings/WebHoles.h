#pragma once
// Openings through the webs of I-joists and through glulam: where they may be.
#include <memory>
#include <string>
#include <vector>

#include "common/loads/WLoadArray.h"
#include "member/checks/openings/DesignedHole.h"

class WMember;
struct DBSection;

// Openings stand among the loads of a member. Positions are those of the analysis: the loads have to be placed
// (WMember::PlaceLoadsForAnalysis).
bool IsWebHole(const WLoad& load);
std::vector<const WLoad*> GetWebHoles(const WMember& member);
std::vector<size_t> OrderWebHoles(const WMember& member);  // of that list, along the member: so reports number them

DesignedHole DescribeWebHole(const WLoad& load);  // in plan
std::vector<DesignedHole> DescribeWebHoles(const WMember& member);
float GetDistanceFromMemberEnd(const WMember& member, const WLoad& opening);  // along it, to the opening's centre
HoleRuleSet GetHoleRuleSet(const WMember& member);                            // None: no rule covers openings in it
HoleSite DescribeHoleSite(const WMember& member);
std::shared_ptr<const DesignedOpenings> DescribeOpenings(const WMember& member);  // null without openings

// A hole so small that it takes nothing of the shear resistance of a joist, and splits no beam.
bool IsSmallHole(HoleRuleSet rules, const DesignedHole& hole);
int CountLargeWebHoles(const WMember& member);
inline bool HasLargeWebHole(const WMember& member) {
  return CountLargeWebHoles(member) > 0;
}
// A small hole in a zone of low stress, which is allowed under uniform loads whatever the other rules say.
bool IsSmallOpening(const HoleSite& site, const DesignedHole& hole, const std::vector<DesignedHole>& others);
// Whether all openings of industrial glulam are small, and at most one stands in 5 ft. Others soften the beam.
bool AreOpeningsSmall(const HoleSite& site, const std::vector<DesignedHole>& holes);
bool AreOpeningsSmall(const WMember& member);

// The distance that the edge of an opening in an I-joist keeps from point loads; 0 where the maker asks for none.
float GetPointLoadClearance(HoleRuleSet rules);

struct HoleOptions {
  bool ignoreSpacing = false;  // to other holes
  // Bearing lengths that no run has found yet count as none. Else they are taken for long ones, near which a hole that
  // was entered after a run would be wrong.
  bool shortestBearings = false;
};
// 0 when the hole may be there, else the number of the text that names the first rule it breaks.
int CheckWebHole(const HoleSite& site, const DesignedHole& hole, const std::vector<DesignedHole>& others,
                 const HoleOptions& options = {});
int CheckWebHole(const WMember& member, const WLoad& hole, const HoleOptions& options = {});  // one of its own
std::string DescribeHoleRule(int text);  // in the units of the display
std::vector<DesignedHole> HolesBeside(const std::vector<DesignedHole>& holes, const DesignedHole& one);

// After a change of the member: takes out the holes that are not allowed any more and returns their names.
std::vector<std::string> RemoveInvalidWebHoles(WMember& member);
std::string DescribeRemovedWebHoles(const WMember& member, const std::vector<std::string>& names);

// The reports ask the member where its openings were designed, which happened in a copy.
void TakeHolePlaces(WMember& member, const WMember& designed);

// The depth that a hole may have, between the flanges.
float GetHoleClearDepth(const DBSection& section);
// A duct chase is as high as the web allows where it lies; without a height while the section is open.
void SetDuctChaseHeights(WMember& member);

// The opening with an edge or its centre at this place, numbered from 1 as the member lists them; 0 none.
int FindSpecialLoadAt(const WMember& member, float position);
