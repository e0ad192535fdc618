#pragma once
// What keeps the member of a document in step with its settings, its defaults and its own spacing.
#include <functional>

#include "common/settings/DefaultSettings.h"
#include "memberapp/document/DocumentTexts.h"
#include "memberapp/document/MemberContent.h"

// The member as a new one of its usage begins, but for its loads.
void StartMember(WMember& member, const WSSettings& settings, const WDefaultMembers& defaults);
// The user's default limits for the member's usage and material. `withCeiling`: of roof joists.
void ApplyDefaultDeflectionLimits(WMember& member, const WLDefaultSettings& defaults, bool withCeiling = false);

// With which the fire design of a member begins, in minutes.
float GetUsualFireDuration(const WMember& member, const WGravityDesignSettings& gravity);

// Another unit system has other standard spacings, and another strip as which panels are designed.
void FollowUnitSystem(WMember& member, UNIT_SYSTEM system);

// The default loads for the member's usage and material take the place of those that it had from the defaults.
void CopyDefaultLoads(MemberContent& content, const WDefaultMembers& defaults);
void RemoveDefaultLoads(WMember& member);

// Area loads and axial loads of joists, studs and panels act over their spacing or strip. True when a width changed.
bool MatchTributaryWidths(WMember& member);
// The same, and says so where the edition does.
void MatchTributaryWidthsAndTell(WMember& member);

// Forces that were typed as a line load across the members stay what they were typed as. `width`: over which they were
// spread until now; 0 where they were those of one member, which they then stay.
void KeepForcesAcross(WMember& member, float width);
// So does the concentrated live load.
void SetSpacingKeepingLoads(WMember& member, float spacing, float width);

// The moving concentrated live load of the building code, where the settings ask for it; null where they do not.
WLoad* AddVibrationPointLoad(MemberContent& content);
// Another force on another square. Stored units.
void UpdateVibrationPointLoad(MemberContent& content, float force, float side);

// The service temperature and the load options of the document's settings.
void CopyGravitySettingsToMember(MemberContent& content);
// US: for those who have snow loads. They are greater from ASCE 7-22 on, where less of them counts.
void TellOfOtherSnow(int formerEdition, int edition, int text = DocumentText::SnowOfOtherEdition);
// Gives the document new settings, and its members what follows from the change: fire design switched on or off,
// its usual duration, standard spacings of the other unit system, the strip as which panels are designed.
void ChangeSettings(MemberContent& content, const WSSavedSettings& settings);

// Editions whose I-joists have a reinforced window. False when no span has room for it.
enum class WindowPlacement { Check, Place, Move };
bool PlaceReinforcedOpening(WMember& member, WindowPlacement mode);

bool UsesReducedScale(const WMember& member);  // its pictures are drawn smaller

// Checks the web holes where they now lie on the member. When some were deleted, the message that says so.
std::string DropHolesThatDoNotFit(WMember& member);

// Firms count the floors of the library for all Canadian joists, others for the vibration of I-joists alone.
bool TakesFloorOfLibrary(const WMember& member);
// The files of one firm's edition hold only its name there. What they say of it stands at their very end.
bool HasFloorAtEndOfFile(const WMember& member);

// A joist keeps the floor assembly that its file holds, whatever this computer has under that name. Returns its name in
// the library here; where that had to be another, the user is told.
std::string TakeFloorOfFile(const WFloor& floor, const std::function<void(const std::string&)>& tell);
