#pragma once
// Functions that adjust the member of a document after its settings, its usage
// or the spacing of its joists have changed.
#include <functional>

#include "common/settings/DefaultSettings.h"
#include "memberapp/document/DocumentTexts.h"
#include "memberapp/document/MemberContent.h"

// Gives a member the initial values of its usage, except for its loads.
void StartMember(WMember& member, const WSSettings& settings, const WDefaultMembers& defaults);
// Sets the user's default deflection limits for the usage and material of a member.
// `withCeiling`: a roof joist carries a ceiling.
void ApplyDefaultDeflectionLimits(WMember& member, const WLDefaultSettings& defaults, bool withCeiling = false);

// Returns the fire duration with which the fire design of a member starts, in minutes.
float GetUsualFireDuration(const WMember& member, const WGravityDesignSettings& gravity);

// Adjusts a member to another unit system, which has other standard spacings, and
// another strip width for the design of panels.
void FollowUnitSystem(WMember& member, UNIT_SYSTEM system);

// Replaces the default loads of the current member by those for its usage and material. Other loads stay.
void CopyDefaultLoads(MemberContent& content, const WDefaultMembers& defaults);
void RemoveDefaultLoads(WMember& member);

// Sets the tributary width of area loads, and of axial loads on joists, studs and panels, to the spacing or
// strip width. Returns true if a width changed.
bool MatchTributaryWidths(WMember& member);
// Matches the tributary widths to the spacing or strip width, like MatchTributaryWidths. If a width changed, some
// editions also tell the user.
void MatchTributaryWidthsAndTell(WMember& member);

// A user may type a line load that is perpendicular to several joists or studs. The member stores it as a force: the
// part of the line load that one joist or stud carries. After the spacing has changed, this function changes such
// forces in proportion to it, so that the line load stays the same. `width`: the former spacing, or 0 if the forces
// were typed for a single member and must stay as they are.
void KeepForcesAcross(WMember& member, float width);
// Sets the spacing of a member. Its concentrated live load stays the same. Forces that stand for a line load are
// adjusted by KeepForcesAcross, which explains `width`.
void SetSpacingKeepingLoads(WMember& member, float spacing, float width);

// Adds the moving concentrated live load of the building code. Returns null if the settings don't ask for it.
WLoad* AddVibrationPointLoad(MemberContent& content);
// Sets the force of the concentrated live load of the building code, and the side length of the square on
// which it acts. Both are in stored units.
void UpdateVibrationPointLoad(MemberContent& content, float force, float side);

// Copies the service temperature and the load options from the document's settings to its member.
void CopyGravitySettingsToMember(MemberContent& content);
// US: tells users with snow loads that these have to change if one edition of ASCE 7 is older than 7-22 and the other
// isn't. From 7-22 on snow loads are greater, and their load factor is smaller.
void TellOfOtherSnow(int formerEdition, int edition, int text = DocumentText::SnowOfOtherEdition);
// Gives the document new settings, and adjusts its members. This may switch fire design on or off, and change its usual
// duration, the standard spacings and the strip width of panels.
void ChangeSettings(MemberContent& content, const WSSavedSettings& settings);

// What PlaceReinforcedOpening does with the reinforced window in the web of an I-joist.
enum class WindowPlacement { Check, Place, Move };
// Checks, places or moves the window of an I-joist, in editions that have joists with a reinforced window.
// Returns false if no span has room for it.
bool PlaceReinforcedOpening(WMember& member, WindowPlacement mode);

// True if pictures of this member are drawn at a smaller scale than others: those of
// trusses, and in some editions all pictures.
bool UsesReducedScale(const WMember& member);

// Checks the web holes at their present places in the member. Returns a message if some were deleted.
std::string DropHolesThatDoNotFit(WMember& member);

// True if the floor library affects this member. In some editions it affects all Canadian joists,
// in others only the vibration of I-joists.
bool TakesFloorOfLibrary(const WMember& member);
// True if the member's floor is stored at the end of the file. The editions concerned
// store only the floor's name with the member.
bool HasFloorAtEndOfFile(const WMember& member);

// Adds the floor assembly of a joist from its file to the library, and returns its name there. The joist
// keeps this floor even if the library has a different one with the same name. The new floor then gets
// another name, and `tell` informs the user.
std::string TakeFloorOfFile(const WFloor& floor, const std::function<void(const std::string&)>& tell);
