#pragma once
// All settings of the building program as one value. The application owns those of the profile, a project its archived
// ones; SettingsFor joins the two for whoever shows, designs or prints that project.
#include "common/settings/WSSettings.h"
#include "common/settings/layout/BuildingDefaults.h"
#include "common/settings/layout/HolddownSettings.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/settings/layout/LayoutOptions.h"
#include "common/settings/layout/LayoutViewSettings.h"
#include "common/settings/layout/LoadDisplay.h"

// What only a building has.
struct LayoutParts {
  LayoutViewSettings plan{LayoutViewSettings::Plan}, elevation{LayoutViewSettings::Elevation};
  LayoutDesignSettings design;
  HolddownSettings holddowns;
  LoadDisplay loadDisplay;
  BuildingDefaults buildingDefaults;

  bool operator==(const LayoutParts&) const = default;
};

// What a project keeps.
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
