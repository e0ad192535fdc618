#pragma once
// The limits of settings that change a design. Forms, profiles, documents and requests all use them.
#include "common/units/QuantityField.h"

namespace SettingLimits {
// Limits of settings for members.
QuantityField Creep();           // factor on the deflection under permanent loads
QuantityField LoadDuration();    // factor on the strength of wood, US
QuantityField LeastBearing();    // least length of a bearing
QuantityField SpanAdjustment();  // percent that is added to the span permitted by vibration
QuantityField BendRatio();       // greatest ratio of Mf to Mr at which the bearing factor KB applies
// Greatest eccentricity of an axial load, as a ratio to the size of the member's section in the same direction.
inline constexpr float MostEccentricity = 10;

// Limits of settings for the design of buildings.
QuantityField LineTolerance();
QuantityField LevelOffset();
QuantityField CapacityFactor();
QuantityField HeightOverDrift();  // the 500 in a drift limit of height / 500
// US: limits of the factors in load combinations. No form shows these factors. In the codes, the factor on earthquakes
// is at least 0.7, and that on dead load against overturning is at most 0.6.
QuantityField SeismicLoads();
QuantityField ResistingDeadLoad();
inline constexpr float MostMoisture = 0.28f;  // moisture content as a fraction; wetter wood doesn't swell any further

// Limits of settings for hold-downs.
QuantityField DeadLoadFactor();
QuantityField ShrinkingPart();  // the part of the floor depth that shrinks

// Limits of the initial values for new walls, roofs and sites.
QuantityField WallThickness();
QuantityField RoofSlope();
inline constexpr float MostWindSpeed = 500;  // in the unit in which the user types the speed
}  // namespace SettingLimits
