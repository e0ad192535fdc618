#pragma once
// Finds the hangers that a form may offer for a support.
#include "member/checks/hangers/HangerCatalogue.h"
#include "member/design/input/DesignSettings.h"

class WMember;
class WProduct;
struct DesignedMember;
struct MemberDesignData;

// Returns the hangers for the member's section and for the header, style, ledger and nailer of the support. Returns
// none while the section is still to be designed.
HangerSelection SelectHangers(const WMember& member, int support, const DesignSettings& settings);

// Removes hangers from the member's choices that the present table lacks, or that don't fit the designed
// section. The design has already chosen others.
void ForgetMissingHangers(WMember& member, const DesignedMember& designed, const WProduct& found,
                          MemberDesignData& results);
