#pragma once
// Finds out whether a materials database was made for the program of the other country. Its values would be wrong
// here, although they have the same names.
#include "common/materials/MaterialRecords.h"

bool IsOfOtherCountry(const DBMaterial& header);  // `header`: with the unit system of the file
