#pragma once
// Finds the stiffness of one sheathed side of a wall under shear. Stored units.
#include <functional>
#include <optional>

#include "building/capacity/NailSlip.h"
#include "building/lateral/LateralRun.h"

struct SideBehaviour {
  bool acts = false;  // the side is sheathed and resists force
  float capacity = 0;
  float unblockedFactor = 1;
  std::optional<float> panelStiffness;                           // Gvtv or Bv; nothing: no value is published
  std::function<std::optional<NailSlip>(float unitShear)> slip;  // `slope`: growth of the slip per unit shear
  float nailSpacing = 0;
  float apparentStiffness = 0;  // apparent shear stiffness Ga of this side; 0 if the side resists no shear
};

// Returns the shear stiffness of a dry panel through its thickness, as force per length; nothing if none is published.
std::optional<float> GetPanelShearStiffness(const ISheathing& sheathing);

SideBehaviour GetSideBehaviour(const LateralRun& run, const WallDesign& design, int side, DesignRow row,
                               DeflectionUse use = DeflectionUse::Sharing);

// US: returns the share of the strength of wood panels at which Ga is taken for drift under service wind. Nails slip
// less under that weaker wind. At most 1, so that no wall is softer than Ga in the tables.
float GetShareOfServiceWind(const WBuildingSite& site, const LayoutDesignSettings& settings);

// Returns k of the term k h en, the deflection by nail slip.
float GetSlipFactor();

// Returns the apparent stiffness Ga of a sheathed side, or 0 if the side has no strength.
float GetSideApparentStiffness(const LateralRun& run, int wall, const WallDesign& design, int side, DesignRow row);
