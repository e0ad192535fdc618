#pragma once
#include "member/checks/DesignCurves.h"
#include "member/model/wmember/WMember.h"

struct BearingResults;

// With the own weight of a section (MemberDesignData::selfWeight) in place of the one that the analysis holds.
// `curves`: CollectDesignCurves(analysis).
struct SectionReactions {
  std::vector<SupportReactions> supports;
  AxialReactions axial;
};
SectionReactions GetSectionReactions(const WAnalysis& analysis, const DesignCurves& curves, float weight);

// What the weight of the chosen section, per length, adds to the reactions that the analysis summed up.
void AddSelfWeightToReactions(WAnalysis& analysis, const DesignCurves& curves, float weight);

// Notes uplift for the report. True where it is more than one edition's joists may take, by spans alone.
bool MarkUplift(const WMember& member, const WAnalysis& analysis, BearingResults& bearing);
float GetUpliftLimit();  // of the editions that have one
