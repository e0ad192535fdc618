#pragma once
// Finds where the walls of a shear line brace it: panels between openings, joined
// into segments from which bands are made.
#include <set>
#include <utility>
#include <vector>

#include "building/bracing/BracedBands.h"
#include "building/walls/WallPieces.h"

struct LayoutParts;

// The data that all steps of the check share. `structure` is a copy, since the steps mark its walls.
struct BracingRun {
  BracingRun(const WStructure& structure, const LayoutParts& settings);

  WStructure structure;
  const LayoutParts& settings;
  BracedBandResults results;
  const int levels;       // number of levels that are checked
  const float thickness;  // wall thickness that the settings assume
  const bool basement, byLength;

  std::vector<int> GetWalls(int line, int level) const;  // returns the walls in order along the line
  BracedBandResults::Bands& At(int line, int level) { return results.lines[line][level - 1]; }
  const BracedBandResults::Bands& At(int line, int level) const { return results.lines[line][level - 1]; }
  int GetLineCount() const { return static_cast<int>(structure.lines.size()); }
  std::vector<int> GetLines(WLineOrientation orientation) const;
  bool HasExteriorWall(int line) const;
  // True if exterior walls stand on this part of a line: it is a face of the building then, and must be braced. A step
  // between walls that are near enough for one shear line is no face.
  bool IsFace(int line, int level, float from, float to) const;
  // True if the wall is meant to brace, and has a sheathing that may.
  bool Braces(const WShearWall& wall) const;
  // True if the segment doesn't brace, or is too short to count.
  bool IsPieceExcluded(const WShearWall& wall, const WallPiece& piece) const;
  bool IsExcluded(const WShearWall& wall) const { return !Braces(wall) || IsTooShort(wall, wall.GetLength()); }

 private:
  bool IsRestrictedGypsum(const WShearWall& wall) const;
  bool IsTooShort(const WShearWall& wall, float length) const;
  void FindCornerPieces();
  bool IsCornerPiece(const WShearWall& wall, const WallPiece& piece) const;

  std::vector<std::array<std::vector<int>, BracedBandResults::MostLevels>> walls_;
  // Segments that are short but count since they stand at a corner: the wall, and the start of the segment.
  std::set<std::pair<const WShearWall*, float>> cornerPieces_;
};

float Metres(float length);  // converts metres to stored units

struct BandStretch {
  float start = 0, end = 0;
};
struct BracedPanels {
  std::vector<BandStretch> panels;
  bool gap = false;  // true: a gap between panels is too wide
};
enum class JoinPanels { Never, AcrossGaps };
BracedPanels GetBracedPanels(const BracingRun& run, const WShearWall& wall, JoinPanels join,
                             bool includeExcluded = false);

// A braced part of a shear line, from `start` to `end`.
struct BandSegment {
  BandPoint start, end;
  bool Contains(float from, float to) const { return start.along <= from && to <= end.along; }
};
// Returns the part of a line from its first panel to its last one. Both ends lie in the plane of the line's last wall.
BandSegment GetPanelExtent(const BracingRun& run, int line, int level);

struct BandSegments {
  std::vector<BandSegment> segments;
  bool gap = false;
};
BandSegments GetBandSegments(const BracingRun& run, int line, int level, const BandLimits& limits = {},
                             bool includeExcluded = false);
// Returns the segment from which the band was made: the one that overlaps it most.
std::optional<BandSegment> FindSegment(const std::vector<BandSegment>& segments, const WBracedWallBand& band);
float GetBandWidth(const BracingRun& run, int line, int level, size_t segment, const BandLimits& limits);

struct BandCentreLine {
  BandSegment line;
  bool panelGap = false;
};
// Returns the centre line of a band, or nothing if the band has no panels any more.
std::optional<BandCentreLine> GetBandCentreLine(const BracingRun& run, int line, int level, size_t band);
