#pragma once
// Rates a wall as a bracing panel, by its sheathing and nails.
#include <string>

#include "building/bracing/BracedBands.h"

inline constexpr int NoDesignation = -1;
// Returns the name of a bracing designation, from GWB-A to DWB; empty for NoDesignation.
std::string GetDesignationName(int code);

// Return the best designation that one side, or the wall, meets; NoDesignation if there is none.
int GetSideDesignation(const WShearWall& wall, int side);
int GetPanelDesignation(const WShearWall& wall);
// Returns 0 to 3 for the grades A to D, or a negative value if the side has no grade.
int GetPanelGrade(const WShearWall& wall, int side);
std::string FormatPanelGrade(int grade);

BandSheathing GetBandSheathing(const WShearWall& wall);
// True if the wall has wood panels on one side only, with edge nails at 75 mm or less.
bool HasTightEdgeNailing(const WShearWall& wall);
// True if the wall has gypsum board on at least one side, and no wood panel.
bool HasGypsumOnly(const WShearWall& wall);

// What RateByGrade requires of a wall.
struct GradeDemand {
  std::optional<int> required;  // least grade that the wall needs; empty: the rules don't cover the storey
  bool enforced = true;         // false: bands stand too far apart, and the grade isn't checked
  bool outerSideOnly = false;   // true on a line with exterior walls: only the outer side counts
  bool weakerSide = false;      // true in a strong band inside a basement: the weaker side counts
};
WallBracingRating RateByDesignation(const WShearWall& wall);
WallBracingRating RateByGrade(const WShearWall& wall, const GradeDemand& demand);
// True if the wall is meant to brace, but doesn't do so as the rules require.
inline bool IsUnfit(const WShearWall& wall, const WallBracingRating& rating) {
  return !rating.counts && wall.IsShearWall() && !IsSpecialWall(wall);
}
