#include "common/units/RatioText.h"

#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/units/Tolerances.h"
#include "platform/core/Defects.h"
#include "platform/core/Text.h"

std::string FormatRatio(float ratio, int width) {
  if (std::isnan(ratio)) ReportDefect("A ratio of a report is no number");
  if (!(ratio < 10000)) return Format("%*s", width, "inf.");
  const bool percent = GetEdition().strictRatioLimit;
  int more = 0;  // additional decimals for a ratio slightly above 1
  if (ratio <= (percent ? 1.0005f : 1.005f))
    more = ratio > (percent ? 1.000005f : 1.00005f) ? 2 : ratio > 1 + DefaultTolerance ? 3 : 0;
  return Format("%*.*f", width, (percent ? 1 : 2) + more, percent ? 100.0 * ratio : ratio);
}
