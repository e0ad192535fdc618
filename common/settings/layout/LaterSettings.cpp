#include "common/settings/layout/LaterSettings.h"

#include <utility>

#include "common/settings/SettingLimits.h"
#include "common/settings/SettingsArchive.h"
#include "common/settings/SettingsProfile.h"
#include "common/units/FieldLimits.h"
#include "common/units/UnitConversion.h"

namespace {

ProfileKey Key(const char* name) {
  return {.section = "", .key = name};
}

template <class T>
void Serialize(CArchive& archive, T& value, const ProfileKey& key) {
  archive& value;
  if (archive.IsLoading()) StoredSettingCheck{archive}(key, value);
}

void SerializeDefaults(CArchive& archive, BuildingDefaults& defaults) {
  BuildingDefaults::Gravity& gravity = defaults.gravity;
  const std::pair<const char*, float&> loads[] = {{"Floor Dead Load", gravity.floor},
                                                  {"Exterior Wall Dead Load", gravity.exteriorWall},
                                                  {"Interior Wall Dead Load", gravity.interiorWall},
                                                  {"Ceiling Dead Load", gravity.ceiling},
                                                  {"Roof Dead Load", gravity.roof},
                                                  {"Snow Load", gravity.snow},
                                                  {"Floor Live Load", gravity.floorLive}};
  for (const auto& [name, load] : loads)
    Serialize(archive, load, Key(name).Within(0, 1e5).TypedIn(LimitedField::Weight));
  Serialize(archive, gravity.snowShare, Key("Snow Share").Within(0, 1));
  Serialize(archive, defaults.importance, Key("Importance").Within(0, 4));
  Serialize(archive, defaults.exposure, Key("Exposure").Within(0, 3));
  const double milePerHour = ToInternalLength(1, Imperial, Scale::Mile) / 3600;
  Serialize(archive, defaults.windSpeed, Key("Wind Speed").Within(0, SettingLimits::MostWindSpeed * milePerHour));
  for (std::string& name : defaults.standardWalls) archive& name;
}

}  // namespace

void SerializeLaterSettings(CArchive& archive, LayoutSavedSettings& settings) {
  archive& settings.holddowns.subtractOffsets;
  SerializeDefaults(archive, settings.buildingDefaults);
  for (LayoutViewSettings* view : {&settings.plan, &settings.elevation}) {
    archive & view->fitToModel & view->fitToWindow;
    Serialize(archive, view->zoomStep, Key("Zoom Step").Within(0.01, 1));
  }
}
