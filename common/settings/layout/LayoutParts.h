#pragma once
// The settings that only buildings have: everything that their calculation reads.
#include "common/settings/layout/BuildingDefaults.h"
#include "common/settings/layout/HolddownSettings.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/settings/layout/LayoutViewSettings.h"
#include "common/settings/layout/LoadDisplay.h"

struct LayoutParts {
  LayoutViewSettings plan{LayoutViewSettings::Plan}, elevation{LayoutViewSettings::Elevation};
  LayoutDesignSettings design;
  HolddownSettings holddowns;
  LoadDisplay loadDisplay;
  BuildingDefaults buildingDefaults;

  bool operator==(const LayoutParts&) const = default;
};
