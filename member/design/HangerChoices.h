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

// Removes the hangers that the user chose if the present table lacks them or if they don't fit the designed section.
// The results then name the hangers that the design used in their place.
void ForgetMissingHangers(WMember& member, const DesignedMember& designed, const WProduct& found,
                          MemberDesignData& results);
