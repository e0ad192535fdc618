#pragma once
// Which pieces and which sheathed sides of a wall count as resisting wind or earthquakes.
#include <functional>
#include <optional>

#include "building/walls/WallPieces.h"

struct LayoutDesignSettings;

enum class SideExclusion : int {
  NotGiven = 0,
  MaterialNotCounted = 1,  // by the settings: only wood resists this force
  AspectRatio = 2,
  SeismicCategory = 3,
  GypsumTooHigh = 4,
  GypsumOnManyLevels = 5,  // Canada, as the next
  GypsumDamp = 6,
};

// What decides, beside the wall.
struct PieceRules {
  const LayoutDesignSettings& settings;
  int seismicCategory = 5;  // of the site, US: 0 to 5 for A to F
  // The walls of its line and level: with the setting "same materials" the pieces of all of them are looked at.
  std::vector<const WShearWall*> lineWalls = {};
  // Braced walls of program 16: the height of the storey, and 1 where bands are judged by length.
  float storeyHeight = 0;
  int bracingOption = 0;
  // O86 11.8.8, Canada: why gypsum board may not resist on this level. Empty: it may.
  std::optional<SideExclusion> gypsumLimit = {};
  // How far a wall reaches above its storey, as up to the high side of a shed roof. Empty: no wall does.
  std::function<float(const WShearWall&)> getRise = {};
};

// Of a wall as it resists forces in its plane: up to the roof below the high side of a shed roof.
float GetResistingHeight(const WShearWall& wall, const PieceRules& rules);

inline constexpr int AnyPiece = -1, AllPieces = -2;

// Height to length up to which a piece counts for this side. `besideNarrow`: the strength of narrow pieces is reduced,
// and other materials than wood panels follow these.
float GetMaxAspectRatio(const WShearWall& wall, int side, WForceGroup group, const PieceRules& rules,
                        bool besideNarrow = false);
// A piece is so narrow that its strength is reduced, and not so narrow that it doesn't count.
bool HasNarrowPiece(const WShearWall& wall, const PieceRules& rules);
// LTRP 4.3.3.2: the fibreboard of a side counts as wood panels do.
bool ActsAsWoodPanel(const SheathingSide& side, WForceGroup group, const PieceRules& rules);
bool IsLimitedByCategory(const ISheathing& sheathing, int seismicCategory);

// Height below 0: the wall's own, GetResistingHeight.
bool IsSideSegmentExcluded(const WShearWall& wall, int side, float length, WForceGroup group, const PieceRules& rules,
                           float height = -1, bool besideNarrow = false);
bool IsSegmentExcluded(const WShearWall& wall, float length, WForceGroup group, const PieceRules& rules,
                       float height = -1);
bool AreAllSegmentsExcluded(const WShearWall& wall, WForceGroup group, const PieceRules& rules);
// Nothing when the side counts. `piece`: a position among the wall's pieces, AnyPiece or AllPieces.
std::optional<SideExclusion> IsSideExcluded(const WShearWall& wall, int side, WForceGroup group, int piece,
                                            const PieceRules& rules);
bool AreBothSidesExcluded(const WShearWall& wall, WForceGroup group, const PieceRules& rules);
