#pragma once
// Finds entries with which a section would pass that fails with the present ones.
#include "member/design/input/DesignSettings.h"

class WMember;

// Call this after DesignMember, if a report follows. Finds the entries with which the section would pass, and stores
// them with the results of this section. Each entry is tried in a design of its own. The section is
// - the given one, if it fails;
// - the strongest one, if a search has found none (WMemberResults::closest);
// - if a search has found sections: the one that has the size of the first of them, but consists of more plies. If it
//   passes or isn't made, the strongest one that is lighter than all sections found, and of the first one's material
//   and grade, but only if there are such entries. The function then sets `closest` to this section.
void FindRemedies(WMember& member, const DesignSettings& settings);
