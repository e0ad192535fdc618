#pragma once
// Which floor inputs the forms of the firms' editions have.

class MemberInput;
class WMember;
struct WFloor;

bool HasEditionFloorInputs();  // true for all forms but the two standard ones
bool IsCanadianEditionForm();
bool IsUSEditionForm();

// The firms' beam forms leave out inputs that their I-joists don't need. In the US
// they also leave out the lay-up of glulam.
bool HasIJoistLayout(const WMember& member);
bool HidesGlulamInputs(const WMember& member);

// True if the Canadian form has a switch for the vibration check, and if it lists the firm's floors by number.
bool SwitchesVibrationDesign(const WMember& member);
bool ListsFloorsByNumber(const WMember& member);
// Copies the subfloor of the floor that the member names: joists of lumber and glulam are designed with their own one.
void TakeSubfloorOfFloor(WMember& member);
// Call this after the member has named another floor than `before`. A predefined floor also sets the deflection limit,
// and the loads unless the user has entered some.
void TakeFloor(MemberInput& input, const WFloor* before);
