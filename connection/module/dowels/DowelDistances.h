#pragma once
// Least spacings and distances of bolts and lag screws in wood (TQR 12.5.1) and in the steel plate. Millimetres.
// A load at an angle to the grain keeps the rules of both directions.
#include <span>

#include "connection/module/details/DowelSizes.h"
#include "connection/module/dowels/DowelTask.h"

inline float GetMinSpacingInRowTQR(float D) {
  return 3 * D;
}
inline float GetFullSpacingInRow(float D) {
  return 4 * D;
}
float GetMinimumRowSpacing(const DowelTask& task, float D);  // of fasteners through the whole member
float GetMinimumRowSpacing(const DowelTask& task, float D, float bearingLength);
float GetMinimumEndDistance(const DowelTask& task, float D);
// In diameters; half of it is the least.
int GetFullEndDistanceMultiple(const DowelTask& task);
float GetMinimumEdgeDistance(const DowelTask& task, float D, float rowSpacing, bool loadedEdge = false);

// Geometry factor C delta of a layout.
float GetGeometryFactor(const DowelTask& task, const DowelLayout& layout);

std::span<const StockSize> GetDowelDiameters(bool lagScrews);

// What a diameter brings with it. A diameter that is not in stock has the values of the next larger.
struct DowelDimensions {
  float diameter;
  float steelEdge;        // from the hole to the plate's edge
  float wrenchClearance;  // to a plate at right angles
  float headSize;         // across flats
  float headHeight;
  float rootDiameter, tipLength;  // of a lag screw
};
const DowelDimensions& GetDowelDimensions(float D);

inline float GetHoleDiameter(float D) {
  return D + Inch / 16;
}
inline float GetSteelMinimumEdgeDistance(float D) {
  return GetDowelDimensions(D).steelEdge;
}
// On a side where a wrench must pass another plate and `allowance` more.
float GetSteelEdgeDistance(float D, float allowance = 0);
