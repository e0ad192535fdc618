#pragma once
// Limits of the numbers that describe a building's site, far beyond those of any real place or building. Forms
// and the reader of building files use them.
#include <string>

#include "building/site/WBuildingSite.h"
#include "common/units/QuantityField.h"

namespace SiteLimits {
extern const QuantityField Pressure;  // wind pressure in Canada, kPa
extern const QuantityField GustFactor, InternalGustFactor;
extern const QuantityField Percent;
extern const QuantityField Elevation;  // elevation of the ground, ft
extern const QuantityField Terrain;    // km of unchanged terrain upwind
extern const QuantityField Damping, Frequency;
extern const QuantityField Acceleration;  // ground acceleration, g
extern const QuantityField Coefficient;   // Fa, Fv and F(T), by which the soil amplifies accelerations
extern const QuantityField Period;
QuantityField Speed(const char* name);  // limits of a wind speed, in miles or kilometres per hour
QuantityField LeastPressure(const char* name, float byCode);
// Returns the limits of a factor by which seismic forces are divided or multiplied.
QuantityField Factor(float greatest);
QuantityField Reduction();     // limits of R, in Canada of Rd
QuantityField Overstrength();  // limits of Ro
QuantityField Deflection();    // limits of Cd
QuantityField Importance();    // limits of the Ie that is entered for post-disaster buildings
inline constexpr float MilesPerHour = 3600.0f / Scale::Mile;  // miles per hour in one inch per second
inline constexpr float KilometresPerHour = 1.609344f * MilesPerHour;
inline constexpr float SameTerrain = 1001;  // stored as km where the same terrain extends for more than 1 km
}  // namespace SiteLimits

// Returns a text about the first value or choice in the site that no form would accept,
// with its limits. Empty if there is none.
std::string FindValueFault(const WBuildingSite& site);
