#pragma once
// Checks whether the entered R and Cd, or Rd and Ro, fit the walls that resist earthquakes, and asks the engineer about
// changes before loads are generated. Directions: 0 N-S, 1 E-W.
#include "building/lateral/RunInput.h"
#include "building/structure/WStructure.h"

std::vector<OpenQuestion> FindSystemQuestions(const WStructure& structure, const LayoutDesignSettings& settings,
                                              SeismicRun earthquake);

// Applies the answers: changes the factors of the site, and whether materials
// other than wood panels resist earthquakes.
void SettleSystemFactors(WStructure& structure, LayoutDesignSettings& settings, SeismicRun earthquake,
                         const RunAnswers& answers);

// Returns the R or Rd that the code gives for the materials of the shear walls, if the entered factors are higher;
// otherwise nothing. They may be too high because the materials of walls were changed after loads were generated, or
// because the settings now count all materials.
std::optional<float> FindLowerFactor(const WStructure& structure, const LayoutDesignSettings& settings,
                                     SeismicRun earthquake);

// True if materials other than wood panels resist earthquakes in this direction.
bool HasOtherMaterials(const WStructure& structure, const LayoutDesignSettings& settings, int direction);
