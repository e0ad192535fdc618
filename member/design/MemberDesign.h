#pragma once
#include "member/design/input/DesignSettings.h"
#include "member/model/wmember/WMember.h"

class MErrorArray;

enum class DesignOutcome : int {
  Refused = -1,   // the member can't be designed; the log says why
  NoSection = 0,  // no section passes, or the member can't be analysed
  Designed = 1,   // a section was found, or the given one was checked and may have failed
};

// Removes the results and bearing lengths of the last design. Each design starts with this.
void ForgetDesign(WMember& member);

// Analyses a member and searches a section for it, or checks the given one. Changes only the member's results
// (analyses, designs), and removes a chosen hanger if the table lacks it.
DesignOutcome DesignMember(WMember& member, const DesignSettings& settings, MErrorArray& log);
// Only analyses the member, with the own weight of its section if one is given.
DesignOutcome AnalyzeMemberOnly(WMember& member, const DesignSettings& settings, MErrorArray& log);
