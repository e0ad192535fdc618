#pragma once
// Computes the shear strength of one sheathed side of a wall, and the strength of its
// sheathing against wind perpendicular to the wall.
#include "building/capacity/PanelTables.h"
#include "building/framing/StudSpecies.h"
#include "building/lateral/results/WallResults.h"

struct LayoutDesignSettings;

// The wall, site and settings on which the strength of a sheathed side depends.
struct SideConditions {
  const LayoutDesignSettings& settings;
  WForceGroup group = WForceGroup::Wind;
  // Canada: true in a design against earthquakes. A side then fails if its nailed
  // joints would break before the nails bend.
  bool brittleFails = false;
  int seismicCategory = 0;  // US: 0 to 5 for categories A to F, or the index of the UBC zone
  bool exterior = false, hasCladdingWind = false;
  float framingGravity = 0;  // relative density of the studs; 0: unknown
  float framingFactor = 1;   // Canada, before 2014: the factor for the species of the studs
  bool otherSideSheathed = false;
  float wallHeight = 0;
};
// Returns the greatest permitted height of a wall with unblocked wood panels.
float GetGreatestUnblockedHeight();
// Canada, O86 11.4.5: the greatest permitted height in mm of a wall with segments that have no hold-downs.
inline constexpr float HighestWithoutHolddowns = 3600;

float GetFramingFactor(const IProduct& stud);

// True for gypsum board, fibreboard and OSB, which have no published strength in wet service.
bool MustStayDry(const ISheathing& sheathing);

// Returns the strength of a side per length of wall, with all its factors.
SideDesign GetSideStrength(const SheathingSide& side, float studSpacing, const SideConditions& conditions);

// Returns the strength of a wall from the strengths of its two sides, by the given rule. It can't be called for
// SideRule::ByStiffness, since that rule also needs the stiffness of the sides.
float CombineSides(SideRule rule, float first, float second);

// Canada: returns the buckling strength of the panels of a segment, or nothing
// if the stiffness of the panel is unknown.
std::optional<PanelBuckling> GetPanelBuckling(const ISheathing& sheathing, float pieceLength, float height,
                                              bool dryService);

// The wind pressures on the sheathing of a wall: first in the interior zone of the building's face, then in its end
// zone. `pressures` bend the panels, and `suctions` pull at the nails.
struct CladdingWind {
  std::array<float, 2> pressures{}, suctions{};
  bool IsZero() const;
};
CladdingDesign GetCladdingStrength(const SheathingSide& side, float studSpacing, const CladdingWind& wind,
                                   const IProduct& stud, const LayoutDesignSettings& settings);
