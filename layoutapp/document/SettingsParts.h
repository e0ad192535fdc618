#pragma once
// The parts of the settings. Each part has a page, and can be saved as default.
#include "common/settings/layout/LayoutSettings.h"

namespace SettingsPart {
enum : unsigned {
  Company = 0x1,
  Project = 0x2,
  Options = 0x4,
  Format = 0x8,
  Design = 0x10,
  PlanView = 0x20,
  Loads = 0x40,
  Defaults = 0x80,
  Holddowns = 0x1000,
  ElevationView = 0x2000
};
}

// Changes the spacing of the snap grid. Grid lines stay where they are.
void SetGridSpacing(LayoutViewSettings& view, float spacing);
// Changes the unit system of the snap grid: a grid with the default spacing of the former units gets the default
// spacing of the new units. Use this only before anything is drawn.
void FollowUnits(LayoutSettings& settings, UNIT_SYSTEM former);

// Copies some parts of the settings. `parts`: bits of SettingsPart. The other parts of `to` stay as they are.
void CopyParts(unsigned parts, const LayoutSettings& from, LayoutSettings& to);
// Writes some parts of the settings to the profile. The caller then saves the profile.
void SaveParts(unsigned parts, const LayoutSettings& settings, Profile& profile);
