#include "building/lateral/results/LineResults.h"

#include <cmath>

#include "common/units/Tolerances.h"

GoverningRow FindGoverningRow(const LineLevelResults& line, WLateralCase question, WDiaphragmMode diaphragm,
                              float windToSeismic) {
  const auto force = [&](DesignRow row) { return std::abs(line.force(row, diaphragm)); };
  const auto larger = [&](DesignRow first, DesignRow second) -> GoverningRow {
    if (AreEqual(force(first), force(second))) return {first, true};
    return {force(first) > force(second) ? first : second, false};
  };
  const GoverningRow wind = larger(DesignRow::WindSide1, DesignRow::WindSide0);
  const GoverningRow seismic = larger(DesignRow::SeismicSide1, DesignRow::SeismicSide0);
  switch (question) {
    case WLateralCase::GoverningWind: return wind;
    case WLateralCase::GoverningSeismic: return seismic;
    case WLateralCase::Governing: {
      const float scaled = force(wind.row) / (IsNearZero(windToSeismic) ? 1 : windToSeismic);
      if (AreEqual(force(seismic.row), scaled)) return {seismic.row, true};
      return force(seismic.row) > scaled ? seismic : wind;
    }
    default: return {static_cast<DesignRow>(question), false};
  }
}
