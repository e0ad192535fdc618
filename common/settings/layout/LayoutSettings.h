#pragma once
// All settings of the building program as one value. The application has those from the profile, each project the ones
// that it stores. SettingsFor combines the two to show, design or print that project.
#include "common/settings/WSSettings.h"
#include "common/settings/layout/LayoutOptions.h"
#include "common/settings/layout/LayoutParts.h"

// The settings that a project stores.
struct LayoutSavedSettings : WSSavedSettings, LayoutParts {
  static constexpr int Schema = 5;

  bool operator==(const LayoutSavedSettings&) const = default;
  void Serialize(CArchive& archive);
};

struct LayoutSettings : WSSettings, LayoutParts {
  LayoutOptions options;

  bool operator==(const LayoutSettings&) const = default;

  LayoutSavedSettings GetSaved() const;
  void AssignFromSaved(const LayoutSavedSettings& saved);

  void LoadAllFromProfile(const Profile& profile);
  void SaveAllToProfile(Profile& profile) const;
};

LayoutSettings SettingsFor(const LayoutSettings& application, const LayoutSavedSettings& document);
