#pragma once
// The steps of load generation, in their order.
#include "building/generation/GenerateLoads.h"
#include "building/lateral/RunLoads.h"

struct GenerationRun {
  WStructure& structure;  // the new one
  const GenerationInput& input;
  WProgress& progress;
  WLoadGenerationHistory selection;  // what this run generates
  LoadGenerationResult result;
  // The kinds of load that are wanted and not refused.
  bool makesWind = false, makesCladding = false, makesGravity = false, makesSeismic = false;
  RunLoads profiles;  // dead loads of the storeys along their faces, for the seismic loads
  // By kind: loads that no longer held are gone, though the user asked for others alone.
  std::array<bool, 7> lacksOthers{};
};

std::vector<OpenQuestion> FindWindQuestions(const WStructure& structure, const GenerationInput& input);
std::vector<OpenQuestion> FindSeismicQuestions(const WStructure& structure, const GenerationInput& input);

void SelectGeneration(GenerationRun& run);  // wind method, limits, enclosure
void RemoveReplacedLoads(GenerationRun& run);
void MakeWindLoads(GenerationRun& run);     // without magnitudes
void ComputeWindLoads(GenerationRun& run);  // magnitudes, minimum loads
void MakeGravityLoads(GenerationRun& run);
void CollectStoreyWeights(GenerationRun& run);
void ComputeStoreyForces(GenerationRun& run);  // base shear, storey forces
void MakeSeismicLoads(GenerationRun& run);
void RecordGeneration(GenerationRun& run);  // for designs to come, what was made and what was not
