#pragma once
// The hangers that a form may offer for a support.
#include "member/checks/hangers/HangerCatalogue.h"
#include "member/design/input/DesignSettings.h"

class WMember;
class WProduct;
struct DesignedMember;
struct MemberDesignData;

// For the member's section, by the support's header, style, ledger and nailer. None while the section is open.
HangerSelection SelectHangers(const WMember& member, int support, const DesignSettings& settings);

// What an earlier table had, or the user chose for another section. The design has chosen anew, and so the member must
// not go on naming it.
void ForgetMissingHangers(WMember& member, const DesignedMember& designed, const WProduct& found,
                          MemberDesignData& results);
