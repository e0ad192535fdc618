#pragma once
// The databases of the two countries hold different values under the same names.
#include "common/materials/MaterialRecords.h"

bool IsOfOtherCountry(const DBMaterial& header);  // as it stands in the file
