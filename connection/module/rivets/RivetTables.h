#pragma once
// Sizes, distances and tabulated factors of timber rivets, CSA O86-09 10.7 and A.10.7.2.3. All lengths are in mm.

inline constexpr float RivetLengths[] = {40, 65, 90};
// The spacings between rivets for which the tables have factors. Sq is the spacing parallel to grain, and Sp the
// spacing perpendicular to grain, whatever the direction of the load. Mind the names in IRivetDetails, which are the
// opposite: `spacingPerp` is Sq, and `spacingPar` is Sp.
inline constexpr float PerpSpacings[] = {25, 32, 40, 50};  // values of Sq
inline constexpr float ParSpacings[] = {15, 25, 32, 40};   // values of Sp

// In mm: least distances to an unloaded and a loaded edge of the wood (O86 table 10.7.1.7).
inline constexpr float RivetEdgeDistance = 25, RivetLoadedEdgeDistance = 50;
// Least distances in the steel plate: to a free edge, and to the welded edge.
inline constexpr float RivetSteelMargin = 12, RivetWeldMargin = 25;

// Largest numbers of rows, and of rivets in a row, in the tables.
inline constexpr int MostPerpRows = 10, MostPerpPerRow = 20, MostParRows = 20, MostParPerRow = 26;

// Return factors from the tables: functions with Perp in their names for a load perpendicular to grain,
// and functions with Par for a load parallel to grain. Larger counts take the last entry. The result is
// 0 for a spacing that isn't in the table.
double GetPerpGroupFactor(int rows, int perRow);
double GetPerpSpacingFactor(float Sp, float Sq, int rows);
// Returns a divisor for the resistance of the wood perpendicular to grain (O86 10.7.2.5). `x`: the distance from the
// rivets to the unloaded edge of the wood, divided by the length of a row.
double InterpolateEdgeRatio(double x);

enum class WoodFailure { Tension, Shear };
double GetParGroupFactor(int rows, int perRow, WoodFailure failure);
double GetParSpacingFactor(float Sp, float Sq, int rows, WoodFailure failure);

// Return the least end distance and the least edge distance by O86 table 10.7.1.7.
float GetMinEndDistance(int rows);  // `rows`: 0 if no load acts along the grain
// `perRow` or `Sp` may be 0 if they aren't known yet: then their least values count.
float GetMinEdgeDistance(int perRow, float Sp);
