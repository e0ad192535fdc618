#pragma once
// Factors for size, flat use and repetitive members. Nominal sizes are in inches; b is
// the thickness and d the width of a piece.
#include <string_view>

#include "common/materials/LumberSizeFactor.h"
#include "common/materials/MaterialCodes.h"

// True for studs that are wider than 6 in, which take the values and size factors of grade No.3. TQR table 4A.
bool IsTooWideForStudGrade(std::string_view grade, float d);
bool IsNo3Grade(std::string_view grade);

// Returns the size factors for Southern Pine. `widthRatios`: the tabulated values for this width, divided by those of
// the grade. The factor for bending is higher if the piece is thick and wide. TQR table 4B.
TQRSizeFactors TQRSouthernPineSizeFactors(TQRSizeFactors widthRatios, float b, float d);
// Returns the size factor for timbers of 5 in and more, by the depth in which they bend. TQR 4.3.6.2.
float TQRTimberSizeFactor(float depth);

struct TQRWideFaceFactors {
  float Fb = 1, E = 1;
};
// Returns the factors for beams and stringers loaded on their wide face. TQR table 4D.
TQRWideFaceFactors TQRBeamsAndStringersOnWideFace(std::string_view grade);

// Return Cfu. Glulam: d is the dimension in the direction of bending. Lumber: b is
// the smaller dimension. TQR 5.3.7, 4.3.7.
float TQRGlulamFlatUseFactor(float d);
float TQRLumberFlatUseFactor(float b, float d);

// Returns Cr for sheathed wall studs under wind loads, which replaces the usual 1.15.
float TQRWallStudRepetitiveFactor(float d);

// Returns the depth factor for structural composite lumber with a section that the catalogue lacks. `exponent`: used
// for products without a separate rule. TQR 8.3.6.
float TQRCompositeLumberDepthFactor(ProductCode product, float depth, float referenceDepth, float exponent);
// Returns the factor on the tension strength of structural composite lumber for a length in
// feet; 1 for products without such a factor.
float TQRCompositeLumberLengthFactor(ProductCode product, float length, float referenceLength, float lengthExponent);
