#pragma once
// Generates the loads of a building, for the runs of the user and for trials of other walls and settings.
#include "building/generation/GenerateLoads.h"

struct LayoutContent;

GenerationInput MakeGenerationInput(const LayoutContent& content);
void PutLoads(const LoadGenerationResult& result, LayoutContent& content);

// Generates the loads of a changed building again, without a question to the user: only those kinds that it has, or
// that could not be generated before the change. `windOnly`: seismic loads stay as they are. Returns false if some
// loads can't be generated.
bool RenewLoads(LayoutContent& content, bool windOnly = false);
