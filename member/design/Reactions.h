#pragma once
#include "member/checks/DesignCurves.h"
#include "member/model/wmember/WMember.h"

// What the weight of the chosen section, per length, adds to the reactions that the analysis summed up.
void AddSelfWeightToReactions(WAnalysis& analysis, const DesignCurves& curves, float weight);

// Notes uplift for the report. True where it is more than one edition's joists may take, by spans alone.
bool MarkUplift(const WMember& member, const WAnalysis& analysis, BearingResults& bearing);
float GetUpliftLimit();  // of the editions that have one
