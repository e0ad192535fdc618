#pragma once
// Identifies members to which special rules of a product line or of the running edition apply.

class WLoad;
class WMember;
struct WGravityDesignSettings;

// True if the member is of Pemrose glulam. `editionOnly`: only in the Pemrose edition.
bool IsPemroseLamMember(const WMember& member, bool editionOnly = false);
bool IsPemroseLamJoist(const WMember& member, bool editionOnly = false);
bool IsPemroseLamStud(const WMember& member);
// True for a floor panel of Pemrose glulam, if the settings include the check of vibration. Without this check, it is a
// panel like any other.
bool IsPemroseLamPanel(const WMember& member, const WGravityDesignSettings& settings);
// True if Pemrose glulam of this width has more plies than its manufacturer permits.
bool ExceedsEditionPlyLimit(int plies, float width, const WMember& member);
// True for a beam of Pemrose glulam in dry service, in the Pemrose edition. Such beams may have openings.
bool IsPemroseLamDryBeam(const WMember& member);
bool UsesPemroseLamRules(const WMember& member);
// True if the member is of the species "industrial" of Pemrose glulam, and the Pemrose rules apply to it. Its openings
// are checked by the rules of APA instead of those of DIN.
bool IsIndustrialSpecies(const WMember& member);
// True for a dry beam of Pemrose glulam that has a rectangular opening. Members store their openings among the loads.
bool HasPemroseLamLoad(const WMember& member);
// True if the design can make a table of permitted web holes for the member: for I-joists, and for members under the
// Pemrose rules if the user has chosen a single section.
bool IsSpecialProductMember(const WMember& member);
int CountSpecialLoads(const WMember& member);  // openings and holes, which are stored among the loads
// Pinned trusses: true for the heavy series, whose clips at the supports are 7 in long instead of 5.
bool HasLongBearingClips(const WMember& member);

// True for a floor panel that is checked for vibration, if the edition offers the option `panelVibration`.
bool IsPanelWithEditionOption(const WMember& member, const WGravityDesignSettings& settings);
// In some editions, users may enter a line load that runs perpendicular to joists or across a panel, such as a wall on
// a floor. Each joist or strip carries it as a point load. True for such a point load, wherever it is on the member.
bool IsEditionLamJoistOnSupport(const WMember& member, const WLoad& load);
