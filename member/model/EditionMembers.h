#pragma once
// Identifies members to which special rules of a product line or of the running edition apply.

class WLoad;
class WMember;
struct WGravityDesignSettings;

// True if the member is of Pemrose glulam. `editionOnly`: only in the Pemrose edition.
bool IsPemroseLamMember(const WMember& member, bool editionOnly = false);
bool IsPemroseLamJoist(const WMember& member, bool editionOnly = false);
bool IsPemroseLamStud(const WMember& member);
bool IsPemroseLamPanel(const WMember& member,
                       const WGravityDesignSettings& settings);  // true only for floor panels checked for vibration
// True if Pemrose glulam of this width has more plies than its manufacturer permits.
bool ExceedsEditionPlyLimit(int plies, float width, const WMember& member);
// True for a beam of Pemrose glulam in dry service, in the Pemrose edition. Such beams may have openings.
bool IsPemroseLamDryBeam(const WMember& member);
bool UsesPemroseLamRules(const WMember& member);
// True if the member is of industrial glulam and under the Pemrose rules. The rules for
// its openings are those of APA, not of DIN.
bool IsIndustrialSpecies(const WMember& member);
// True for a dry beam of Pemrose glulam that has a rectangular opening.
bool HasPemroseLamLoad(const WMember& member);
// True if the member may have web holes: an I-joist, or one given section under the Pemrose rules.
bool IsSpecialProductMember(const WMember& member);
int CountSpecialLoads(const WMember& member);     // web holes, duct chases and reinforced openings
bool HasLongBearingClips(const WMember& member);  // heavy series of pinned trusses: their clips are 7 in long, not 5

// True for a floor panel that is checked for vibration, in the edition that has its own option for this.
bool IsPanelWithEditionOption(const WMember& member, const WGravityDesignSettings& settings);
// True for a point load on a joist or panel that the user entered as a line load perpendicular to it.
bool IsEditionLamJoistOnSupport(const WMember& member, const WLoad& load);
