#pragma once
// Slopes are stored in degrees, but users may also type them as a rise in 12, which is usual in building.
#include "common/text/FieldState.h"

// Converts a typed slope like 6/12 or 6:12 to degrees, here 26.565. Any other text stays as it is.
FieldEntry InDegrees(FieldEntry entry);
