#pragma once
// US: the forces that collectors are designed for against earthquakes, ASCE 7 12.10.
#include "building/lateral/LateralRun.h"

// Of a level: the force of its diaphragm, and of each line. Lines of other rows have the force that they have.
void ComputeCollectorForces(LateralRun& run, int level);

// ASCE 7 12.10-1 to -3. Forces and weights from this storey up.
StoreyResults::Diaphragm GetDiaphragmForce(float forces, float weights, float weight, float sds, float importance);
