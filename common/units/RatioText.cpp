#include "common/units/RatioText.h"

#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "platform/core/Defects.h"
#include "platform/core/Text.h"

std::string FormatRatio(float ratio, int width) {
  if (std::isnan(ratio)) ReportDefect("A ratio of a report is no number");
  if (!(ratio < 10000)) return Format("%*s", width, "inf.");
  const bool percent = GetEdition().strictRatioLimit;
  const bool readsAsOne = ratio > (percent ? 1.000005f : 1.00005f) && ratio <= (percent ? 1.0005f : 1.005f);
  return Format("%*.*f", width, (percent ? 1 : 2) + (readsAsOne ? 2 : 0), percent ? 100.0 * ratio : ratio);
}
