#pragma once
// How a sheathed side of a wall gives way under shear. Stored units.
#include <functional>
#include <optional>

#include "building/deflection/NailSlip.h"
#include "building/lateral/LateralRun.h"

struct SideBehaviour {
  bool acts = false;  // it is sheathed and counts
  float capacity = 0;
  float unblockedFactor = 1;
  std::optional<float> panelStiffness;                           // Gvtv or Bv; none: no value is published
  std::function<std::optional<NailSlip>(float unitShear)> slip;  // its slope by unit shear
  float nailSpacing = 0;
  float apparentStiffness = 0;  // Ga; 0 without strength
};

// Shear stiffness of a dry panel through its thickness, force per length.
std::optional<float> GetPanelShearStiffness(const ISheathing& sheathing);

SideBehaviour GetSideBehaviour(const LateralRun& run, const WallDesign& design, int side, DesignRow row,
                               DeflectionUse use = DeflectionUse::Sharing);

// US, drift under the wind of service: the share of the strength of wood panels at which Ga is taken. Nails slip less
// under that weaker wind. At most 1: a design wind that is hardly stronger makes no wall softer than Ga in the tables.
float GetShareOfServiceWind(const WBuildingSite& site, const LayoutDesignSettings& settings);

// What slips under a unit shear, per length of height.
float GetSlipFactor();
