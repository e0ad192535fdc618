#pragma once
// Notes of a design on the whole building that are no failures. Engineers should read them to the end, so each line is
// about one thing, and what may change most comes first.
#include <string>

#include "building/lateral/results/BuildingDesignResults.h"

class WLoadGenerationPreferences;
struct LayoutDesignSettings;

enum class NotedPlaces { All, Worst };  // Worst: if several places have the same finding, only the worst is described

struct BuildingNotes {
  std::string ofBuilding;  // findings in this building, a line each
  std::string leftOut;     // what no design by this program includes: a list with its heading
  std::string asNew;       // entries that still have the values of a new building: a list with its heading
};
// Returns the heading above the findings in the building.
constexpr const char* GetNotesHeading(bool passed) {
  return passed ? "Look at this first:" : "Also note:";
}
// Writes the questions that only the user can answer, one on each line. They come before all other
// notes, since all forces depend on the answers.
std::string DescribeQuestions(const BuildingDesignResults& results);
// Finds what is missing in the seismic weight of loads that were generated with these preferences.
RunFindings FindMissingWeight(const WStructure& structure, const WLoadGenerationPreferences& preferences,
                              const LayoutDesignSettings& settings);
BuildingNotes GetBuildingNotes(RunFindings findings, const WStructure& structure, NotedPlaces places);
