#pragma once
// Factors and classes that the codes derive from the wind entries of a site.
#include "building/site/WBuildingSite.h"

// Returns Ke by ASCE 7-16 table 26.9-1 for the elevation of the ground in feet.
float GetElevationFactor(float feet);

// NBC table 4.1.7.3 has one importance factor Iw for strength, and another for deflections and vibrations.
enum class LimitState { Ultimate, Service };
float GetWindImportance(Importance importance, LimitState state);

// NBC 4.1.7.3 (5): true if the terrain counts as open. Rough terrain reduces the wind only if it extends upwind for at
// least 1 km and 20 times the building's height. Without an entered distance, rough terrain counts as long enough.
bool IsOpenTerrain(const WWindData& wind, float buildingHeight);

// NBC 4.1.7.2: how much gusts excite the building. Depends on its lowest natural frequency in Hz.
enum class WindSensitivity : int { Static = 0, Dynamic = 1, VeryDynamic = 2 };
WindSensitivity ClassifyNaturalFrequency(float frequency, int nbcEdition);
