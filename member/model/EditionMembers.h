#pragma once
// Members for which a product line or the running edition has rules of its own.

class WLoad;
class WMember;
struct WGravityDesignSettings;

// Whether the member is of Pemrose glulam; `editionOnly`: and this is the Pemrose edition.
bool IsPemroseLamMember(const WMember& member, bool editionOnly = false);
bool IsPemroseLamJoist(const WMember& member, bool editionOnly = false);
bool IsPemroseLamStud(const WMember& member);
bool IsPemroseLamPanel(const WMember& member,
                       const WGravityDesignSettings& settings);  // a floor, checked for vibration
// More plies of this width than the maker of that glulam allows.
bool ExceedsEditionPlyLimit(int plies, float width, const WMember& member);
bool IsPemroseLamDryBeam(const WMember& member);  // the one that may have openings; Pemrose edition only
bool UsesPemroseLamRules(const WMember& member);
bool IsIndustrialSpecies(const WMember& member);  // under those rules; its openings follow APA, not DIN
bool HasPemroseLamLoad(const WMember& member);    // such a beam with a rectangular opening
// May have web holes: an I-joist, or one given section under the Pemrose rules.
bool IsSpecialProductMember(const WMember& member);
int CountSpecialLoads(const WMember& member);     // web holes, duct chases and reinforced openings
bool HasLongBearingClips(const WMember& member);  // the heavy series of pinned trusses: 7 in, not 5

bool IsPanelWithEditionOption(const WMember& member, const WGravityDesignSettings& settings);  // checked for vibration
// A point load on a joist or panel that was entered as a line load across it.
bool IsEditionLamJoistOnSupport(const WMember& member, const WLoad& load);
