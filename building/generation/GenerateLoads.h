#pragma once
// Generates the wind, gravity and seismic loads of a building from its shape, its site and its walls.
#include <vector>

#include "building/lateral/RunInput.h"
#include "building/lateral/WProgress.h"
#include "building/lateral/results/LoadGenerationResult.h"
#include "building/structure/WStructure.h"

// Returns the questions that the user has to answer before the run. The answers go into
// `input`; one answer may settle other questions.
std::vector<OpenQuestion> FindGenerationQuestions(const WStructure& structure, const GenerationInput& input);
// Returns the limits of the seismic method that the building exceeds. The program shows them
// when it asks the user whether to continue.
RunFindings FindSeismicLimits(const WStructure& structure, const GenerationInput& input);

LoadGenerationResult GenerateLoads(const WStructure& structure, const GenerationInput& input, WProgress& progress);
