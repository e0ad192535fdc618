#pragma once
// Numbers of texts that follow from what a run reports, from the state of a view and from the edition.
#include <array>
#include <cstdint>
#include <string>
#include <vector>

// What a load-generation run could not do: wind in bits 0 to 15, seismic in 16 to 27. The texts to show, seismic first,
// each kind behind its heading.
std::vector<int> GetLoadProblemTextIds(uint32_t problems, int codeEditionYear);

// The wind problems that a design run reports.
std::vector<int> GetDesignProblemTextIds(uint32_t problems);

// Prompts of the concept plan view.
enum class ConceptPrompt : int { Gridlines, Columns, Walls, Beams, JoistAreas, Loads, ReactionsLegend };
enum class PromptState : int { Creating = 0, Selected = 1, Editing = 2 };  // of the legend: kips, kilonewtons, pounds
int GetConceptPromptId(ConceptPrompt prompt, PromptState state);

// Pictures that the edition prints on its pages; empty names print nothing.
std::array<std::string, 3> GetLogoFiles();
