#include "common/settings/layout/LayoutSettings.h"

#include "common/settings/SettingsArchive.h"

void LayoutSavedSettings::Serialize(CArchive& archive) {
  const int s = SettingsSchema(archive, "WLSavedSettings", Schema);
  std::optional<float> olderOffset;
  project.Serialize(archive);
  format.Serialize(archive);
  plan.Serialize(archive, LayoutViewSettings::Plan, 0);
  elevation.Serialize(archive, LayoutViewSettings::Elevation, plan.gridSpacing);
  design.Serialize(archive);
  if (s >= 1) loadDisplay.Serialize(archive);
  if (s >= 2) buildingDefaults.Serialize(archive, olderOffset, design.nbcEdition);
  if (s >= 3) {
    preferences.Serialize(archive);
    gravity.Serialize(archive);
    analysis.Serialize(archive);
  }
  if (s >= 4) holddowns.Serialize(archive);
  if (s < 4 && IsUSA()) holddowns.addJoistDepth = false;
  if (s < 5 && olderOffset) holddowns.TakeStoredOffset(archive, *olderOffset);
}

LayoutSavedSettings LayoutSettings::GetSaved() const {
  return {WSSettings::GetSaved(), static_cast<const LayoutParts&>(*this)};
}

void LayoutSettings::AssignFromSaved(const LayoutSavedSettings& saved) {
  WSSettings::AssignFromSaved(saved);
  static_cast<LayoutParts&>(*this) = saved;
}

LayoutSettings SettingsFor(const LayoutSettings& application, const LayoutSavedSettings& document) {
  LayoutSettings joined = application;
  joined.AssignFromSaved(document);
  return joined;
}

void LayoutSettings::LoadAllFromProfile(const Profile& profile) {
  WSSettings::LoadAllFromProfile(profile);
  const AppliedSettings units(*this);  // some defaults are round numbers in these units
  plan.LoadFromProfile(profile, LayoutViewSettings::Plan);
  elevation.LoadFromProfile(profile, LayoutViewSettings::Elevation);
  design.LoadFromProfile(profile);
  holddowns.LoadFromProfile(profile);
  loadDisplay.LoadFromProfile(profile);
  buildingDefaults.LoadFromProfile(profile, design.nbcEdition);
  options.LoadFromProfile(profile);
}

void LayoutSettings::SaveAllToProfile(Profile& profile) const {
  WSSettings::SaveAllToProfile(profile);
  plan.SaveToProfile(profile, LayoutViewSettings::Plan);
  elevation.SaveToProfile(profile, LayoutViewSettings::Elevation);
  design.SaveToProfile(profile);
  holddowns.SaveToProfile(profile);
  loadDisplay.SaveToProfile(profile);
  buildingDefaults.SaveToProfile(profile);
  options.SaveToProfile(profile);
}
