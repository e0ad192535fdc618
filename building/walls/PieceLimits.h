#pragma once
// Which pieces and which sheathed sides of a wall count as resisting wind or earthquakes.
#include <optional>

#include "building/walls/WallPieces.h"
struct LayoutDesignSettings;

// What decides, beside the wall.
struct PieceRules {
  const LayoutDesignSettings& settings;
  int seismicCategory = 5;  // of the site, US: 0 A to 5 F
  float storeyHeight = 0;   // for braced walls of program 16
};

enum class SideExclusion : int {
  NotGiven = 0,
  MaterialNotCounted = 1,  // by the settings: only wood resists this force
  AspectRatio = 2,
  SeismicCategory = 3,
  GypsumTooHigh = 4,
};

inline constexpr int AnyPiece = -1, AllPieces = -2;

// Height to length up to which a piece of this side counts. `withGypsum`: see WFrame::IsPanelWithGypsum.
float GetMaxAspectRatio(const WShearWall& wall, int side, WForceGroup group, const PieceRules& rules,
                        bool besideNarrow = false);
// Height below 0: the wall's own.
bool IsSideSegmentExcluded(const WShearWall& wall, int side, float length, WForceGroup group, const PieceRules& rules,
                           float height = -1, bool besideNarrow = false);
bool IsSegmentExcluded(const WShearWall& wall, float length, WForceGroup group, const PieceRules& rules,
                       float height = -1);
bool AreAllSegmentsExcluded(const WShearWall& wall, WForceGroup group, const PieceRules& rules);  // false without any
// Nothing when the side counts. `piece`: a position among the wall's pieces, AnyPiece or AllPieces.
std::optional<SideExclusion> IsSideExcluded(const WShearWall& wall, int side, WForceGroup group, int piece,
                                            const PieceRules& rules);
bool AreBothSidesExcluded(const WShearWall& wall, WForceGroup group, const PieceRules& rules);
