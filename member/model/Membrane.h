#pragma once
// The fire resistance of framed walls, floors and roofs that a membrane protects: component additive method of NBC
// Appendix D-2.3. Millimetres and minutes.
#include <optional>
#include <string>
#include <vector>

#include "member/model/wmember/WMember.h"

enum class FramedAssembly { None, Wall, Floor, Roof };
FramedAssembly GetFramedAssembly(const WMember& member);

// What the method wants to know of the framing.
struct Framing {
  FramedAssembly kind = FramedAssembly::None;
  float width = 0, depth = 0, spacing = 0;
  bool bearsLoad = false;  // walls
};
Framing DescribeFraming(const WMember& member);

FramingLimit CheckLimits(const Framing& framing, const WFireDesign& membrane);
std::string DescribeLimit(FramingLimit limit);  // with the table or clause that sets it

// The minutes of a membrane whose choices are all made. Nothing beyond the limits of the method.
std::optional<float> GetRating(const Framing& framing, const WFireDesign& membrane);

// An exterior wall has one board, and mineral fibre between its studs.
std::vector<CavityInsulation> GetCavityInsulations(const WFireDesign& membrane);
bool MayHaveTwoPlies(const WFireDesign& membrane, FramedAssembly kind);
// Channels at 600 mm carry two boards of a ceiling and one of a wall. 0 plies: still open; a roof has one.
bool MayHaveWideChannels(int plies, FramedAssembly kind);

// The first of the membranes that reaches the required time, from the lightest on, with the choices that are made; else
// the best one.
struct SelectedMembrane {
  WFireDesign membrane;  // nothing unknown
  std::optional<float> minutes;
};
SelectedMembrane SelectMembrane(const Framing& framing, const WFireDesign& choices);

std::string DescribeMembrane(const WFireDesign& membrane, bool shortForm);

// The codes of membrane thicknesses that may be chosen.
std::vector<MembraneThickness> GetMembraneThicknessChoices(const WFireDesign& membrane, FramedAssembly kind);
float GetMembraneThickness(MembraneThickness code);  // mm; 0 unknown

// Boards on single sides. A kind that there is not means none.
void SetSideProtection(WFireDesign& design, FireSide side, BoardProtection kind);
void SetProtection(WFireDesign& design, BoardProtection kind);  // of all sides
// The kind that all exposed sides share.
BoardProtection GetCommonProtection(const WFireDesign& design);
std::string GetProtectionText(BoardProtection kind);  // empty for Mixed
std::string GetFireSideName(FireSide side);

// Sides are those of the section, and forms mean them as they lie in the building: a beam on its side burns from below
// on its right one.
FireSide GetSideInSection(const WMember& member, FireSide inBuilding);
