#pragma once
// Published strengths and stiffnesses of wall sheathing. Nothing where a standard has no value, or none is known here:
// an unknown value is never 0.
#include <optional>
#include <vector>

#include "building/lateral/results/WallResults.h"

struct PublishedShear {
  float seismic = 0, wind = 0;  // allowable, lb/ft
  unsigned notes = 0;           // of SideNote
  float stiffness = 0;          // Ga, kips/in; 0: none is published
};
// The published strength of one side as it is nailed, in the US. Narrower spacings count as the next wider one, longer
// nails and thicker panels as the tabulated ones that they exceed. Wood panels with loose edges have the value of nails
// at 6 in.
std::optional<PublishedShear> FindUsUnitShear(const SheathingSide& side, float studSpacing);

// LTRP 4.3.7.1: thin wood panels on studs at 24 in are nailed at 6 in between their edges.
float GetWidestUsFieldSpacing(const ISheathing& sheathing, float studSpacing);

// Canada, kN/m. Wood panels: specified strength before O86 of 2014.
std::optional<float> FindPanelShear2009(const SheathingSide& side);
std::optional<float> FindGypsumShear(const SheathingSide& side, float studSpacing);
inline constexpr float LeastGypsumPenetration = 19;  // mm into the studs, for which those values hold

// Canada, N/mm: along and across the face grain, and through the thickness. Without plies or mark those of the first
// listed panel of the thickness, whose column is handed back.
struct SheathingStiffness {
  std::optional<float> along, across, rigidity;
  int column = 0;
  bool substituted = false;  // Douglas fir plywood with the values of other softwoods: its own are not known
};
SheathingStiffness FindSheathingStiffness(const ISheathing& sheathing);
// Through the thickness: the panel's own value wherever one is published.
std::optional<float> FindPanelRigidity(const ISheathing& sheathing);

// Against wind across the wall: US nominal, lb/ft2; Canada factored, kPa.
std::optional<float> FindWindStrength(const ISheathing& sheathing, float studSpacing);

// The shortest or thinnest fastener of this kind that the tables know for the material at a thickness; by its row
// there. Nothing where the material doesn't come in it.
std::optional<int> FindLeastFastener(const SheathingSide& side, int thicknessRow);
// Whether the tables know a strength of the material on studs this far apart.
bool MaySpan(const SheathingSide& side, float studSpacing);
// US, other materials than wood panels: the spacings of the tables, from wide to narrow.
struct TabulatedSpacings {
  std::vector<float> edge, field;
};
TabulatedSpacings GetTabulatedSpacings(const SheathingSide& side);
// US, likewise: whether panel edges must or cannot be blocked; nothing where the tables have both.
std::optional<bool> GetTabulatedBlocking(const SheathingSide& side);
