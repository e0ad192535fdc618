#pragma once
// Size factors of sawn lumber by the tables of the standards. A user's own list of materials may have other ones.
#include <string_view>

struct TQRSizeFactors {
  float Fb = 1, Ft = 1, Fc = 1;
};
// Returns the size factors of visually graded dimension lumber, which is up to 4 in thick, except Southern Pine. b is
// the nominal thickness and d the nominal width, in inches. TQR 4.3.6.1, table 4A.
TQRSizeFactors TQRDimensionLumberSizeFactors(std::string_view grade, float b, float d);

// Returns KZb and KZv of Canadian sawn lumber, whatever its database says. Millimetres. O86 6.4.5.
float CSALumberSizeFactor(float b, float d);
