#pragma once
// Braced wall bands: strips along the shear lines whose walls brace a house by prescribed rules instead of calculated
// forces. Only the program for braced walls shows them. Stored lengths.
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "building/structure/WStructure.h"

struct LayoutParts;

// A place by its coordinate along a line and the one across it.
struct BandPoint {
  float along = 0, across = 0;
  bool operator==(const BandPoint&) const = default;
};

// Between which a band was made; a line has several where it runs on too far without a panel.
struct BandLimits {
  static constexpr float None = 1e10f;
  float lower = -None, upper = None;
  bool operator==(const BandLimits&) const = default;
};

enum class BandSheathing : int { GypsumOnOneSide = 0, Gypsum = 1, GypsumAndPanel = 2, PanelOnOneSide = 3, Panels = 4 };

struct WBracedWallBand {
  BandPoint start, end;
  float width = 0;  // from face to face of its walls
  BandLimits limits;

  bool insufficient = false;  // too little of it is braced
  bool interior = false;      // needed between others that stand too far apart
  bool lacksPanels = false;   // a wall in it doesn't count as bracing
  bool endWall = false;
  bool panelGap = false, endGap = false;  // too wide between panels, or to the band across
  bool failureCounts = true;              // else the others stand close enough without it

  // By the share of its length that is braced.
  std::optional<float> panelRatio;
  std::optional<float> requiredRatio;  // none: the rules don't permit such a wall here
  bool exempt = false;                 // passes by the heights of its openings
  // By length. None: not permitted, or no panel.
  float panelLength = 0;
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

// What a wall is as bracing.
struct WallBracingRating {
  int designation = -1;  // see GetDesignationName
  std::string text;      // designation, or the letter of its grade
  bool counts = true;
  bool isShort = false;  // its band lacks bracing
};

struct BracedBandResults {
  static constexpr int MostLevels = 4;
  using Bands = std::vector<WBracedWallBand>;

  std::vector<std::array<Bands, MostLevels>> lines;  // as the structure's
  std::vector<WallBracingRating> walls;
  // Whether neighbouring bands stand close enough, and where they don't: low and high corners in plan.
  struct Spacing {
    bool holds = true;
    std::vector<std::pair<WPoint, WPoint>> wideAreas;
  };
  std::array<Spacing, MostLevels> spacing;          // without bands that are braced too little
  std::array<Spacing, MostLevels> spacingByType;    // without bands whose walls don't count
  std::array<float, MostLevels> greatestSpacing{};  // 0: the site is beyond the rules
  // Lines with an outer wall that lies in no band, or not from corner to corner.
  std::array<std::vector<int>, MostLevels> unbracedLines;
  // Bands that the basement needs and that a storey above has not, with their lines.
  std::vector<std::pair<int, WBracedWallBand>> lackingAbove;
  bool tooManyLevels = false;  // the rules end there, so nothing was checked

  bool HasBands() const;
};

enum class BandResult { Pass, NotRequired, Fail };
struct BandVerdict {
  BandResult result = BandResult::Pass;
  std::string criteria;  // that it doesn't meet
};
// `wall`: the first one in the band, by position.
BandVerdict JudgeBand(const BracedBandResults& results, const WStructure& structure, int line, int level,
                      const WBracedWallBand& band, int wall);

// The building's shear lines must be up to date.
BracedBandResults CheckBracedBands(const WStructure& structure, const LayoutParts& settings);

// A wall that the user left out, or whose strength is entered.
inline bool IsSpecialWall(const WShearWall& wall) {
  return wall.bracing.excluded || wall.IsProprietary();
}
// The band of its line that holds the wall; null for none.
const WBracedWallBand* FindBracedWallBand(const BracedBandResults::Bands& bands, const WShearWall& wall);
