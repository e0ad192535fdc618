#include "common/settings/layout/LayoutOptions.h"

#include "common/edition/Program.h"
#include "common/units/UnitConversion.h"

LayoutOptions::LayoutOptions()
    : pressureStep(IsMetric() ? ToInternalLength(0.5f, Metric, Scale::Metre)
                              : ToInternalLength(2, Imperial, Scale::Foot)) {
  plan[PlanSwitch::StandardWall] = plan[PlanSwitch::DesignGroup] = false;
  elevation[ElevationSwitch::StandardWall] = elevation[ElevationSwitch::DesignGroup] = false;
  if (IsCanada()) elevation[ElevationSwitch::SegmentNames] = false;
  if (GetProgramId() == ProgramId::Strutwell) plan[PlanSwitch::OtherLevels] = false;
}
