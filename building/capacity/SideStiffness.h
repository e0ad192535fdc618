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
  // Shear stiffness of the panel, Gvtv (US) or Bv (Canada); nothing: no value is published.
  std::optional<float> panelStiffness;
  // Returns the slip of a nail, and in `slope` how fast it grows with the unit shear.
  std::function<std::optional<NailSlip>(float unitShear)> slip;
  float nailSpacing = 0;
  float apparentStiffness = 0;  // apparent shear stiffness Ga of this side; 0 if the side resists no shear
};

// Returns the shear stiffness of a dry panel through its thickness, as force per length; nothing if none is published.
std::optional<float> GetPanelShearStiffness(const ISheathing& sheathing);

SideBehaviour GetSideBehaviour(const LateralRun& run, const WallDesign& design, int side, DesignRow row,
                               DeflectionUse use = DeflectionUse::Sharing);

// US: the stiffness Ga of wood panels depends on their force, since nails slip less under weaker wind. Returns the
// force for which Ga is computed when drift under service wind is checked, as a share of the strength of the panels. At
// most 1, so that no wall is less stiff than by the tables, whose Ga is for the whole strength.
float GetShareOfServiceWind(const WBuildingSite& site, const LayoutDesignSettings& settings);

// Returns the factor k of the part of the deflection that is due to nail slip. This part is k h en, with the height
// h of the wall and the slip en of a nail.
float GetSlipFactor();

// Returns the apparent stiffness Ga of a sheathed side, or 0 if the side has no strength.
float GetSideApparentStiffness(const LateralRun& run, int wall, const WallDesign& design, int side, DesignRow row);
