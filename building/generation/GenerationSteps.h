#pragma once
// The steps of load generation, in the order in which they run.
#include "building/generation/GenerateLoads.h"
#include "building/lateral/RunLoads.h"

struct GenerationRun {
  WStructure& structure;  // the copy that gets the new loads
  const GenerationInput& input;
  WProgress& progress;
  WLoadGenerationHistory selection;  // the surfaces, levels and directions that this run generates loads for
  LoadGenerationResult result;
  // True if the user wants this kind of load and nothing forbids it.
  bool makesWind = false, makesCladding = false, makesGravity = false, makesSeismic = false;
  RunLoads profiles;  // weight of each storey along its faces, from which seismic loads are made
  // By kind of load: true if outdated loads were deleted that this run wasn't asked to replace.
  std::array<bool, 7> lacksOthers{};
};

std::vector<OpenQuestion> FindWindQuestions(const WStructure& structure, const GenerationInput& input);
std::vector<OpenQuestion> FindSeismicQuestions(const WStructure& structure, const GenerationInput& input);

void SelectGeneration(GenerationRun& run);  // chooses the wind method, checks limits, classifies the enclosure
void RemoveReplacedLoads(GenerationRun& run);
void MakeWindLoads(GenerationRun& run);     // makes loads without magnitudes, which ComputeWindLoads finds
void ComputeWindLoads(GenerationRun& run);  // finds magnitudes and minimum loads of wind
void MakeGravityLoads(GenerationRun& run);
void CollectStoreyWeights(GenerationRun& run);
void ComputeStoreyForces(GenerationRun& run);  // finds the base shear and the force on each storey
void MakeSeismicLoads(GenerationRun& run);
void RecordGeneration(GenerationRun& run);  // stores which loads were made, for later designs
