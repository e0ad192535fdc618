#include "common/settings/layout/LayoutViewSettings.h"

#include "common/edition/Program.h"
#include "common/units/UnitConversion.h"

LayoutViewSettings::LayoutViewSettings(View view) : fitToModel(view == Elevation) {
  const UNIT_SYSTEM system = IsCanada() ? Metric : Imperial;
  const auto length = [&](float value) { return ToInternalLength(value, system, 1); };
  if (IsCanada()) {
    top = length(14400), right = length(24000), bottom = left = length(-4000);
    gridSpacing = length(GetProgramId() == ProgramId::Strutwell ? 50 : 25);
    gridInterval = 80;
  } else {
    top = length(480), right = length(864), bottom = left = length(-144);
    gridSpacing = length(1);
    gridInterval = 60;
  }
}
