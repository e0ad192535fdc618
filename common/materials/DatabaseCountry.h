#pragma once
// The databases of the two countries have different values under the same names.
#include "common/materials/MaterialRecords.h"

bool IsOfOtherCountry(const DBMaterial& header);  // `header`: as it is in the file
