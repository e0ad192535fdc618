#pragma once
// US: the forces that collectors are designed for against earthquakes, ASCE 7 12.10.
#include "building/lateral/LateralRun.h"

// Finds the force of a level's diaphragm, and of each of its lines. Lines of other rows have the force that they have.
void ComputeCollectorForces(LateralRun& run, int level);

// ASCE 7 12.10-1 to -3. Forces and weights from this storey up.
StoreyResults::Diaphragm GetDiaphragmForce(float forces, float weights, float weight, float sds, float importance);
