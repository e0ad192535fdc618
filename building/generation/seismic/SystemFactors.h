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

// The R or Rd that the code has for the materials of the shear walls, where the site's factors are higher. That is so
// where walls got other materials after loads were made, or the settings count these again.
std::optional<float> FindLowerFactor(const WStructure& structure, const LayoutDesignSettings& settings,
                                     SeismicRun earthquake);

// Materials beside wood panels count in a direction.
bool HasOtherMaterials(const WStructure& structure, const LayoutDesignSettings& settings, int direction);
