#include "common/settings/layout/LaterSettings.h"

#include "common/settings/SettingsArchive.h"
#include "common/settings/SettingsProfile.h"

namespace {

template <class T>
void Serialize(CArchive& archive, T& value, double least, double most) {
  archive& value;
  if (archive.IsLoading()) StoredSettingCheck()(ProfileKey{}.Within(least, most), value);
}

void SerializeDefaults(CArchive& archive, BuildingDefaults& defaults) {
  BuildingDefaults::Gravity& gravity = defaults.gravity;
  for (float* load : {&gravity.floor, &gravity.exteriorWall, &gravity.interiorWall, &gravity.ceiling, &gravity.roof,
                      &gravity.snow, &gravity.floorLive})
    Serialize(archive, *load, 0, 1e5);
  Serialize(archive, gravity.snowShare, 0, 1);
  Serialize(archive, defaults.importance, 0, 4);
  Serialize(archive, defaults.exposure, 0, 3);
  Serialize(archive, defaults.windSpeed, 0, 1e5);
  for (std::string& name : defaults.standardWalls) archive& name;
}

}  // namespace

void SerializeLaterSettings(CArchive& archive, LayoutSavedSettings& settings) {
  archive& settings.holddowns.subtractOffsets;
  SerializeDefaults(archive, settings.buildingDefaults);
  for (LayoutViewSettings* view : {&settings.plan, &settings.elevation}) {
    archive & view->fitToModel & view->fitToWindow;
    Serialize(archive, view->zoomStep, 0.01, 1);
  }
}
