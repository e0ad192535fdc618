#pragma once
// What the numbers of a wall may be. The forms take their limits from here, and so do the readers of buildings and of
// libraries of standard walls.
#include <string>

#include "building/walls/WShearWall.h"
#include "common/units/QuantityField.h"

namespace WallLimits {
QuantityField PanelThickness();
// Of power-driven nails. Canada's diameters are in mm.
QuantityField NailLength();
QuantityField NailDiameter(float thinnest = 2);
// Canada, of nails whose spacing is typed.
QuantityField EdgeSpacing();
QuantityField FieldSpacing();
QuantityField StudWidth();
QuantityField StudDepth();
QuantityField DeadLoad();  // on the wall's line, for each length
// Of a proprietary wall whose rigidity alone is entered. In lb/in for each foot of wall, or N/mm for each metre.
QuantityField Rigidity();
float GetRigidityUnit();  // one of them in stored units
inline constexpr int MostEndStuds = 12;
inline constexpr float MostEdgeSpacing = 150, MostFieldSpacing = 300;  // mm
}  // namespace WallLimits

// The first value or code that no form takes, with its limits; empty if there is none.
std::string FindValueFault(const WShearWall& wall);
