#pragma once
// Size factors of CSA O86. Lengths in mm.
#include "common/materials/MaterialRecords.h"

// Construction and Standard: their strengths are those of 38 x 89 and take no size factor but KZc. O86 6.4.5.2.
bool IsLightFraming(std::string_view grade);
// KZb and KZv of glulam whose laminations stand on edge, 38 mm thick and of that depth.
float CSALaminationSizeFactor(float depth);
// KZb of structural composite lumber whose section the catalogue lacks. `exponent`: of the products that go by
// their listed sections. O86 15.3.
float CSACompositeLumberSizeFactor(ProductCode product, float depth, float referenceDepth, float exponent);

// KZbg: the widest piece of the laminations, the depth, and the length between points of zero moment. O86 7.5.6.5.
float CSAGlulamBendingFactor(float width, float depth, float length, int edition);
// In its place before 2014, of one product line.
float CSAGlulamDepthFactor(float depth);

// KZc. `dimension`: of the member in the direction in which it buckles. O86 6.5.5.2.
float CSALumberCompressionFactor(float dimension, float length);
// KZcg, O86 7.5.8.
float CSAGlulamCompressionFactor(float volume);  // m3

// KZt of sawn lumber by its larger dimension. O86 6.4.5.
float CSALumberTensionFactor(float dimension);
// Structural composite lumber by the length of the member.
float CSACompositeLumberTensionFactor(ProductCode product, float length, const DBGrade& grade);

// KZcp: a member that bears with its wide face. O86 6.5.6.4.
float CSABearingSizeFactor(float width, float depth);
