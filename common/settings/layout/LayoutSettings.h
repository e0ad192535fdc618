#pragma once
// All settings of the building program as one value. The application owns those of the profile, a project its archived
// ones; SettingsFor joins the two for whoever shows, designs or prints that project.
#include "common/settings/WSSettings.h"
#include "common/settings/layout/LayoutOptions.h"
#include "common/settings/layout/LayoutParts.h"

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
