#pragma once
// Size, flat-use and repetitive-member factors. Nominal sizes in inches; b is the thickness, d the width of a piece.
#include <string_view>

#include "common/materials/MaterialCodes.h"

struct TQRSizeFactors {
  float Fb = 1, Ft = 1, Fc = 1;
};

// Studs of 8 in and wider take the values and the size factors of No.3. TQR table 4A.
bool IsTooWideForStudGrade(std::string_view grade, float d);
bool IsNo3Grade(std::string_view grade);

// Visually graded dimension lumber, thickness up to 4 in. TQR 4.3.6.1, table 4A.
TQRSizeFactors TQRDimensionLumberSizeFactors(std::string_view grade, float b, float d);
// Southern Pine: what thick and wide pieces add to the ratios of their width's values to the grade's. TQR table 4B.
TQRSizeFactors TQRSouthernPineSizeFactors(TQRSizeFactors widthRatios, float b, float d);
// Timbers of 5 in and more, by the depth in which they bend. TQR 4.3.6.2.
float TQRTimberSizeFactor(float depth);

struct TQRWideFaceFactors {
  float Fb = 1, E = 1;
};
// Beams and stringers loaded on their wide face. TQR table 4D.
TQRWideFaceFactors TQRBeamsAndStringersOnWideFace(std::string_view grade);

// They keep their full values on the wide face.
bool IsRedwoodOrCypress(std::string_view species);

// Cfu. Glulam: d is the dimension in the direction of bending. Lumber: b is the smaller dimension. TQR 5.3.7, 4.3.7.
float TQRGlulamFlatUseFactor(float d);
float TQRLumberFlatUseFactor(float b, float d);

// Sheathed wall studs under wind, in place of 1.15.
float TQRWallStudRepetitiveFactor(float d);

// Depth factor of structural composite lumber whose section the catalogue lacks. `exponent`: of a product without a
// rule of its own. TQR 8.3.6.
float TQRCompositeLumberDepthFactor(ProductCode product, float depth, float referenceDepth, float exponent);
// Length factor of its tension strength, feet. 1 for products without one.
float TQRCompositeLumberLengthFactor(ProductCode product, float length, float referenceLength, float lengthExponent);
