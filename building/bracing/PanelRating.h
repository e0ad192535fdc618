#pragma once
// What kind of bracing panel a wall is, by its sheathing and nails.
#include <string>

#include "building/bracing/BracedBands.h"

inline constexpr int NoDesignation = -1;
std::string GetDesignationName(int code);  // GWB-A … DWB

// The best panel that a side is.
int GetSideDesignation(const WShearWall& wall, int side);
int GetPanelDesignation(const WShearWall& wall);
// 0 to 3 for A to D; below 0 for a side that no grade covers.
int GetPanelGrade(const WShearWall& wall, int side);
std::string FormatPanelGrade(int grade);

BandSheathing GetBandSheathing(const WShearWall& wall);
bool HasTightEdgeNailing(const WShearWall& wall);  // panels on one side, nailed at 75 mm or less
bool HasGypsumOnly(const WShearWall& wall);        // on one side at least, and no wood panel

// What is asked of a wall when it is rated by grades.
struct GradeDemand {
  std::optional<int> required;  // none: the rules don't cover the storey
  bool enforced = true;         // the spacing of the bands holds
  bool outerSideOnly = false;   // of walls on a line with outer walls
  bool weakerSide = false;      // of the walls at the ends of an inner band
};
WallBracingRating RateByDesignation(const WShearWall& wall);
WallBracingRating RateByGrade(const WShearWall& wall, const GradeDemand& demand);
// Meant to brace, but not as the rules ask.
inline bool IsUnfit(const WShearWall& wall, const WallBracingRating& rating) {
  return !rating.counts && wall.IsShearWall() && !IsSpecialWall(wall);
}
