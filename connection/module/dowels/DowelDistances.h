#pragma once
// Least spacings and distances of bolts and lag screws, in wood (TQR 12.5.1) and in the steel plate. Millimetres. Under
// a load at an angle to the grain, the rules of both directions apply.
#include <span>

#include "connection/module/details/DowelSizes.h"
#include "connection/module/dowels/DowelTask.h"

inline float GetMinSpacingInRowTQR(float D) {
  return 3 * D;
}
inline float GetFullSpacingInRow(float D) {
  return 4 * D;
}
// Return the least distance between rows of fasteners. Under a load perpendicular to grain, it depends on the length
// over which a fastener bears on the wood: `bearingLength`, or the whole thickness of the member.
float GetMinimumRowSpacing(const DowelTask& task, float D);
float GetMinimumRowSpacing(const DowelTask& task, float D, float bearingLength);
float GetMinimumEndDistance(const DowelTask& task, float D);
// Returns the end distance at which a fastener has its full design value, as a number of diameters. The
// least permitted end distance is half of it.
int GetFullEndDistanceMultiple(const DowelTask& task);
float GetMinimumEdgeDistance(const DowelTask& task, float D, float rowSpacing, bool loadedEdge = false);

// Returns the geometry factor C delta of a layout.
float GetGeometryFactor(const DowelTask& task, const DowelLayout& layout);

std::span<const StockSize> GetDowelDiameters(bool lagScrews);

// Dimensions that belong to a diameter. A diameter that isn't in stock has those of the next larger one.
struct DowelDimensions {
  float diameter;
  float steelEdge;        // least distance from the hole to the edge of the steel plate
  float wrenchClearance;  // distance that a wrench needs from a plate at right angles
  float headSize;         // width of the head across flats
  float headHeight;
  float rootDiameter, tipLength;  // dimensions of a lag screw
};
const DowelDimensions& GetDowelDimensions(float D);

inline float GetHoleDiameter(float D) {
  return D + Inch / 16;
}
inline float GetSteelMinimumEdgeDistance(float D) {
  return GetDowelDimensions(D).steelEdge;
}
// Returns the least edge distance on a side where a wrench needs room beside another plate. `allowance`: room that is
// needed in addition to that for the wrench.
float GetSteelEdgeDistance(float D, float allowance = 0);
