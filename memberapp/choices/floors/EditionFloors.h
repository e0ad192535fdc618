#pragma once
// Some editions of the program are made for one manufacturer. This file says which floor inputs their forms have.

class MemberInput;
class WMember;
struct WFloor;

bool HasEditionFloorInputs();  // true unless the beam form is one of the two standard forms
bool IsCanadianEditionForm();
bool IsUSEditionForm();

// These functions return true only in editions for one manufacturer. HasIJoistLayout: the beam form leaves out
// inputs that the manufacturer's I-joists don't need. HidesGlulamInputs: the form leaves out the lay-up of
// glulam, as all these editions do in the US.
bool HasIJoistLayout(const WMember& member);
bool HidesGlulamInputs(const WMember& member);

// SwitchesVibrationDesign: true if the Canadian form has a switch for the vibration check. ListsFloorsByNumber: true if
// the form lists the manufacturer's floors by number.
bool SwitchesVibrationDesign(const WMember& member);
bool ListsFloorsByNumber(const WMember& member);
// Copies the subfloor of the member's floor assembly into the member's own floor data, with which
// joists of lumber and glulam are designed.
void TakeSubfloorOfFloor(WMember& member);
// Adapts the member to the floor that was chosen for it in place of `before`: its subfloor and, if the floor is
// predefined, also the deflection limit and the default loads. Loads that the user has entered stay.
void TakeFloor(MemberInput& input, const WFloor* before);
