#pragma once
// The hangers that a form may offer for a support.
#include "member/checks/hangers/HangerCatalogue.h"
#include "member/design/input/DesignSettings.h"

class WMember;

// For the member's section, by the support's header, style, ledger and nailer. None while the section is open.
HangerSelection SelectHangers(const WMember& member, int support, const DesignSettings& settings);
