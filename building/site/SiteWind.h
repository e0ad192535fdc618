#pragma once
// What the codes make of a site's wind entries.
#include "building/site/WBuildingSite.h"

// ASCE 7-16 table 26.9-1: Ke by the ground's elevation in feet.
float GetElevationFactor(float feet);

// NBC table 4.1.7.3: Iw, for strength or for deflections and vibrations.
enum class LimitState { Ultimate, Service };
float GetWindImportance(Importance importance, LimitState state);

// NBC 4.1.7.2, by the lowest natural frequency in Hz: how much the building answers to gusts.
enum class WindSensitivity : int { Static = 0, Dynamic = 1, VeryDynamic = 2 };
WindSensitivity ClassifyNaturalFrequency(float frequency, int nbcEdition);
