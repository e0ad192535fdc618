#pragma once
// Finds the numbers of texts that depend on the results of a run, on the state of a view or on the edition.
#include <array>
#include <cstdint>
#include <string>
#include <vector>

// Returns the numbers of the texts for the problems of a load generation. Seismic problems come first, and each of the
// two kinds starts with its heading. `problems`: wind in bits 0 to 15, seismic in bits 16 to 27.
std::vector<int> GetLoadProblemTextIds(uint32_t problems, int codeEditionYear);

// Returns the numbers of the texts for the wind problems that a design run reports.
std::vector<int> GetDesignProblemTextIds(uint32_t problems);

// Prompts in the plan view of a concept.
enum class ConceptPrompt : int { Gridlines, Columns, Walls, Beams, JoistAreas, Loads, ReactionsLegend };
// What the user is doing. For ReactionsLegend, the values stand for the units kips, kilonewtons and pounds.
enum class PromptState : int { Creating = 0, Selected = 1, Editing = 2 };
int GetConceptPromptId(ConceptPrompt prompt, PromptState state);

// Returns the pictures that this edition prints on its pages. Empty: no picture.
std::array<std::string, 3> GetLogoFiles();
