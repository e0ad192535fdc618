#pragma once
// The sizes, distances and tabulated factors of timber rivets, CSA O86-09 10.7 and A.10.7.2.3. mm.

inline constexpr float RivetLengths[] = {40, 65, 90};
// Named for the load on a group across the grain, whose rows stand Sq apart. On the wood Sq (spacingPerp) is always
// measured along the grain, and Sp (spacingPar) across it.
inline constexpr float PerpSpacings[] = {25, 32, 40, 50};  // Sq
inline constexpr float ParSpacings[] = {15, 25, 32, 40};   // Sp

inline constexpr float RivetEdgeDistance = 25, RivetLoadedEdgeDistance = 50;  // in the wood
inline constexpr float RivetSteelMargin = 12, RivetWeldMargin = 25;           // to a plate's free and welded edge

// The tables end here.
inline constexpr int MostPerpRows = 10, MostPerpPerRow = 20, MostParRows = 20, MostParPerRow = 26;

// Counts beyond a table take its last entry. A spacing that is not tabulated gives 0.
double GetPerpGroupFactor(int rows, int perRow);
double GetPerpSpacingFactor(float Sp, float Sq, int rows);
double InterpolateEdgeRatio(double x);  // x: the free edge distance over the length of a row

enum class WoodFailure { Tension, Shear };
double GetParGroupFactor(int rows, int perRow, WoodFailure failure);
double GetParSpacingFactor(float Sp, float Sq, int rows, WoodFailure failure);

// Table 10.7.1.7.
float GetMinEndDistance(int rows);               // 0 rows: of rivets that carry nothing
float GetMinEdgeDistance(int perRow, float Sp);  // what is unknown (0) counts as its least
