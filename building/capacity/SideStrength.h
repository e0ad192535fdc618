#pragma once
// The strength of one sheathed side of a wall, and of its sheathing against wind across the wall.
#include "building/capacity/PanelTables.h"
#include "building/framing/StudSpecies.h"
#include "building/lateral/results/WallResults.h"

struct LayoutDesignSettings;

// What decides beside the side itself.
struct SideConditions {
  const LayoutDesignSettings& settings;
  WForceGroup group = WForceGroup::Wind;
  bool brittleFails = false;  // Canada: against the design earthquake
  int seismicCategory = 0;    // US
  bool exterior = false, hasCladdingWind = false;
  float framingGravity = 0;  // 0: not known
  float framingFactor = 1;   // Canada, before 2014: of the species
  bool otherSideSheathed = false;
  float wallHeight = 0;
};
// Wood panels whose edges are not blocked stand in no higher walls.
float GetGreatestUnblockedHeight();
inline constexpr float HighestWithoutHolddowns = 3600;  // Canada, mm: O86 11.4.5

float GetFramingFactor(const IProduct& stud);

// Gypsum board, fibreboard and OSB: no strength is published for them in wet service.
bool MustStayDry(const ISheathing& sheathing);

// Per length, with every factor of the side.
SideDesign GetSideStrength(const SheathingSide& side, float studSpacing, const SideConditions& conditions);

// What both sides hold together, where their stiffness doesn't matter.
float CombineSides(SideRule rule, float first, float second);

// Canada: of a piece; nothing where a stiffness of the panel is not known.
std::optional<PanelBuckling> GetPanelBuckling(const ISheathing& sheathing, float pieceLength, float height,
                                              bool dryService);

// `pressures`: of the interior and the end zone; `suctions` pull at the nails.
struct CladdingWind {
  std::array<float, 2> pressures{}, suctions{};
  bool IsZero() const;
};
CladdingDesign GetCladdingStrength(const SheathingSide& side, float studSpacing, const CladdingWind& wind,
                                   const IProduct& stud, const LayoutDesignSettings& settings);
