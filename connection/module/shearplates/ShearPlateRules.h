#pragma once
// Sizes, design values, distances and geometry factors of shear plates (TQR chapter 13). Millimetres and kilonewtons;
// angles in radians.
#include <span>

struct IMember;

struct ShearPlateSize {
  int number;        // number by which files name the size
  const char* name;  // as shown in the details panel
  bool isLarge;      // true: 4 in; false: 2-5/8 in
  float diameter, depth, boltDiameter, thickness;
  float grooveArea, boltHole;  // area that the groove removes from a section, mm2; diameter of the bolt hole, mm
  float metalLimit;            // lb; greatest load on the metal of one shear plate

  float GetNominalDiameter() const;
};
inline constexpr int SmallShearPlate = 1, LargestShearPlate = 3;
std::span<const ShearPlateSize> GetShearPlateSizes();
const ShearPlateSize& GetShearPlateSize(int number);  // returns the smallest size for an invalid number

// Returns the least distance from the centre of a shear plate to the edge of the steel plate.
float GetShearPlateEdgeDistance(const ShearPlateSize& size);
float GetShearPlateMinThickness(const ShearPlateSize& size, int faces);
float GetShearPlateMinSpacing(const ShearPlateSize& size);
float GetShearPlateMinEdgeDistance(const ShearPlateSize& size);
float GetShearPlateMinEndDistance(const ShearPlateSize& size, bool inTension);
float GetShearPlateFullEndDistance(const ShearPlateSize& size, bool inTension);

// The edge of the member: loaded, unloaded, or parallel to the load.
enum class WoodEdge { Loaded, Unloaded, AlongLoad };
float GetShearPlateFullEdgeDistance(const ShearPlateSize& size, WoodEdge edge);

// Spacings for the full design value, parallel and perpendicular to the grain. They
// depend on the angle between load and grain.
struct FullShearPlateSpacings {
  float along, across;
};
FullShearPlateSpacings GetShearPlateFullSpacings(const ShearPlateSize& size, float loadAngle);
// Returns the distance that two neighbouring shear plates need for their full design value. It
// depends on their direction: `along` and `across` are their distances parallel and perpendicular to
// the grain, of which only the ratio counts.
float InterpolateByAngle(const FullShearPlateSpacings& full, float along, float across);

// Return the geometry factors. They are 0 if the distance is less than the minimum by more than `tolerance`.
float GetShearPlateSpacingFactor(const ShearPlateSize& size, float spacing, float fullSpacing, float tolerance);
float GetShearPlateEdgeFactor(const ShearPlateSize& size, float distance, WoodEdge edge, float tolerance);
// Returns the geometry factor for the end distance of a member in tension. Other members have no such factor.
float GetShearPlateEndFactor(const ShearPlateSize& size, float distance, float tolerance);

// The strength of one shear plate parallel (P) and perpendicular (Q) to the grain; 0 if the member is too thin.
// `faces`: the number of faces of the member that have shear plates.
struct ShearPlateValues {
  float P = 0, Q = 0;
};
ShearPlateValues LookupShearPlateValue(const ShearPlateSize& size, const IMember& member, int faces);
// Returns the factor Cst for metal side plates. It only applies to the strength P parallel to the grain.
float GetShearPlateSpeciesFactor(const ShearPlateSize& size, const IMember& member);
// Returns the factor CM, which reduces the strength of shear plates in wood that is wet in
// service, or that was wet when it was fabricated.
float GetShearPlateWetServiceFactor(const IMember& member);
float GetSteelLimit(const ShearPlateSize& size);  // greatest load on the metal of one shear plate, kN
