#pragma once
// Load generation: wind, gravity and seismic loads of a building from its shape, its site and its walls.
#include <vector>

#include "building/lateral/RunInput.h"
#include "building/lateral/WProgress.h"
#include "building/lateral/results/LoadGenerationResult.h"
#include "building/structure/WStructure.h"

// Asked before the run; the answers go into its input. An answer may settle what else would be asked.
std::vector<OpenQuestion> FindGenerationQuestions(const WStructure& structure, const GenerationInput& input);
// The limits of the seismic method, of which one question tells.
RunFindings FindSeismicLimits(const WStructure& structure, const GenerationInput& input);

LoadGenerationResult GenerateLoads(const WStructure& structure, const GenerationInput& input, WProgress& progress);
