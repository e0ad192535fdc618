#pragma once
// Openings through the webs of I-joists: where they may be, and what they leave of the strength.
#include <algorithm>
#include <string>
#include <vector>

#include "common/loads/WLoadArray.h"
#include "member/checks/DesignRun.h"

class WMember;

// Openings stand among the loads of a member. Positions are those of the analysis, from the first reaction point: the
// loads have to be placed (WMember::PlaceLoadsForAnalysis).
bool IsWebHole(const WLoad& load);
std::vector<const WLoad*> GetWebHoles(const WMember& member);

// One opening as rules and design see it.
struct DesignedHole {
  WMemberLoadType kind = WMemberLoadType::WebHole;
  WDistribution shape = WDistribution::RoundOpening;
  float x = 0;  // of its centre, from the first reaction point
  float length = 0, height = 0;
  float centreHeight = 0;  // above the bottom; 0 at mid-depth

  bool IsRound() const { return shape == WDistribution::RoundOpening; }
  float Start() const { return x - length / 2; }
  float End() const { return x + length / 2; }
  float Longest() const { return std::max(length, height); }
};
DesignedHole DescribeWebHole(const WLoad& load);
std::vector<DesignedHole> DescribeWebHoles(const WMember& member);

// The web in which they are. Positions from the first reaction point.
struct JoistWeb {
  struct Support {
    float location = 0, start = 0, end = 0;  // start, end: of its bearing
    bool isFree = false;                     // end of a cantilever
  };
  std::vector<Support> supports;
  float start = 0, end = 0;     // of the member
  float depth = 0, flange = 0;  // 0 not known yet
  int series = -1;              // of the maker's joists; -1 not known yet
  bool uniformLoads = false;    // all loads are uniform over the whole member
};
JoistWeb DescribeWeb(const WMember& member);
bool HasOnlyUniformLoads(const WMember& member);

// A hole so small that it takes nothing of the shear resistance.
bool IsSmallHole(const DesignedHole& hole);
int CountLargeWebHoles(const WMember& member);
inline bool HasLargeWebHole(const WMember& member) {
  return CountLargeWebHoles(member) > 0;
}
// A small hole in a zone of low stress, which is allowed under uniform loads whatever the other rules say. `others` may
// hold the hole itself.
bool IsSmallOpening(const JoistWeb& web, const DesignedHole& hole, const std::vector<DesignedHole>& others);
bool AreOpeningsSmall(const WMember& member);  // of industrial glulam: all of them, and at most one in 5 ft

// 0 when the hole may be there, else the code of the rule that it breaks. `others` may hold the hole itself.
int CheckWebHole(const JoistWeb& web, const DesignedHole& hole, const std::vector<DesignedHole>& others);

struct HoleOptions {
  const WLoad* replaced = nullptr;  // the stored form of a hole that is being edited
  bool ignoreSpacing = false;       // to other holes
};
int CheckWebHole(const WMember& member, const WLoad& hole, const HoleOptions& options = {});
const std::string& GetWebHoleMessage(int code);

// After a change of the member: takes out the holes that are not allowed any more and returns their names.
std::vector<std::string> RemoveInvalidWebHoles(WMember& member);

// The edition's joists come in the eight series of Pemrose, not in the four of the other makers.
bool HasPemroseHoleRules();

// The depth that a hole may have, between the flanges.
float GetHoleClearDepth(const DBSection& section);
// A duct chase is as high as the web allows.
void SetDuctChaseHeight(WLoad& hole, const DBSection& section);

// The opening with an edge at this place, numbered from 1 as the member lists them; 0 none.
int FindSpecialLoadAt(const WMember& member, float position);

// The part of the joist's shear resistance that is left beside a hole, whatever the duration of the load.
float GetShearReductionFactor(const Candidate& candidate, const DesignedHole& hole);
// Shear at all holes under all combinations.
bool CheckHoleShear(const DesignRun& run, const Candidate& candidate, MemberDesignData& results);
// Each opening keeps what was found for it.
void StoreHoleResults(WMember& member, const MemberDesignData& results, const WAnalysis& analysis);
