#pragma once
// Finds the fire resistance of framed walls, floors and roofs with a protecting membrane, by the component additive
// method of NBC Appendix D-2.3. In millimetres and minutes.
#include <optional>
#include <string>
#include <vector>

#include "member/model/wmember/WMember.h"

enum class FramedAssembly { None, Wall, Floor, Roof };
FramedAssembly GetFramedAssembly(const WMember& member);

// The properties of the framing that affect the fire resistance of a membrane.
struct Framing {
  FramedAssembly kind = FramedAssembly::None;
  float width = 0, depth = 0, spacing = 0;
  bool bearsLoad = false;  // matters only for walls
};
Framing DescribeFraming(const WMember& member);

FramingLimit CheckLimits(const Framing& framing, const WFireDesign& membrane);

// Returns the fire resistance in minutes of a membrane whose parts are all chosen. Returns nothing if the framing is
// beyond the limits of the component additive method.
std::optional<float> GetRating(const Framing& framing, const WFireDesign& membrane);

// Returns the cavity insulations that the user may choose. An exterior wall always has mineral fibre between its studs,
// so the choices without insulation and with cellulose are missing.
std::vector<CavityInsulation> GetCavityInsulations(const WFireDesign& membrane);
bool MayHaveTwoPlies(const WFireDesign& membrane, FramedAssembly kind);
// True if resilient channels may be 600 mm apart: on a floor's ceiling of two boards, or on a wall with one board.
// Never true for roofs. `plies`: number of boards; 0 if it isn't chosen yet.
bool MayHaveWideChannels(int plies, FramedAssembly kind);

// The lightest membrane that fits the user's choices and reaches the required time. If none
// reaches it, the membrane with the longest time.
struct SelectedMembrane {
  WFireDesign membrane;  // with a value for each choice that was open
  std::optional<float> minutes;
};
SelectedMembrane SelectMembrane(const Framing& framing, const WFireDesign& choices);

std::string DescribeMembrane(const WFireDesign& membrane, bool shortForm);

// Returns the membrane thicknesses that the user may choose.
std::vector<MembraneThickness> GetMembraneThicknessChoices(const WFireDesign& membrane, FramedAssembly kind);
float GetMembraneThickness(MembraneThickness code);  // mm; 0: unknown

// Sets the boards on a single side. An invalid kind counts as None.
void SetSideProtection(WFireDesign& design, FireSide side, BoardProtection kind);
void SetProtection(WFireDesign& design, BoardProtection kind);  // sets the same boards on all sides
// Returns the protecting boards that all exposed sides have in common, or Mixed if the sides differ.
BoardProtection GetCommonProtection(const WFireDesign& design);
std::string GetProtectionText(BoardProtection kind);  // empty for Mixed
std::string GetFireSideName(FireSide side);

// Converts a side as it lies in the building, which forms show, into the side of the section. A beam on its side is
// exposed from below on the right side of its section.
FireSide GetSideInSection(const WMember& member, FireSide inBuilding);
