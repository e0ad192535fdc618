#pragma once
// The limits of settings that change a design. Forms, profiles, documents and requests all use them.
#include "common/units/QuantityField.h"

namespace SettingLimits {
// Limits for members.
QuantityField Creep();                         // factor on the deflection under permanent loads
QuantityField LoadDuration();                  // factor on the strength of wood, US
QuantityField LeastBearing();                  // length of a support
QuantityField SpanAdjustment();                // of the span that vibration permits, in percent
QuantityField BendRatio();                     // of Mf to Mr, below which KB applies
inline constexpr float MostEccentricity = 10;  // times the size of the member

// Limits for the design of buildings.
QuantityField LineTolerance();
QuantityField LevelOffset();
QuantityField CapacityFactor();
QuantityField HeightOverDrift();  // the 500 of a drift limit of height / 500
// US: factors of the load combinations. No form shows them. Codes have no smaller factor for earthquakes than 0.7, and
// count no more than 0.6 of the dead load against overturning.
QuantityField SeismicLoads();
QuantityField ResistingDeadLoad();
inline constexpr float MostMoisture = 0.28f;  // as a fraction: wood with more moisture doesn't swell any further

// Limits for hold-downs.
QuantityField DeadLoadFactor();
QuantityField ShrinkingPart();  // of the floor depth

// Limits for new walls, roofs and sites.
QuantityField WallThickness();
QuantityField RoofSlope();
inline constexpr float MostWindSpeed = 500;  // in the unit in which it is typed
}  // namespace SettingLimits
