#pragma once
// Slopes are kept in degrees. Builders say them as a rise in 12, and that may be typed too.
#include "common/text/FieldState.h"

// With 6/12 or 6:12 as 26.565; any other text stays.
FieldEntry InDegrees(FieldEntry entry);
