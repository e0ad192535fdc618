#pragma once
// The two layouts of a member's details dialog, without its window: the floor around it, or its fire resistance.
#include "memberapp/choices/MemberInput.h"

// The inputs of the details dialog: for the floor, or for fire resistance. Their function `follow` is called when the
// dialog opens: it replaces a value that a list doesn't offer by the first entry of the list.
extern const InputSubject FloorDetails, FireDetails;
extern const InputSubject GroupFloorDetails;  // the part of FloorDetails that the record of a design group can store

// True if the details dialog is about the floor. False if it is about fire resistance.
bool HasFloorDetails(const WMember& member);
int GetFloorDetailsTitle(const MemberInput& input);  // returns the number of the title's text
