#include "layoutapp/document/ShownForces.h"

#include "layoutapp/document/LayoutContent.h"

namespace {

void SwitchOn(LayoutContent& content, LoadOption option) {
  LoadDisplay& display = content.settings.loadDisplay;
  for (const LoadDisplay::Group group : {LoadDisplay::Plan, LoadDisplay::Elevation})
    if (!display.Shows(group, option)) display.Set(group, option, true);
}

}  // namespace

WDiaphragmMode GetShownDiaphragm(const LayoutContent& content) {
  return content.settings.loadDisplay.Shows(LoadDisplay::Plan, LoadOption::RigidDiaphragm) ? WDiaphragmMode::Rigid
                                                                                           : WDiaphragmMode::Flexible;
}

void ShowDiaphragm(LayoutContent& content, WDiaphragmMode diaphragm) {
  SwitchOn(content, diaphragm == WDiaphragmMode::Rigid ? LoadOption::RigidDiaphragm : LoadOption::FlexibleDiaphragm);
}

void ShowForcesThatThereAre(LayoutContent& content) {
  const WStructure& structure = content.structure;
  if (structure.rigidAnalysis != structure.flexibleAnalysis)
    ShowDiaphragm(content, structure.rigidAnalysis ? WDiaphragmMode::Rigid : WDiaphragmMode::Flexible);
  const bool wind = structure.loads.HasLoadType(WLoadType::WindShear);
  const bool seismic = structure.loads.HasLoadType(WLoadType::Seismic);
  if (wind != seismic) SwitchOn(content, wind ? LoadOption::Wind : LoadOption::Seismic);
}
