#include "layoutapp/document/ShownForces.h"

#include <algorithm>

#include "building/lateral/results/BuildingDesignResults.h"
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

void ShowForcesThatFail(LayoutContent& content, const BuildingDesignResults& results) {
  using enum WForceGroup;
  const LoadDisplay& display = content.settings.loadDisplay;
  const bool seismic = display.Shows(LoadDisplay::Plan, LoadOption::Seismic);
  const bool rigid = GetShownDiaphragm(content) == WDiaphragmMode::Rigid;
  for (const bool otherDiaphragm : {false, true})
    for (const bool otherLoads : {false, true}) {
      const WForceGroup group = seismic != otherLoads ? Seismic : Wind;
      const WDiaphragmMode diaphragm = rigid != otherDiaphragm ? WDiaphragmMode::Rigid : WDiaphragmMode::Flexible;
      const auto fails = [&](const RunFinding& finding) {
        return finding.severity == RunFinding::Severity::Failure && finding.cases.Has(group, diaphragm);
      };
      if (std::ranges::none_of(results.findings, fails)) continue;
      if (otherDiaphragm) ShowDiaphragm(content, diaphragm);
      if (otherLoads && !display.Shows(LoadDisplay::Plan, LoadOption::Governing))
        SwitchOn(content, group == Seismic ? LoadOption::Seismic : LoadOption::Wind);
      return;
    }
}
