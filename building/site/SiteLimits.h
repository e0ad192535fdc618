#pragma once
// What the numbers of a building's site may be: no place and no building has more than these, by far. The forms take
// their limits from here, and so does the reader of buildings.
#include <string>

#include "building/site/WBuildingSite.h"
#include "common/units/QuantityField.h"

namespace SiteLimits {
extern const QuantityField Pressure;  // of the wind in Canada, kPa
extern const QuantityField GustFactor, InternalGustFactor;
extern const QuantityField Percent;
extern const QuantityField Elevation;  // ft
extern const QuantityField Terrain;    // km of the same one
extern const QuantityField Damping, Frequency;
extern const QuantityField Acceleration;  // g
extern const QuantityField Coefficient;   // of a site's soil
extern const QuantityField Period;
QuantityField Speed(const char* name);  // in miles or kilometres per hour
QuantityField LeastPressure(const char* name, float byCode);
// For what earthquakes are divided or multiplied by.
QuantityField Factor(float greatest);
QuantityField Reduction();                                    // R, in Canada Rd
QuantityField Overstrength();                                 // Ro
QuantityField Deflection();                                   // Cd
QuantityField Importance();                                   // Ie of post-disaster buildings
inline constexpr float MilesPerHour = 3600.0f / Scale::Mile;  // of inches per second, as the next
inline constexpr float KilometresPerHour = 1.609344f * MilesPerHour;
inline constexpr float SameTerrain = 1001;  // km: more than one of it
}  // namespace SiteLimits

// The first value or code that no form takes, with its limits; empty if there is none.
std::string FindValueFault(const WBuildingSite& site);
