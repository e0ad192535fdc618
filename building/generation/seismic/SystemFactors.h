#pragma once
// Whether R and Cd, or Rd and Ro, are those of the walls that resist earthquakes; what an engineer may want to change
// before loads are made. Directions: 0 N-S, 1 E-W.
#include "building/lateral/RunInput.h"
#include "building/structure/WStructure.h"

std::vector<OpenQuestion> FindSystemQuestions(const WStructure& structure, const LayoutDesignSettings& settings,
                                              SeismicRun earthquake);

// Takes the answers over: into the site's factors, and whether materials beside wood panels resist earthquakes.
void SettleSystemFactors(WStructure& structure, LayoutDesignSettings& settings, SeismicRun earthquake,
                         const RunAnswers& answers);

// The walls have got other materials since, or the settings count them again: the code has lower factors for these.
bool AreFactorsTooHigh(const WStructure& structure, const LayoutDesignSettings& settings, SeismicRun earthquake);

// Materials beside wood panels count in a direction.
bool HasOtherMaterials(const WStructure& structure, const LayoutDesignSettings& settings, int direction);
