#pragma once
#include "member/checks/DesignCurves.h"
#include "member/model/wmember/WMember.h"

struct BearingResults;

// The reactions that an analysis found, but with the own weight of another section.
struct SectionReactions {
  std::vector<SupportReactions> supports;
  AxialReactions axial;
};
// Returns the reactions for a section with this own weight per length. `curves`: the
// result of CollectDesignCurves(analysis).
SectionReactions GetSectionReactions(const WAnalysis& analysis, const DesignCurves& curves, float weight);

// Adds the weight of the chosen section to the reactions of the analysis. `weight`: per length.
void AddSelfWeightToReactions(WAnalysis& analysis, const DesignCurves& curves, float weight);

// Marks supports with uplift for the report. True if the uplift exceeds GetUpliftLimit().
bool MarkUplift(const WMember& member, const WAnalysis& analysis, BearingResults& bearing);
float GetUpliftLimit();  // permitted uplift at a support, for editions that limit it
