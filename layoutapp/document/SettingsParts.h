#pragma once
// The settings in the parts in which pages edit them, and in which they are saved as default.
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

// Grid lines stay where they are.
void SetGridSpacing(LayoutViewSettings& view, float spacing);
// For what is not drawn yet: the usual grid of the former units becomes that of the new ones, on which round numbers
// lie.
void FollowUnits(LayoutSettings& settings, UNIT_SYSTEM former);

// `parts`: bits of SettingsPart. The others are not touched.
void CopyParts(unsigned parts, const LayoutSettings& from, LayoutSettings& to);
void SaveParts(unsigned parts, const LayoutSettings& settings, Profile& profile);  // the caller saves the profile
