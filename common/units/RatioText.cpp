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
  const float factor = percent ? 100 : 1;
  int decimals = percent ? 1 : 2;
  // As many as it takes to show that it is above 1.
  const bool readsAsOne = ratio <= (percent ? 1.0005f : 1.005f);
  if (ratio > (percent ? 1.000005f : 1.00005f) && readsAsOne)
    decimals += 2;
  else if (ratio > 1 + DefaultTolerance && readsAsOne)
    decimals += 3;
  return Format("%*.*f", width, decimals, static_cast<double>(factor) * ratio);
}
