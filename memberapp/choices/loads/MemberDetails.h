#pragma once
// The two layouts of a member's details dialog, without its window: the floor around it, or its fire resistance.
#include "memberapp/choices/MemberInput.h"

// `follow` replaces values that the lists don't offer by their first entry. The dialog begins with it.
extern const InputSubject FloorDetails, FireDetails;
extern const InputSubject GroupFloorDetails;  // only what a design group of a concept keeps

bool HasFloorDetails(const WMember& member);         // false: the dialog is about fire resistance
int GetFloorDetailsTitle(const MemberInput& input);  // number of the text
