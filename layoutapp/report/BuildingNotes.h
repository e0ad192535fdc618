#pragma once
// What a design tells of the whole building that is no failure. An engineer is to read it to its end: one thing a line,
// and what may change most comes first.
#include <string>

#include "building/lateral/results/BuildingDesignResults.h"

class WLoadGenerationPreferences;
struct LayoutDesignSettings;

enum class NotedPlaces { All, Worst };  // of those where the same was found; the worst stands for the others

struct BuildingNotes {
  std::string ofBuilding;  // what was found in this one, a line each
  std::string leftOut;     // what no design here counts: a list with its heading, as the next
  std::string asNew;       // entries that are still those of every new building
};
// Over what was found in the building.
constexpr const char* GetNotesHeading(bool passed) {
  return passed ? "Look at this first:" : "Also note:";
}
// What only the user knows, and what all forces depend on: he is asked before he learns anything else. A line each.
std::string DescribeQuestions(const BuildingDesignResults& results);
// What the seismic weight lacks, of loads that were generated with these preferences.
RunFindings FindMissingWeight(const WStructure& structure, const WLoadGenerationPreferences& preferences,
                              const LayoutDesignSettings& settings);
BuildingNotes GetBuildingNotes(RunFindings findings, const WStructure& structure, NotedPlaces places);
