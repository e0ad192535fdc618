#pragma once
// Braced wall bands: strips along the shear lines whose walls brace a house by prescriptive rules instead of calculated
// forces. Only the program for braced walls shows them. Lengths are in stored units.
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "building/structure/WStructure.h"

struct LayoutParts;

// A point in plan: its coordinate along a line, and that perpendicular to the line.
struct BandPoint {
  float along = 0, across = 0;
  bool operator==(const BandPoint&) const = default;
};

// The part of a line within which a band was made. A line is divided where it has no panel over too long a distance.
struct BandLimits {
  static constexpr float None = 1e10f;
  float lower = -None, upper = None;
  bool operator==(const BandLimits&) const = default;
};

enum class BandSheathing : int { GypsumOnOneSide = 0, Gypsum = 1, GypsumAndPanel = 2, PanelOnOneSide = 3, Panels = 4 };

struct WBracedWallBand {
  BandPoint start, end;
  float width = 0;  // between the outer faces of the band's walls
  BandLimits limits;

  bool insufficient = false;  // too little of the band is braced
  bool interior = false;      // needed inside a basement whose exterior walls stand too far apart
  bool lacksPanels = false;   // a wall in the band doesn't count as bracing
  bool endWall = false;
  bool panelGap = false, endGap = false;  // too far between panels; too far from a panel to the perpendicular band
  bool failureCounts = true;              // false: the other bands stand close enough without this one

  // Braced share of the band's length. Only set if bands are judged by this share.
  std::optional<float> panelRatio;
  std::optional<float> requiredRatio;  // empty: the rules don't permit the walls of this band
  bool exempt = false;                 // true: the band passes because its openings are low
  // Length of all panels that brace the band.
  float panelLength = 0;
  // Lengths that the panels must have, only set if bands are judged by length. Empty: the rules
  // don't permit the band, or it has no panel.
  std::optional<float> requiredLength, windLength, seismicLength;

  float GetLength() const { return end.along - start.along; }
  bool Contains(float from, float to) const { return start.along <= from && to <= end.along; }
  bool Covers(const WBracedWallBand& other, float slack) const {
    return Contains(other.start.along + slack, other.end.along - slack);
  }
  bool Meets(const WShearWall& wall, float slack = 0) const {
    return wall.GetStart() < end.along - slack && wall.GetEnd() > start.along + slack;
  }
};

// How a wall counts as bracing.
struct WallBracingRating {
  // Number of the wall's bracing designation, for GetDesignationName; -1: none.
  int designation = -1;
  std::string text;  // name of the designation, or the grade of the wall; GWB for gypsum board alone
  bool counts = true;
  bool isShort = false;  // true: the band of the wall is braced too little
};

struct BracedBandResults {
  static constexpr int MostLevels = 4;
  using Bands = std::vector<WBracedWallBand>;

  // The bands of each shear line, by level. Shear lines are in the same order as in the structure.
  std::vector<std::array<Bands, MostLevels>> lines;
  std::vector<WallBracingRating> walls;
  // True if adjacent bands stand close enough. `wideAreas`: the low and high
  // corners, in plan, of areas where they don't.
  struct Spacing {
    bool holds = true;
    std::vector<std::pair<WPoint, WPoint>> wideAreas;
  };
  std::array<Spacing, MostLevels> spacing;        // ignores bands that are braced too little
  std::array<Spacing, MostLevels> spacingByType;  // ignores bands whose walls don't count as bracing
  // Greatest permitted distance between bands on each level; 0: the rules don't cover the site.
  std::array<float, MostLevels> greatestSpacing{};
  // Lines with an exterior wall that bands don't cover from corner to corner.
  std::array<std::vector<int>, MostLevels> unbracedLines;
  // Bands that the basement needs but that a storey above lacks, with the indices of their lines.
  std::vector<std::pair<int, WBracedWallBand>> lackingAbove;
  bool tooManyLevels = false;  // true: the rules don't cover so many levels, so nothing was checked

  bool HasBands() const;
};

enum class BandResult { Pass, NotRequired, Fail };
struct BandVerdict {
  BandResult result = BandResult::Pass;
  std::string criteria;  // names of the requirements that the band doesn't meet
};
// Returns whether a band passes, and the criteria that it fails. `wall`: index of the first wall in the band.
BandVerdict JudgeBand(const BracedBandResults& results, const WStructure& structure, int line, int level,
                      const WBracedWallBand& band, int wall);

// Checks all braced wall bands of the building, whose shear lines must be up to date.
BracedBandResults CheckBracedBands(const WStructure& structure, const LayoutParts& settings);

// True for a wall that the user excluded, or whose strength was entered.
inline bool IsSpecialWall(const WShearWall& wall) {
  return wall.bracing.excluded || wall.IsProprietary();
}
// Returns the band that contains the wall, or null.
const WBracedWallBand* FindBracedWallBand(const BracedBandResults::Bands& bands, const WShearWall& wall);
