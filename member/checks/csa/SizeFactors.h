#pragma once
// Size factors of CSA O86. Lengths in mm.
#include "common/materials/MaterialRecords.h"

// Returns KZb and KZv of glulam whose laminations stand on edge. They are 38 mm thick and `depth` deep.
float CSALaminationSizeFactor(float depth);
// Returns KZb of structural composite lumber whose section isn't listed in the catalogue, O86 15.3. `exponent`: for
// products whose factor is derived from their listed sections.
float CSACompositeLumberSizeFactor(ProductCode product, float depth, float referenceDepth, float exponent);

// Returns KZbg, O86 7.5.6.5. `width`: of the widest piece in the laminations. `length`: between points of zero moment.
float CSAGlulamBendingFactor(float width, float depth, float length, int edition);
// Returns the factor that replaces KZbg before 2014 for one product line.
float CSAGlulamDepthFactor(float depth);

// Returns KZc, O86 6.5.5.2. `dimension`: of the member in the direction in which it buckles.
float CSALumberCompressionFactor(float dimension, float length);
// Returns KZcg, O86 7.5.8.
float CSAGlulamCompressionFactor(float volume);  // `volume` in m3

// Returns KZt of sawn lumber, O86 6.4.5. `dimension`: the larger one of the section.
float CSALumberTensionFactor(float dimension);
// Returns the size factor for tension of structural composite lumber, by the length of the member.
float CSACompositeLumberTensionFactor(ProductCode product, float length, const DBGrade& grade);

// Returns KZcp for a member that bears on its wide face. O86 6.5.6.4.
float CSABearingSizeFactor(float width, float depth);
