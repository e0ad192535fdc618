#pragma once
// Which floor inputs the forms of the firms' editions have.

class MemberInput;
class WMember;
struct WFloor;

bool HasEditionFloorInputs();  // any form but the two standard ones
bool IsCanadianEditionForm();
bool IsUSEditionForm();

// The firms' beam forms leave out what their I-joists have no use for, and in the US the lay-up of glulam.
bool HasIJoistLayout(const WMember& member);
bool HidesGlulamInputs(const WMember& member);

// The Canadian form may have a switch for the check, and lists the floors by name or the firm's by number.
bool SwitchesVibrationDesign(const WMember& member);
bool ListsFloorsByNumber(const WMember& member);
// Joists of lumber and glulam are designed by their own subfloor: it becomes that of the floor that the member names.
void TakeSubfloorOfFloor(WMember& member);
// After the member named another floor than `before`: a predefined one also brings its limit and, unless the user has
// entered some, its loads.
void TakeFloor(MemberInput& input, const WFloor* before);
