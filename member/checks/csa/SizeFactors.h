#pragma once
// Size factors of CSA O86. Lengths in mm.
#include "common/materials/MaterialRecords.h"

// KZb and KZv of sawn lumber.
float CSALumberSizeFactor(float b, float d);
// The same of glulam whose laminations stand on edge, 38 mm thick and of that depth.
float CSALaminationSizeFactor(float depth);
// KZb of structural composite lumber whose section the catalogue lacks.
float CSACompositeLumberSizeFactor(ProductCode product, float depth, float referenceDepth);

// KZbg: the widest piece of the laminations, the depth, and the length between points of zero moment.
float CSAGlulamBendingFactor(float width, float depth, float length, int edition);

// KZc. `dimension`: of the member in the direction in which it buckles.
float CSALumberCompressionFactor(float dimension, float length);
float CSAGlulamCompressionFactor(float volume);  // m3

// KZt of sawn lumber by its larger dimension.
float CSALumberTensionFactor(float dimension);
// Structural composite lumber by the length of the member.
float CSACompositeLumberTensionFactor(ProductCode product, float length, const DBGrade& grade);

// KZcp: a member that bears with its wide face.
float CSABearingSizeFactor(float width, float depth);
