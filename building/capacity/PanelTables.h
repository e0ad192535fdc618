#pragma once
// Published strengths and stiffnesses of wall sheathing. If the standard has no value, or the program doesn't know
// it, the functions return nothing, never 0.
#include <optional>
#include <vector>

#include "building/lateral/results/WallResults.h"

struct PublishedShear {
  float seismic = 0, wind = 0;  // allowable unit shears in lb/ft
  unsigned notes = 0;           // notes on these unit shears, as bits of SideNote
  float stiffness = 0;          // apparent shear stiffness Ga, kips/in; 0: none is published
};
// US: returns the published unit shear of one side of a wall, for the panels and nails that it has. If the table has no
// row for them, the next weaker row counts: one with a wider nail spacing at the panel edges, a shorter nail or a
// thinner panel. Wood panels without blocking behind all of their edges get the value for nails at 6 in, to which the
// caller applies the factor for unblocked panels.
std::optional<PublishedShear> FindUsUnitShear(const SheathingSide& side, float studSpacing);

// Returns the widest permitted nail spacing in inches away from the edges of a panel, in its field. LTRP 4.3.7.1: it is
// 6 in for thin wood panels on studs at 24 in, and otherwise 12 in.
float GetWidestUsFieldSpacing(const ISheathing& sheathing, float studSpacing);

// Canada: returns the specified strength of a wood panel before O86 of 2014, in kN/m.
std::optional<float> FindPanelShear2009(const SheathingSide& side);
// Canada: returns the strength of gypsum board in kN/m.
std::optional<float> FindGypsumShear(const SheathingSide& side, float studSpacing);
// Least depth in mm that fasteners must reach into the studs for the strengths from FindGypsumShear.
inline constexpr float LeastGypsumPenetration = 19;

// Canada: the stiffness of a panel along and perpendicular to its face grain, and its rigidity through the thickness,
// N/mm. If the number of plies or the panel mark is open, the first listed panel of this thickness counts.
struct SheathingStiffness {
  std::optional<float> along, across, rigidity;
  int column = 0;            // the number of plies or the panel mark for which these values are listed
  bool substituted = false;  // Douglas fir plywood with values of softwood plywood, as its own are unknown
  bool estimated = false;    // OSB whose stiffness in its plane is estimated on the safe side, as it isn't published
};
SheathingStiffness FindSheathingStiffness(const ISheathing& sheathing);
// Canada: returns the numbers of plies with which plywood of this thickness has a known stiffness.
std::vector<int> FindPliesWithStiffness(const ISheathing& plywood);
// Returns the rigidity of a panel through its thickness. This is the value that the maker publishes for the
// panel, or else that of FindSheathingStiffness.
std::optional<float> FindPanelRigidity(const ISheathing& sheathing);

// Returns the strength of the panel against wind perpendicular to the wall: US
// nominal in lb/ft2, Canada factored in kPa.
std::optional<float> FindWindStrength(const ISheathing& sheathing, float studSpacing);

// Returns the size of the smallest fastener of this kind that the tables list for the material in a
// thickness. `thicknessRow`: the row of the thickness in the list of standard thicknesses. Returns
// nothing if the tables don't have the material.
std::optional<int> FindLeastFastener(const SheathingSide& side, int thicknessRow);
// True if the tables have a strength for the material on studs with this spacing.
bool MaySpan(const SheathingSide& side, float studSpacing);
// US: the nail spacings for which the tables have strengths, from wide to narrow. `edge`: at the edges of a panel;
// `field`: between them. Only for materials other than wood panels.
struct TabulatedSpacings {
  std::vector<float> edge, field;
};
TabulatedSpacings GetTabulatedSpacings(const SheathingSide& side);
// US, materials other than wood panels: returns true if the tables only have strengths for panels with blocked edges,
// false if only for panels with unblocked edges, and nothing if for both.
std::optional<bool> GetTabulatedBlocking(const SheathingSide& side);
