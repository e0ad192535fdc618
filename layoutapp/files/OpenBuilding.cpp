#include "layoutapp/files/OpenBuilding.h"

#include "building/structure/UpdateShearLines.h"
#include "common/units/Units.h"
#include "layoutapp/document/ApplySettings.h"
#include "layoutapp/document/LayoutTexts.h"
#include "platform/core/StringTable.h"

namespace {

// Results are not stored: the user is back at the loads that led to them.
LayoutAction GetActionToOpen(LayoutAction stored) {
  if (stored == LayoutAction::Results) return LayoutAction::Loads;
  const int number = static_cast<int>(stored);
  return number < 0 || number > static_cast<int>(LayoutAction::Columns) ? LayoutAction::Import : stored;
}

// US: exposure A is no longer in the code.
bool ReplaceExposureA(WWindData& wind) {
  if (!IsUSA() || wind.exposure != 0) return false;
  wind.exposure = 1;
  return true;
}

}  // namespace

void ApplySiteDefaults(WBuildingSite& site, const LayoutParts& settings, bool isNew) {
  site.designCode = settings.design.designCode;
  site.wind.method = settings.design.windMethod;
  site.seismic.standard = settings.design.seismicStandard;
  if (!isNew) return;
  const BuildingDefaults& defaults = settings.buildingDefaults;
  site.general.importance = static_cast<Importance>(defaults.importance);
  if (IsUSA()) {
    site.wind.speed = defaults.windSpeed;
    site.wind.exposure = defaults.exposure;
  } else {
    site.wind.pressure = defaults.GetLocationWind(settings.design.nbcEdition);
  }
}

OpenedLayout OpenBuilding(const std::string& path, const LayoutSettings& application) {
  OpenedLayout opened = ReadLayoutFile(path, application);
  LayoutContent& content = opened.content;
  content.action = GetActionToOpen(content.action);
  content.progress.designed = content.progress.designApplied = false;
  ApplySiteDefaults(content.structure.site, content.settings, false);
  if (ReplaceExposureA(content.structure.site.wind)) opened.notes.push_back(LoadText(LayoutText::ExposureReplaced));
  CheckMoisture(content.structure, content.settings.design,
                [&](const std::string& note) { opened.notes.push_back(note); });
  UpdateShearLines(content.structure, content.settings.design);
  return opened;
}
