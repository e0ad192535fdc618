#pragma once
// Notes on a designed building: findings that don't fail the design. Engineers should read all of them, so each line is
// about one thing, and what may change the design most comes first.
#include <string>

#include "building/lateral/results/BuildingDesignResults.h"

class WLoadGenerationPreferences;
struct LayoutDesignSettings;

enum class NotedPlaces { All, Worst };  // Worst: if several places have the same finding, only the worst is described

struct BuildingNotes {
  std::string ofBuilding;  // findings in this building, a line each
  std::string leftOut;     // effects that this program never designs for: a list with its heading
  std::string asNew;       // input that still has the values of a new building: a list with its heading
};
// Returns the heading above the findings in the building.
constexpr const char* GetNotesHeading(bool passed) {
  return passed ? "Look at this first:" : "Also note:";
}
// Writes the questions that only the user can answer, one on each line. They come before all other
// notes, since all forces depend on the answers.
std::string DescribeQuestions(const BuildingDesignResults& results);
// Returns findings about weights that the generated seismic loads leave out, such as the weight of snow, and about dead
// loads of walls that the design leaves out. `preferences`: those with which the loads were generated.
RunFindings FindMissingWeight(const WStructure& structure, const WLoadGenerationPreferences& preferences,
                              const LayoutDesignSettings& settings);
BuildingNotes GetBuildingNotes(RunFindings findings, const WStructure& structure, NotedPlaces places);
