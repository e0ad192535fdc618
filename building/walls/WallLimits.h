#pragma once
// The limits for the values of a wall. They are used by forms, and when buildings
// and libraries of standard walls are read.
#include <string>

#include "building/walls/WShearWall.h"
#include "common/units/QuantityField.h"

namespace WallLimits {
QuantityField PanelThickness();
// Limits for the length and the diameter of power-driven nails. Canadian diameters are in mm.
QuantityField NailLength();
QuantityField NailDiameter(float thinnest = 2);
// Canada: limits of nail spacings that the user types.
QuantityField EdgeSpacing();
QuantityField FieldSpacing();
QuantityField StudWidth();
QuantityField StudDepth();
QuantityField FrameSpacing();  // limits of the spacing of studs, and of joists
QuantityField DeadLoad();      // limits of the dead load per length of the wall
// Limits of the rigidity of proprietary walls without other values: in lb/in per foot of wall, or N/mm per metre.
QuantityField Rigidity();
float GetRigidityUnit();  // returns the stored value of a typed rigidity of 1
inline constexpr int MostEndStuds = 12;
// Largest nail spacings at panel edges and in the field, in mm.
inline constexpr float MostEdgeSpacing = 150, MostFieldSpacing = 300;
}  // namespace WallLimits

// Returns a text about the first number of the wall that no form accepts, with its limits.
// Returns an empty text if all numbers are valid.
std::string FindValueFault(const WShearWall& wall);
