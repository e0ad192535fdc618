#pragma once
// What the codes make of a site's wind entries.
#include "building/site/WBuildingSite.h"

// ASCE 7-16 table 26.9-1: Ke by the ground's elevation in feet.
float GetElevationFactor(float feet);

// NBC table 4.1.7.3: Iw, for strength or for deflections and vibrations.
enum class LimitState { Ultimate, Service };
float GetWindImportance(Importance importance, LimitState state);

// NBC 4.1.7.3 (5): rough terrain slows the wind only where it reaches 1 km or 20 times the building's height upwind,
// whichever is more. Nearer to its edge the terrain counts as open. No entry: it reaches far enough.
bool IsOpenTerrain(const WWindData& wind, float buildingHeight);

// NBC 4.1.7.2, by the lowest natural frequency in Hz: how much the building answers to gusts.
enum class WindSensitivity : int { Static = 0, Dynamic = 1, VeryDynamic = 2 };
WindSensitivity ClassifyNaturalFrequency(float frequency, int nbcEdition);
