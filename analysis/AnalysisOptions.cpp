#include "analysis/AnalysisOptions.h"

#include <algorithm>

AnalysisSettings::AnalysisSettings(const WAnalysisSettings& settings)
    : designCode(settings.DesignCode),
      designForConcentratedLoad(settings.DesignForConcentratedLoad != 0),
      lrfdUsePt5Live(settings.LRFDUsePt5Live),
      deadLoadFactor(settings.LoadFactors[0]),
      otherThanDeadLoadFactor(settings.LoadFactors[1]),
      durationFactors(settings.DurationFactors) {}

void AnalysisSettings::LimitLoadDurationForTreatedWood(bool treated, bool incised, bool lrfd) {
  if (treated || incised) durationFactors.back() = std::min(durationFactors.back(), lrfd ? 1.0f : 1.6f);
}
