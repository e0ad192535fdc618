#pragma once
// US: computes the forces that collectors are designed for in earthquakes, ASCE 7 12.10.
#include "building/lateral/LateralRun.h"

// Computes the seismic force of a level's diaphragm, and the collector force of each shear line. Under wind the
// collector force is the force of the line.
void ComputeCollectorForces(LateralRun& run, int level);

// Computes the seismic force of a diaphragm by equations ASCE 7 12.10-1 to -3. `forces` and `weights` are sums over
// this storey and all storeys above; `weight` is that of this storey.
StoreyResults::Diaphragm GetDiaphragmForce(float forces, float weights, float weight, float sds, float importance);
