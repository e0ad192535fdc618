#pragma once
// Sizes, design values, distances and geometry factors of shear plates (TQR chapter 13). Millimetres and kilonewtons;
// angles in radians.
#include <span>

struct IMember;

struct ShearPlateSize {
  int number;        // in details records
  const char* name;  // in the details panel
  bool isLarge;      // 4 in, not 2-5/8 in
  float diameter, depth, boltDiameter, thickness;
  float grooveArea, boltHole;  // what a section through it loses, mm2; mm
  float metalLimit;            // lb

  float GetNominalDiameter() const;
};
inline constexpr int SmallShearPlate = 1, LargestShearPlate = 3;
std::span<const ShearPlateSize> GetShearPlateSizes();
const ShearPlateSize& GetShearPlateSize(int number);  // the smallest for a number that is none of them

// From the centre to the edge of the steel plate.
float GetShearPlateEdgeDistance(const ShearPlateSize& size);
float GetShearPlateMinThickness(const ShearPlateSize& size, int faces);
float GetShearPlateMinSpacing(const ShearPlateSize& size);
float GetShearPlateMinEdgeDistance(const ShearPlateSize& size);
float GetShearPlateMinEndDistance(const ShearPlateSize& size, bool inTension);
float GetShearPlateFullEndDistance(const ShearPlateSize& size, bool inTension);

enum class WoodEdge { Loaded, Unloaded, AlongLoad };
float GetShearPlateFullEdgeDistance(const ShearPlateSize& size, WoodEdge edge);

// Spacings for the full design value, along and across the grain, under a load at this angle to it.
struct FullShearPlateSpacings {
  float along, across;
};
FullShearPlateSpacings GetShearPlateFullSpacings(const ShearPlateSize& size, float loadAngle);
// For two shear plates on a line that has these components along and across the grain.
float InterpolateByAngle(const FullShearPlateSpacings& full, float along, float across);

// Geometry factors. Each is 0 where the distance lies more than `tolerance` below the least.
float GetShearPlateSpacingFactor(const ShearPlateSize& size, float spacing, float fullSpacing, float tolerance);
float GetShearPlateEdgeFactor(const ShearPlateSize& size, float distance, WoodEdge edge, float tolerance);
float GetShearPlateEndFactor(const ShearPlateSize& size, float distance, float tolerance);  // of a member in tension

// What one unit carries along and across the grain; 0 in a member that is too thin. `faces` of the member have shear
// plates.
struct ShearPlateValues {
  float P = 0, Q = 0;
};
ShearPlateValues LookupShearPlateValue(const ShearPlateSize& size, const IMember& member, int faces);
float GetShearPlateSpeciesFactor(const ShearPlateSize& size, const IMember& member);  // Cst, on P alone
float GetShearPlateWetServiceFactor(const IMember& member);                           // CM
float GetSteelLimit(const ShearPlateSize& size);  // of one unit; no factor raises it
