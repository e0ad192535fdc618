#include "common/settings/layout/LayoutSettings.h"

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
