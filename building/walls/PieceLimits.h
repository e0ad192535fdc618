#pragma once
// Decides which segments and which sheathed sides of a wall count as resisting wind or earthquakes.
#include <functional>
#include <optional>

#include "building/walls/WallPieces.h"

struct LayoutDesignSettings;

enum class SideExclusion : int {
  NotGiven = 0,
  MaterialNotCounted = 1,  // the settings let only wood resist this force
  AspectRatio = 2,
  SeismicCategory = 3,
  GypsumTooHigh = 4,
  GypsumOnManyLevels = 5,  // occurs only in Canada, as does `GypsumDamp`
  GypsumDamp = 6,
};

// What decides whether a segment counts, in addition to the wall itself.
struct PieceRules {
  const LayoutDesignSettings& settings;
  int seismicCategory = 5;  // of the site, US: 0 to 5 for A to F
  // The walls on the same line and level. If the setting `sameMaterials` is on, HasNarrowPiece searches all of them.
  std::vector<const WShearWall*> lineWalls = {};
  // Used by Strutwell only. `storeyHeight`: height of the wall's storey; `bracingOption`: 1 if
  // braced bands are judged by their length.
  float storeyHeight = 0;
  int bracingOption = 0;
  // O86 11.8.8, Canada: why gypsum board may not resist on this level. Empty: it may.
  std::optional<SideExclusion> gypsumLimit = {};
  // Returns how far a wall reaches above its storey between two coordinates along the wall, for example up to a shed
  // roof. The highest place counts. Empty: no wall does.
  std::function<float(const WShearWall&, float start, float end)> getRise = {};
};

// Return the height that counts for forces in the plane of a wall or of one of its segments. Below a shed roof they
// reach up to the roof over their higher end. Perforated and force-transfer walls resist forces as a whole, so their
// segments are as high as the wall. Any other wall is as high as its highest segment.
float GetResistingHeight(const WShearWall& wall, const PieceRules& rules);
float GetResistingHeight(const WShearWall& wall, const WallPiece& piece, const PieceRules& rules);

inline constexpr int AnyPiece = -1, AllPieces = -2;

// Returns the largest ratio of height to length with which a segment counts for this side. `besideNarrow`: next to
// narrow wood panels other materials don't count, so they get the limit of wood panels.
float GetMaxAspectRatio(const WShearWall& wall, int side, WForceGroup group, const PieceRules& rules,
                        bool besideNarrow = false);
// True if the wall has a segment that is so narrow that its strength is reduced, but not too narrow to count.
bool HasNarrowPiece(const WShearWall& wall, const PieceRules& rules);
// True if a side counts as a wood panel. Fibreboard may do so too (LTRP 4.3.3.2).
bool ActsAsWoodPanel(const SheathingSide& side, WForceGroup group, const PieceRules& rules);
bool IsLimitedByCategory(const ISheathing& sheathing, int seismicCategory);

// True if a segment of this length is too short or too slender to resist forces with this side. `height`: of the
// segment; below 0: GetResistingHeight of the wall.
bool IsSideSegmentExcluded(const WShearWall& wall, int side, float length, WForceGroup group, const PieceRules& rules,
                           float height = -1, bool besideNarrow = false);
bool IsSegmentExcluded(const WShearWall& wall, float length, WForceGroup group, const PieceRules& rules,
                       float height = -1);
bool IsSegmentExcluded(const WShearWall& wall, const WallPiece& piece, WForceGroup group, const PieceRules& rules);
bool AreAllSegmentsExcluded(const WShearWall& wall, WForceGroup group, const PieceRules& rules);
// Returns why a side doesn't resist forces, or nothing if it does. `piece`: index of a segment, AnyPiece or AllPieces.
std::optional<SideExclusion> IsSideExcluded(const WShearWall& wall, int side, WForceGroup group, int piece,
                                            const PieceRules& rules);
bool AreBothSidesExcluded(const WShearWall& wall, WForceGroup group, const PieceRules& rules);
